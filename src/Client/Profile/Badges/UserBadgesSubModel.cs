using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Reactive;
using Game.Common.Definitions;
using Game.Common.Entities.Badges;
using Microsoft.Extensions.Logging;

namespace Client.Profile.Badges;

/// <summary>What a player is proud of, beside his name.</summary>
public sealed partial class UserBadgesSubModel(ILogger log) : SubModelBase<UserBadgesSubModel>(log)
{
    [Observable] public partial UserBadgesFlags Flags { get; private set; }

    [Observable] public partial int TopLeagueCount { get; private set; }

    [Observable] public partial int ChampionCount { get; private set; }

    /// <summary>Levels begin at 1; 0 is no badge.</summary>
    [Observable] public partial int TopLeagueBadgeLevel { get; private set; }

    [Observable] public partial int KroblePassBadgeLevel { get; private set; }

    [Observable] public partial int VipPassBadgeLevel { get; private set; }

    [Observable] public partial int KillAssistBadgeLevel { get; private set; }

    [Observable] public partial int ChampionBadgeLevel { get; private set; }

    /// <summary>Only once the model is initialized.</summary>
    public void UpdateUserBadgesInfo(UserBadgesEntry? badges)
    {
        if (!IsInitialized)
            return;
        var levels = BaseDataFacade.Instance.BadgesModel;
        badges ??= new UserBadgesEntry();
        (Flags, TopLeagueCount, ChampionCount) = (badges.Flags, badges.TopLeagueCount, badges.ChampionCount);
        TopLeagueBadgeLevel = levels.GetProLevel(badges.TopLeagueCount);
        KroblePassBadgeLevel = levels.GetKroblePassLevel(badges.KroblePassCount);
        VipPassBadgeLevel = levels.GetVipPassLevel(badges.VipMonthsCount);
        KillAssistBadgeLevel = levels.GetKillerLevel(badges.KillAssistCount);
        ChampionBadgeLevel = levels.GetChampionLevel(badges.ChampionCount);
    }

    public void Reset()
    {
        Flags = UserBadgesFlags.None;
        (TopLeagueCount, ChampionCount) = (0, 0);
        (TopLeagueBadgeLevel, KroblePassBadgeLevel, VipPassBadgeLevel, KillAssistBadgeLevel, ChampionBadgeLevel) = (0, 0, 0, 0, 0);
    }
}

/// <summary>A picture for each badge, and none for those that the player doesn't have.</summary>
public sealed partial class UserBadgesSubViewModel(UserBadgesSubModel model, ILogger log)
    : SubViewModelBase<UserBadgesSubModel, UserBadgesSubViewModel>(model, log)
{
    private const int MaxLevel = 5;

    public string? TopLeagueIcon => Find(Model.Flags, UserBadgesFlags.TopLeague, "top_league", Model.TopLeagueBadgeLevel);

    public string? ChampionIcon => Find(Model.Flags, UserBadgesFlags.Champion, "champion", Model.ChampionBadgeLevel);

    public string? KroblePassIcon => Find(Model.Flags, UserBadgesFlags.KroblePass, "kroble_pass", Model.KroblePassBadgeLevel);

    public string? VipPassIcon => Find(Model.Flags, UserBadgesFlags.VipPass, "vip_pass", Model.VipPassBadgeLevel);

    /// <summary>Who holds one has reached its first level, whatever he has counted.</summary>
    private static string? Find(UserBadgesFlags held, UserBadgesFlags badge, string name, int level) =>
        held.HasFlag(badge) ? $"badge_{name}_{Math.Clamp(level, 1, MaxLevel)}" : null;
}
