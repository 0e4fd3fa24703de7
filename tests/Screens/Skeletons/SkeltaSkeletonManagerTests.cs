/*
 * Checks how the skeleton manager shares packed figures: what is packed, how much at a time, who
 * gets a result and when assets are unloaded. Both neighbours of the manager are fakes: Packer
 * holds each task until a test completes or fails it by its id, and Assets records what is
 * unloaded. Ask sends a request whose outcome ends up in _built or _failures. The first request
 * reaches the packer at once; those that have to wait for a turn start during _coroutines.Update,
 * which stands for a frame.
 */
using Core.Coroutines;
using Core.Rx;
using Core.Rx.IoC;
using Engine.Graphics;
using Engine.Hosting;
using Engine.Skeletons;
using Formats.Skeletons;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Resources;
using Screens.Skeletons;

namespace Screens.Tests.Skeletons;

public sealed class SkeltaSkeletonManagerTests : IDisposable
{
    private static readonly RxFacade Rx = new();
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly CoroutineManagerBase _coroutines = new(4, 100, NullLogger.Instance);
    private readonly ICompositeDisposable _owner = Rx.CreateCompositeDisposable();
    private readonly Packer _packer = new();
    private readonly Assets _assets = new();
    private readonly List<ISkeltaSkeletonBuilderResult> _built = [];
    private readonly SkeltaSkeletonManager _manager;
    private int _failures;

    public SkeltaSkeletonManagerTests() => _manager = new SkeltaSkeletonManager(
        _coroutines,
        _assets,
        _packer,
        new SkeltaSkeletonBuilder(new SkeltaMaterialsConfig(), NullLogger.Instance),
        new SkeltaNotifierFactory(static () => new SkeltaNotifier(NullLogger.Instance)),
        Rx,
        NullLogger.Instance);

    [Fact]
    public void EqualFiguresArePackedOnce()
    {
        Ask("a");
        Ask("a");
        _coroutines.Update(0.02f);
        Ask("a");
        // Three requests, before and after a frame, must lead to one task, whose completion then
        // answers all of them.
        Assert.Single(_packer.Tasks);
        _packer.Complete("a");
        Assert.Equal(3, _built.Count);
        // The figure is packed by now, so this request is answered within the call, without
        // another Complete.
        Ask("a");
        Assert.Equal(4, _built.Count);

        // Callers share the packed data, but each has an animation of its own.
        Assert.Equal(4, _built.Cast<StaticSkeltaSkeletonBuilderResult>().Select(static result => result.Animation).Distinct().Count());
        // Four releases for four requests unload the asset once, and a fifth changes nothing.
        _built.ForEach(result => _manager.Release(result.Descriptor));
        Assert.Equal(["a"], _assets.Unloaded);
        _manager.Release(_built[0].Descriptor);
        Assert.Equal(["a"], _assets.Unloaded);
    }

    [Fact]
    public void AtMostThreeFiguresArePackedAtATimeAndOneStartsPerFrame()
    {
        var counts = new List<int>();
        foreach (var id in (string[])["a", "b", "c", "d", "e"])
            Ask(id);
        for (var frame = 0; frame < 5; frame++)
        {
            // The count is taken before the update, so the first entry is the pack that the
            // requests started themselves. Each later entry shows what one update added, up to
            // three.
            counts.Add(_packer.Tasks.Count);
            _coroutines.Update(0.02f);
        }
        Assert.Equal([1, 2, 3, 3, 3], counts);
        // This frees one place, which the next update gives to d, the next in line, while e goes
        // on waiting.
        _packer.Complete("b");
        _coroutines.Update(0.02f);
        Assert.Equal(["a", "c", "d"], _packer.Tasks.Select(static task => task.Descriptor.ResourceId));
    }

    [Fact]
    public void CallersDisposedDuringPackingGetNoFigure()
    {
        // The request that leaves is the one that started the pack. Disposing its owner drops its
        // own result only; the second caller still gets a figure.
        var leaving = Rx.CreateCompositeDisposable();
        Ask("a", leaving);
        Ask("a");
        _coroutines.Update(0.02f);
        leaving.Dispose();
        _packer.Complete("a");
        Assert.Single(_built);

        var figure = Ask("b");
        _coroutines.Update(0.02f);
        // Releasing before the pack is complete gives up the request: the late result builds
        // nothing, and the asset is still unloaded.
        _manager.Release(figure);
        _packer.Complete("b");
        Assert.Single(_built);
        Assert.Equal(["b"], _assets.Unloaded);
    }

    [Fact]
    public void FailedPackIsRetriedByTheNextRequest()
    {
        Ask("a");
        // No update is needed before this, as the first request is already with the packer.
        _packer.Fail("a");
        Assert.Equal(1, _failures);
        _coroutines.Update(0.02f);
        // A failure isn't remembered: Complete finds a task only if this request was packed anew.
        Ask("a");
        _packer.Complete("a");
        Assert.Single(_built);
    }

    [Fact]
    public void FigureWithAnAssetOfAnotherTypeFailsAndDoesNotStopOthers()
    {
        // The packer throws for this id. The manager has to turn that into one failure, and the
        // exception must not reach the caller or block the next figure.
        Ask("atlas");
        Ask("a");
        _coroutines.Update(0.02f);
        _packer.Complete("a");
        Assert.Equal((1, 1), (_failures, _built.Count));
    }

