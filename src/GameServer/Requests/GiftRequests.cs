/*
 * Hands out gifts and tracks invitations. Each claim checks that a gift is waiting, marks it as
 * taken in the ProfileChange and calls Give, which accepts the change and grants the gift. An
 * invitation takes three steps: Activate rewards the invited player and stores the friend in
 * InvitedBy, CountInvited later turns that into an entry of the friend, and the friend claims this
 * entry with ClaimReferralReward. The weekly limit of the friend is checked in the first two
 * steps.
 */
using Core.Time;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.ReferralBonuses;
using Game.Common.Protocol;
using GameServer.Players;

namespace GameServer.Requests;

/// <summary>Requests for gifts: for the onboarding, daily logins, returning players and invited friends.</summary>
internal static class GiftRequests
{
    public static void Register(RequestTable requests)
    {
        var world = requests.World;
        requests.Change((ProfileChange change, PlayerMessage.ClaimTutorialRewardC2S _) =>
        {
            // As in the other claims, having nothing to claim gives an empty list and leaves the
            // change unaccepted.
            if (!FirstMatches.IsRewardWaiting(change.Profile))
                return new PlayerMessage.ClaimTutorialRewardS2C { Rewards = [] };
            change.Profile.IsTutorialRewardReceived = true;
            // Chosen after the flag above is set, so that the schedule sees a profile that already
            // has its reward.
            change.Profile.CurrentGameMode = world.Schedule.GetOffered(change.Profile, world.Now);
            return new PlayerMessage.ClaimTutorialRewardS2C { Status = StatusCode.Ok, Rewards = [.. Give(change, world.Gifts.Lessons, world)] };
        });
        requests.Change((ProfileChange change, PlayerMessage.ClaimComebackRewardC2S _) =>
        {
            // Cleared below together with the grant, so a second claim ends here.
            if (!change.Profile.ComebackReward.IsAvailable)
                return new PlayerMessage.ClaimComebackRewardS2C { Rewards = [] };
            change.Profile.ComebackReward.IsAvailable = false;
            change.Profile.ComebackReward.ReceivedCount++;
            return new PlayerMessage.ClaimComebackRewardS2C
            {
                Status = StatusCode.Ok,
                Rewards = [.. Give(change, world.Gifts.Comeback, world)],
                InitialReward = world.Gifts.Comeback,
            };
        });
        requests.Change((ProfileChange change, PlayerMessage.ClaimDailyLoginRewardC2S _) =>
        {
            if (change.Save.LoginGifts.Count == 0)
                return new PlayerMessage.ClaimDailyLoginRewardS2C { Rewards = [] };
            // Gifts of 5, 1 and 5, where the first and last have the same StuffId, become two
            // grants of 10 and 1. The array runs the query right here, and it must do so before
            // LoginGifts is cleared, or nothing would be granted.
            StuffRewardDescription[] rewards =
            [
                // Equal gifts are combined, so that the client shows them only once.
                .. change.Save.LoginGifts.GroupBy(static gift => gift.StuffId)
                    .SelectMany(same => Give(change, new() { StuffId = same.Key, Amount = same.Sum(static gift => gift.Amount) }, world)),
            ];
            change.Save.LoginGifts.Clear();
            // Remembers the day counts at which the last reward was claimed.
            var days = change.Profile.DailyLoginReward;
            (days.LastRewardTotal, days.LastRewardConsecutive) = (days.TotalLoginDays, days.ConsecutiveLoginDays);
            return new PlayerMessage.ClaimDailyLoginRewardS2C { Status = StatusCode.Ok, Rewards = rewards };
        });
        requests.Change((ProfileChange change, PlayerMessage.ClaimReferralRewardC2S request) =>
        {
            // Claimed entries are marked and not removed, because HasRoom counts them and Activate
            // looks them up.
            if (!change.Profile.ReferralBonus.OwnCodeActivations.TryGetValue(request.UserId, out var friend) || friend.IsReceived)
                return new PlayerMessage.ClaimReferralRewardS2C { Rewards = [] };
            friend.IsReceived = true;
            return new PlayerMessage.ClaimReferralRewardS2C { Status = StatusCode.Ok, Rewards = [.. Give(change, world.Gifts.Friend, world)] };
        });
        // Uses Answer instead of Change, because an activation can change two players and applies
        // its changes itself.
        requests.Answer((Player player, PlayerMessage.ActivateBonusCodeC2S request) => Activate(player, request.Code, world));
    }

