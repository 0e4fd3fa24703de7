/*
 * Lets players change their name and avatar, accept the privacy policy and look up the statistics
 * of others. The first three are registered with Change, so their edits to the profile take effect
 * only if the handler accepts them. Looking up a profile changes nothing and is registered with
 * Answer. Describe turns whatever the id refers to, be it a bot, a championship rival or a stored
 * player, into the same kind of statistics.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Profile;
using Game.Common.Helpers;
using Game.Common.Protocol;
using GameServer.Players;

namespace GameServer.Requests;

/// <summary>Requests for the name, avatar and statistics of players, and for the privacy policy.</summary>
internal static class ProfileRequests
{
    public static void Register(RequestTable requests)
    {
        var world = requests.World;
        requests.Change((ProfileChange change, PlayerMessage.ChangeNameC2S request) =>
            new PlayerMessage.ChangeNameS2C { Status = ChangeName(change, request.Name, world) });
        requests.Change((ProfileChange change, PlayerMessage.SetAvatarC2S request) =>
        {
            // An avatar id that is in no group is refused here too, so unknown ids don't reach the
            // profile.
            if (!OwnsAvatar(change, request.AvatarId))
                return new PlayerMessage.SetAvatarS2C();
            change.Profile.AvatarId = request.AvatarId;
            change.Accept();
            return new PlayerMessage.SetAvatarS2C { Status = StatusCode.Ok };
        });
        requests.Change((ProfileChange change, PlayerMessage.AcceptPrivacyPolicyC2S request) =>
        {
            // Players who have accepted another version are asked again next time.
            if (request.PolicyVersion == world.Policy.Version)
            {
                change.Profile.PrivacyPolicyVersion = request.PolicyVersion;
                change.Accept();
            }
            // The reply is the same whether or not the version matched; only the profile shows the
            // difference.
            return new PlayerMessage.AcceptPrivacyPolicyS2C();
        });
        requests.Answer((Player player, PlayerMessage.GetAnotherUserProfileC2S request) => Describe(world, player, request.UserId));
    }

    private static PlayerMessage.ChangeNameStatus ChangeName(ProfileChange change, string? name, GameWorld world)
    {
        // Splitting at white space and joining again trims the ends and shrinks inner gaps to one
        // space, so "  Red   Fox " becomes "Red Fox". A missing name becomes an empty one and is
        // left to the validation.
        name = string.Join(' ', (name ?? "").Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries));
        if (!UserProfileName.TryFixAndValidate(name, out var wanted, out var status) || wanted is null)
            return status;
        if (!UserProfileName.HasPlainLetters(wanted))
            return PlayerMessage.ChangeNameStatus.InvalidLength;
        // Generated names may occur more than once, and players can keep theirs.
        if (wanted != change.Profile.Name && world.Store.IsTaken(wanted, change.Profile.Id))
            return PlayerMessage.ChangeNameStatus.Duplicate;
        // Stores the name as the validation returned it, which is also the form that was compared
        // with the names already taken.
        change.Profile.Name = wanted;
        change.Accept();
        return PlayerMessage.ChangeNameStatus.Success;
    }

    /// <summary>
    /// One matching group is enough. Groups that aren't free need at least one entry in BpPremiums,
    /// no matter which season it is from.
    /// </summary>
    private static bool OwnsAvatar(ProfileChange change, int avatarId) => BaseDataFacade.Instance.AvatarsDef.AvatarsGroupDefs.Exists(group =>
        group.AvatarId.Contains(avatarId) && (group.UnlockType == AvatarsGroupUnlockType.Free || change.Profile.BpPremiums.Count > 0));

    /// <summary>
    /// The order of the lookups matters. Bots in the player's own room come first, so their ids are
    /// never taken for those of rivals or real players. Other negative ids are championship rivals.
    /// For the rest, the save held by the world is preferred to the one in the store.
    /// </summary>
    private static PlayerMessage.GetAnotherUserProfileS2C Describe(GameWorld world, Player player, long id)
    {
        var stats = player.Room?.FindBot(id) is { } bot
            ? new()
            {
                Id = id,
                Name = bot.Name,
                AvatarId = BaseDataFacade.Instance.AvatarsDef.FallbackId,
                CountryCode = "",
                Badges = new(),
                UnlockedCharacters = 1,
            }
            : id < 0 ? Championship.FindRival(player.Save, world.Leagues, world.Store, world.Now, id)
            : (world.Find(id)?.Save ?? world.Store.Find(id))?.Profile.ToStats();
        // An id that leads to nothing gives an Error reply with no profile.
        return new() { Status = stats is null ? StatusCode.Error : StatusCode.Ok, Profile = stats };
    }
}
