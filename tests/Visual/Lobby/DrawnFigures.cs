/*
 * Supplies skeletons to screens by compiling the figure drawings on demand instead of loading
 * packed resources. Create is the route with a notifier and TryCreateNow the direct one, and the
 * first calls the second. TryCreateNow finds the drawing by resource id, compiles it on first use
 * through Load, keeps the models and lets the skeleton builder make the result for the descriptor.
 */
using System.Diagnostics.CodeAnalysis;
using ContentBuilder;
using ContentBuilder.Figures;
using Core.Rx.IoC;
using Engine.Graphics;
using Engine.Skeletons;
using Formats.Skeletons;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Skeletons;

namespace Visual.Lobby;

/// <summary>Creates the figures of screens directly from their drawings.</summary>
internal sealed class DrawnFigures : ISkeltaSkeletonManager
{
    // The pixels per unit of the drawing.
    private const float Scale = 1.5f;

    private readonly SkeltaNotifierPool _notifiers = new(new SkeltaNotifierFactory(static () => new SkeltaNotifier(NullLogger.Instance)));
    private readonly SkeltaSkeletonBuilder _builder = new(new SkeltaMaterialsConfig(), NullLogger.Instance);
    /// <summary>
    /// Maps resource ids to drawings once at creation; two drawings with the same id would make
    /// ToDictionary throw.
    /// </summary>
    private readonly Dictionary<string, FigureFiles> _files = FigureFiles.Find(ContentCompiler.FindFolder(AppContext.BaseDirectory))
        .ToDictionary(static files => files.ResourceId);

    /// <summary>
    /// Holds the compiled models by resource id, so a figure is compiled and its texture uploaded
    /// once per instance of this class.
    /// </summary>
    private readonly Dictionary<string, (SkeletonModel Front, SkeletonModel Back)> _models = [];

    /// <summary>
    /// Works synchronously, so the notifier has its answer before the method returns. Without an
    /// open graphics device it gets neither success nor failure.
    /// </summary>
    public void Create<T>(T descriptor, ISkeltaNotifier notifier)
        where T : ISkeltaSkeletonDescriptor
    {
        // Tests open screens without a window, so that nothing can be drawn.
        if (!GraphicsDevice.IsOpen)
            return;
        if (TryCreateNow(descriptor, out var result))
            notifier.Success(result);
        else
            notifier.Fail();
    }

    /// <summary>
    /// Nothing is given back per descriptor, since the models stay in _models for later requests.
    /// </summary>
    public void Release(ISkeltaSkeletonDescriptor descriptor)
    {
    }

    public void LockResources(IEnumerable<string> resourceIds)
    {
    }

    public void UnlockResources(IEnumerable<string> resourceIds)
    {
    }

    /// <summary>
    /// Returns false for an id without a drawing; otherwise the builder decides. Unlike Create, it
    /// does not check for a graphics device, which a first request needs for the texture.
    /// </summary>
    public bool TryCreateNow(ISkeltaSkeletonDescriptor descriptor, [NotNullWhen(true)] out ISkeltaSkeletonBuilderResult? result)
    {
        result = null;
        if (!_files.TryGetValue(descriptor.ResourceId, out var files))
            return false;
        // The scale goes into the models when they are first loaded. The key is the id alone, so
        // the first descriptor of an id sets the scale for later ones.
        if (!_models.TryGetValue(descriptor.ResourceId, out var models))
            _models.Add(descriptor.ResourceId, models = Load(files, (descriptor as StaticSkeltaSkeletonDescriptor)?.Scale ?? SkeltaSkeletonPacker.SkeltaScale));
        // Players need both sides to turn around, while static figures use the front alone.
        ISkeltaSkeletonPackResult pack = descriptor is PlayerSkeltaSkeletonDescriptor
            ? new PlayerSkeltaSkeletonPackResult([], models.Front, models.Back)
            : new StaticSkeltaSkeletonPackResult([], models.Front);
        return _builder.TryBuild(descriptor, pack, out result);
    }

    public ISkeltaNotifier GetNotifier(ICompositeDisposable compositeDisposable) => _notifiers.GetNotifier(compositeDisposable);

    public void Reset()
    {
    }

    public void Dispose()
    {
    }

    /// <summary>
    /// Compiles a single drawing, hence the index 0 below. Front and back share one atlas and
    /// texture, and a figure without a back gets its front for both.
    /// </summary>
    private static (SkeletonModel Front, SkeletonModel Back) Load(FigureFiles files, float scale)
    {
        var (figures, page) = FigureCompiler.Compile([files], Scale);
        var texture = Texture2D.FromPremultiplied(page.Picture.Width, page.Picture.Height, page.Picture.Pixels, hasMipmaps: true, files.Name);
        return (Model(figures[0].Front), Model(figures[0].Back ?? figures[0].Front));

        SkeletonModel Model(SkeletonData data) => new(data, page.Atlas, texture, scale);
    }
}
