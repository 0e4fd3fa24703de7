using System.Globalization;
using Client.Profile;
using Client.Rewards;
using Core.Client.UI;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Quest;
using Screens.Formatting;

namespace Client.Features;

/// <summary>How a quest is told and drawn, wherever it is shown.</summary>
public static class QuestLook
{
    // What stands in the quests of an animal is the number of what it wears at first.
    private const int FirstSkin = 100;

    /// <summary>The names of whom or what it is about stand in the text, in the order of <see cref="QuestRelation"/>, and then how much it asks for.</summary>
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

    /// <summary>Whether it belongs to a pass that the player hasn't.</summary>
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
