/*
 * Maps each sprite atlas to the fixed resource id under which it is loaded, so that screens depend
 * on the interface and not on strings. The provider has no state: each property returns a
 * constant, and GetAllAtlases gathers the same properties into one array for preloading. A new
 * atlas needs a property in the interface, one in the class and an entry in that array. The
 * compiler demands the first two to match, but nothing checks the array.
 */
namespace Screens.Resources;

/// <summary>The resource ids of the sprite atlases.</summary>
public interface IAtlasProvider
{
    string NewCommonAtlas { get; }

    string CommonMetaAtlas { get; }

    string CommonPvPAtlas { get; }

    string TitleScreenAtlas { get; }

    string SettingsScreenAtlas { get; }

    string BattlePassScreenAtlas { get; }

    string SeasonUniqueAtlas { get; }

    string ArsenalScreenAtlas { get; }

    string MatchesScreenAtlas { get; }

    string CustomizeScreenAtlas { get; }

    string RewardSeriesScreenAtlas { get; }

    /// <summary>
    /// Differs from GameModes: this id ends with "gamemodesscreen", the other with
    /// "specifics_gamemodes". Both are preloaded as separate atlases.
    /// </summary>
    string GameModesScreen { get; }

    string BackgroundsAtlas { get; }

    string MasksAtlas { get; }

    string PreloaderAtlas { get; }

    string AvatarsAtlas { get; }

    string MinimapAvatarsAtlas { get; }

    string StickersAtlas { get; }

    string SkinsAtlas { get; }

    string PedestalsAtlas { get; }

    string GravesAtlas { get; }

    string ChestsAtlas { get; }

    string PerksAtlas { get; }

    string PerksPreviewAtlas { get; }

    string ResourcesAtlas { get; }

    string CharactersAtlas { get; }

    /// <summary>
    /// An atlas id like the others, although the name lacks the suffix; it is part of GetAllAtlases
    /// too.
    /// </summary>
    string AimType { get; }

    string GameModes { get; }

    string OffersAtlas { get; }

    string RewardsAtlas { get; }

    string QuestsAtlas { get; }

    string TreasureScreenAtlas { get; }

    string ChampionshipScreensAtlas { get; }

    string LeaguesAtlas { get; }

    string MinimapsAtlas { get; }

    string VipPassScreenAtlas { get; }

    string ProfileScreenAtlas { get; }

    string TutorialCompletedAtlas { get; }

    string RateAndShareScreenAtlas { get; }

    string DailyRewardScreenAtlas { get; }

    /// <summary>Returns the ids of all atlases, to preload them.</summary>
    string[] GetAllAtlases();
}

/// <inheritdoc cref="IAtlasProvider"/>
public sealed class AtlasProvider : IAtlasProvider
{
    /// <summary>
    /// The ids are literals and not built from the property names, so renaming a property leaves
    /// its id unchanged. Changing the text makes the property point to another resource.
    /// </summary>
    public string NewCommonAtlas => "atlases_newcommon";

    public string CommonMetaAtlas => "atlases_commonmeta";

    public string CommonPvPAtlas => "atlases_commonpvp";

    public string TitleScreenAtlas => "atlases_titlescreen";

    public string SettingsScreenAtlas => "atlases_settingsscreen";

    public string BattlePassScreenAtlas => "atlases_battlepassscreen";

    public string SeasonUniqueAtlas => "atlases_seasonunique";

    public string ArsenalScreenAtlas => "atlases_arsenalscreen";

    public string MatchesScreenAtlas => "atlases_matchesscreen";

    public string CustomizeScreenAtlas => "atlases_customizescreen";

    public string RewardSeriesScreenAtlas => "atlases_rewardseriesscreen";

    public string GameModesScreen => "atlases_gamemodesscreen";

    public string BackgroundsAtlas => "atlases_backgrounds";

    public string MasksAtlas => "atlases_masks";

