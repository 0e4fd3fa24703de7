/*
 * Handles claims on the trophy road, finished or skipped tutorials and completed lobby scenarios.
 * Requests with a reply go through Change, which applies the profile if the handler has accepted
 * it. The message for completed scenarios has no reply, so its handler creates the ProfileChange
 * and applies it itself. Trophy road rewards are paid out by the local function Give, which also
 * accepts the change.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Protocol;
using GameServer.Players;
using GameServer.Rooms;

namespace GameServer.Requests;

/// <summary>Requests for the trophy road and the tutorials.</summary>
internal static class ProgressRequests
{
    public static void Register(RequestTable requests)
    {
        var world = requests.World;
        requests.Change((ProfileChange change, PlayerMessage.GetTrophyRoadRewardC2S request) =>
        {
            // False means reached, but not claimed.
            if (!change.Profile.ReachedTrGoals.TryGetValue(request.GoalId, out var isTaken) || isTaken
                || !BaseDataFacade.Instance.TrophyRoadDef.GoalsByIds.TryGetValue(request.GoalId, out var goal))
                return new PlayerMessage.GetTrophyRoadRewardS2C { Rewards = [] };
            // Marks the goal before paying, in the same change as the rewards, so a second claim
            // finds true and is refused. The definition was looked up first, so a goal that no
            // longer exists isn't marked as claimed.
            change.Profile.ReachedTrGoals[request.GoalId] = true;
            LobbyLessons.Update(change.Profile);
            return new PlayerMessage.GetTrophyRoadRewardS2C { Status = StatusCode.Ok, Rewards = Give(change, goal.Reward, goal.BonusReward) };
        });

        // Counts only if the player is in a tutorial room whose mode is the one that GetScripted
        // returns for the profile. Otherwise the profile stays as it is, but the reply is the
        // same.
        requests.Change(static (ProfileChange change, PlayerMessage.SetTutorialShownC2S _) =>
        {
            // Repeated requests count once.
            if (change.Player.Room is TutorialRoom played && FirstMatches.GetScripted(change.Profile) == played.Mode)
            {
                FirstMatches.Count(change.Profile, GameModeCode.Undefined);
                change.Accept();
            }
            return new PlayerMessage.SetTutorialShownS2C();
        });
        requests.Change(static (ProfileChange change, PlayerMessage.SkipMetaTutorialC2S _) =>
        {
            change.Profile.IsMetaTutorialSkipped = true;
            change.Accept();
            return new PlayerMessage.SkipMetaTutorialS2C();
        });
        requests.On((Player player, PlayerMessage.SaveCompletedScenarioC2S message) =>
        {
            var change = new ProfileChange(player);
            // A scenario that is already listed, or that LobbyLessons doesn't allow for this
            // profile, is dropped silently.
            if (change.Profile.CompletedScenarios.Contains(message.ScenarioId) || !LobbyLessons.CanBeSaved(change.Profile, message.ScenarioId))
                return;
            change.Profile.CompletedScenarios.Add(message.ScenarioId);
            world.Apply(change);
        });

        // A goal may lack either reward, so null entries are skipped. Accept stands outside the
        // loop, so the claimed mark is stored even if there was nothing to grant.
        List<StuffRewardDescription?> Give(ProfileChange change, params ReadOnlySpan<StuffRewardDescription?> rewards)
        {
            var given = new List<StuffRewardDescription?>();
            foreach (var reward in rewards)
            {
                if (reward is not null)
                    given.AddRange(change.Grant(reward, world));
            }
            change.Accept();
            return given;
        }
    }
}
