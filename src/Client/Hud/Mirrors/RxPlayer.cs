/*
 * Mirrors a player of the match for the HUD. Values reach it in two ways: Rules binds those that
 * the match reports as changes, and ClientPostUpdate polls CannotAct and Position. Damage is
 * passed on as an event stream, and the active status effects as a collection of their types.
 * CreateStatusEffect makes separate mirrors for the effects themselves.
 */
using System.Collections.ObjectModel;
using Core.Rx;
using Core.Rx.IoC;
using Game.Client.Fight.Actors;
using Game.Common.Base;
using Game.Common.Definitions.Models;
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Common.Fight.PvpCore;
using Game.Common.Fight.StatusEffectsSystem;

namespace KrobleView._Zaridoro.Facade.DI;

public interface IRxPlayer : IRxEntity<Player, IRxPlayer>
{
    /// <summary>The score of the player's team.</summary>
    int Score { get; }

    bool IsDead { get; }

    bool CannotAct { get; }

    bool IsCollectorLead { get; }

    Capabilities CurrentCapabilities { get; }

    float Health { get; }

    float MaxHealth { get; }

    /// <summary>The seconds of the time until the respawn, without its minutes.</summary>
    float RespawnTimerProgress { get; }

    /// <summary>The predicted position of the current player, or the server's position of another one.</summary>
    Vector2 Position { get; }

    IObservable<bool> OnDamageReceived { get; }

    ObservableCollection<StatusEffectType> StatusEffects { get; }
}

public sealed partial class RxPlayer(Player? player) : RxEntity<Player, IRxPlayer>(player), IRxPlayer, IClientPostUpdatable
{
    private readonly ISubject<bool> _onDamageReceived = RxExtensions.CreateSubject<bool>();

    [Observable] public partial int Score { get; private set; }

    [Observable] public partial bool IsDead { get; private set; }

    [Observable] public partial bool CannotAct { get; private set; }

    [Observable] public partial bool IsCollectorLead { get; private set; }

    [Observable] public partial Capabilities CurrentCapabilities { get; private set; }

    [Observable] public partial float Health { get; private set; }

    [Observable] public partial float MaxHealth { get; private set; }

    [Observable] public partial float RespawnTimerProgress { get; private set; }

    [Observable] public partial Vector2 Position { get; private set; }

    public IObservable<bool> OnDamageReceived => _onDamageReceived;

    public ObservableCollection<StatusEffectType> StatusEffects { get; } = [];

    /// <summary>
    /// Returns a mirror already activated in the container. The player keeps no reference to it, so
    /// disposing of it is up to the caller.
    /// </summary>
    public static IRxStatusEffect CreateStatusEffect(Container container, IBaseStatusEffect statusEffect)
    {
        ArgumentNullException.ThrowIfNull(container);
        return container.Activate(new RxStatusEffect(statusEffect));
    }

    public override void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        // A missing player counts as dead, so the HUD needs no separate check for null.
        context.For(Entity).On(player => player == null || player.IsDead).BindToValue(value => IsDead = value);
        context.For(Entity).On(player => player.IsCollectorLead).BindToValue(value => IsCollectorLead = value);
        // The path leads through the profile to the team, so players of one team show the same
        // number.
        context.For(Entity).On(player => player.Profile!.Team!.Score).BindToValue(value => Score = value);
        context.For(Entity).On(player => player.Health).BindToValue(value => Health = value);
        // Without a player the maximum is 1. With Health at its initial 0, a health bar computes 0
        // / 1 = 0.
        context.For(Entity).On(player => player == null ? 1 : player.MaxHealth).BindToValue(value => MaxHealth = value);
        // Seconds is only the seconds part of the time: 1 minute 5 seconds gives 5, not 65. It is
        // also a whole number, despite the float property.
        context.For(Entity).On(player => player.ReSpawnTimer.Remained.Seconds).BindToValue(value => RespawnTimerProgress = value);
        // Only the keys of the dictionary are mirrored. They are unique there, so removal by key
        // takes out the right entry.
        context.For(Entity).On(player => player.StatusEffectHolderBase!.StatusEffects)
            .BindCollection(change => ConvertZaridoroDictionaryToKeyCollection(change, StatusEffects));
        context.For(Entity).On(player => player.CurrentCapabilities).BindToValue(value => CurrentCapabilities = value);
        context.For(Entity).On(player => player.ImpactHealthReceived).Called(isNegative =>
        {
            // Impacts that aren't negative are dropped, so subscribers receive true and never
            // false.
            if (isNegative)
                _onDamageReceived.OnNext(true);
        });
    }

    public void ClientPostUpdate()
    {
        // Without a player both properties keep their initial values, false and the default
        // vector.
        if (Entity is not { } player)
            return;
        CannotAct = player.CannotAct;
        // Falls back to the zero vector while there is no state to view, so (0, 0) doesn't prove
        // that the player stands there.
        Position = player.CurrentStateToView?.Position ?? Vector2.zero;
    }
}
