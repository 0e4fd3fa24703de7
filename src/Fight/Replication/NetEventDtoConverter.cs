using Game.Common.Fight.Generated;
using Game.Server.Fight.Actors.Activatables;
using Game.Server.Fight.Actors.Activatables.Activator;

namespace Game.Common.Fight;

public sealed class NetEventDtoConverter : INetEventDtoConverter
{
    // An empty record of each class stands for the class.
    private static readonly Dictionary<Type, FightNetEventDto> RecordsByEvent = CreateRecords();

    /// <summary>Whether changes and signals with such a value can travel.</summary>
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
        // Properties of these types have no record of their own and travel as their nearest relative.
        records.Add(typeof(FieldChangedNetEvent<BattleProfileCommon>), new FcBattleProfileDto());
        records.Add(typeof(FieldChangedNetEvent<ActivatableObject>), new FcActorDto());
        records.Add(typeof(FieldChangedNetEvent<ActivatorCompound>), new FcActivatorBaseDto());
        return records;
    }
}

/// <summary>The events of one tick as the bytes of a message.</summary>
public interface IListNetEventDtoProtoFormatter
{
    byte[] FormatEvents(IReadOnlyList<NetEventDtoBase> events);

    /// <summary>The result is good until the next call, which uses it again.</summary>
    IReadOnlyList<NetEventDtoBase> ReadEvents(byte[]? bytes, int count);
}

/// <summary>Events stand back to back, each with its code: the count travels beside them. Each client reads with its own.</summary>
public sealed class ListNetEventDtoProtoFormatter : IListNetEventDtoProtoFormatter
{
    private const int LeastEventSize = 5;
    private const int InitialCapacity = 10240;

    // A server runs many matches side by side.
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
        if (count < 0 || count > bytes.Length / LeastEventSize)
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
