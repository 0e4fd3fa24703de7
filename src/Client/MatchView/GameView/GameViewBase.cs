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

/// <summary>
/// Stands for the match as a whole: makes what is there once for each player or once at all. Its heirs open the screens that belong to
/// the mode.
/// </summary>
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
        // The arena stays behind the results, and what still moves there is not to be heard.
        if (Camera.IsAlive())
            Camera.StopListening();
        base.OnFinish();
    }

    /// <summary>The match is over: its results come before its last state.</summary>
    public abstract void CloseScreens();

    private void CreateWeaponView(BaseWeaponSyncModel? weapon)
    {
        if (weapon is not null)
            Show(weapon, model => this.Create<WeaponView>(view => view.Model = model));
    }

    /// <summary>What can't be shown must not keep its entity from taking part in the match.</summary>
    protected static void Show<TModel>(TModel model, Action<TModel> create)
        where TModel : class, IEntity
    {
        try
        {
            create(model);
        }
        catch (Exception error)
        {
            // Whatever is wrong with a picture, the match goes on.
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
