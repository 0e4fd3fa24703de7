/*
 * Defines how the game hands user properties to product analytics and what they are called there.
 * Callers set values by enum member through Properties, TryMapResourceType finds the member for a
 * game resource, and GetNameMap supplies the external names. Members and names are matched only by
 * position, so both lists must be changed together.
 */
using Game.Common.Definitions.Enums;

namespace Client.Platform;

/// <summary>The user properties for product analytics.</summary>
public interface IAnalyticSharedProperties
{
    void Set(SharedProperty property, object? value);

    void Unset(SharedProperty property);
}

/// <summary>Sends selected game events to product analytics.</summary>
public interface IAnalyticSystem
{
    IAnalyticSharedProperties Properties { get; }

    void Initialize();

    void SetUserId(long userId);
}

/// <summary>The user properties that product analytics receives.</summary>
public enum SharedProperty
{
    /// <summary>
    /// Numbering starts at 0 and is implicit, so a member inserted in the middle shifts all later
    /// ones and needs its name at the same position.
    /// </summary>
    ZundrelId,
    BattlesStarted,
    CurrentGameMode,
    CurrentLeagueId,
    CustomSessionId,
    DaysFromStart,
    GameCenterId,
    GameCenterName,
    GooglePlayId,
    GooglePlayName,
    IsMetaTutorialSkipped,
    OfferIds,
    RateProfile,
    ResourceBPoint,
    ResourceKroble,
    ResourceGoldKroble,
    ResourceTotalReputation,
    ResourceTotalReputationMax,
    TreasuryBattlePointPercent,
    TreasuryKroblesPercent,
    TreasuryLevel,
}

public static class SharedPropertyHelper
{
    // In the order of the enumeration. Not every name can be derived from its member.
    private static readonly string[] Names =
    [
        "zundrel_id", "battles_started", "current_game_mode", "current_league_id", "custom_session_id", "days_from_start", "gamecenter_id",
        "gamecenter_name", "googleplay_id", "googleplay_name", "is_meta_tutorial_skipped", "offer_ids", "rate_profile", "bpoint", "kroble",
        "gold_kroble", "reputation", "reputation_max", "treasury_bpoint_percent", "treasury_kroble_percent", "treasury_level",
    ];

    /// <summary>
    /// Uses the numeric value as the index: ResourceBPoint is 13 and gets "bpoint". A member
    /// without a name at its index makes this throw.
    /// </summary>
    public static IReadOnlyDictionary<SharedProperty, string> GetNameMap() =>
        Enum.GetValues<SharedProperty>().ToDictionary(static property => property, static property => Names[(int)property]);

    /// <summary>Returns false for resources that aren't sent to analytics.</summary>
    public static bool TryMapResourceType(ResourceType type, out SharedProperty property)
    {
        SharedProperty? mapped = type switch
        {
            ResourceType.Krobles => SharedProperty.ResourceKroble,
            ResourceType.GoldKrobles => SharedProperty.ResourceGoldKroble,
            ResourceType.BattlePoints => SharedProperty.ResourceBPoint,
            ResourceType.TotalReputation => SharedProperty.ResourceTotalReputation,
            ResourceType.TotalReputationMax => SharedProperty.ResourceTotalReputationMax,
            _ => null,
        };
        // The default is ZundrelId, a real property, so callers must check the result before they
        // use it.
        property = mapped ?? default;
        return mapped is not null;
    }
}
