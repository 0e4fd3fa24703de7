/*
 * Mirrors the state and remaining time of a match, and passes its deaths and rewards on as
 * observable streams. RxMatch copies values through bindings, while RxActivityTracker listens to
 * two events of its entity, converts the parameters into HUD records and pushes them into
 * subjects. Consumers subscribe to these subjects through read-only observables, which end with
 * the disposal of the tracker.
 */
using Core.Rx;
using Core.Rx.IoC;
using Game.Client.Fight;
using Game.Client.Fight.GameModes;
using Game.Client.Fight.RxFacade;
using Game.Common.Entities;
using Game.Common.Fight.Actors;

namespace KrobleView._Zaridoro.Facade.DI;

public interface IRxMatch : IRxEntity<IGameMode, IRxMatch>
{
    MatchState State { get; }

    /// <summary>The remaining time in whole seconds.</summary>
    int RemainedSeconds { get; }
}

public sealed partial class RxMatch(IGameMode? gameMode) : RxEntity<IGameMode, IRxMatch>(gameMode), IRxMatch
{
    [Observable] public partial MatchState State { get; private set; }

    [Observable] public partial int RemainedSeconds { get; private set; }

    public override void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For(Entity).On(mode => mode.State).BindToValue(value => State = value);
        // The cast drops the fraction, so 12.9 seconds are shown as 12, and 0 appears during the
        // whole last second.
        context.For(Entity).On(mode => mode.MatchTimer.Remained.TotalSeconds).BindToValue(value => RemainedSeconds = (int)value);
    }
}

public interface IRxActivityTracker : IRxEntity<ActivityTracker, IRxActivityTracker>
{
    IObservable<RxDeathReason> OnPlayerDead { get; }

    IObservable<RxActivityRewardParameters> OnScoreChanged { get; }
}

/// <summary>Reports deaths and rewards. Those before its activation aren't repeated.</summary>
public sealed class RxActivityTracker(ActivityTracker? tracker) : RxEntity<ActivityTracker, IRxActivityTracker>(tracker), IRxActivityTracker
{
    /// <summary>
    /// Kept private so that only Rules can publish; the property below exposes it as a plain
    /// observable.
    /// </summary>
    private readonly ISubject<RxDeathReason> _onPlayerDead = RxExtensions.CreateSubject<RxDeathReason>();
    private readonly ISubject<RxActivityRewardParameters> _onScoreChanged = RxExtensions.CreateSubject<RxActivityRewardParameters>();

    public IObservable<RxDeathReason> OnPlayerDead => _onPlayerDead;

    public IObservable<RxActivityRewardParameters> OnScoreChanged => _onScoreChanged;

    public override void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For(Entity).On(tracker => tracker.PlayerDead).Called(death =>
        {
            // The server may send null. The view of flag matches logs that.
            if (death is not null)
                _onPlayerDead.OnNext(RxDeathReason.FromZaridoro(death));
        });
        // Rewards aren't filtered for null as deaths are: FromZaridoro throws on null.
        context.For(Entity).On(tracker => tracker.ScoreChanged)
            .Called(reward => _onScoreChanged.OnNext(RxActivityRewardParameters.FromZaridoro(reward)));
    }

    /// <summary>
    /// Called by Dispose before the mirror is destroyed in its container. The subjects belong to
    /// this object, so it has to release them itself.
    /// </summary>
    protected override void OnDispose()
    {
        _onPlayerDead.Dispose();
        _onScoreChanged.Dispose();
    }
}