    [Fact]
    public void OnlyOwnAssetsAreUnloadedAndNotWhileLocked()
    {
        // This asset was loaded by someone else, who also unloads it.
        var descriptor = Describe("room");
        Assert.True(_manager.TryCreateNow(descriptor, out _));
        _manager.Release(descriptor);
        Assert.Empty(_assets.Unloaded);

        var figure = Ask("a");
        _packer.Complete("a");
        // The lock holds back the unload that the release would cause, and unlocking makes up for
        // it.
        _manager.LockResources(["a"]);
        _manager.Release(figure);
        Assert.Empty(_assets.Unloaded);
        _manager.UnlockResources(["a"]);
        Assert.Equal(["a"], _assets.Unloaded);
    }

    [Fact]
    public void FiguresCanBeCreatedAgainAfterAReset()
    {
        foreach (var id in (string[])["a", "b", "c", "d"])
            Ask(id);
        // After two updates three figures are being packed and d waits, so the reset comes when
        // all places are taken.
        _coroutines.Update(0.02f);
        _coroutines.Update(0.02f);
        _manager.Reset();
        // The fake keeps its tasks on a reset. With the old one still there, Complete would find
        // two tasks for a and throw.
        _packer.Tasks.Clear();
        Ask("a");
        // The new request is with the packer without an update, so the reset has freed the places.
        _packer.Complete("a");
        Assert.Single(_built);
    }

    public void Dispose() => _host.Dispose();

    private static StaticSkeltaSkeletonDescriptor Describe(string id) => new(id, isForUIs: false, scale: 1f, fitInRect: false);

    /// <summary>
    /// Returns the descriptor because a release needs it. Without an owner of its own, the request
    /// belongs to _owner, which lasts for the whole test.
    /// </summary>
    private ISkeltaSkeletonDescriptor Ask(string id, ICompositeDisposable? owner = null)
    {
        var descriptor = Describe(id);
        _manager.Create(descriptor, _manager.GetNotifier(owner ?? _owner)
            .OnSuccess((ISkeltaSkeletonBuilderResult result) => _built.Add(result))
            .OnFail(() => _failures++));
        return descriptor;
    }

    private sealed class Packer : ISkeltaSkeletonPacker
    {
        public List<(ISkeltaSkeletonDescriptor Descriptor, ISkeltaNotifier Notifier)> Tasks { get; } = [];

        public void PackAsync(ISkeltaSkeletonDescriptor descriptor, ISkeltaNotifier notifier)
        {
            // The resource manager throws if the asset is already loaded and of another type.
            if (descriptor.ResourceId == "atlas")
                throw new InvalidOperationException("on purpose");
            Tasks.Add((descriptor, notifier));
        }

        /// <summary>
        /// Answers within the call and leaves no task, so a figure made this way needs no Complete.
        /// </summary>
        public bool TryPack(ISkeltaSkeletonDescriptor? descriptor, out ISkeltaSkeletonPackResult? result)
        {
            result = Pack(descriptor!.ResourceId);
            return true;
        }

        /// <summary>
        /// The task is removed before the notifier is called, so requests made from a callback no
        /// longer meet it.
        /// </summary>
        public void Complete(string id) => Take(id).Success(Pack(id));

        public void Fail(string id) => Take(id).Fail();

        public void Reset()
        {
        }

        public void Dispose()
        {
        }

        private static StaticSkeltaSkeletonPackResult Pack(string id)
        {
            var data = new SkeletonData { Bones = [], Pieces = [], Skins = [], Clips = [] };
            return new StaticSkeltaSkeletonPackResult([id], new SkeletonModel(data, new AtlasData(1, 1, []), Texture2D.White, 1f));
        }

        private ISkeltaNotifier Take(string id)
        {
            // Throws unless exactly one task has the id, so a test also fails if a figure is
            // packed twice or not at all.
            var task = Tasks.Single(task => task.Descriptor.ResourceId == id);
            Tasks.Remove(task);
            return task.Notifier;
        }
    }

    /// <summary>
    /// Says that everything is cached and records unloads. The members that throw are those the
    /// manager must not call in these tests.
    /// </summary>
    private sealed class Assets : IResourceManager
    {
        public IResourceResolver Resolver => throw new NotSupportedException();

        public List<string> Unloaded { get; } = [];

        public bool IsCached(IEnumerable<string> resources) => true;

        public bool IsCached(string resourceId) => true;

        public void Unload(IEnumerable<string> resourcesId) => Unloaded.AddRange(resourcesId);

        public void Unload(string resourceId) => Unloaded.Add(resourceId);

        public void UnloadUnused() => throw new NotSupportedException();

        public void LoadAsync<T>(string resourceId, IResourceNotifier notifier)
            where T : class => throw new NotSupportedException();

        public void PreloadAsync(IEnumerable<string> resourceIds, IResourceNotifier notifier) => throw new NotSupportedException();

        public T PickFromCache<T>(string resourceId)
            where T : class => throw new NotSupportedException();

        public IResourceNotifier GetNotifier(ICompositeDisposable compositeDisposable) => throw new NotSupportedException();

        public void Reset()
        {
        }

        public void Dispose()
        {
        }
    }
}
