using Autofac;
using Core.Coroutines;
using Lobby.BattlePass;
using Lobby.DailyReward;
using Lobby.GameModes;
using Lobby.Gifts;
using Lobby.Shop;
using Lobby.Teams;

namespace Lobby.App;

public interface IViewTriggerFactory
{
    /// <summary>Creates a new trigger on every call.</summary>
    T CreateTrigger<T>()
        where T : IViewTrigger;
}

public sealed class ViewTriggerFactory(ILifetimeScope container) : IViewTriggerFactory
{
    public T CreateTrigger<T>()
        where T : IViewTrigger => container.Resolve<T>();
}

/// <summary>Opens the views that are due when the player enters the lobby, one after another, and the title screen last.</summary>
public interface IViewTriggerSystem : IDisposable
{
    /// <summary>Whether another view opens before the title screen, which then shows no popup at first and no offer during this visit.</summary>
    bool HasOpened { get; }

    void Initialize();

    /// <summary>Decides which views will open, and prepares them.</summary>
    IEnumerator<YieldData> PrepareAsync();

    IEnumerator<YieldData> UpdateAsync();
}

/// <inheritdoc cref="IViewTriggerSystem"/>
public sealed class ViewTriggerSystem(IViewTriggerFactory viewTriggerFactory, ILogger log) : IViewTriggerSystem
{
    // The trigger that is added last runs first.
    private readonly Stack<IViewTrigger> _triggers = [];
    private readonly Queue<IViewTrigger> _triggersToShow = [];

    public bool HasOpened { get; private set; }

    public void Initialize()
    {
        Add<TitleScreenViewTrigger>();
        Add<TeamInviteViewTrigger>();
        Add<BattlePassNewSeasonViewTrigger>();
        Add<BattlePassCompletedSeasonViewTrigger>();
        Add<VipPassShopViewTrigger>();
        Add<NewGameModesViewTrigger>();
        Add<DailyLoginRewardViewTrigger>();
        Add<TutorialCompletedViewTrigger>();
        Add<ComebackRewardViewTrigger>();

        void Add<T>()
            where T : IViewTrigger
        {
            var trigger = viewTriggerFactory.CreateTrigger<T>();
            trigger.Initialize();
            _triggers.Push(trigger);
        }
    }

    public IEnumerator<YieldData> PrepareAsync()
    {
        _triggersToShow.Clear();
        foreach (var trigger in _triggers)
        {
            if (!trigger.IsReadyToShow || (trigger is IPatientViewTrigger && WillOpen()))
                continue;
            _triggersToShow.Enqueue(trigger);
            yield return YieldData.Join(Guard(trigger, trigger.PrepareAsync));
        }
        HasOpened = WillOpen();

        // Patient triggers are skipped if another view opens, so that players don't have to close several views before they can play.
        bool WillOpen() => _triggers.Any(trigger =>
            Opens(trigger) && (_triggersToShow.Contains(trigger) || trigger is { IsReadyToShow: true } and not IPatientViewTrigger));
    }

    public IEnumerator<YieldData> UpdateAsync()
    {
        foreach (var trigger in _triggersToShow)
            yield return YieldData.Join(Guard(trigger, trigger.ShowViewAsync));
    }

    private static bool Opens(IViewTrigger trigger) => trigger is not (TitleScreenViewTrigger or IQuietViewTrigger { IsQuiet: true });

    /// <summary>Runs a trigger's coroutine. Exceptions are logged, so that the next triggers, and finally the title screen, still open.</summary>
    private IEnumerator<YieldData> Guard(IViewTrigger trigger, Func<IEnumerator<YieldData>> start)
    {
        IEnumerator<YieldData>? routine = null;
        while (true)
        {
            try
            {
                routine ??= start();
                if (!routine.MoveNext())
                    yield break;
            }
            catch (Exception error)
            {
                log.Error($"{trigger.GetType().Name} has failed", error);
                yield break;
            }
            var step = routine.Current;
            yield return step.Type == YieldInstructionType.JoinedCoroutine ? YieldData.Join(Guard(trigger, () => step.JoinedCoroutine!)) : step;
        }
    }

    public void Dispose()
    {
        foreach (var trigger in _triggers)
        {
            try
            {
                trigger.Dispose();
            }
            catch (Exception error)
            {
                // Continue, so that the other triggers are disposed too.
                log.Error($"Error during dispose {trigger.GetType().Name}", error);
            }
        }
        _triggers.Clear();
        _triggersToShow.Clear();
    }
}
