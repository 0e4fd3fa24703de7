using Engine;
using Engine.Rendering;
using Game.Common.Definitions;
using Game.Common.Entities;
using KrobleView.Animations;
using Screens.Skeletons;

namespace KrobleView;

/// <summary>Base class of views that show a figure without an entity.</summary>
public abstract partial class SkeltaView : View
{
    private ViewFigure? _figure;

    [Authored(false)]
    public ISkeltaSkeletonManager SkeltaSkeletonManager { get; private set; } = null!;

    public abstract string SkeltaResourceId { get; }

    public abstract SortingLayer SortingLayer { get; }

    public virtual float SkeltaScale => ViewFigure.CommonScale;

    public StaticSkeltaSkeletonBuilderResult? BuilderResult => _figure?.Result;

    public ISkeltaSkeletonAnimation? SkeletonAnimation => _figure?.Controller.SkeletonAnimation;

    /// <summary>Plays the figure's animations. Does nothing if there is no figure.</summary>
    public SkeletonAnimationController AnimationController => _figure?.Controller ?? SkeletonAnimationController.None;

    public Renderer? Renderer => _figure?.Renderer;

    public override void OnStart()
    {
        base.OnStart();
        _figure = new ViewFigure(this, SkeltaSkeletonManager, SkeltaResourceId, SkeltaScale);
        Graphics = _figure.Transform;
        Graphics.SceneObject.SetLayer(SortingLayer, 0);
    }

    public override void OnFinish()
    {
        base.OnFinish();
        _figure?.Dispose();
        _figure = null;
    }
}

/// <summary>Base class of views that show an entity as a figure.</summary>
/// <example><code>
/// public sealed partial class StallView : SkeltaView&lt;Stall&gt;
/// {
///     public override string SkeltaResourceId => "skeltas_stalls_lemonade";
///
///     public override SortingLayer SortingLayer => SortingLayer.Main;
///
///     public override void Rules(ListenerContext context)
///     {
///         base.Rules(context);
///         context.For(this).On(view => view.Model!.IsOpen).BindToValue(isOpen => AnimationController.SwitchTo(isOpen ? "open" : "idle"));
///     }
/// }
/// </code></example>
public abstract partial class SkeltaView<TModel> : View<TModel>
    where TModel : class, IEntity
{
    private ViewFigure? _figure;

    [Authored(false)]
    public ISkeltaSkeletonManager SkeltaSkeletonManager { get; private set; } = null!;

    public virtual int InLayerOrder => 0;

    public virtual float SkeltaScale => ViewFigure.CommonScale;

    public abstract string SkeltaResourceId { get; }

    public abstract SortingLayer SortingLayer { get; }

    /// <inheritdoc cref="SkeltaView.BuilderResult"/>
    public StaticSkeltaSkeletonBuilderResult? BuilderResult => _figure?.Result;

    public ISkeltaSkeletonAnimation? SkeletonAnimation => _figure?.Controller.SkeletonAnimation;

    /// <inheritdoc cref="SkeltaView.AnimationController"/>
    public SkeletonAnimationController AnimationController => _figure?.Controller ?? SkeletonAnimationController.None;

    public Renderer? Renderer => _figure?.Renderer;

    public override void OnStart()
    {
        base.OnStart();
        _figure = new ViewFigure(this, SkeltaSkeletonManager, SkeltaResourceId, SkeltaScale);
        Graphics = _figure.Transform;
        // Sorts the whole view, since derived classes attach more objects to it.
        SceneObject.SetLayer(SortingLayer, InLayerOrder);
    }

    public override void OnFinish()
    {
        base.OnFinish();
        _figure?.Dispose();
        _figure = null;
    }
}

/// <summary>The figure of a view, on a child object.</summary>
internal sealed class ViewFigure : IDisposable
{
    private const float ScaleWithoutSettings = 0.001f;

    private readonly ISkeltaSkeletonManager _manager;

    public ViewFigure(View view, ISkeltaSkeletonManager manager, string resourceId, float scale)
    {
        if (!GraphicManager.TryCreateSkeleton(manager, resourceId, scale, out var result))
            throw new InvalidOperationException($"Failed to create Skelta Skeleton Animation for SkeltaResourceId: {resourceId}, Object:{view}");
        _manager = manager;
        Result = result;
        Controller = new SkeletonAnimationController(result);
        Renderer = Transform.SceneObject.GetComponentInChildren<Renderer>()!;
        Transform.SetParent(view.Transform, keepWorld: false);
    }

    public static float CommonScale => (float?)BaseDataFacade.Instance.CommonSettings?.SkeltaScale ?? ScaleWithoutSettings;

    public StaticSkeltaSkeletonBuilderResult Result { get; }

    public SkeletonAnimationController Controller { get; }

    public Renderer Renderer { get; }

    public Transform Transform => Result.Animation!.Transform;

    public void Dispose()
    {
        _manager.Release(Result.Descriptor);
        Result.Dispose();
    }
}
