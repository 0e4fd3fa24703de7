/*
 * Pays out season pass rewards, either for a single tier or as the leftovers of a finished season.
 * Both handlers pass what SeasonPass or QuestBook hands over to the local function Give, which
 * grants it and accepts the change.
 */
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Protocol;
using GameServer.Players;

namespace GameServer.Requests;

/// <summary>Requests for the rewards of the season pass.</summary>
internal static class SeasonPassRequests
{
    public static void Register(RequestTable requests)
    {
        var world = requests.World;
        // If Take returns null, Give isn't called, so the change is not accepted and the reply has
        // an empty list.
        requests.Change((ProfileChange change, PlayerMessage.GetBattlePassRewardC2S request) =>
            SeasonPass.Take(change.Profile, request.TierId, request.RewardType) is { } reward
                ? new PlayerMessage.GetBattlePassRewardS2C { Result = StatusCode.Ok, Rewards = Give(change, reward) }
                : new PlayerMessage.GetBattlePassRewardS2C { Rewards = [] });
        // The player has seen the new season, and gets the unclaimed rewards of the last one.
        requests.Change((ProfileChange change, PlayerMessage.UpdateShownBattlePassSeasonC2S _) =>
        {
            // Collected in full before the season is marked as shown, with those of the pass ahead
            // of those of the quests.
            StuffRewardDescription[] leftovers = [.. SeasonPass.TakeLeftovers(change.Profile), .. QuestBook.TakeLeftovers(change.Save)];
            change.Profile.LastShownBpSeasonId = change.Profile.LastBpSeasonId;
            return new PlayerMessage.UpdateShownBattlePassSeasonS2C { Rewards = Give(change, leftovers) };
        });

        List<StuffRewardDescription?> Give(ProfileChange change, params ReadOnlySpan<StuffRewardDescription> rewards)
        {
            var given = new List<StuffRewardDescription?>();
            foreach (var reward in rewards)
                given.AddRange(change.Grant(reward, world));
            // Accepts even without rewards, so that the shown season is stored when there were no
            // leftovers.
            change.Accept();
            return given;
        }
    }
}
