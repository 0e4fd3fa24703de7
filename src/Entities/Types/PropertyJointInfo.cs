using System.Reflection;

namespace Game.Common.Entities;

/// <summary>The joint of a property, with its marker attributes and the rules that read it.</summary>
public sealed class PropertyJointInfo : JointInfo
{
    internal const BindingFlags DeclaredOnly =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private PropertyAccess? _access;
    private ConstructorInvoker? _signalConstructor;
    private volatile ulong[] _rules = [];

    public PropertyJointInfo(PropertyInfo property, int id)
        : base(id)
    {
        PropertyInfo = property;
        DeclaringPropertyInfo = Declared(property);
        HasSyncAttr = property.HasAttribute<SyncAttribute>();
        ShouldSyncToServerOnly = property.HasAttribute<ToServerOnlyAttribute>();
        ContainsOwner = property.HasAttribute<OwnerAttribute>();
        OwnsContent = property.HasAttribute<OwnsAttribute>();
        IsOneToOne = property.HasAttribute<OneToOneAttribute>();
        IsSignal = property.PropertyType.IsDerivedFrom<SignalBase>();
        IsEntity = property.PropertyType.IsDerivedFrom<IEntity>();
        IsSubEntity = property.PropertyType.IsDerivedFrom<ISubEntity>();
        IsSingleton = property.PropertyType.IsDerivedFrom<ISingleton>();
        IsLazySingleton = property.PropertyType.IsDerivedFrom<ILazySingleton>();
        IsQuiet = !HasSyncAttr && !IsEntity;
    }

    /// <summary>The property as seen from the concrete entity class.</summary>
    public PropertyInfo PropertyInfo { get; }

    /// <summary>The property as seen from its declaring class, which includes its private accessors.</summary>
    public PropertyInfo DeclaringPropertyInfo { get; }

    public override Type PropertyType => PropertyInfo.PropertyType;

    public override string Name => PropertyInfo.Name;

    public bool HasSyncAttr { get; }

    public bool ShouldSyncToServerOnly { get; }

    public bool ContainsOwner { get; }

    public bool OwnsContent { get; }

    public bool IsOneToOne { get; }

    public bool IsSignal { get; }

    public bool IsEntity { get; }

    public bool IsSubEntity { get; }

    public bool IsSingleton { get; }

    public bool IsLazySingleton { get; }

    /// <summary>The index in <see cref="PropertySlots"/>, or -1 if the property doesn't report its changes.</summary>
    internal int Slot { get; set; } = -1;

    internal bool IsRead => _rules.Length > 0;

    /// <summary>Whether changes concern nobody: the property isn't replicated, holds no entity, and no rule reads it.</summary>
    internal bool IsQuiet { get; private set; }

    private PropertyAccess Access => _access ??= PropertyAccess.Of(DeclaringPropertyInfo);

    public override object? GetValue(IEntity entity) => Access.Get(entity);

    /// <summary>Runs the property's setter, so the change is reported like any other.</summary>
    public override void SetValue(IEntity entity, object? value) => Access.Set(entity, value);

    public void SetValue<TValue>(IEntity entity, TValue value)
    {
        if (Access is PropertyAccess<TValue> typed)
            typed.Write(entity, value);
        else
            Access.Set(entity, value);
    }

    internal SignalBase CreateSignal(Node node) =>
        (SignalBase)(_signalConstructor ??= ConstructorInvoker.Create(PropertyType.GetConstructors()[0])).Invoke(node, this);

    public override bool Equals(JointInfo? other) =>
        ReferenceEquals(this, other) || (other is PropertyJointInfo joint && PropertyInfo.Equals(joint.PropertyInfo));

    public override int GetHashCode() => PropertyInfo.GetHashCode();

    public override string ToString() =>
        $"{DeclaringPropertyInfo.DeclaringType!.GetReadableName()}.{Name} ({PropertyType.GetReadableName()})";

    internal override ulong RulesIn(int word) => _rules.Word(word);

    // The array is replaced, never modified, because matches on other threads read it without a lock.
    internal void AddRule(int ruleId)
    {
        _rules = _rules.With(ruleId);
        IsQuiet = false;
    }

    private static PropertyInfo Declared(PropertyInfo property) =>
        property.DeclaringType == property.ReflectedType || property.GetIndexParameters().Length > 0
            ? property
            : property.DeclaringType!.GetProperty(property.Name, DeclaredOnly) ?? property;
}
