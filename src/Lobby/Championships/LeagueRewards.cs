/*
 * Turns one league of a season into the data and texts of its rewards. LeagueRewardsSubModel.Show
 * copies the places, threshold and rewards out of the season and fills three lists of reward
 * tiles. LeagueRewardsSubViewModel binds these lists, works out labels and ranges of places from
 * the counts, and follows the promotion reward to swap its picture. Each tile's RewardViewModel
 * does the same for its own reward. Pictures go through the template processor, which gets the old
 * instance together with the new reward, or with null on disposal.
 */
using System.Globalization;
using Client.Rewards;
using Engine;
using Game.Client.DevTools;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Champ;
using Screens.Formatting;

namespace Lobby.Championships;

/// <summary>The rewards of a league, and the number of players who win them.</summary>
public sealed partial class LeagueRewardsSubModel(
    IStuffExtractorService stuffs,
    IUserProfileController profile,
    ModelCollection<RewardModel> championRewards,
    ModelCollection<RewardModel> topVrakelsRewards,
    ModelCollection<RewardModel> participantsRewards,
    ILogger log) : SubModelBase<LeagueRewardsSubModel>(log)
{
    /// <summary>Counted from 0.</summary>
    [Observable] public partial int LeagueId { get; private set; }

    [Observable] public partial bool IsLastLeague { get; private set; }

    [Observable] public partial bool IsLeagueFireproof { get; private set; }

    /// <summary>
    /// This and the next two counts are sizes of groups, not places. The view model adds them up to
    /// get the range of each group.
    /// </summary>
    [Observable] public partial int LeagueWinnerCount { get; private set; }

    [Observable] public partial int LeagueTopVrakelsCount { get; private set; }

    [Observable] public partial int LeagueParticipantsCount { get; private set; }

    [Observable] public partial int ScoreThreshold { get; private set; }

    /// <summary>The reward for promotion to the next league.</summary>
    [Observable] public partial StuffData? LeagueReward { get; private set; }

    /// <summary>
    /// Worked out once in Show. It doesn't follow the profile, so a reward that arrives later shows
    /// only after the next call.
    /// </summary>
    [Observable] public partial bool IsRewardReceived { get; private set; }

    public ModelCollection<RewardModel> ChampionRewards => championRewards;

    public ModelCollection<RewardModel> TopVrakelsRewards => topVrakelsRewards;

    public ModelCollection<RewardModel> ParticipantsRewards => participantsRewards;

    /// <summary>
    /// Can be called again for another league: each value is overwritten and each list is refilled.
    /// </summary>
    public void Show(ClientChampSeasonInfo season, int leagueId)
    {
        // An unknown league leaves the values of the previous one in place, rather than a
        // half-filled mix.
        if (season.GetLeague(leagueId) is not { } league)
            return;
        LeagueId = leagueId;
        // The season isn't asked for its number of leagues. A league is the last one if there is
        // none with the next number.
        IsLastLeague = season.GetLeague(leagueId + 1) is null;
        IsLeagueFireproof = season.IsFireproof(leagueId);
        // Places and rewards are numbered differently. Places 0, 1 and 2 belong to the champion,
        // the top vrakels and the participants, but their rewards are 1, 2 and 3, since reward 0
        // is the one for promotion.
        LeagueWinnerCount = league.GetPlaces(0);
        LeagueTopVrakelsCount = league.GetPlaces(1);
        LeagueParticipantsCount = league.GetPlaces(2);
        ScoreThreshold = league.ScoreThreshold;
        LeagueReward = stuffs.GetData(league.GetReward(0));
        // Needs LeagueReward from the line above, because the type of the reward decides how
        // receipt is checked.
        IsRewardReceived = IsReceived(profile, LeagueReward, league.GetReward(0), leagueId);
        Fill(championRewards, league.GetReward(1));
        Fill(topVrakelsRewards, league.GetReward(2));
        Fill(participantsRewards, league.GetReward(3));
    }

    /// <summary>
    /// Whether the player has received the reward for promotion. Consumable rewards may be used up by now, so they count as received if the player
    /// has ever been in a higher league.
    /// </summary>
    public static bool IsReceived(IUserProfileController profile, StuffData? rewardData, StuffRewardDescription? reward, int leagueId)
    {
        ArgumentNullException.ThrowIfNull(profile);
        // Lasting items count as received while the profile has them. For consumable ones the
        // highest league reached decides: with a LeagueMax of 3, the reward of league 2 counts as
        // received (2 < 3), that of league 3 doesn't. Without championship data LeagueMax counts
        // as 0, so no consumable reward is received. A missing reward is never received.
        return rewardData is not null && reward is not null
            && (profile.HasStuffItem(reward.StuffId) || (IsConsumable(rewardData.Type) && leagueId < (profile.ProfileChamp?.LeagueMax ?? 0)));
    }

    protected override void OnDispose()
    {
        championRewards.Clear();
        topVrakelsRewards.Clear();
        participantsRewards.Clear();
    }

    /// <summary>
    /// Decides which of the two checks in IsReceived can apply. A type that is missing here counts
    /// as received only while the player owns the item, so a new type that can be used up has to be
    /// added.
    /// </summary>
    private static bool IsConsumable(ClientStuffType type) =>
        type is ClientStuffType.Resources or ClientStuffType.Resources_Krobles or ClientStuffType.Resources_GoldKrobles
            or ClientStuffType.Resources_BattlePoints or ClientStuffType.Resources_KrobleMultipliers or ClientStuffType.Resources_BpMultipliers
            or ClientStuffType.Resources_Booster_Kroble or ClientStuffType.Resources_Booster_Insurance or ClientStuffType.CharactersCard
            or ClientStuffType.InventoryCards or ClientStuffType.InventoryPedestalCards or ClientStuffType.InventoryGraveCards
            or ClientStuffType.InventorySkinCards;

    private void Fill(ModelCollection<RewardModel> tiles, StuffRewardDescription? reward)
    {
        // Without this, the tiles of the league shown before would stay in front of the new ones.
        tiles.Clear();
        tiles.AddRange(stuffs.GetParts(reward), static (item, tile) => tile.InitializeFromData(item));
    }
}

