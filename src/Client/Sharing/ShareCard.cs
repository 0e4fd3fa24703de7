/*
 * Turns a player's state into the texts and picture names of a card that can be shared. A derived
 * model fills in the properties and calls UpdateUserBadgesInfo, which works out badge levels from
 * counts; the view model computes its labels and picture names from that model when they are read.
 * The player's figure arrives later: when PlayerDescriptor changes, a PlayerFigure loads the new
 * one and delivers it through a callback. OnInitialize must run before a figure can appear, and
 * OnDispose releases it.
 */
using System.ComponentModel;
using Client.Features;
using Client.Profile;
using Client.Skeletons;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Game.Common.Definitions;
using Game.Common.Entities.Badges;
using Microsoft.Extensions.Logging;
using Screens.Formatting;
using Screens.Skeletons;

namespace Client.Sharing;

/// <summary>A card with the player's state at the time when it was opened. Derived classes provide the data.</summary>
public abstract partial class ShareCardModel<TSelf>(IReferralBonusStateModel referral, ILogger log) : SubModelBase<TSelf>(log), IShareDataModel
    where TSelf : class, IModel<TSelf>
{
    [Observable] public partial long ProfileId { get; protected set; }

    /// <summary>Negative if there is none.</summary>
    [Observable] public partial int AvatarId { get; protected set; }

    [Observable] public partial int PedestalId { get; protected set; }

    [Observable] public partial int Level { get; protected set; }

    /// <summary>Starts at 0.</summary>
    [Observable] public partial int Rank { get; protected set; }

    [Observable] public partial string PromoCode { get; protected set; } = "";

    [Observable] public partial string Name { get; protected set; } = "";

    [Observable] public partial string CountryCode { get; protected set; } = "";

    [Observable] public partial PlayerDescriptor? PlayerDescriptor { get; protected set; }

    /// <summary>
    /// Decides whether the VipPass, KroblePass and TopLeague badges are shown; the kill assist and
    /// champion badges go by their levels instead.
    /// </summary>
    [Observable] public partial UserBadgesFlags Flags { get; private set; }

    [Observable] public partial int TopLeagueCount { get; private set; }

    [Observable] public partial int ChampionCount { get; private set; }

    [Observable] public partial int TopLeagueBadgeLevel { get; private set; }

    [Observable] public partial int KroblePassBadgeLevel { get; private set; }

    [Observable] public partial int VipPassBadgeLevel { get; private set; }

    [Observable] public partial int KillAssistBadgeLevel { get; private set; }

    [Observable] public partial int ChampionBadgeLevel { get; private set; }

    /// <summary>
    /// Read from the referral model at each access, so a code that changes while the card is open
    /// is still picked up.
    /// </summary>
    public string ExtraData => referral.ReferralCode;

    /// <summary>
    /// Copies the flags and the two counts that the card prints, and turns all five counts into
    /// levels. The setters of these properties are private, so derived classes must come through
    /// here.
    /// </summary>
    protected void UpdateUserBadgesInfo(UserBadgesEntry? badges)
    {
        var levels = BaseDataFacade.Instance.BadgesModel;
        // A player without an entry is treated as one with a new, unfilled entry, so the values of
        // a previous call are overwritten rather than kept.
        badges ??= new UserBadgesEntry();
        Flags = badges.Flags;
        TopLeagueCount = badges.TopLeagueCount;
        ChampionCount = badges.ChampionCount;
        TopLeagueBadgeLevel = levels.GetProLevel(badges.TopLeagueCount);
        KroblePassBadgeLevel = levels.GetKroblePassLevel(badges.KroblePassCount);
        VipPassBadgeLevel = levels.GetVipPassLevel(badges.VipMonthsCount);
        KillAssistBadgeLevel = levels.GetKillerLevel(badges.KillAssistCount);
        ChampionBadgeLevel = levels.GetChampionLevel(badges.ChampionCount);
    }
}

/// <summary>The contents of a card. Pictures are given by name, and those that aren't shown are null.</summary>
public interface IShareCard : INotifyPropertyChanged
{
    string PromoCode { get; }

    string NameLabel { get; }

    string ProfileIdLabel { get; }

    string LevelLabel { get; }

    string RankLabel { get; }

    string? Avatar { get; }

    string CountryFlag { get; }

    string BackgroundSprite { get; }

    ISkeltaSkeletonBuilderResult? PlayerSkeltaSkeletonBuilderResult { get; }

    IReadOnlyList<string> PlayerAnimationNames { get; }

    string PedestalSprite { get; }

    string? VipPassBadge { get; }

    string? KroblePassBadge { get; }

    string? KillAssistBadge { get; }

    string? ChampionBadge { get; }

    string? TopLeagueBadge { get; }

    string ChampionCountLabel { get; }

    string TopLeagueCountLabel { get; }
}

