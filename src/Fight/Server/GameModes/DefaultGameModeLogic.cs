/*
 * Gives fixed answers that need no configuration: kill assists earn zero krobles, a dying player
 * drops everything they carry, and the loot table id is -1, which the table-based rules also
 * return when they have no entry.
 */
using Game.Server.Fight.Actors;
using Game.Server.Fight.GameModes.PlaceCalculator;

namespace Game.Server.Fight.GameModes;

/// <summary>The rules of modes without scores and rewards.</summary>
[ServerSyncedEntity(EntityTypeCode.DefaultGameModeLogic)]
public sealed partial class DefaultGameModeLogic : BaseGameModeLogic<TotalKroblesPlaceCalculator>
{
    public override RewardDescription GetRewardForKillAssist(BattleProfile killer, BattleProfile killed) => NoReward;

    public override int GetDroppedKroblesOnDeath(Player deadPlayer)
    {
        ArgumentNullException.ThrowIfNull(deadPlayer);
        return deadPlayer.Krobles;
    }

    public override int GetLootTableIdOnPlayerDeath(Player deadPlayer) => -1;

    public override void UpdateScore(PlayerTeam playerTeam)
    {
    }
}