/// <inheritdoc cref="LeagueRewardsSubModel"/>
public sealed partial class LeagueRewardsSubViewModel(
    LeagueRewardsSubModel model,
    ILocalizer localizer,
    IStuffTemplateProcessor templates,
    IDevToolSettings devToolSettings,
    IChampionshipResourceHelper pictures,
    ViewModelCollection<RewardViewModel, RewardModel> championRewards,
    ViewModelCollection<RewardViewModel, RewardModel> topVrakelsRewards,
    ViewModelCollection<RewardViewModel, RewardModel> participantsRewards,
    ILogger log) : SubViewModelBase<LeagueRewardsSubModel, LeagueRewardsSubViewModel>(model, log)
{
    /// <summary>
    /// The key takes the number counted from 0, unlike the LeagueId shown to the player: league 2
    /// reads LEAGUE_2_HEADER but is displayed as 3.
    /// </summary>
    public string LeagueLabel => localizer.Localize($"LEAGUE_{Model.LeagueId.ToStringInvariant()}_HEADER");

    /// <summary>Counted from 1.</summary>
    public string LeagueId => (Model.LeagueId + 1).ToStringInvariant();

    public string LeagueSprite => pictures.GetSpriteForLeague(Model.LeagueId);

    public bool IsLeagueFireproof => Model.IsLeagueFireproof;

    public bool HasTopVrakels => Model.LeagueTopVrakelsCount > 0;

    /// <summary>
    /// The groups follow each other without gaps. With 1 winner, 4 top vrakels and 20 participants,
    /// the ranges are 1, 2 to 5 and 6 to 25.
    /// </summary>
    public string ChampionPlaces => GetPlaces(0, Model.LeagueWinnerCount);

    public string TopVrakelsPlaces => GetPlaces(Model.LeagueWinnerCount, Model.LeagueTopVrakelsCount);

    public string ParticipantsPlaces => GetPlaces(Model.LeagueWinnerCount + Model.LeagueTopVrakelsCount, Model.LeagueParticipantsCount);

    /// <summary>The places that are promoted.</summary>
    public string LeagueMainRewardPlaceLabel => Model.LeagueTopVrakelsCount < 1
        ? Format("CHAMPIONSHIP_LEAGUE_REWARD_PLACE_SINGLE", Model.LeagueWinnerCount)
        : Format("CHAMPIONSHIP_LEAGUE_REWARD_PLACE", Model.LeagueWinnerCount, Model.LeagueWinnerCount + Model.LeagueTopVrakelsCount);

    /// <summary>Tells that the players in the best places are promoted, or stay in the last league.</summary>
    public string LeagueMainRewardLabel => localizer.Localize(Model.IsLastLeague ? "CHAMPIONSHIP_LEAGUE_REWARD_STAY" : "CHAMPIONSHIP_LEAGUE_REWARD_UP");

    public bool HasLeagueReward => Model.LeagueReward is not null;

    public bool IsRewardReceived => Model.IsRewardReceived;

    /// <summary>The type of the reward, or its amount.</summary>
    public string LeagueRewardTypeLabel => Model.LeagueReward is not { } reward ? "" : reward.Type switch
    {
        ClientStuffType.InventoryPedestal => localizer.Localize("PEDESTAL_LABEL"),
        ClientStuffType.InventoryGrave => localizer.Localize("GRAVE_LABEL"),
        ClientStuffType.InventorySkin => localizer.Localize("SKIN_LABEL"),
        ClientStuffType.Character => localizer.Localize("CHARACTER_LABEL"),
        ClientStuffType.Treasury => localizer.Localize("TREASURY_LABEL"),
        ClientStuffType.TreasuryLevel => localizer.Localize("LEVEL_LABEL"),
        ClientStuffType.Resources_Krobles or ClientStuffType.Resources_GoldKrobles or ClientStuffType.Resources_KrobleMultipliers
            or ClientStuffType.Resources_BpMultipliers or ClientStuffType.CharactersCard => reward.Amount.ToStringInvariant(),
        _ => "",
    };

    /// <summary>The name of the reward. Empty for chests, whose pictures show it.</summary>
    public string LeagueRewardName => Model.LeagueReward is not { } reward ? "" : reward.Type switch
    {
        ClientStuffType.InventoryPedestal or ClientStuffType.InventoryGrave or ClientStuffType.InventorySkin or ClientStuffType.Character
            or ClientStuffType.Treasury or ClientStuffType.TreasuryLevel => localizer.Localize(reward.LabelLocalizationKey),
        ClientStuffType.Resources_Krobles => localizer.Localize("KROBLES_LABEL"),
        ClientStuffType.Resources_GoldKrobles => localizer.Localize("GOLDKROBLES_LABEL"),
        ClientStuffType.Resources_KrobleMultipliers => localizer.Localize("KROBLEMULTIPLIERS_LABEL"),
        ClientStuffType.Resources_BpMultipliers => localizer.Localize("BPMULTIPLIERS_LABEL"),
        ClientStuffType.CharactersCard => localizer.Localize("CHARACTER_CARD_LABEL"),
        _ => "",
    };

    /// <summary>Like <see cref="LeagueRewardTypeLabel"/>, but with the full name of treasury levels, for screens with more room.</summary>
    public string LeagueRewardKindLabel =>
        Model.LeagueReward is { Type: ClientStuffType.TreasuryLevel } ? localizer.Localize("TREASURY_LEVEL_UP_LABEL") : LeagueRewardTypeLabel;

    /// <summary>The badge for players in this league, or null in the lower leagues. The thresholds count leagues from 1.</summary>
    public string? Badge => GetBadge(Model.LeagueId + 1);

    /// <summary>
    /// Replaced whenever the promotion reward changes and given up on disposal. Only ShowReward
    /// writes to it, so that the old instance is always handed over for replacement.
    /// </summary>
    [Observable] public partial SceneObject? StuffTemplateInstance { get; private set; }

    /// <summary>Only shown to developers.</summary>
    public string StuffId => RewardViewModel.GetStuffId(Model.LeagueReward);

    /// <summary>
    /// Follows the developer setting while the model lives, so the id can be switched on and off
    /// with the screen open.
    /// </summary>
    [Observable] public partial bool ShowStuffId { get; private set; }

    public ViewModelCollection<RewardViewModel, RewardModel> ChampionRewards => championRewards;

    public ViewModelCollection<RewardViewModel, RewardModel> TopVrakelsRewards => topVrakelsRewards;

    public ViewModelCollection<RewardViewModel, RewardModel> ParticipantsRewards => participantsRewards;

    /// <summary>
    /// Expects a league counted from 1, so callers with an id counted from 0 add 1 first. Both
    /// comparisons are strict: with a threshold of 5, league 5 gets no badge from it, but league 6
    /// does. The champion badge is tested first and therefore wins if both thresholds are passed.
    /// </summary>
    public static string? GetBadge(int leagueId) => leagueId > BaseDataFacade.Instance.BadgesModel.ChampionLeague ? "badge_champion_1"
        : leagueId > BaseDataFacade.Instance.BadgesModel.ProChampLeagueMin ? "badge_top_league_1"
        : null;

    protected override void OnInitialize()
    {
        championRewards.Bind(Model.ChampionRewards);
        topVrakelsRewards.Bind(Model.TopVrakelsRewards);
        participantsRewards.Bind(Model.ParticipantsRewards);
        // The model can switch to another league while this view model lives, so the picture has
        // to follow the reward instead of being created once.
        Model.CompositeDisposable.Follow(Model, model => model.LeagueReward, ShowReward);
        Model.CompositeDisposable.Follow(devToolSettings.MetaSettings, settings => settings.ShowDebugInfo, isShown => ShowStuffId = isShown);
    }

    protected override void OnDispose()
    {
        // A null reward hands the last instance to the template processor with nothing to put in
        // its place.
        ShowReward(null);
        championRewards.Unbind();
        topVrakelsRewards.Unbind();
        participantsRewards.Unbind();
    }

    /// <summary>
    /// Takes the number of places ahead of the group and the size of the group. For 1 and 4 it
    /// gives 2 and 5. A group of one gets the text for a single place; the last place is passed
    /// there too, and string.Format ignores arguments that a text doesn't use.
    /// </summary>
    private string GetPlaces(int before, int count) =>
        Format(count > 1 ? "CHAMPIONSHIP_LEAGUE_REWARD_PLACE" : "CHAMPIONSHIP_LEAGUE_REWARD_PLACE_SINGLE", before + 1, before + count);

    /// <summary>
    /// The localized text is the format string, so its placeholders have to fit the numbers passed.
    /// A placeholder without a number makes string.Format throw.
    /// </summary>
    private string Format(string key, params object[] numbers) => string.Format(CultureInfo.InvariantCulture, localizer.Localize(key), numbers);

    /// <summary>
    /// The current instance has to be passed along and the result stored, as the next call needs it
    /// to know what to replace.
    /// </summary>
    private void ShowReward(StuffData? reward) =>
        StuffTemplateInstance = templates.Replace(StuffTemplateInstance, StuffContextType.Common, reward);
}

