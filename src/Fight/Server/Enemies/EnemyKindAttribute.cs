/*
 * Maps each enemy behaviour type to the class marked with it, found by reflection, and falls back
 * to plain Enemy for a type without a mark.
 */
using System.Collections.Frozen;
using System.Reflection;

namespace Game.Server.Fight.Actors.Enemies;

/// <summary>Marks the enemy class for a type of behaviour.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true, Inherited = false)]
public sealed class EnemyKindAttribute(EnemyBehaviorTypes kind) : Attribute
{
    /// <summary>
    /// Only the assembly of Enemy is searched. A kind marked on two classes makes building this
    /// table throw.
    /// </summary>
    private static readonly FrozenDictionary<EnemyBehaviorTypes, Type> Classes = typeof(Enemy).Assembly.GetTypes()
        .SelectMany(static type => type.GetCustomAttributes<EnemyKindAttribute>(false), static (type, mark) => (mark.Kind, type))
        .ToFrozenDictionary(static pair => pair.Kind, static pair => pair.type);

    public EnemyBehaviorTypes Kind { get; } = kind;

    public static Type FindClass(EnemyBehaviorTypes kind) => Classes.GetValueOrDefault(kind, typeof(Enemy));
}