    /// <summary>
    /// Counts an invited player for the friend who has invited them, once they have played a match and the friend's weekly limit allows it. Otherwise
    /// players could invite themselves with new accounts.
    /// </summary>
    public static void CountInvited(Player player, GameWorld world)
    {
        // An InvitedBy of 0 means that no invitation is waiting to be counted. A missing battle
        // count is read as 0.
        if (player.Save.InvitedBy == 0 || player.Profile.Resources.GetValueOrDefault(ResourceType.BattleCount) == 0)
            return;
        // If the friend is at the limit, InvitedBy is kept, so a later call can still count the
        // invitation. If the friend can't be found, it is cleared below and nobody is credited.
        var friend = world.FindAnywhere(player.Save.InvitedBy);
        if (friend is not null && !HasRoom(friend, world))
            return;
        var change = new ProfileChange(player);
        change.Save.InvitedBy = 0;
        if (friend is null)
        {
            world.Apply(change);
            return;
        }
        // Both changes are applied in one call, as clearing InvitedBy and adding the entry belong
        // together. TryAdd keeps an existing entry with its date and its claimed mark.
        var friendChange = new ProfileChange(friend);
        friendChange.Profile.ReferralBonus.OwnCodeActivations.TryAdd(player.Id, new ReferralBonusActivationEntry { CreatedAt = world.Now });
        world.Apply(change, friendChange);
    }

    /// <summary>Activates the invitation code of a player. There are no other bonus codes.</summary>
    private static PlayerMessage.ActivateBonusCodeS2C Activate(Player player, string? code, GameWorld world)
    {
        // Refuses text that isn't a code, the player's own code, and codes of players who can't be
        // found, all with the same status.
        if (ReferralCodes.Read(code) is not { } id || id == player.Id || world.FindAnywhere(id) is not { } friend)
            return Refuse(ActivateBonusCodeStatus.NotExists);
        var change = new ProfileChange(player);
        // Players can activate only one code, and only once.
        if (change.Profile.ReferralBonus.IsOtherCodeActivated || friend.Profile.ReferralBonus.OwnCodeActivations.ContainsKey(player.Id))
            return Refuse(ActivateBonusCodeStatus.AlreadyActivated);
        // CountInvited checks the limit again, because other invitations may fill it before this
        // player has played a match.
        if (!HasRoom(friend, world))
            return Refuse(ActivateBonusCodeStatus.CountExceeded);
        change.Profile.ReferralBonus.IsOtherCodeActivated = true;
        change.Save.InvitedBy = id;
        var rewards = Give(change, world.Gifts.Invited, world);
        // Must come before CountInvited, which reads InvitedBy from the player's save and starts a
        // change of its own. For someone who has already played a match, the friend is credited at
        // once.
        world.Apply(change);
        CountInvited(player, world);
        return new PlayerMessage.ActivateBonusCodeS2C { Status = ActivateBonusCodeStatus.Success, Rewards = [.. rewards] };
    }

    /// <summary>
    /// Counts the activations since the start of this week, claimed or not. With a limit of 5, four
    /// of them leave room and five don't; those from earlier weeks no longer matter.
    /// </summary>
    private static bool HasRoom(Player friend, GameWorld world)
    {
        var monday = world.Now.StartOfWeek();
        return friend.Profile.ReferralBonus.OwnCodeActivations.Values.Count(activation => activation.CreatedAt >= monday) < world.Gifts.FriendsPerWeek;
    }

    private static PlayerMessage.ActivateBonusCodeS2C Refuse(ActivateBonusCodeStatus status) => new() { Status = status, Rewards = [] };

    /// <summary>
    /// Accepts the change even if no gift is configured, so that the marks set by the caller are
    /// kept and the reply just has no rewards.
    /// </summary>
    private static List<StuffRewardDescription> Give(ProfileChange change, StuffRewardDescription? gift, GameWorld world)
    {
        change.Accept();
        return gift is null ? [] : change.Grant(gift, world);
    }
}
