using Client.Profile.Badges;
using Game.Common.Entities.Badges;

namespace Client.Hud;

internal static class BadgesExtensions
{
    /// <summary>Nobody's badges are none.</summary>
    public static void Show(this UserBadgesSubModel strip, UserBadgesEntry? badges)
    {
        if (badges is null)
            strip.Reset();
        else
            strip.UpdateUserBadgesInfo(badges);
    }
}