/// <summary>A reward in a list.</summary>
public sealed partial class RewardModel(ILogger log) : ModelBase<RewardModel>(log)
{
    [Observable] public partial StuffData? StuffData { get; private set; }

    /// <summary>
    /// Called for each tile by LeagueRewardsSubModel.Fill. The tile is initialized first and gets
    /// its reward afterwards.
    /// </summary>
    public void InitializeFromData(StuffData stuffData)
    {
        Initialize();
        StuffData = stuffData;
    }
}

public sealed partial class RewardViewModel(
    IStuffTemplateProcessor templates, ILocalizer localizer, IDevToolSettings devToolSettings, RewardModel model, ILogger log)
    : ViewModelBase<RewardModel, RewardViewModel>(model, log)
{
    [Observable] public partial SceneObject? StuffTemplateInstance { get; private set; }

    /// <summary>
    /// Null while the tile has no reward. Unlike Label, it gives the amount even if that is 1.
    /// </summary>
    public string? CountLabel => Model.StuffData?.Amount.ToStringInvariant();

    /// <summary>Only shown to developers.</summary>
    public string StuffId => GetStuffId(Model.StuffData);

    [Observable] public partial bool ShowStuffId { get; private set; }

    /// <summary>The contents of a chest.</summary>
    public string Inside => string.Join(", ", Model.StuffData.GetInside(localizer).Select(static line => line.Name));

    /// <summary>The amount, or the name of a single item such as a chest.</summary>
    public string Label => Model.StuffData is not { } reward ? ""
        : reward.Amount > 1 ? reward.Amount.ToStringInvariant()
        : reward.LabelLocalizationKey is { Length: > 0 } key ? localizer.Localize(key)
        : "";

    /// <summary>
    /// Looks for StuffId first, then for Id, and gives the text NULL if neither has a value or
    /// there is no reward. The values are untyped, hence the conversion, which is independent of
    /// the device's culture. LeagueRewardsSubViewModel uses it for the promotion reward as well.
    /// </summary>
    public static string GetStuffId(StuffData? reward) => reward is { Data: var data }
        ? Convert.ToString(data.GetValueOrDefault("StuffId") ?? data.GetValueOrDefault("Id") ?? "NULL", CultureInfo.InvariantCulture)!
        : "NULL";

    protected override void OnInitialize()
    {
        // The picture is tied to the property, so it changes whenever InitializeFromData stores
        // another reward.
        Model.CompositeDisposable.Follow(Model, model => model.StuffData, Show);
        Model.CompositeDisposable.Follow(devToolSettings.MetaSettings, settings => settings.ShowDebugInfo, isShown => ShowStuffId = isShown);
    }

    /// <summary>
    /// Gives up the tile's last picture, since only this view model holds the instance.
    /// </summary>
    protected override void OnDispose() => Show(null);

    private void Show(StuffData? reward) =>
        StuffTemplateInstance = templates.Replace(StuffTemplateInstance, StuffContextType.Common, reward);
}
