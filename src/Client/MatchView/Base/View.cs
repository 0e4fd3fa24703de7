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
/// Draws a part of a running match: a component of the scene that is an entity of the match as well. It gets a service by declaring a
/// property of the service's type, and ends together with its object.
/// </summary>
/// <example><code>
/// public sealed partial class GraveView : View&lt;Grave&gt;
/// {
///     public ILocalizer Localizer { get; private set; } = null!;     // there from OnStart on
///
///     public override void Rules(ListenerContext context)
///     {
///         base.Rules(context);
///         context.For(this).On(view => view.Model!.Krobles).BindToValue(Show);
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

    /// <summary>What is drawn, where that is not the view's own object.</summary>
    protected Transform? Graphics { get; set; }

    protected static ILogger Log => field ??= LogManager.GetLogger<View>();

    protected InteractiveObjectSettings InteractiveObjectSettings =>
        BaseDataFacade.Instance.Location.GetInteractiveObjectSettings(RoomIdentity.Id);

    /// <summary>Once, after the view has started.</summary>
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

/// <summary>Tells which entity a view shows.</summary>
public interface IModelView : IEntity
{
    object? ModelObject { get; }

    SceneObject SceneObject { get; }
}

public interface IModelView<out TModel> : IModelView
{
    TModel? Model { get; }
}

/// <summary>Shows one entity, and ends with it unless it says otherwise.</summary>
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
    /// <summary>The object that shows an entity, if any does.</summary>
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
