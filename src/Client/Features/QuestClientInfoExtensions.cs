using System.Globalization;
using Client.Profile;
using Client.Rewards;
using Core.Client.UI;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Quest;
using Screens.Formatting;

namespace Client.Features;

/// <summary>Provides the texts and pictures of quests.</summary>
public static class QuestClientInfoExtensions
{
    // The icon of a character is the picture of its first skin, whose id is higher by this number.
    private const int FirstSkin = 100;

    /// <summary>Returns the description of a quest. Its arguments are the names of the character, mode and toy, and the required amount.</summary>
    public static string GetText(this QuestClientInfo quest, ILocalizer localizer)
    {
        ArgumentNullException.ThrowIfNull(quest);
        ArgumentNullException.ThrowIfNull(localizer);
        return string.Format(
            CultureInfo.InvariantCulture,
            localizer.Localize($"QUEST_DESC_{quest.ClientTextId.ToString().ToUpperInvariant()}"),
            Find(QuestRelation.Character) is { } character ? localizer.Localize(CharacterNames.GetKey(character)) : "",
            Find(QuestRelation.GameMode) is { } mode ? localizer.Localize(GameModeNames.FindNameKey(mode)) : "",
            Find(QuestRelation.Zombie) is { } toy ? localizer.Localize($"QUEST_TOY_{toy.ToStringInvariant()}") : "",
            quest.Amount);

        int? Find(QuestRelation relation) => quest.Relations?.TryGetValue(relation, out var id) == true ? id : null;
    }

    /// <summary>Whether the quest needs a pass that the player doesn't have.</summary>
    public static bool IsLocked(this QuestClientInfo quest, IUserProfileController profile)
    {
        ArgumentNullException.ThrowIfNull(quest);
        ArgumentNullException.ThrowIfNull(profile);
        return (quest.IsVip && !profile.Licences.HasLicence(LicenceFlags.RoleVipPass))
            || (quest.IsPaid && !profile.BattlePassBoughtSeasonsIds.Contains(profile.BattlePassCurrentSeasonId));
    }

    public static string GetSprite(this QuestIcon icon) =>
        icon.IsCharacter() ? ((int)icon + FirstSkin).ToStringInvariant()
        : icon.IsMode() ? $"Icons-{icon.ToString().ToLowerInvariant()}"
        : $"icon_quest_{icon.ToString().ToLowerInvariant()}";
}
