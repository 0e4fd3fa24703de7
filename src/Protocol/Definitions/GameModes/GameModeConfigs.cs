using System.ComponentModel.DataAnnotations;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.GameModes;

public enum GameModeConfigType
{
    BattleForKroble = 0,
    CoopHotSpot = 1,
    CoopLama = 2,
    CoopTrain = 3,
    FlagCapture = 4,
    NewbieKillZombies = 5,
    NewbiePickupKrobles = 6,
}

/// <summary>
/// The tunable rules of one match. The tables here are by place: the mode ranks the player who dies, from 0.
/// </summary>
[ProtoFamily(51, typeof(GameModeConfigType))]
public abstract partial class GameModeConfigBase
{
    /// <summary>Krobles for a kill or an assist; nothing past the end.</summary>
    public int[] KillAssistKrobleRewards = [];

    /// <summary>The share of its krobles that a dying player drops; all past the end.</summary>
    public float[] DropKroblesOnDeath = [];

    /// <summary>Loot tables opened where a player dies; none past the end.</summary>
    public int[] PlayerDeathLootTableIds = [];
}

[ProtoSubtype(GameModeConfigType.BattleForKroble)]
public partial class BattleForKrobleConfig : GameModeConfigBase
{
    /// <summary>The score that starts the first final timer.</summary>
    public int KroblesToCollect;

    /// <summary>Seconds, one timer after the other.</summary>
    public int[] FinalTimers = [];
}

[ProtoSubtype(GameModeConfigType.CoopHotSpot)]
public partial class CoopHotSpotConfig : GameModeConfigBase
{
    public int TargetScore;
}

[ProtoSubtype(GameModeConfigType.CoopLama)]
public partial class CoopLamaConfig : GameModeConfigBase
{
    [Range(0, 100)] public int CollectorsToFinish;

    /// <summary>Krobles for each player at the end: a row per own score, a column per score of the others.</summary>
    public List<int[]>? KrobleRewards;

    /// <summary>How much faster a collector fills while it stands still between the teams.</summary>
    public int IncreasedKrobleSpeed = 2;
}

[ProtoSubtype(GameModeConfigType.CoopTrain)]
public partial class CoopTrainConfig : GameModeConfigBase;

[ProtoSubtype(GameModeConfigType.FlagCapture)]
public partial class FlagCaptureConfig : GameModeConfigBase
{
    public int KroblesToCollect;
    public int[] FinalTimers = [];

    /// <summary>When the flag goes to its next speed.</summary>
    public int[] FlagSpeedTimeMarksInTicks = [];

    /// <summary>By speed: how long the flag is held for one point.</summary>
    public int[] TicksForOneKroble = [];

    /// <summary>By level: the attribute modifier laid on the flag's owner.</summary>
    public int[] FlagOwnerBuffs = [];

    /// <summary>By level: how long it lasts until the next one.</summary>
    public int[] BuffsLevelTickTiming = [];
}

[ProtoSubtype(GameModeConfigType.NewbieKillZombies)]
public partial class NewbieKillZombiesConfig : GameModeConfigBase
{
    public int ZombiesToKill;
}

[ProtoSubtype(GameModeConfigType.NewbiePickupKrobles)]
public partial class NewbiePickupKroblesConfig : GameModeConfigBase
{
    public int KroblesToPickup;
}
