/*
 * Answers what a client asks while it starts: the state of the server and the player's profile. It
 * also hands room changes to GameWorld, where JoinRoom names the wanted room and EnterRoom leads
 * to Enter. Reading the profile can change it, because pending upkeep is applied first.
 */
using Game.Common.ABTest;
using Game.Common.Definitions;
using Game.Common.Protocol;
using GameServer.Players;

namespace GameServer.Requests;

/// <summary>Requests that every client sends while it starts, and later to change rooms.</summary>
internal static class ConnectionRequests
{
    public static void Register(RequestTable requests)
    {
        var world = requests.World;
        requests.Answer((Player player, PlayerMessage.InitialStateC2S _) => DescribeState(world, player));
        requests.Answer((Player player, PlayerMessage.GetProfileC2S _) =>
        {
            // Upkeep works on a copy. The copy is dropped if Apply reports no change; otherwise it
            // is stored first and only then becomes the player's save, so a failing store leaves
            // the save in memory as it was.
            var save = player.Save.Copy();
            if (ProfileUpkeep.Apply(save, world.Now, world.Rules))
            {
                world.Store.Save(save);
                player.Save = save;
            }
            return new PlayerMessage.GetProfileS2C { Profile = player.Profile };
        });
        requests.On((Player player, PlayerMessage.JoinRoomC2S message) => world.Join(player, message.RequestedRoomType));
        requests.On((Player player, PlayerMessage.EnterRoomC2S _) => world.Enter(player));
        // Push notifications aren't supported.
        requests.On(static (Player _, PlayerMessage.FcmTokenChangeC2S _) => { });
    }

    private static PlayerMessage.InitialStateS2C DescribeState(GameWorld world, Player player)
    {
        // Read once, so that the reported time and the battle pass season belong to the same
        // moment. Outside any season, the season is -1.
        var now = world.Now;
        return new()
        {
            ServerDatetime = now,
            LocationsByGameModes = [.. world.Modes.Select(static mode => new ZoviGameModeDto { Mode = mode.Mode, Locations = [mode.LocationId] })],
            // The trophy road is a single endless season.
            TrophyRoadSeasonEnding = DateTime.MaxValue.Date,
            BattlePassSeasonId = BaseDataFacade.Instance.BattlePassModel.GetSeason(now)?.Id ?? -1,
            // Without a policy, the client must not ask the player to accept one, so it gets the version that they have accepted.
            PrivacyPolicyVersion = world.Policy.Version > 0 ? world.Policy.Version : player.Profile.PrivacyPolicyVersion,
            WarmupCommonResource = IsInNewGroup(player, AbTestNames.WarmupCommonResources)
                ? WarmupCommonResourceCode.WarmupCommonResource
                : WarmupCommonResourceCode.IgnoreWarmupCommonResource,
            ReferralCode = ReferralCodes.Write(player.Id),
            ReferralCodeMaxActivationsPerWeek = world.Gifts.FriendsPerWeek,
        };
    }

    /// <summary>
    /// True only for players who are in group b of the test. Those without an entry for it are
    /// treated like the other group.
    /// </summary>
    private static bool IsInNewGroup(Player player, string test) =>
        new AbTestGroupCollection(player.Profile.TestGroup).TryGetValue(test, out var group) && group == AbTestConst.GroupNameB;
}
