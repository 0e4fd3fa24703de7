/*
 * Times the project's own profile serializer against MessagePack, once for writing and once for
 * reading. Setup builds the data through the benchmark methods themselves: Write encodes the
 * sample profile, MessagePack decodes those bytes into the peer type, and WriteWithMessagePack
 * encodes that again. Both sides therefore work on the same player, each reading its own format.
 */
using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Configs;
using Game.Common.Entities.Profile;
using Game.Common.Protocol;
using MessagePack;
using MessagePack.Resolvers;

namespace Benchmarks.Protocol;

/// <summary>Writing and reading a whole player profile, compared with the MessagePack package with numbered keys.</summary>
[MemoryDiagnoser]
[CategoriesColumn]
[GroupBenchmarksBy(BenchmarkLogicalGroupRule.ByCategory)]
public class PlayerProfile
{
    private readonly PlayerProto.Writer _writer = new(new BufferStream(10240));
    private readonly PlayerProto.Reader _reader = new(new BufferStream(0));

    private UserProfileEntry _profile = null!;
    private Peer.UserProfileEntry _peerProfile = null!;
    private byte[] _bytes = [];
    private byte[] _peerBytes = [];

    [GlobalSetup]
    public void Setup()
    {
        _profile = SampleProfile.Create();
        _bytes = Write();
        // The custom formatter comes before the standard resolver, so it handles the types it
        // knows and the rest falls through. The timed MessagePack calls run with the default
        // options instead.
        var times = MessagePackSerializerOptions.Standard.WithResolver(CompositeResolver.Create([new PeerTimes()], [StandardResolver.Instance]));
        _peerProfile = MessagePackSerializer.Deserialize<Peer.UserProfileEntry>(_bytes, times);
        _peerBytes = WriteWithMessagePack();
        // The size matters for the allocations. Our format needs more bytes for dates.
        Console.WriteLine($"// {_bytes.Length} bytes, the package's own {_peerBytes.Length}");
    }

    [Benchmark]
    [BenchmarkCategory("write")]
    public byte[] Write()
    {
        // One writer serves all calls, so it has to start afresh for each profile.
        _writer.Reset();
        UserProfileEntry.WriteProto(_writer, _profile);
        return _writer.Stream.ToArray();
    }

    [Benchmark(Baseline = true)]
    [BenchmarkCategory("write")]
    public byte[] WriteWithMessagePack() => MessagePackSerializer.Serialize(_peerProfile);

    [Benchmark]
    [BenchmarkCategory("read")]
    public UserProfileEntry? Read()
    {
        _reader.Stream.SetBuffer(_bytes);
        return UserProfileEntry.ReadProto(_reader);
    }

    [Benchmark(Baseline = true)]
    [BenchmarkCategory("read")]
    public Peer.UserProfileEntry ReadWithMessagePack() => MessagePackSerializer.Deserialize<Peer.UserProfileEntry>(_peerBytes);
}
