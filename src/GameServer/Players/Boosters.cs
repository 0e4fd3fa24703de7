using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Profile;

namespace GameServer.Players;

internal static class Boosters
{
    /// <summary>What the player takes into a match of this mode. The rest waits for one that allows it.</summary>
    public static BattleBoosterType[] GetBoosters(this UserProfileEntry profile, GameModeCode mode) =>
        [.. profile.ActiveBattleBoosters.Intersect(BaseDataFacade.Instance.BattleBoosterModel.GetValidBoostersForGameMode(mode))];
}