    /// <summary>
    /// The only id that starts with "core_common_" instead of "atlases_", so code can't recognize
    /// an atlas by that prefix.
    /// </summary>
    public string PreloaderAtlas => "core_common_atlases_krobleloader";

    /// <summary>
    /// Many ids from here on have "specifics_" in the middle, but not all, as OffersAtlas shows.
    /// The id can't be derived from the kind of atlas.
    /// </summary>
    public string AvatarsAtlas => "atlases_specifics_avatars";

    public string MinimapAvatarsAtlas => "atlases_specifics_minimapavatars";

    public string StickersAtlas => "atlases_specifics_stickers";

    public string SkinsAtlas => "atlases_specifics_skins";

    public string PedestalsAtlas => "atlases_specifics_pedestals";

    public string GravesAtlas => "atlases_specifics_graves";

    public string ChestsAtlas => "atlases_specifics_chests";

    public string PerksAtlas => "atlases_specifics_perks";

    public string PerksPreviewAtlas => "atlases_specifics_perkspreview";

    public string ResourcesAtlas => "atlases_specifics_resources";

    public string CharactersAtlas => "atlases_specifics_characters";

    public string AimType => "atlases_specifics_aimtype";

    public string GameModes => "atlases_specifics_gamemodes";

    public string OffersAtlas => "atlases_offers";

    public string RewardsAtlas => "atlases_specifics_rewards";

    public string QuestsAtlas => "atlases_specifics_quests";

    /// <summary>
    /// Unlike the ids of the other screens, this one keeps "atlas" at its end.
    /// </summary>
    public string TreasureScreenAtlas => "atlases_treasurescreenatlas";

    /// <summary>
    /// The id has "screen" in the singular, while the property has the plural.
    /// </summary>
    public string ChampionshipScreensAtlas => "atlases_championshipscreen";

    public string LeaguesAtlas => "atlases_specifics_leagues";

    public string MinimapsAtlas => "atlases_specifics_minimaps";

    public string VipPassScreenAtlas => "atlases_vippassscreen";

    public string ProfileScreenAtlas => "atlases_profilescreen";

    public string TutorialCompletedAtlas => "atlases_tutorialcompleted";

    public string RateAndShareScreenAtlas => "atlases_rateandsharescreen";

    public string DailyRewardScreenAtlas => "atlases_dailyrewardscreen";

    /// <summary>
    /// Builds a new array on each call, so a caller may change its copy without affecting others.
    /// It contains all 40 properties of the interface, in an order that differs from the
    /// declarations. An atlas that is missing here still compiles and can be requested by its
    /// property, but isn't preloaded with the rest.
    /// </summary>
    public string[] GetAllAtlases() =>
    [
        NewCommonAtlas,
        CommonMetaAtlas,
        CommonPvPAtlas,
        TitleScreenAtlas,
        SettingsScreenAtlas,
        BattlePassScreenAtlas,
        ArsenalScreenAtlas,
        MatchesScreenAtlas,
        CustomizeScreenAtlas,
        RewardSeriesScreenAtlas,
        BackgroundsAtlas,
        MasksAtlas,
        PreloaderAtlas,
        SeasonUniqueAtlas,
        TreasureScreenAtlas,
        GameModesScreen,
        VipPassScreenAtlas,
        ProfileScreenAtlas,
        AvatarsAtlas,
        MinimapAvatarsAtlas,
        StickersAtlas,
        PedestalsAtlas,
        GravesAtlas,
        CharactersAtlas,
        AimType,
        GameModes,
        PerksPreviewAtlas,
        RateAndShareScreenAtlas,
        DailyRewardScreenAtlas,
        OffersAtlas,
        PerksAtlas,
        SkinsAtlas,
        ChestsAtlas,
        ResourcesAtlas,
        RewardsAtlas,
        QuestsAtlas,
        ChampionshipScreensAtlas,
        LeaguesAtlas,
        MinimapsAtlas,
        TutorialCompletedAtlas,
    ];
}
