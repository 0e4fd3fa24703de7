/*
 * Stages the trophy road for a player whose reputation decides which goals are reached. The
 * profile marks the goals, and Answer hands out the reward when one is taken.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Profile;
using Game.Common.Protocol;
using Lobby.TrophyRoad;

namespace Visual.Lobby;

/// <summary>The trophy road with two rewards to take. The detail is the player's reputation.</summary>
public class TrophyRoadScene : LobbyScene
{
    public override float PictureTime => 4f;

    /// <summary>
    /// Used for both the current and the highest reputation, and as the limit for the reached
    /// goals.
    /// </summary>
    protected int Reputation => int.TryParse(Detail, out var reputation) ? reputation : 52;

    public override void Open(VisualStage stage) => stage.Manager.ShowView<TrophyRoadViewModel>();

    protected override UserProfileEntry CreateProfile()
    {
        var profile = base.CreateProfile();
        (profile.Resources[ResourceType.TotalReputation], profile.Resources[ResourceType.TotalReputationMax]) = (Reputation, Reputation);
        var reached = BaseDataFacade.Instance.TrophyRoadDef.Goals.Where(goal => goal.Reputation <= Reputation).ToArray();
        profile.ReachedTrGoals.Clear();
        // True marks a reward as taken. With five reached goals, the indices 0 to 2 are true and 3
        // and 4 stay open; with two or fewer, all are open.
        foreach (var goal in reached)
            profile.ReachedTrGoals[goal.Id] = Array.IndexOf(reached, goal) < reached.Length - 2;
        return profile;
    }

    protected override RpcPlayerMessage? Answer(RpcPlayerMessage request) => request is PlayerMessage.GetTrophyRoadRewardC2S take
        ? new PlayerMessage.GetTrophyRoadRewardS2C { Status = StatusCode.Ok, Rewards = [BaseDataFacade.Instance.TrophyRoadDef.GoalsByIds[take.GoalId].Reward] }
        : base.Answer(request);
}
