using Game.Common.Definitions.Enums;
using Game.Common.Entities.Quest;

namespace Lobby.Quests;

internal static class QuestLocks
{
    /// <summary>Whether it belongs to a pass that the player hasn't.</summary>
    public static bool IsLocked(this QuestClientInfo quest, IUserProfileController profile) =>
        (quest.IsVip && !profile.Licences.HasLicence(LicenceFlags.RoleVipPass))
        || (quest.IsPaid && !profile.BattlePassBoughtSeasonsIds.Contains(profile.BattlePassCurrentSeasonId));
}
