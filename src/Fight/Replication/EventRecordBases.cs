/*
 * Converts fight events into records for sending and back into events on receipt. The sender calls
 * From on a record of the matching type, which takes a used record or clones itself and then lets
 * Fill copy the event's values. The receiver calls ToEvent, which writes the values into an event
 * object that the record keeps and overwrites on the next call. Entities travel as node ids and
 * are looked up in the receiver's domain, and members travel as a type code with a property id or
 * as a bare joint id. The generic bases do this work for plain values, references and signals, so
 * that a concrete record mostly just picks the type parameters.
 */
using Game.Common.Definitions.Models;
using Game.Common.Fight.Actors;
using Game.Common.Fight.PerkSystem;
using Game.Common.Fight.SignalParameters;
using Game.Common.Fight.StatusEffectsSystem;

namespace Game.Common.Fight.Generated;

/// <summary>
/// The record of one type of event, which is converted back into the event on the other side. Records and their events are reused for each batch,
/// so they are only valid until the next one.
/// </summary>
public abstract class FightNetEventDto : NetEventDtoBase
{
    /// <summary>The exact class of the event on the sending side.</summary>
    internal abstract Type SourceEvent { get; }

    /// <summary>Returns the event for the receiving side, without dispatching it.</summary>
    internal abstract NetEvent ToEvent(ZariDoro core, NetPlayer netPlayer);

    /// <summary>Whether the record sets this property to a valid value. Always false for references, signals and other events.</summary>
    internal virtual bool Fits(PropertyJointInfo joint) => false;

    /// <summary>
    /// Acts as a factory method on a prototype: the values of this instance don't matter, because
    /// the sender id and Fill replace them in the returned record.
    /// </summary>
    internal FightNetEventDto From(NetEvent netEvent, UsedEventRecords? used)
    {
        // Without a store of used records, or if it has none of this type, the prototype is
        // cloned. The clone is shallow, so it would share the cached event of a prototype on which
        // ToEvent has already run.
        var record = (FightNetEventDto)(used?.Take(ClassType) ?? MemberwiseClone());
        record.SenderNodeId = netEvent.SenderNodeId;
        record.Fill(netEvent);
        return record;
    }

    /// <summary>
    /// Must set every field of the record, including those that are null or zero in the event,
    /// because a reused record still contains the values of its last use.
    /// </summary>
    private protected abstract void Fill(NetEvent netEvent);

    /// <summary>
    /// Returns null for the id 0 without a lookup. An entity that isn't a T fails in the cast, so T
    /// has to be a type that the receiver's own class has.
    /// </summary>
    private protected static T? Find<T>(int nodeId, ZariDoro core, NetPlayer netPlayer)
        where T : class, IEntity => new EntityReferences(core.Domain, netPlayer).Get<T>(nodeId);
}

/// <summary>The creation or destruction of an entity.</summary>
[ProtoSubtype(NetEventTypeCode.ContainerNetEventDto)]
public sealed partial class ContainerNetEventDto : FightNetEventDto
{
    public ContainerEventType EventType;
    public EntityTypeCode TypeId;

    private ContainerNetEvent? _event;

    internal override Type SourceEvent => typeof(ContainerNetEvent);

    /// <summary>
    /// Maps the type code to the client's class, although Fill got it from the server's class. A
    /// code without a client class throws.
    /// </summary>
    internal override NetEvent ToEvent(ZariDoro core, NetPlayer netPlayer)
    {
        (_event ??= new()).Set(EventType, SenderNodeId, EntityDtoConverter.ClientEntityTypesByCode[TypeId]);
        return _event;
    }

    private protected override void Fill(NetEvent netEvent)
    {
        var lifetime = (ContainerNetEvent)netEvent;
        EventType = lifetime.EventType;
        // Looks up the exact class. Unlike EntityDtoConverter.ToDto, this doesn't fall back to a
        // base class, so a class without its own type code throws here.
        TypeId = EntityDtoConverter.GetCodeByType(lifetime.Type);
    }
}

