using Client.Events.Analytics;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.LoginReward;

namespace Lobby.DailyReward;

/// <param name="NeedRestartTimer">Whether the next reward isn't due yet.</param>
public readonly record struct DailyLoginUpdateByTimerData(bool NeedRestartTimer, TimeSpan TimeUntilUpdate);

/// <summary>The rewards for logging in every day.</summary>
public interface IDailyLoginRewardContext : IReactiveObject<IDailyLoginRewardContext>, ICommunicationContext
{
    /// <summary>The login days of the player. A reward can be claimed if LastRewardTotal is below TotalLoginDays.</summary>
    DailyLoginRewardEntry? DailyLoginRewardEntry { get; }

    /// <summary>Claims all rewards that are due. Yields one result or one error.</summary>
    IObservable<(StatusCode Status, IReadOnlyList<StuffRewardDescription> Rewards)> ClaimRewards();

    /// <summary>Asks whether a new day has begun, which is then added to the profile. Yields one result or one error.</summary>
    IObservable<DailyLoginUpdateByTimerData> UpdateByTimer();
}

public sealed partial class DailyLoginRewardContext(
    IGameServerApi gameServerApi, IRoomController roomController, IUserProfileController profile, IDailyLoginRewardInfoIO reminder, ILogger log)
    : ContextBase<IDailyLoginRewardContext>(gameServerApi, roomController, log), IDailyLoginRewardContext
{
    [Observable] public partial DailyLoginRewardEntry? DailyLoginRewardEntry { get; private set; }

    public IObservable<(StatusCode Status, IReadOnlyList<StuffRewardDescription> Rewards)> ClaimRewards()
    {
        var days = DailyLoginRewardEntry;
        return Ask(new PlayerMessage.ClaimDailyLoginRewardC2S(), reply =>
        {
            if (reply.Status == StatusCode.Ok && days is not null)
                Report(days);
            return (reply.Status, (IReadOnlyList<StuffRewardDescription>)[.. (reply.Rewards ?? []).OfType<StuffRewardDescription>()]);
        });
    }

    public IObservable<DailyLoginUpdateByTimerData> UpdateByTimer() => Ask(
        new PlayerMessage.CheckRewardTimerC2S { RewardTimerType = RewardTimerType.DailyLoginReward },
        static reply => new DailyLoginUpdateByTimerData(!reply.WasUpdated && reply.TimeUntilUpdate < TimeSpan.MaxValue, reply.TimeUntilUpdate),
        isBlocking: false);

    protected override void OnInitialize() => profile.When(profile => profile.DailyLoginReward).StartWith(profile.DailyLoginReward).Subscribe(entry =>
    {
        DailyLoginRewardEntry = entry;
        if (entry is not null)
            reminder.WriteDailyLoginRewardInfo(FindNextBig(entry.TotalLoginDays));
    }).AddTo(CompositeDisposable!);

    private static void Report(DailyLoginRewardEntry days)
    {
        if (days.TotalLoginDays != days.LastRewardTotal)
            new GameEventDailyRewardStandartGain(days.TotalLoginDays, 1).Publish();
        if (days.ConsecutiveLoginDays != days.LastRewardConsecutive)
            new GameEventDailyRewardChainGain(days.ConsecutiveLoginDays).Publish();
    }

    private static DailyLoginRewardInfo FindNextBig(int day)
    {
        var presents = BaseDataFacade.Instance.DailyLoginRewardDef.Main;
        for (var days = 1; days <= presents.Count; days++)
        {
            if (presents[(day + days - 1) % presents.Count] is { IsEndOfBlock: true } big)
                return new(true, big.Reward.StuffId, days);
        }
        return default;
    }
}