public abstract partial class ShareCardViewModel<TModel, TSelf>(TModel model, ISkeltaSkeletonManager skeletons, ILogger log)
    : SubViewModelBase<TModel, TSelf>(model, log), IShareDataViewModel, IShareCard
    where TModel : ShareCardModel<TModel>
    where TSelf : class, ISubViewModel<TSelf, TModel>
{
    /// <summary>
    /// GetBadge limits levels to this, the highest for which it names a picture: level 7 of
    /// vip_pass gives badge_vip_pass_5, and level 0 gives badge_vip_pass_1.
    /// </summary>
    private const int MaxBadgeLevel = 5;

    /// <summary>
    /// Exists between OnInitialize and OnDispose and is null outside of that, hence the null checks
    /// where it is used.
    /// </summary>
    private PlayerFigure? _figure;

    public int ResolutionWidth => 763;

    public int ResolutionHeight => 1003;

    public int TotalStyles => 2;

    /// <summary>
    /// Counts from 0, so with two styles it is 0 or 1. ShareViewModel wraps the index into that
    /// range before it assigns it.
    /// </summary>
    [Observable] public partial int CurrentStyle { get; set; }

    /// <summary>Unknown styles get the first background.</summary>
    public string BackgroundSprite => CurrentStyle == 1 ? "party" : "meadow";

    public string PromoCode => Model.PromoCode;

    public string NameLabel => Model.Name;

    public string ProfileIdLabel => Model.ProfileId.ToStringInvariant("D");

    public abstract string LevelLabel { get; }

    /// <summary>
    /// The model counts from 0 but players count from 1, so rank 0 is shown as 1.
    /// </summary>
    public string RankLabel => (Model.Rank + 1).ToStringInvariant();

    /// <summary>
    /// Null for a negative id; an id without a sprite gets the fallback avatar.
    /// </summary>
    public string? Avatar => PlayerPictures.GetAvatar(Model.AvatarId);

    public string CountryFlag => PlayerPictures.GetFlag(Model.CountryCode);

    /// <summary>
    /// Null until the figure has loaded, and again while another player's is loading.
    /// </summary>
    [Observable] public partial ISkeltaSkeletonBuilderResult? PlayerSkeltaSkeletonBuilderResult { get; private set; }

    public IReadOnlyList<string> PlayerAnimationNames { get; } = ["start_menu_idle"];

    /// <summary>
    /// Uses the id's remainder by 1000, but at least 1: 2003 gives pedestal_3, while 0 and 2000
    /// give pedestal_1.
    /// </summary>
    public string PedestalSprite => PlayerPictures.GetPedestal(Model.PedestalId);

    /// <summary>
    /// Goes by the flag alone, so the badge can be active at level 0, which GetBadge raises to 1.
    /// </summary>
    public bool IsVipPassBadgeActive => Model.Flags.HasFlag(UserBadgesFlags.VipPass);

    public bool IsKroblePassBadgeActive => Model.Flags.HasFlag(UserBadgesFlags.KroblePass);

    public bool IsKillAssistBadgeActive => Model.KillAssistBadgeLevel > 0;

    public bool IsChampionBadgeActive => Model.ChampionBadgeLevel > 0;

    /// <summary>Champions don't show the badge of the top league.</summary>
    public bool IsTopLeagueBadgeActive => Model.Flags.HasFlag(UserBadgesFlags.TopLeague) && Model.ChampionBadgeLevel == 0;

    public string? VipPassBadge => GetBadge(IsVipPassBadgeActive, "vip_pass", Model.VipPassBadgeLevel);

    public string? KroblePassBadge => GetBadge(IsKroblePassBadgeActive, "kroble_pass", Model.KroblePassBadgeLevel);

    public string? KillAssistBadge => GetBadge(IsKillAssistBadgeActive, "killer", Model.KillAssistBadgeLevel);

    public string? ChampionBadge => GetBadge(IsChampionBadgeActive, "champion", Model.ChampionBadgeLevel);

    public string? TopLeagueBadge => GetBadge(IsTopLeagueBadgeActive, "top_league", Model.TopLeagueBadgeLevel);

    public string ChampionCountLabel => GetCount(Model.ChampionCount);

    public string TopLeagueCountLabel => GetCount(Model.TopLeagueCount);

    protected override void OnInitialize()
    {
        // Created before the model is followed, so that the handler has a figure to work with from
        // its first run.
        _figure = new PlayerFigure(skeletons, Log, figure => PlayerSkeltaSkeletonBuilderResult = figure);
        Model.CompositeDisposable.Follow(Model, model => model.PlayerDescriptor, player =>
        {
            // Cleared first because Show disposes of the previous result, which must no longer be
            // on display by then.
            PlayerSkeltaSkeletonBuilderResult = null;
            _figure?.Show(player);
        });
    }

    protected override void OnDispose()
    {
        // Lets go of the result before Show(null) drops a pending load, releases the descriptor
        // and disposes of the result.
        PlayerSkeltaSkeletonBuilderResult = null;
        _figure?.Show(null);
        _figure = null;
    }

    /// <summary>Returns the picture of a badge, but never below that of level 1, or null if the player doesn't have the badge.</summary>
    private static string? GetBadge(bool isActive, string name, int level) =>
        isActive ? $"badge_{name}_{Math.Clamp(level, 1, MaxBadgeLevel).ToStringInvariant()}" : null;

    /// <summary>
    /// Counts below 1 give an empty label instead of a zero.
    /// </summary>
    private static string GetCount(int count) => count < 1 ? "" : count.ToStringInvariant();
}