/// <summary>An event of an entity's member, which is identified by type code and property id.</summary>
public abstract class MemberNetEventDto : FightNetEventDto
{
    public EntityTypeCode PropertyTypeId;
    public int PropertyId;

    /// <summary>
    /// Finds the member in the metadata of the client's class, while the id comes from the server's
    /// class. A property must therefore have the same id in both.
    /// </summary>
    private protected PropertyJointInfo Joint =>
        MetatypeCache.Get(EntityDtoConverter.ClientEntityTypesByCode[PropertyTypeId]).PropertyJointsIdDict[PropertyId];

    private protected void Fill(PropertyJointInfo joint)
    {
        // ReflectedType is the class through which the property was looked up, not the one that
        // declares it. An inherited property is thus sent with the code of the derived class,
        // which must have one.
        PropertyTypeId = EntityDtoConverter.GetCodeByType(joint.PropertyInfo.ReflectedType!);
        PropertyId = joint.Id;
    }
}

/// <summary>
/// A change of a value that is sent as it is, without converting it to an id.
/// </summary>
public abstract class FieldChangedNetEventDto<TValue> : MemberNetEventDto
{
    /// <summary>
    /// Null for types that aren't enums. As a static field of a generic class, it exists once for
    /// each TValue, so the reflection runs once per type and not per event.
    /// </summary>
    private static readonly HashSet<TValue>? DefinedValues = typeof(TValue).IsEnum ? [.. (TValue[])typeof(TValue).GetEnumValues()] : null;

    public TValue NewValue = default!;

    private FieldChangedNetEvent<TValue>? _event;

    internal override Type SourceEvent => typeof(FieldChangedNetEvent<TValue>);

    internal override NetEvent ToEvent(ZariDoro core, NetPlayer netPlayer)
    {
        (_event ??= new()).Set(SenderNodeId, Joint, NewValue);
        return _event;
    }

    /// <summary>
    /// The types must be identical: a byte doesn't fit an int property. Without a set of defined
    /// values the comparison is null != false, which is true, so other types pass. For
    /// WeaponServerStates the set is -1 to 6, so 6 fits and 7 doesn't.
    /// </summary>
    internal override bool Fits(PropertyJointInfo joint) => joint.PropertyType == typeof(TValue) && DefinedValues?.Contains(NewValue) != false;

    private protected override void Fill(NetEvent netEvent)
    {
        var change = (FieldChangedNetEvent<TValue>)netEvent;
        // Calls the overload for joints in MemberNetEventDto, which sets the type code and the
        // property id.
        Fill(change.PropertyJoint);
        NewValue = change.NewValue;
    }
}

/// <summary>A change of a reference. Contains the node id of the new value, or 0 for null.</summary>
public abstract class ReferenceChangedNetEventDto<TSent, TReceived> : MemberNetEventDto
    where TSent : class, IEntity
    where TReceived : class, IEntity
{
    public int NewValue;

    /// <summary>
    /// Uses the receiver's class, while SourceEvent names the sender's. The two event types differ
    /// if TSent and TReceived do.
    /// </summary>
    private FieldChangedNetEvent<TReceived?>? _event;

    internal override Type SourceEvent => typeof(FieldChangedNetEvent<TSent>);

    internal override NetEvent ToEvent(ZariDoro core, NetPlayer netPlayer)
    {
        (_event ??= new()).Set(SenderNodeId, Joint, Find<TReceived>(NewValue, core, netPlayer));
        return _event;
    }

    // The event isn't cast to its exact type, because similar types without their own record use this one too.
    private protected override void Fill(NetEvent netEvent)
    {
        var change = (IFieldChangedNetEvent)netEvent;
        Fill(change.PropertyJoint);
        // An entity that has no node also gives 0, so it arrives as null.
        NewValue = NodeIds.Of((IEntity?)change.Value);
    }
}

[ProtoSubtype(NetEventTypeCode.ParameterlessSignalNetEventDto)]
public sealed partial class ParameterlessSignalNetEventDto : MemberNetEventDto
{
    private SignalNetEvent? _event;

    internal override Type SourceEvent => typeof(SignalNetEvent);

