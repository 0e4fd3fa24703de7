using Client.App;
using Core.Logging;
using Engine;
using Game.Common.Base;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.InteractiveObjects;
using Game.Common.Entities;
using Microsoft.Extensions.Logging;
using Screens.Resources;

namespace KrobleView;

/// <summary>
/// Base class of everything that draws a part of a running match. A view is both a component of the scene and an entity of the match. Services
/// are injected into its properties by type. The view ends together with its scene object.
/// </summary>
/// <example><code>
/// public sealed partial class GraveView : View&lt;Grave&gt;
/// {
///     public ILocalizer Localizer { get; private set; } = null!;     // injected before OnStart
///
///     public override void Rules(ListenerContext context)
///     {
///         base.Rules(context);
///         context.For(this).On(view => view.Model!.ResourceAmount).BindToValue(Show);
///     }
/// }
/// </code></example>
public abstract partial class View : Component, IListener, IManagedLifetime
{
    [Authored(false)]
    public Node Node { get; set; } = null!;

    [Authored(false)]
    public IResourcesLocator Resources { get; private set; } = null!;

    [Authored(false)]
    public IRoomIdentity RoomIdentity { get; private set; } = null!;

    [Authored(false)]
    public ViewManager ViewManager { get; private set; } = null!;

    [Authored(false)]
    public Rnd Rnd { get; private set; } = null!;

    /// <summary>The transform of the view's graphics, which may differ from its own.</summary>
    protected Transform? Graphics { get; set; }

    protected static ILogger Log => field ??= LogManager.GetLogger<View>();

    protected InteractiveObjectSettings InteractiveObjectSettings =>
        BaseDataFacade.Instance.Location.GetInteractiveObjectSettings(RoomIdentity.Id);

    /// <summary>Adds the rules of the view. Called after <see cref="OnStart"/>, and again each time a pooled bullet or effect is reused.</summary>
    public virtual void Rules(ListenerContext context)
    {
    }

    public virtual void OnStart()
    {
    }

    public virtual void OnFinish()
    {
        if (this.IsAlive() && SceneObject.IsAlive())
            SceneObject.Destroy();
    }

    public override string ToString() => Node?.ToString() ?? "";

    protected override void OnDestroy() => Node?.Container.Destroy(this);
}

/// <summary>A view that shows an entity.</summary>
public interface IModelView : IEntity
{
    object? ModelObject { get; }

    SceneObject SceneObject { get; }
}

public interface IModelView<out TModel> : IModelView
{
    TModel? Model { get; }
}

/// <summary>Base class of views that show one entity. By default, the view is destroyed together with its entity.</summary>
public abstract partial class View<TModel> : View, IModelView<TModel>
    where TModel : class, IEntity
{
    [Tracked, Authored(false)] public partial TModel? Model { get; set; }

    object? IModelView.ModelObject => Model;

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For<TModel>().When(LifetimeEventType.OnDestroyed).Do(model =>
        {
            if (model != Model)
                return;
            OnModelDestroyed();
            Model = null;
        });
    }

    protected virtual void OnModelDestroyed() => this.DestroySelf();
}

public static class ModelViewExtensions
{
    /// <summary>Returns the scene object of the view that shows an entity, or null if there is none.</summary>
    public static SceneObject? FindViewOf(this IEntity entity, object model)
    {
        foreach (var view in entity.GetAll<IModelView>())
        {
            if (view.ModelObject == model)
                return view.SceneObject;
        }
        return null;
    }
}
