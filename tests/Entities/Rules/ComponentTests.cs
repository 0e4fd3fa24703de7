/*
 * Checks that entities need not derive from Entity: a view with a foreign base class can be
 * created, follow rules and be destroyed with its model. The rules sit in the generic View, and
 * PlayerComponent only closes it over Player.
 */
using Game.Common.Entities;
using Sample;

namespace Entities.Tests.Rules;

/// <summary>Represents a class of another framework.</summary>
public class SceneComponent
{
    public bool IsVisible { get; set; }
}

/// <summary>An entity with another base class, from which a generic one is derived.</summary>
public abstract partial class View : SceneComponent, IListener
{
    public Node Node { get; set; } = null!;

    public virtual void Rules(ListenerContext context)
    {
    }
}

public abstract partial class View<TModel> : View
    where TModel : class, IActor
{
    [Tracked] public virtual partial TModel? Model { get; set; }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        // Binding also passes on the current value, so a view of a living model is visible without
        // any change.
        context.For(this).On(view => view.Model!.IsDead).BindToValue(isDead => IsVisible = !isDead);
        // The rule hears of each destroyed TModel in the match, hence the comparison with the
        // view's own Model.
        context.For<TModel>().When(LifetimeEventType.OnDestroyed).Do(model =>
        {
            if (model == Model)
                this.DestroySelf();
        });
    }
}

public class PlayerComponent : View<Player>;

public class ComponentTests
{
    [Fact]
    public void ComponentFollowsItsModelAndIsDestroyedWithIt()
    {
        var core = new MatchCore();
        // View is no Entity, so the constructor registered by MatchCore doesn't cover it.
        core.Container.AddCtor<View>(static type => Activator.CreateInstance(type)!);
        core.Container.Create<Clock>();
        var (player, other) = (core.Container.Create<Player>(), core.Container.Create<Player>());
        var view = core.Container.Create<PlayerComponent>(view => view.Model = player);
        Assert.True(view.IsVisible);

        player.IsDead = true;
        Assert.False(view.IsVisible);
        // The rule is named after the open generic class that declares it, not after
        // PlayerComponent.
        Assert.Contains("Rule_Entities.Tests.Rules.View`1_1", Metatype.Of(view).Rules.Keys);

        other.DestroySelf();
        Assert.Equal(NodeState.Managed, view.Node.State);
        player.DestroySelf();
        Assert.Equal(NodeState.Destroyed, view.Node.State);
    }
}
