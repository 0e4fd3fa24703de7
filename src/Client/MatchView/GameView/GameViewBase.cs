using System.Numerics;
using Core.Client.UI;
using Core.Logging;
using Engine;
using Game.Client.Fight;
using Game.Client.Fight.Actors;
using Game.Common.Entities;
using Game.Common.Fight.WeaponSystem;
using Game.Common.Fight.WeaponSystem.Weapons.Client;
using KrobleView.MatchView.Bullets;
using KrobleView.MatchView.Effects.EnemyAttackViews;

namespace KrobleView.MatchView;

/// <summary>The root view of a match. Creates the camera and the views of players, weapons and arena. Derived classes open the screens.</summary>
public abstract partial class GameViewBase : View
{
    [Authored(false)]
    public Domain Domain { get; private set; } = null!;

    [Authored(false)]
    public Container Container { get; private set; } = null!;

    [Authored(false)]
    public IUIManager UIManager { get; private set; } = null!;

    [Authored(false)]
    public GameCamera Camera { get; private set; } = null!;

    public override void OnStart()
    {
        base.OnStart();
        this.Create<AttackViewProviderEntity>();
        Camera = ViewManager.CreateView<GameCamera>(Vector2.Zero);
        Container.AddResolver<ICameraShakeManager>(_ => Camera);
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For<Player>().When(LifetimeEventType.Created).Do(player => Show(player, CreatePlayerView));
        context.For<BaseClientWeaponAdapter>().When(LifetimeEventType.Created).Do(adapter =>
        {
            CreateWeaponView(adapter.MainWeapon);
            CreateWeaponView(adapter.RageWeapon);
        });
        context.For<Arena>().When(LifetimeEventType.Created).Do(arena => Show(arena, model => this.Create<ArenaView>(view => view.Model = model)));
    }

    public override void OnFinish()
    {
        // The arena stays visible behind the results, but must not be heard.
        if (Camera.IsAlive())
            Camera.StopListening();
        base.OnFinish();
    }

    /// <summary>
    /// Closes the screens. Called when the results arrive, since the client may not process the last state of the match any more, and when the view
    /// ends.
    /// </summary>
    public abstract void CloseScreens();

    private void CreateWeaponView(BaseWeaponSyncModel? weapon)
    {
        if (weapon is not null)
            Show(weapon, model => this.Create<WeaponView>(view => view.Model = model));
    }

    /// <summary>Creates a view. If that fails, the entity still takes part in the match.</summary>
    protected static void Show<TModel>(TModel model, Action<TModel> create)
        where TModel : class, IEntity
    {
        try
        {
            create(model);
        }
        catch (Exception error)
        {
            Log.Error($"Unable to show {model}", error);
        }
    }

    private void CreatePlayerView(Player player)
    {
        var view = this.Create<PlayerView>(view => view.Model = player);
        if (player.Profile?.IsCurrent is true)
            Camera.PlayerView = view;
    }
}
