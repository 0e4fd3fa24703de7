using Client.Profile.Badges;
using Game.Common.Entities.Badges;

namespace Client.Hud;

internal static class BadgesExtensions
{
    /// <summary>Shows a player's badges, or none for null.</summary>
    public static void Show(this UserBadgesSubModel strip, UserBadgesEntry? badges)
    {
        if (badges is null)
            strip.Reset();
        else
            strip.UpdateUserBadgesInfo(badges);
    }
}
