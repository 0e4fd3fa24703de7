using System.ComponentModel.DataAnnotations;
using Game.Common.Base;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Level;

/// <summary>A puddle that enemies, perks or weapons leave on the floor. Weapons define the size, duration and damage of theirs.</summary>
[ProtoRecord]
public partial class TrapDef : IPolygonCollider, IObjectWithPivot
{
    public int Id;

    /// <summary>Perks and enemies find their trap by this name.</summary>
    public string Name;

    /// <summary>The pause between two hits. The first contact only starts the timer.</summary>
    public int UseDelayMs;

    /// <summary>The damage of a hit. Each hit only damages one of the players in the trap.</summary>
    public int DamagePerRound;

    /// <summary>The shape. <see cref="Size"/> replaces its width and height.</summary>
    [Range(-20, 20)] public Polygon Polygon { get; set; } = new([new(1f, 1f), new(1f, -1f), new(-1f, -1f), new(-1f, 1f)]);

    /// <summary>Not used.</summary>
    public Vector2 Pivot { get; set; }

    /// <summary>
    /// In ticks; 0 for no limit. Only for FirePuddle and CreeperExplosionPuddle: enemies and perks define how long the others stay.
    /// </summary>
    public int Lifetime;

    /// <summary>
    /// The size to which the polygon is scaled. For a perk's trap, the width should be twice the PerkRadius, and the height 60 % of that, like its
    /// picture.
    /// </summary>
    [Range(0, 20)] public Vector2 Size;

    /// <summary>
    /// Whether the trap is a figure in figures/traps, which <see cref="Size"/> scales. If not, it is an effect, as large as the PerkRadius or
    /// WeaponAoeSize says. Puddles of weapons are always effects.
    /// </summary>
    public bool IsSkeltaView;
}
