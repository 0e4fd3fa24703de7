using Game.Common.Fight.Generated;
using Game.Server.Fight.Actors.Activatables;
using Game.Server.Fight.Actors.Activatables.Activator;

namespace Game.Common.Fight;

public sealed class NetEventDtoConverter : INetEventDtoConverter
{
    // An empty record of each class, from which new ones are cloned.
    private static readonly Dictionary<Type, FightNetEventDto> RecordsByEvent = CreateRecords();

    /// <summary>Whether events of this type have a record and can be sent.</summary>
    public static bool IsKnown(Type eventType) => RecordsByEvent.ContainsKey(eventType);

    public NetEventDtoBase ToDto(NetEvent netEvent, UsedEventRecords? used = null) =>
        RecordsByEvent.TryGetValue(netEvent.GetType(), out var record)
            ? record.From(netEvent, used)
            : throw new ArgumentException(
                $"Unknown event type: {netEvent.GetType().FullName}. Register this type in TypeSerializationConfiguration.");

    public NetEvent FromDto(NetEventDtoBase eventDto, ZariDoro core, NetPlayer netPlayer) => eventDto is FightNetEventDto record
        ? record.ToEvent(core, netPlayer)
        : throw new ArgumentException($"Unknown NetEvent DTO type: {eventDto?.ClassType}");

    private static Dictionary<Type, FightNetEventDto> CreateRecords()
    {
        var records = NetEventDtoBase.Children.Select(static type => (FightNetEventDto)Activator.CreateInstance(type)!)
            .ToDictionary(static record => record.SourceEvent);
        // These types don't have their own records, so they use those of similar types.
        records.Add(typeof(FieldChangedNetEvent<BattleProfileCommon>), new FcBattleProfileDto());
        records.Add(typeof(FieldChangedNetEvent<ActivatableObject>), new FcActorDto());
        records.Add(typeof(FieldChangedNetEvent<ActivatorCompound>), new FcActivatorBaseDto());
        return records;
    }
}

/// <summary>Converts the events of one tick to the bytes of a message and back.</summary>
public interface IListNetEventDtoProtoFormatter
{
    byte[] FormatEvents(IReadOnlyList<NetEventDtoBase> events);

    /// <summary>Reads the events. The list and the records in it are reused by the next call.</summary>
    IReadOnlyList<NetEventDtoBase> ReadEvents(byte[]? bytes, int count);
}

/// <summary>
/// Writes the events one after another, each with its type code. Their count is sent separately. Each client needs its own instance.
/// </summary>
public sealed class ListNetEventDtoProtoFormatter : IListNetEventDtoProtoFormatter
{
    private const int MinEventSize = 5;
    private const int InitialCapacity = 10240;

    // One writer per thread, because a server runs matches in parallel.
    private readonly ThreadLocal<PlayerProto.Writer> _writers = new(static () => new PlayerProto.Writer(new BufferStream(InitialCapacity)));

    private readonly PlayerProto.Reader _reader = new(new BufferStream(0));
    private readonly List<NetEventDtoBase> _events = [];
    private readonly UsedEventRecords _used = new();
    private readonly Func<NetEventTypeCode, NetEventDtoBase?> _takeUsed;

    public ListNetEventDtoProtoFormatter() => _takeUsed = _used.Take;

    public byte[] FormatEvents(IReadOnlyList<NetEventDtoBase> events)
    {
        ArgumentNullException.ThrowIfNull(events);
        var writer = _writers.Value!;
        writer.Stream.SetLength(0);
        for (var i = 0; i < events.Count; i++)
            events[i].WriteInner(writer);
        return writer.Stream.ToArray();
    }

    public IReadOnlyList<NetEventDtoBase> ReadEvents(byte[]? bytes, int count)
    {
        bytes ??= [];
        if (count < 0 || count > bytes.Length / MinEventSize)
            throw new InvalidDataException($"{bytes.Length} bytes cannot hold {count} events");
        _used.TakeBack(_events);
        _reader.Stream.SetBuffer(bytes);
        for (var i = 0; i < count; i++)
        {
            var record = NetEventDtoBase.Family.ReadInner(_reader, out var code, _takeUsed);
            _events.Add(record ?? throw new InvalidDataException($"{code} is empty"));
        }
        return _events;
    }
}