    internal override NetEvent ToEvent(ZariDoro core, NetPlayer netPlayer)
    {
        (_event ??= new()).Set(SenderNodeId, Joint);
        return _event;
    }

    private protected override void Fill(NetEvent netEvent) => Fill(((SignalNetEvent)netEvent).JointInfo);
}

/// <summary>
/// A signal whose arguments can be sent as they are. Arguments that contain entities need
/// ConvertedSignalNetEventDto.
/// </summary>
public abstract class SignalNetEventDto<TArguments> : MemberNetEventDto
{
    public TArguments Arguments = default!;

    private SignalNetEvent<TArguments>? _event;

    internal override Type SourceEvent => typeof(SignalNetEvent<TArguments>);

    internal override NetEvent ToEvent(ZariDoro core, NetPlayer netPlayer)
    {
        (_event ??= new()).Set(SenderNodeId, Joint, Arguments);
        return _event;
    }

    private protected override void Fill(NetEvent netEvent)
    {
        var signal = (SignalNetEvent<TArguments>)netEvent;
        Fill(signal.JointInfo);
        // For a class, this copies only the reference, so the record doesn't get its own copy of
        // the contents.
        Arguments = signal.Arguments;
    }
}

/// <summary>A signal whose arguments contain entities. It is sent with a separate record, which contains node ids instead.</summary>
public abstract class ConvertedSignalNetEventDto<TArguments, TRecord> : MemberNetEventDto
    where TRecord : class
{
    public TRecord? Arguments;

    private SignalNetEvent<TArguments>? _event;

    internal override Type SourceEvent => typeof(SignalNetEvent<TArguments>);

    internal override NetEvent ToEvent(ZariDoro core, NetPlayer netPlayer)
    {
        // A received record can lack its arguments. This stops it before ToArguments reads from
        // null.
        var record = Arguments ?? throw new InvalidDataException($"{ClassType} has no arguments");
        (_event ??= new()).Set(SenderNodeId, Joint, ToArguments(record, core, netPlayer));
        return _event;
    }

    private protected override void Fill(NetEvent netEvent)
    {
        var signal = (SignalNetEvent<TArguments>)netEvent;
        Fill(signal.JointInfo);
        Arguments = ToRecord(signal.Arguments);
    }

    /// <summary>
    /// Replaces the entities in the arguments with node ids. ToArguments must reverse this field by
    /// field.
    /// </summary>
    private protected abstract TRecord ToRecord(TArguments arguments);

    private protected abstract TArguments ToArguments(TRecord record, ZariDoro core, NetPlayer netPlayer);
}

[ProtoRecord]
public sealed partial class KroblesCollectedParametersDto
{
    public int PlayerId;
    /// <summary>
    /// Copied unchanged in both directions, unlike PlayerId, which is converted from an entity and
    /// looked up again.
    /// </summary>
    public int CollectorId;
    public int Krobles;
}

[ProtoSubtype(NetEventTypeCode.SignalKroblesCollectedParametersDto)]
public sealed partial class SignalKroblesCollectedParametersDto
    : ConvertedSignalNetEventDto<KroblesCollectedParameters, KroblesCollectedParametersDto>
{
    private protected override KroblesCollectedParametersDto ToRecord(KroblesCollectedParameters arguments) =>
        new() { PlayerId = NodeIds.Of(arguments.Player), CollectorId = arguments.CollectorId, Krobles = arguments.Krobles };

    private protected override KroblesCollectedParameters ToArguments(KroblesCollectedParametersDto record, ZariDoro core, NetPlayer netPlayer) =>
        new(Find<PlayerCommon>(record.PlayerId, core, netPlayer), record.CollectorId, record.Krobles);
}

[ProtoRecord]
public sealed partial class PlayerDeadParametersDto
{
    public int VictimId;
    public int KillerId;
    /// <summary>
    /// The node id of any kind of entity, whereas the victim and the killer must be battle profiles
    /// on the receiving side. Each of the three ids is 0 if there is no such entity.
    /// </summary>
    public int ReasonId;
    public RewardType RewardType;
    public int RewardValue;
}

