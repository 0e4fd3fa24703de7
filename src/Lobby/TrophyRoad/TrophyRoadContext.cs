using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Stuff;

namespace Lobby.TrophyRoad;

/// <summary>A goal of the road.</summary>
/// <param name="Id">As the server knows it.</param>
/// <param name="Index">Its place on the road, from 0.</param>
/// <param name="Reputation">How much has to be reached for it.</param>
/// <param name="IsReceived">The player has taken what it gives.</param>
/// <param name="IsRoundStarter">A new round begins there.</param>
/// <param name="Reward">What it gives.</param>
/// <param name="BonusReward">What it gives on top of that.</param>
public sealed record TrophyRoadRewardData(
    int Id, int Index, int Reputation, bool IsReceived, bool IsRoundStarter, StuffRewardDescription Reward, StuffRewardDescription? BonusReward);

/// <summary>What players get for all the reputation that they have ever had.</summary>
public interface ITrophyRoadContext : IReactiveObject<ITrophyRoadContext>, ICommunicationContext
{
    /// <summary>The lowest first.</summary>
    IReadOnlyList<TrophyRoadRewardData> OrderedRewards { get; }

    /// <summary>None once all are reached. What was reached stays so, whatever is lost later.</summary>
    TrophyRoadRewardData? NextGoal { get; }

    /// <summary>By their ids; false while their rewards wait.</summary>
    IReadOnlyDictionary<int, bool> TrophyRoadOrderedReachedGoals { get; }

    /// <summary>Whose rewards wait.</summary>
    int AvailableGoalsCount { get; }

    bool IsTrophyRoadEnded { get; }

    /// <summary>Takes what a goal gives. One answer, or the error of a request that was lost.</summary>
    IObservable<(StatusCode Status, IReadOnlyList<StuffRewardDescription> Rewards)> GetReward(int goalId);
}

public sealed partial class TrophyRoadContext(
    IGameServerApi gameServerApi, IRoomController roomController, IUserProfileController profile, ILogger log)
    : ContextBase<ITrophyRoadContext>(gameServerApi, roomController, log), ITrophyRoadContext
{
    [Observable] public partial IReadOnlyList<TrophyRoadRewardData> OrderedRewards { get; private set; } = [];

    [Observable] public partial TrophyRoadRewardData? NextGoal { get; private set; }

    [Observable] public partial IReadOnlyDictionary<int, bool> TrophyRoadOrderedReachedGoals { get; private set; } = new Dictionary<int, bool>();

    [Observable] public partial int AvailableGoalsCount { get; private set; }

    [Observable] public partial bool IsTrophyRoadEnded { get; private set; }

    public IObservable<(StatusCode Status, IReadOnlyList<StuffRewardDescription> Rewards)> GetReward(int goalId) => Ask(
        new PlayerMessage.GetTrophyRoadRewardC2S { GoalId = goalId },
        static reply => (reply.Status, (IReadOnlyList<StuffRewardDescription>)[.. (reply.Rewards ?? []).OfType<StuffRewardDescription>()]));

    protected override void OnInitialize()
    {
        CompositeDisposable!.Follow(profile, profile => profile.TrophyRoadReachedGoals, UpdateGoals);
        profile.GetResourceValueStream(ResourceType.TotalReputationMax)
            .Subscribe(reputation => NextGoal = OrderedRewards.FirstOrDefault(reward => reward.Reputation > reputation)).AddTo(CompositeDisposable!);
        profile.GetResourceValueStream(ResourceType.TotalReputation)
            .Subscribe(reputation => IsTrophyRoadEnded = OrderedRewards is [.., var last] && last.Reputation < reputation).AddTo(CompositeDisposable!);
    }

    private void UpdateGoals(IReadOnlyDictionary<int, bool> reached)
    {
        TrophyRoadRewardData[] rewards =
        [
            .. BaseDataFacade.Instance.TrophyRoadDef.Goals
                .Select((goal, index) => new TrophyRoadRewardData(
                    goal.Id, index, goal.Reputation, reached.GetValueOrDefault(goal.Id), goal.IsRoundBoundary, goal.Reward, goal.BonusReward))
                .OrderBy(static reward => reward.Reputation),
        ];
        // Every change of the profile comes by here, and most have nothing to do with the road.
        if (!rewards.SequenceEqual(OrderedRewards))
            OrderedRewards = rewards;
        TrophyRoadOrderedReachedGoals = reached;
        AvailableGoalsCount = reached.Values.Count(static isReceived => !isReceived);
    }
}
