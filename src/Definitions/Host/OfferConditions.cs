using Game.Common.Definitions.Models.Stuff.Conditions;
using Game.Common.Entities.Profile;

namespace Game.Server.Definitions;

/// <summary>What profiles don't tell and offers ask for.</summary>
public sealed record PlayerPast
{
    private const int MostLosses = 20;

    /// <summary>When each character has reached a new level for the last time.</summary>
    public Dictionary<int, DateTime> Upgrades { get; init; } = [];

    /// <summary>The matches since the last one that was won.</summary>
    public List<LostMatch> Losses { get; init; } = [];

    public void AddMatch(bool isWon, DateTime now, int characterId)
    {
        if (isWon)
            Losses.Clear();
        else
            Losses.Add(new(now, characterId));
        if (Losses.Count > MostLosses)
            Losses.RemoveAt(0);
    }

    public PlayerPast Copy() => this with { Upgrades = new(Upgrades), Losses = [.. Losses] };
}

public sealed record LostMatch(DateTime EndedAt, int CharacterId);

/// <summary>Whom an offer is for.</summary>
public static class OfferConditions
{
    /// <summary>Levels count from 0, as in profiles.</summary>
    /// <returns>Null for what nobody remembers.</returns>
    public static bool? IsMet(this UserProfileConditionBase condition, UserProfileEntry profile, PlayerPast past, DateTime now) => condition switch
    {
        HasCharacterCondition known => profile.Characters.ContainsKey(known.CharacterId),
        DoesNotHaveCharacterCondition unknown => !profile.Characters.ContainsKey(unknown.CharacterId),
        HasCharacterWithLevelGteCondition grown => profile.Characters.GetValueOrDefault(grown.ItemId)?.Level >= grown.Level,
        HasCharacterWithRankGteCondition famous => profile.Characters.GetValueOrDefault(famous.ItemId)?.Rank >= famous.Rank,
        HasItemCondition owned => profile.CustomizationItems.GetValueOrDefault(owned.ItemId)?.Level > 0,
        DoesNotHaveItemCondition lacked => profile.CustomizationItems.GetValueOrDefault(lacked.ItemId) is not { Level: > 0 },
        ResourceAmountGteCondition rich => profile.Resources.GetValueOrDefault(rich.ResourceType) >= rich.Value,
        NoCurrentSeasonBpCondition => !profile.BpPremiums.Contains(profile.LastBpSeasonId),
        UpgradedCharacterCondition upgraded => past.Upgrades.TryGetValue(upgraded.CharacterId, out var time) && IsRecent(upgraded, time, now)
            && profile.Characters.GetValueOrDefault(upgraded.CharacterId)?.Level >= upgraded.Level,
        LostNTimesInARowCondition lost =>
            past.Losses.Count(match => IsRecent(lost, match.EndedAt, now) && (lost.CharacterId == 0 || lost.CharacterId == match.CharacterId)) >= lost.N,
        _ => null,
    };

    private static bool IsRecent(EventUserProfileCondition condition, DateTime time, DateTime now) => (now - time).TotalDays <= condition.Days;
}
