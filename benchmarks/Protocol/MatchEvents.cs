using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Configs;
using Game.Common.Base;
using Game.Common.Protocol;
using MessagePack;

namespace Benchmarks.Protocol;

/// <summary>The events of a busy tick: 200 property changes in a row, each with its code. Compared with the MessagePack package.</summary>
[MemoryDiagnoser]
[CategoriesColumn]
[GroupBenchmarksBy(BenchmarkLogicalGroupRule.ByCategory)]
public partial class MatchEvents
{
    private const int Count = 200;

    private readonly PlayerProto.Writer _writer = new(new BufferStream(10240));
    private readonly PlayerProto.Reader _reader = new(new BufferStream(0));
    private readonly Change[] _events = new Change[Count];
    private readonly PeerChange[] _peerEvents = new PeerChange[Count];

    private byte[] _bytes = [];
    private byte[] _peerBytes = [];

    public enum ChangeCode
    {
        Int32 = 10,
        Single = 14,
        Vector2 = 17,
        Boolean = 7,
    }

    [GlobalSetup]
    public void Setup()
    {
        for (var i = 0; i < Count; i++)
        {
            (_events[i], _peerEvents[i]) = (i % 4) switch
            {
                0 => ((Change)new Int32Change { NewValue = i }, (PeerChange)new PeerInt32Change { NewValue = i }),
                1 => (new SingleChange { NewValue = i }, new PeerSingleChange { NewValue = i }),
                2 => (new Vector2Change { NewValue = new Vector2(i, 2f) }, new PeerVector2Change { NewValue = new PeerVector2 { X = i, Y = 2f } }),
                _ => (new BooleanChange { NewValue = true }, new PeerBooleanChange { NewValue = true }),
            };
            _events[i].SenderNodeId = 300 + i;
            _events[i].PropertyTypeId = 90;
            _events[i].PropertyId = i % 20;
            _peerEvents[i].SenderNodeId = 300 + i;
            _peerEvents[i].PropertyTypeId = 90;
            _peerEvents[i].PropertyId = i % 20;
        }

        _bytes = Write();
        _peerBytes = WriteWithMessagePack();
    }

    [Benchmark]
    [BenchmarkCategory("write")]
    public byte[] Write()
    {
        _writer.Reset();
        foreach (var change in _events)
            change.WriteInner(_writer);
        return _writer.Stream.ToArray();
    }

    [Benchmark(Baseline = true)]
    [BenchmarkCategory("write")]
    public byte[] WriteWithMessagePack() => MessagePackSerializer.Serialize(_peerEvents);

    [Benchmark]
    [BenchmarkCategory("read")]
    public Change[] Read()
    {
        _reader.Stream.SetBuffer(_bytes);
        var events = new Change[Count];
        for (var i = 0; i < events.Length; i++)
        {
            events[i] = Change.Family.ReadInner(_reader, out _)!;
        }

        return events;
    }

    [Benchmark(Baseline = true)]
    [BenchmarkCategory("read")]
    public PeerChange[] ReadWithMessagePack() => MessagePackSerializer.Deserialize<PeerChange[]>(_peerBytes);

    [ProtoFamily(70, typeof(ChangeCode))]
    public abstract partial class Change
    {
        public int SenderNodeId;
        public int PropertyTypeId;
        public int PropertyId;
    }

    [ProtoSubtype(ChangeCode.Int32)]
    public sealed partial class Int32Change : Change
    {
        public int NewValue;
    }

    [ProtoSubtype(ChangeCode.Single)]
    public sealed partial class SingleChange : Change
    {
        public float NewValue;
    }

    [ProtoSubtype(ChangeCode.Vector2)]
    public sealed partial class Vector2Change : Change
    {
        public Vector2 NewValue;
    }

    [ProtoSubtype(ChangeCode.Boolean)]
    public sealed partial class BooleanChange : Change
    {
        public bool NewValue;
    }

    [MessagePackObject]
    [Union((int)ChangeCode.Int32, typeof(PeerInt32Change))]
    [Union((int)ChangeCode.Single, typeof(PeerSingleChange))]
    [Union((int)ChangeCode.Vector2, typeof(PeerVector2Change))]
    [Union((int)ChangeCode.Boolean, typeof(PeerBooleanChange))]
    public abstract class PeerChange
    {
        [Key(0)] public int SenderNodeId;
        [Key(1)] public int PropertyTypeId;
        [Key(2)] public int PropertyId;
    }

    [MessagePackObject]
    public sealed class PeerInt32Change : PeerChange
    {
        [Key(3)] public int NewValue;
    }

    [MessagePackObject]
    public sealed class PeerSingleChange : PeerChange
    {
        [Key(3)] public float NewValue;
    }

    [MessagePackObject]
    public sealed class PeerVector2Change : PeerChange
    {
        [Key(3)] public PeerVector2 NewValue;
    }

    [MessagePackObject]
    public sealed class PeerBooleanChange : PeerChange
    {
        [Key(3)] public bool NewValue;
    }

    [MessagePackObject]
    public struct PeerVector2
    {
        [Key(0)] public float X;
        [Key(1)] public float Y;
    }
}
