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

/// <summary>The configurable rules of a match. The lists are indexed by the place of the player who dies, starting at 0.</summary>
[ProtoFamily(51, typeof(GameModeConfigType))]
public abstract partial class GameModeConfigBase
{
    /// <summary>The krobles for a kill or an assist; none past the end of the list.</summary>
    public int[] KillAssistKrobleRewards = [];

    /// <summary>The share of their krobles that dying players drop; all of them past the end of the list.</summary>
    public float[] DropKroblesOnDeath = [];

    /// <summary>The loot table that is opened where a player dies; none past the end of the list.</summary>
    public int[] PlayerDeathLootTableIds = [];
}

[ProtoSubtype(GameModeConfigType.BattleForKroble)]
public partial class BattleForKrobleConfig : GameModeConfigBase
{
    /// <summary>The score that starts the first final timer, or ends the match if there is none.</summary>
    public int KroblesToCollect;

    /// <summary>The durations of the final timers in seconds. The next one starts when the leader dies.</summary>
    public int[] FinalTimers = [];
}

[ProtoSubtype(GameModeConfigType.CoopHotSpot)]
public partial class CoopHotSpotConfig : GameModeConfigBase
{
    /// <summary>The krobles that a team must bring to the hot spots to win. They must have room for as many.</summary>
    public int TargetScore;
}

[ProtoSubtype(GameModeConfigType.CoopLama)]
public partial class CoopLamaConfig : GameModeConfigBase
{
    /// <summary>
    /// The llamas that a team must bring home to win; with 0, time decides. KrobleRewards needs one row and one column more than this.
    /// </summary>
    [Range(0, 100)] public int CollectorsToFinish;

    /// <summary>The krobles for each player at the end: a row for each own score, a column for each score of the other team.</summary>
    public List<int[]>? KrobleRewards;

    /// <summary>The factor by which a collector fills faster while it stands still between the teams.</summary>
    public int IncreasedKrobleSpeed = 2;
}

[ProtoSubtype(GameModeConfigType.CoopTrain)]
public partial class CoopTrainConfig : GameModeConfigBase;

[ProtoSubtype(GameModeConfigType.FlagCapture)]
public partial class FlagCaptureConfig : GameModeConfigBase
{
    /// <summary>The krobles with which a player wins, carried or delivered.</summary>
    public int KroblesToCollect;

    /// <summary>Not used.</summary>
    public int[] FinalTimers = [];

    /// <summary>The match times at which the flag reaches its next speed. The last one has no effect.</summary>
    public int[] FlagSpeedTimeMarksInTicks = [];

    /// <summary>The time between two krobles for the flag's owner, in ticks, at each speed.</summary>
    public int[] TicksForOneKroble = [];

    /// <summary>The attribute modifiers of the flag's owner. All apply at every level; their values depend on it.</summary>
    public int[] FlagOwnerBuffs = [];

    /// <summary>
    /// The times since the flag was taken, in ticks, at which its owner reaches the next level. There is one for each level, so the last one has
    /// no effect.
    /// </summary>
    public int[] BuffsLevelTickTiming = [];
}

[ProtoSubtype(GameModeConfigType.NewbieKillZombies)]
public partial class NewbieKillZombiesConfig : GameModeConfigBase
{
    /// <summary>The enemies that a team must defeat to win.</summary>
    public int ZombiesToKill;
}

[ProtoSubtype(GameModeConfigType.NewbiePickupKrobles)]
public partial class NewbiePickupKroblesConfig : GameModeConfigBase
{
    /// <summary>The krobles that a team must deliver to win. Picking them up isn't enough.</summary>
    public int KroblesToPickup;
}
