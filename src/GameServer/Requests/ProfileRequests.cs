using System.Buffers;
using System.Globalization;
using System.Text;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Profile;
using Game.Common.Helpers;
using Game.Common.Protocol;
using GameServer.Players;

namespace GameServer.Requests;

/// <summary>Name, picture and statistics of a player.</summary>
internal static class ProfileRequests
{
    // Names stand in texts with markup and placeholders.
    private static readonly SearchValues<char> Forbidden = SearchValues.Create("<>{}$#");

    // Letters of India and Thailand carry up to three.
    private const int MostMarks = 3;

    public static void Register(RequestTable requests)
    {
        var world = requests.World;
        requests.Change((ProfileChange change, PlayerMessage.ChangeNameC2S request) =>
            new PlayerMessage.ChangeNameS2C { Status = ChangeName(change, request.Name, world) });
        requests.Change((ProfileChange change, PlayerMessage.SetAvatarC2S request) =>
        {
            if (!OwnsAvatar(change, request.AvatarId))
                return new PlayerMessage.SetAvatarS2C();
            change.Profile.AvatarId = request.AvatarId;
            change.Accept();
            return new PlayerMessage.SetAvatarS2C { Status = StatusCode.Ok };
        });
        requests.Change((ProfileChange change, PlayerMessage.AcceptPrivacyPolicyC2S request) =>
        {
            // Whoever has read another one is asked again the next time.
            if (request.PolicyVersion == world.Policy.Version)
            {
                change.Profile.PrivacyPolicyVersion = request.PolicyVersion;
                change.Accept();
            }
            return new PlayerMessage.AcceptPrivacyPolicyS2C();
        });
        requests.Answer((Player player, PlayerMessage.GetAnotherUserProfileC2S request) => Describe(world, player, request.UserId));
    }

    private static PlayerMessage.ChangeNameStatus ChangeName(ProfileChange change, string? name, GameWorld world)
    {
        name = string.Join(' ', (name ?? "").Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries));
        if (!UserProfileName.TryFixAndValidate(name, out var wanted, out var status) || wanted is null)
            return status;
        if (wanted.AsSpan().ContainsAny(Forbidden) || !IsVisible(wanted))
            return PlayerMessage.ChangeNameStatus.InvalidLength;
        if (world.Store.IsTaken(wanted, change.Profile.Id))
            return PlayerMessage.ChangeNameStatus.Duplicate;
        change.Profile.Name = wanted;
        change.Accept();
        return PlayerMessage.ChangeNameStatus.Success;
    }

    /// <summary>Nobody may look like somebody else, or like nobody: no letter of a name is unseen, or turns the others round.</summary>
    private static bool IsVisible(string name)
    {
        // None stands alone.
        var marks = MostMarks;
        foreach (var letter in name.EnumerateRunes())
        {
            // Blank letters, marks that only choose a form, and those for which there are whole letters: "É" could be written in two ways.
            if (letter.Value is (>= 0x300 and <= 0x36F) or 0x115F or 0x1160 or 0x17B4 or 0x17B5 or (>= 0x180B and <= 0x180F) or 0x2800 or 0x3164
                or (>= 0xFE00 and <= 0xFE0F) or 0xFFA0 or >= 0xE0000)
            {
                return false;
            }
            switch (Rune.GetUnicodeCategory(letter))
            {
                case UnicodeCategory.NonSpacingMark when marks++ < MostMarks:
                    break;
                case UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark or UnicodeCategory.Control or UnicodeCategory.Format
                    or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator or UnicodeCategory.PrivateUse or UnicodeCategory.OtherNotAssigned:
                    return false;
                default:
                    marks = 0;
                    break;
            }
        }
        return true;
    }

    private static bool OwnsAvatar(ProfileChange change, int avatarId) => BaseDataFacade.Instance.AvatarsDef.AvatarsGroupDefs.Exists(group =>
        group.AvatarId.Contains(avatarId) && (group.UnlockType == AvatarsGroupUnlockType.Free || change.Profile.BpPremiums.Count > 0));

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
        return new() { Status = stats is null ? StatusCode.Error : StatusCode.Ok, Profile = stats };
    }
}
