using System.Collections.Frozen;
using System.Collections.Immutable;
using System.Reflection;

namespace Game.Common.Entities;

/// <summary>The properties of an entity class, and the rules that are computed from its entities.</summary>
public sealed class Metatype
{
    /// <summary>The first id of properties that aren't listed, because they are never sent.</summary>
    private const int FirstUnlistedId = 1001;

    private volatile RuleTable _rules = RuleTable.Empty;

    public Metatype(Type type, IReadOnlyDictionary<string, int>? propertyIds)
    {
        Type = type;
        ReadableName = type.GetReadableName();
        Properties =
        [
            .. GetProperties(type)
                .OrderBy(static property => !property.PropertyType.IsDerivedFrom<ISubEntity>())
                .ThenBy(static property => property.Name, StringComparer.Ordinal),
        ];

        propertyIds ??= PropertyIdsAttribute.Read(type);
        PropertyJoints =
        [
            .. Properties
                .Select((property, position) =>
                    new PropertyJointInfo(property, IdOf(property.Name, position, propertyIds)))
                .OrderBy(static joint => joint.Id),
        ];
        PropertyJointsByNames = ToTable(PropertyJoints, static joint => joint.Name);
        PropertyJointsIdDict = ToTable(PropertyJoints, static joint => joint.Id);
        InjectableProperties = [.. PropertyJoints.Where(IsInjectable)];
        OneToOneJoints = [.. PropertyJoints.Where(static joint => joint.IsOneToOne)];
        OwnerJoint = PropertyJoints.FirstOrDefault(static joint => joint.ContainsOwner);
        IsClientSplitEntity = type.HasAttribute<BaseClientEntityAttribute>() && !type.HasAttribute<BaseServerEntityAttribute>();
        Slots = [.. PropertySlots.Layout(type).Select(name => PropertyJointsByNames.GetValueOrDefault(name) ?? PrivateOfBase(type, name))];
        for (var slot = 0; slot < Slots.Length; slot++)
            Slots[slot].Slot = slot;
    }

    public Type Type { get; }

    public string ReadableName { get; }

    /// <summary>Sorted by name, sub-entities first.</summary>
    public IReadOnlyList<PropertyInfo> Properties { get; }

    /// <summary>Sorted by id.</summary>
    public IReadOnlyList<PropertyJointInfo> PropertyJoints { get; }

    public FrozenDictionary<string, PropertyJointInfo> PropertyJointsByNames { get; }

    public FrozenDictionary<int, PropertyJointInfo> PropertyJointsIdDict { get; }

    /// <summary>The properties that the container can inject when an entity joins the match.</summary>
    public ImmutableArray<PropertyJointInfo> InjectableProperties { get; }

    public PropertyJointInfo? OwnerJoint { get; }

    /// <summary>Whether the class exists only on clients. Its replicas receive events like other entities.</summary>
    public bool IsClientSplitEntity { get; }

    public IReadOnlyDictionary<string, Rule> Rules => _rules.ByName;

    internal PropertyJointInfo[] OneToOneJoints { get; }

    /// <summary>The joints of the properties that report their changes, in the order of <see cref="PropertySlots"/>.</summary>
    internal PropertyJointInfo[] Slots { get; }

    /// <summary>Returns the properties that an entity class and its base classes declare.</summary>
    public static IEnumerable<PropertyInfo> GetProperties(Type type) =>
        type.GetProperties(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .Where(static property => property.DeclaringTypeStrong().IsDerivedFrom<IEntity>());

    public static Metatype Get<T>() => MetatypeCache.Get(typeof(T));

    public static Metatype Of(object entity) => MetatypeCache.Get(entity.GetType());

    /// <summary>
    /// Registers a rule for this type and all derived ones, for the lifetime of the process. If the name exists, the first getter is kept.
    /// </summary>
    public Rule ActivateRule<TEntity, TValue>(RuleDeclaration declaration, Func<TEntity, TValue> getter)
        where TEntity : IEntity =>
        _rules.ByName.TryGetValue(declaration.Name, out var rule)
            ? rule
            : ActivateNew(declaration, getter);

    internal ulong RulesIn(int word) => _rules.Ids.Word(word);

    internal Rule RuleOf(int ruleId) => _rules.ByName[RuleRegistry.NameOf(ruleId)];

    // The table is replaced, never modified, because matches on other threads read it without a lock.
    internal void SetRule(Rule rule) => _rules = _rules.With(rule);

    // A separate method, because its closure would otherwise be allocated in every call of ActivateRule, even if the rule exists.
    private Rule ActivateNew<TEntity, TValue>(RuleDeclaration declaration, Func<TEntity, TValue> getter)
        where TEntity : IEntity =>
        RuleRegistry.Activate(this, declaration, () => new Rule<TEntity, TValue>(declaration.Name, getter));

    private static int IdOf(string name, int position, IReadOnlyDictionary<string, int>? propertyIds) =>
        propertyIds is not null && propertyIds.TryGetValue(name, out var id) ? id : FirstUnlistedId + position;

    // Private properties of base classes aren't in the table, but their setters report changes too.
    private static PropertyJointInfo PrivateOfBase(Type type, string name) =>
        new(type.WithBases()
            .Select(current => current.GetProperty(name, PropertyJointInfo.DeclaredOnly))
            .First(static property => property is not null)!, 0);

    private static bool IsInjectable(PropertyJointInfo joint) =>
        joint.DeclaringPropertyInfo.CanWrite
        && !joint.PropertyType.IsValueType
        && joint.Name != "Item"
        && !joint.Name.EndsWith(".Item", StringComparison.Ordinal);

    private static FrozenDictionary<TKey, PropertyJointInfo> ToTable<TKey>(
        IEnumerable<PropertyJointInfo> joints, Func<PropertyJointInfo, TKey> key)
        where TKey : notnull =>
        joints.ToDictionary(key).ToFrozenDictionary();

    private sealed record RuleTable(Dictionary<string, Rule> ByName, ulong[] Ids)
    {
        public static readonly RuleTable Empty = new([], []);

        public RuleTable With(Rule rule) =>
            new(new Dictionary<string, Rule>(ByName) { [rule.Name] = rule }, Ids.With(rule.Id));
    }
}
