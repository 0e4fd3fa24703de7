using Client.App;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Game.Common.Definitions;
using Game.Common.Entities.Badges;
using Game.Common.Entities.Room;
using Microsoft.Extensions.Logging;
using Screens.Formatting;

namespace Client.Profile.Badges;

/// <summary>The badges next to a player's name.</summary>
public sealed partial class UserBadgesSubModel(IRoomController roomController, ILogger log) : SubModelBase<UserBadgesSubModel>(log)
{
    private bool _isReady;

    [Observable] public partial UserBadgesFlags Flags { get; private set; }

    [Observable] public partial int TopLeagueCount { get; private set; }

    [Observable] public partial int ChampionCount { get; private set; }

    /// <summary>0 if the player doesn't have the badge; levels start at 1.</summary>
    [Observable] public partial int TopLeagueBadgeLevel { get; private set; }

    [Observable] public partial int KroblePassBadgeLevel { get; private set; }

    [Observable] public partial int VipPassBadgeLevel { get; private set; }

    [Observable] public partial int KillAssistBadgeLevel { get; private set; }

    [Observable] public partial int ChampionBadgeLevel { get; private set; }

    /// <summary>Takes over the badges, but not before the model is initialized or in the tutorial's matches, which show none.</summary>
    public void UpdateUserBadgesInfo(UserBadgesEntry? badges)
    {
        if (!_isReady)
            return;
        var levels = BaseDataFacade.Instance.BadgesModel;
        badges ??= new UserBadgesEntry();
        Flags = badges.Flags;
        TopLeagueCount = badges.TopLeagueCount;
        ChampionCount = badges.ChampionCount;
        TopLeagueBadgeLevel = Flags.HasFlag(UserBadgesFlags.TopLeague) ? levels.GetProLevel(badges.TopLeagueCount) : 0;
        KroblePassBadgeLevel = Flags.HasFlag(UserBadgesFlags.KroblePass) ? levels.GetKroblePassLevel(badges.KroblePassCount) : 0;
        VipPassBadgeLevel = Flags.HasFlag(UserBadgesFlags.VipPass) ? levels.GetVipPassLevel(badges.VipMonthsCount) : 0;
        KillAssistBadgeLevel = levels.GetKillerLevel(badges.KillAssistCount);
        ChampionBadgeLevel = levels.GetChampionLevel(badges.ChampionCount);
    }

    public void Reset()
    {
        Flags = UserBadgesFlags.None;
        TopLeagueCount = 0;
        ChampionCount = 0;
        TopLeagueBadgeLevel = 0;
        KroblePassBadgeLevel = 0;
        VipPassBadgeLevel = 0;
        KillAssistBadgeLevel = 0;
        ChampionBadgeLevel = 0;
    }

    protected override void OnInitialize() => _isReady = roomController.Room?.Type != RoomTypeCode.Tutorial;
}

/// <summary>The picture of each badge, and which badges the player has.</summary>
public sealed partial class UserBadgesSubViewModel(UserBadgesSubModel model, ILogger log)
    : SubViewModelBase<UserBadgesSubModel, UserBadgesSubViewModel>(model, log)
{
    private const int MaxLevel = 5;

    /// <summary>The badges to show. Champions don't show the badge of the top league.</summary>
    public string[] ActiveBadgesStates =>
    [
        .. IsVipPassBadgeActive ? ["Vip-State"] : Array.Empty<string>(),
        .. IsKroblePassBadgeActive ? ["KroblePass-State"] : Array.Empty<string>(),
        .. IsKillAssistBadgeActive ? ["KillAssist-State"] : Array.Empty<string>(),
        .. IsChampionBadgeActive ? ["Champion-State"] : IsTopLeagueBadgeActive ? ["Profi-State"] : Array.Empty<string>(),
    ];

    /// <summary>The picture of the first badge, for places with room for only one, or null if the player has none.</summary>
    public string? FirstBadge =>
        IsVipPassBadgeActive ? VipPassBadge
        : IsKroblePassBadgeActive ? KroblePassBadge
        : IsKillAssistBadgeActive ? KillAssistBadge
        : IsChampionBadgeActive ? ChampionBadge
        : IsTopLeagueBadgeActive ? TopLeagueBadge : null;

    public bool IsVipPassBadgeActive => Model.Flags.HasFlag(UserBadgesFlags.VipPass);

    public bool IsKroblePassBadgeActive => Model.Flags.HasFlag(UserBadgesFlags.KroblePass);

    public bool IsTopLeagueBadgeActive => Model.Flags.HasFlag(UserBadgesFlags.TopLeague);

    public bool IsKillAssistBadgeActive => Model.KillAssistBadgeLevel > 0;

    public bool IsChampionBadgeActive => Model.ChampionBadgeLevel > 0;

    public string TopLeagueBadge => Find("top_league", Model.TopLeagueBadgeLevel);

    public string ChampionBadge => Find("champion", Model.ChampionBadgeLevel);

    public string KroblePassBadge => Find("kroble_pass", Model.KroblePassBadgeLevel);

    public string VipPassBadge => Find("vip_pass", Model.VipPassBadgeLevel);

    public string KillAssistBadge => Find("killer", Model.KillAssistBadgeLevel);

    /// <summary>The number of championships that the player has finished in one of the upper leagues.</summary>
    public string TopLeagueCountLabel => Model.TopLeagueCount < 1 || Model.TopLeagueBadgeLevel < 1 ? "" : Model.TopLeagueCount.ToStringInvariant();

    /// <summary>How often the player has been champion.</summary>
    public string ChampionCountLabel => Model.ChampionCount < 1 ? "" : Model.ChampionCount.ToStringInvariant();

    /// <summary>Returns the picture of a badge, but never below that of level 1.</summary>
    private static string Find(string name, int level) => $"badge_{name}_{Math.Clamp(level, 1, MaxLevel).ToStringInvariant()}";
}
