/*
 * Binds each game mode to its entity type code, its logic type and the interface through which the
 * HUD sees it. GameModeBase supplies the synced match state and the reference to the logic. The
 * two modes with collectors pass on the positions that their logic maintains.
 */
using Game.Client.Fight.GameModes.Logics;
using Game.Common.Fight.Actors;

namespace Game.Client.Fight.GameModes;

[ClientSyncedEntity(EntityTypeCode.BattleForKroblesGameMode)]
public sealed partial class BattleForKroblesGameMode : GameModeBase<BattleForKroblesGameModeLogic>, IBattleForKroblesGameMode
{
    /// <summary>
    /// Null until GameModeLogic is set. The list belongs to the logic, which clears and refills it
    /// when collectors come or go, so callers should only read it.
    /// </summary>
    public MList<Vector2>? GetCollectorPositions() => GameModeLogic?.CollectorPositions;
}

[ClientSyncedEntity(EntityTypeCode.FlagCaptureGameMode)]
public sealed partial class FlagCaptureGameMode : GameModeBase<FlagCaptureGameModeLogic>, IFlagCaptureGameMode
{
    /// <summary>
    /// Same contract as in BattleForKroblesGameMode.
    /// </summary>
    public MList<Vector2>? GetCollectorPositions() => GameModeLogic?.CollectorPositions;
}

[ClientSyncedEntity(EntityTypeCode.CoopHotSpotGameMode)]
public sealed partial class CoopHotSpotGameMode : GameModeBase<CoopHotSpotGameModeLogic>, ICoopHotSpotGameMode;

[ClientSyncedEntity(EntityTypeCode.CoopLamaGameMode)]
public sealed partial class CoopLamaGameMode : GameModeBase<CoopLamaGameModeLogic>, ICoopLamaGameMode;

[ClientSyncedEntity(EntityTypeCode.CoopTrainGameMode)]
public sealed partial class CoopTrainGameMode : GameModeBase<CoopTrainGameModeLogic>, ICoopTrainGameMode;

[ClientSyncedEntity(EntityTypeCode.NewbieKillZombiesGameMode)]
public sealed partial class NewbieKillZombiesGameMode : GameModeBase<NewbieKillZombiesGameModeLogic>, INewbieKillZombiesGameMode;

[ClientSyncedEntity(EntityTypeCode.NewbieTransferKroblesGameMode)]
public sealed partial class NewbieTransferKroblesGameMode
    : GameModeBase<NewbieTransferKroblesGameModeLogic>, INewbieTransferKroblesGameMode;

[ClientSyncedEntity(EntityTypeCode.DevModeGameMode)]
public sealed partial class DevModeGameMode : GameModeBase<DefaultGameModeLogic>, IDevModeGameMode
{
    /// <summary>
    /// Held by the mode itself, whereas BattleForKrobles and FlagCapture hold their leader in the
    /// logic.
    /// </summary>
    [Sync] public partial IPlayer? Leader { get; set; }
}