[ProtoSubtype(NetEventTypeCode.SignalPlayerDeadParametersDto)]
public sealed partial class SignalPlayerDeadParametersDto : ConvertedSignalNetEventDto<PlayerDeadParameters, PlayerDeadParametersDto>
{
    private protected override PlayerDeadParametersDto ToRecord(PlayerDeadParameters arguments) => new()
    {
        VictimId = NodeIds.Of(arguments.Victim),
        KillerId = NodeIds.Of(arguments.Killer),
        ReasonId = NodeIds.Of(arguments.Reason),
        RewardType = arguments.RewardType,
        RewardValue = arguments.RewardValue,
    };

    private protected override PlayerDeadParameters ToArguments(PlayerDeadParametersDto record, ZariDoro core, NetPlayer netPlayer) => new()
    {
        Victim = Find<IBattleProfile>(record.VictimId, core, netPlayer),
        Killer = Find<IBattleProfile>(record.KillerId, core, netPlayer),
        Reason = Find<IEntity>(record.ReasonId, core, netPlayer),
        RewardType = record.RewardType,
        RewardValue = record.RewardValue,
    };
}

/// <summary>Adding an item to a replicated collection, or removing it.</summary>
public abstract class CollectionItemNetEventDtoBase : FightNetEventDto
{
    public ItemEventType EventType;
    public int Index;
    /// <summary>
    /// Sent without a type code and passed on to the event as a number, so no joint is looked up
    /// here as in MemberNetEventDto.
    /// </summary>
    public int JointId;
}

[ProtoSubtype(NetEventTypeCode.CollectionItemStatusEffectTypeIBaseStatusEffectDto)]
public sealed partial class CollectionItemStatusEffectTypeIBaseStatusEffectDto : CollectionItemNetEventDtoBase
{
    public StatusEffectType Key;
    /// <summary>
    /// The node id of the effect. The key is an enum and is sent directly.
    /// </summary>
    public int Item;

    private CollectionItemNetEvent<StatusEffectType, IBaseStatusEffect>? _event;

    internal override Type SourceEvent => typeof(CollectionItemNetEvent<StatusEffectType, IBaseStatusEffect>);

    internal override NetEvent ToEvent(ZariDoro core, NetPlayer netPlayer)
    {
        (_event ??= new()).Set(SenderNodeId, EventType, Index, JointId, Find<IBaseStatusEffect>(Item, core, netPlayer)!, Key);
        return _event;
    }

    private protected override void Fill(NetEvent netEvent)
    {
        var change = (CollectionItemNetEvent<StatusEffectType, IBaseStatusEffect>)netEvent;
        EventType = change.EventType;
        Index = change.Index;
        JointId = change.JointId;
        Key = change.Key;
        Item = NodeIds.Of(change.Item);
    }
}

[ProtoSubtype(NetEventTypeCode.CollectionItemBasePerkBasePerkDto)]
public sealed partial class CollectionItemBasePerkBasePerkDto : CollectionItemNetEventDtoBase
{
    /// <summary>
    /// The node id of the perk that serves as the key, or 0 if there is none.
    /// </summary>
    public int Key;
    public int Item;

    private CollectionItemNetEvent<BasePerk?, BasePerk>? _event;

    internal override Type SourceEvent => typeof(CollectionItemNetEvent<BasePerk, BasePerk>);

    /// <summary>
    /// Set takes the item before the key. Both are perks here, so only the order tells them apart:
    /// with Item 5 and Key 0, the event gets perk 5 and a null key.
    /// </summary>
    internal override NetEvent ToEvent(ZariDoro core, NetPlayer netPlayer)
    {
        (_event ??= new()).Set(
            SenderNodeId, EventType, Index, JointId, Find<BasePerk>(Item, core, netPlayer)!, Find<BasePerk>(Key, core, netPlayer));
        return _event;
    }

    private protected override void Fill(NetEvent netEvent)
    {
        var change = (CollectionItemNetEvent<BasePerk, BasePerk>)netEvent;
        EventType = change.EventType;
        Index = change.Index;
        JointId = change.JointId;
        Key = NodeIds.Of(change.Key);
        Item = NodeIds.Of(change.Item);
    }
}
