using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Entities.Badges;
using Game.Common.Entities.Profile;

namespace Game.Common.Helpers;

public static class UserProfileExtensions
{
    /// <summary>Whether the profile has at least the given amount of each resource.</summary>
    public static bool CheckCondition(this UserProfileEntry profile, IReadOnlyDictionary<ResourceType, int> conditions) =>
        conditions.All(condition => profile.Resources.GetValueOrDefault(condition.Key) >= condition.Value);

    /// <summary>
    /// Whether the player owns the thing. Cards and levels never count as owned. A customization item does as soon as the player has cards of it.
    /// </summary>
    public static bool IsHanded(this UserProfileEntry profile, StuffDef stuff) => stuff.TypeId switch
    {
        StuffTypeCode.Inventory when stuff.SlotId == SlotCode.InventorySelf => profile.CustomizationItems.ContainsKey(stuff.EntityId),
        StuffTypeCode.Character when stuff.SlotId == SlotCode.InventorySelf => profile.Characters.ContainsKey(stuff.EntityId),
        StuffTypeCode.BattlePassPremium => profile.BpPremiums.Contains(stuff.EntityId),
        _ => false,
    };

    public static IEnumerable<StuffDef> GetHandedStuffs(this UserProfileEntry profile) =>
        BaseDataFacade.Instance.StuffDefs.Values.Where(stuff => profile.IsHanded(stuff));

    /// <summary>Returns the part of the profile that everybody may see.</summary>
    public static UserProfileStatsEntry? ToStats(this UserProfileEntry? profile) => profile is null ? null : new UserProfileStatsEntry
    {
        Id = profile.Id,
        Name = profile.Name,
        AvatarId = profile.AvatarId,
        CountryCode = profile.CountryCode,
        MaxChampLeague = profile.Champ?.LeagueMax ?? 0,
        BattleCount = profile.Resources.GetValueOrDefault(ResourceType.BattleCount),
        BattleWinCount = profile.Resources.GetValueOrDefault(ResourceType.BattleFirstPlaceCount),
        TotalReputationMax = profile.Resources.GetValueOrDefault(ResourceType.TotalReputationMax),
        Badges = profile.Badges ?? new UserBadgesEntry(),
        UnlockedCharacters = profile.Characters?.Count ?? 0,
    };

    /// <summary>Levels are stored starting at 0, and shown starting at 1.</summary>
    public static string FormatCharacterInfo(this UserProfileBattleEntry profile) =>
        $"Character: {profile.InventorySlot!.Character} Level: {profile.Character!.Level + 1}";
}
