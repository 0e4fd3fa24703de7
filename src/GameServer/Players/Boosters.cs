using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Profile;

namespace GameServer.Players;

internal static class Boosters
{
    /// <summary>Returns the player's active boosters that have an effect in this mode. The others stay active for later matches.</summary>
    public static BattleBoosterType[] GetBoosters(this UserProfileEntry profile, GameModeCode mode) =>
        [.. profile.ActiveBattleBoosters.Intersect(BaseDataFacade.Instance.BattleBoosterModel.GetValidBoostersForGameMode(mode))];
}
