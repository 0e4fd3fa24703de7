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
    /// <summary>A new one every time.</summary>
    T CreateTrigger<T>()
        where T : IViewTrigger;
}

public sealed class ViewTriggerFactory(ILifetimeScope container) : IViewTriggerFactory
{
    public T CreateTrigger<T>()
        where T : IViewTrigger => container.Resolve<T>();
}

/// <summary>Opens what waits for the player when he comes into the lobby, one after the other, and the lobby itself last.</summary>
public interface IViewTriggerSystem : IDisposable
{
    /// <summary>Something has opened before the lobby did. Whatever else would like to waits for the next time.</summary>
    bool HasOpened { get; }

    void Initialize();

    /// <summary>Asks each once whether it is to open.</summary>
    IEnumerator<YieldData> PrepareAsync();

    IEnumerator<YieldData> UpdateAsync();
}

/// <inheritdoc cref="IViewTriggerSystem"/>
public sealed class ViewTriggerSystem(IViewTriggerFactory viewTriggerFactory, ILogger log) : IViewTriggerSystem
{
    // The last one comes first.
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

        // Who comes to play finds one thing in his way, and more only where one leads to the other.
        bool WillOpen() => _triggers.Any(trigger =>
            Opens(trigger) && (_triggersToShow.Contains(trigger) || trigger is { IsReadyToShow: true } and not IPatientViewTrigger));
    }

    public IEnumerator<YieldData> UpdateAsync()
    {
        foreach (var trigger in _triggersToShow)
            yield return YieldData.Join(Guard(trigger, trigger.ShowViewAsync));
    }

    private static bool Opens(IViewTrigger trigger) => trigger is not (TitleScreenViewTrigger or IQuietViewTrigger { IsQuiet: true });

    /// <summary>One that fails is over, and the next has its turn: the lobby comes last.</summary>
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
                // One that fails keeps no other from ending.
                log.Error($"Error during dispose {trigger.GetType().Name}", error);
            }
        }
        _triggers.Clear();
        _triggersToShow.Clear();
    }
}
