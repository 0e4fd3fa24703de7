using Game.Common.Definitions.Models.Stuff.Conditions;
using Game.Common.Entities.Profile;

namespace Game.Server.Definitions;

/// <summary>The history of a player, which conditions of offers need but profiles don't contain.</summary>
public sealed record PlayerPast
{
    private const int MaxLosses = 20;

    /// <summary>The time of each character's last upgrade.</summary>
    public Dictionary<int, DateTime> Upgrades { get; init; } = [];

    /// <summary>The matches since the last win.</summary>
    public List<LostMatch> Losses { get; init; } = [];

    public void AddMatch(bool isWon, DateTime now, int characterId)
    {
        if (isWon)
            Losses.Clear();
        else
            Losses.Add(new(now, characterId));
        if (Losses.Count > MaxLosses)
            Losses.RemoveAt(0);
    }

    public PlayerPast Copy() => this with { Upgrades = new(Upgrades), Losses = [.. Losses] };
}

public sealed record LostMatch(DateTime EndedAt, int CharacterId);

/// <summary>Checks for which players an offer is meant.</summary>
public static class OfferConditions
{
    /// <summary>Whether the player meets the condition. Levels start at 0, as in profiles.</summary>
    /// <returns>Null if the server doesn't store what the condition is about.</returns>
    public static bool? IsMet(this UserProfileConditionBase condition, UserProfileEntry profile, PlayerPast past, DateTime now) => condition switch
    {
        HasCharacterCondition hasCharacter => profile.Characters.ContainsKey(hasCharacter.CharacterId),
        DoesNotHaveCharacterCondition lacksCharacter => !profile.Characters.ContainsKey(lacksCharacter.CharacterId),
        HasCharacterWithLevelGteCondition minLevel => profile.Characters.GetValueOrDefault(minLevel.ItemId)?.Level >= minLevel.Level,
        HasCharacterWithRankGteCondition minRank => profile.Characters.GetValueOrDefault(minRank.ItemId)?.Rank >= minRank.Rank,
        HasItemCondition hasItem => profile.CustomizationItems.GetValueOrDefault(hasItem.ItemId)?.Level > 0,
        DoesNotHaveItemCondition lacksItem => profile.CustomizationItems.GetValueOrDefault(lacksItem.ItemId) is not { Level: > 0 },
        ResourceAmountGteCondition minAmount => profile.Resources.GetValueOrDefault(minAmount.ResourceType) >= minAmount.Value,
        NoCurrentSeasonBpCondition => !profile.BpPremiums.Contains(profile.LastBpSeasonId),
        UpgradedCharacterCondition upgraded => past.Upgrades.TryGetValue(upgraded.CharacterId, out var time) && IsRecent(upgraded, time, now)
            && profile.Characters.GetValueOrDefault(upgraded.CharacterId)?.Level >= upgraded.Level,
        LostNTimesInARowCondition lost =>
            past.Losses.Count(match => IsRecent(lost, match.EndedAt, now) && (lost.CharacterId == 0 || lost.CharacterId == match.CharacterId)) >= lost.N,
        _ => null,
    };

    private static bool IsRecent(EventUserProfileCondition condition, DateTime time, DateTime now) => (now - time).TotalDays <= condition.Days;
}
