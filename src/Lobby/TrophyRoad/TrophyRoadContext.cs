using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Stuff;

namespace Lobby.TrophyRoad;

/// <summary>A goal of the trophy road.</summary>
/// <param name="Index">The position on the road, counted from 0.</param>
/// <param name="Reputation">The reputation that is needed for the goal.</param>
/// <param name="IsReceived">Whether the player has taken the reward.</param>
/// <param name="IsRoundStarter">Whether a new round begins here.</param>
/// <param name="BonusReward">An additional reward.</param>
public sealed record TrophyRoadRewardData(
    int Id, int Index, int Reputation, bool IsReceived, bool IsRoundStarter, StuffRewardDescription Reward, StuffRewardDescription? BonusReward);

/// <summary>The trophy road, which rewards players for the highest reputation that they have reached.</summary>
public interface ITrophyRoadContext : IReactiveObject<ITrophyRoadContext>, ICommunicationContext
{
    /// <summary>Sorted by reputation.</summary>
    IReadOnlyList<TrophyRoadRewardData> OrderedRewards { get; }

    /// <summary>Null once all goals are reached. They stay reached if the player loses reputation.</summary>
    TrophyRoadRewardData? NextGoal { get; }

    /// <summary>Whether the rewards of the reached goals have been taken, by the ids of the goals.</summary>
    IReadOnlyDictionary<int, bool> TrophyRoadOrderedReachedGoals { get; }

    /// <summary>The number of goals with a reward to take.</summary>
    int AvailableGoalsCount { get; }

    bool IsTrophyRoadEnded { get; }

    /// <summary>Takes the reward of a goal. Yields one result, or an error if the request was lost.</summary>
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
        // Most changes of the profile don't concern the road.
        if (!rewards.SequenceEqual(OrderedRewards))
            OrderedRewards = rewards;
        TrophyRoadOrderedReachedGoals = reached;
        AvailableGoalsCount = reached.Values.Count(static isReceived => !isReceived);
    }
}
