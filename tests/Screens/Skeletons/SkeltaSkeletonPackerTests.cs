/*
 * Runs the packer on small files made in memory and checks which figures can be unpacked. Pack
 * sends the request first and then delivers the asset by hand, so the callbacks have run when it
 * returns the result, or null after a failure.
 */
using Core.Rx;
using Engine.Graphics;
using Engine.Skeletons;
using Formats.Skeletons;
using Screens.Resources;
using Screens.Skeletons;

namespace Screens.Tests.Skeletons;

public sealed class SkeltaSkeletonPackerTests
{
    private static readonly byte[] Figure = SkeletonFile.Write(new SkeletonData { Bones = [], Pieces = [], Skins = [], Clips = [] });
    private static readonly byte[] Atlas = SkeletonFile.Write(new AtlasData(1, 1, []));

    private readonly FakeResources _resources = new();
    private readonly TestLog _log = new();

    [Fact]
    public void FigureThatCannotBeUnpackedFailsAndIsUnloaded()
    {
        Assert.NotNull(Pack(isPlayer: false, Figure, back: null));
        Assert.NotNull(Pack(isPlayer: true, Figure, back: Figure));
        Assert.Empty(_resources.Unloaded);

        // A player figure of type FrontAndBack needs its back too, while a static one does with
        // the front. The three bytes of the next case are no skeleton file.
        Assert.Null(Pack(isPlayer: true, Figure, back: null));
        Assert.Null(Pack(isPlayer: false, [1, 2, 3], back: null));
        // Each failure unloads the asset and logs one message; the two successes left it loaded.
        Assert.Equal(["a", "a"], _resources.Unloaded);
        Assert.Equal(2, _log.Take().Length);
    }

    private ISkeltaSkeletonPackResult? Pack(bool isPlayer, byte[] front, byte[]? back)
    {
        var (result, isOver) = ((ISkeltaSkeletonPackResult?)null, false);
        ISkeltaSkeletonDescriptor descriptor = isPlayer
            ? new PlayerSkeltaSkeletonDescriptor(0f, false, SkeltaSkeletonType.FrontAndBack, "default", "a", [], [], [], [], [])
            : new StaticSkeltaSkeletonDescriptor("a", isForUIs: false, scale: 1f, fitInRect: false);
        new SkeltaSkeletonPacker(new ResourcesLocator(_resources), new RxFacade(), _log).PackAsync(
            descriptor,
            new SkeltaNotifier(_log).OnSuccess((ISkeltaSkeletonPackResult pack) => result = pack).OnDisposed(_ => isOver = true));
        _resources.Deliver("a", new SkeltaModelInformer { JsonFront = front, JsonBack = back, AtlasFront = Atlas, TextureFront = Texture2D.White });
        // The notifier has to be disposed after success and failure alike. Without this check,
        // null could also mean that no answer came.
        Assert.True(isOver);
        return result;
    }
}
