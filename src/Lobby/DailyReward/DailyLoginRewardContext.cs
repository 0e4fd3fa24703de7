using Client.Events.Analytics;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.LoginReward;

namespace Lobby.DailyReward;

/// <param name="NeedRestartTimer">It isn't time yet.</param>
public readonly record struct DailyLoginUpdateByTimerData(bool NeedRestartTimer, TimeSpan TimeUntilUpdate);

/// <summary>The presents for those who come every day.</summary>
public interface IDailyLoginRewardContext : IReactiveObject<IDailyLoginRewardContext>, ICommunicationContext
{
    /// <summary>Something waits while fewer days are rewarded than the player has come.</summary>
    DailyLoginRewardEntry? DailyLoginRewardEntry { get; }

    /// <summary>Takes what waits. Gives one answer or one error.</summary>
    IObservable<(StatusCode Status, IReadOnlyList<StuffRewardDescription> Rewards)> ClaimRewards();

    /// <summary>Asks whether another day has begun, which then comes with the profile. Gives one answer or one error.</summary>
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
