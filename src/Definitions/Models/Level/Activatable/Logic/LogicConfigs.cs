using System.ComponentModel.DataAnnotations;
using Game.Common.Base;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Level.Activatable.Logic;

public enum LogicType
{
    None = 0,
    NextState = 1,
    PickupSpawn = 2,
    LotteryBox = 3,
    DamageOneHit = 4,
    DamageOverTime = 5,
    CollectKrobles = 6,
    Collider = 7,
}

/// <summary>What a state of an activatable object does.</summary>
[ProtoFamily(53, typeof(LogicType))]
public abstract partial class LogicConfigBase;

/// <summary>Only continues with the next state.</summary>
[ProtoSubtype(LogicType.NextState)]
public partial class LogicConfigNextState : LogicConfigBase;

[ProtoSubtype(LogicType.PickupSpawn)]
public partial class LogicConfigPickupSpawn : LogicConfigBase
{
    /// <summary>Left, bottom, width and height in the arena, not relative to the object.</summary>
    public Rect SpawnArea;

    /// <summary>The loot table.</summary>
    public int PickupTypeId;
}

/// <summary>Gives the jackpot, which gets more likely the fewer boxes are left, or a consolation prize. The jackpot opens the other boxes.</summary>
[ProtoSubtype(LogicType.LotteryBox)]
public partial class LogicConfigLotteryBox : LogicConfigBase
{
    /// <summary>Centered on the object.</summary>
    public Rect SpawnArea;

    /// <summary>The id of the loot table with the jackpot, in PickupTableDefs.</summary>
    public int JackpotPickupTypeId;

    /// <summary>The id of the loot table for all other boxes, in PickupTableDefs.</summary>
    public int ConsolationPrizePickupTypeId;

    /// <summary>Only as many entries are used as boxes are left. The last one of these is for the jackpot.</summary>
    [Range(0, 10000)] public int[] JackpotDropRndWeights;

    /// <summary>Half of the distance between two pickups.</summary>
    public float DropRadius = 0.2f;
}

[ProtoSubtype(LogicType.DamageOneHit)]
public partial class LogicConfigDamageOneHit : LogicConfigBase
{
    public int DamageAmount;

    /// <summary>The distance from the object to the edge of a target.</summary>
    public float DamageRadius;

    /// <summary>Who is damaged: everyone without a list, nobody with an empty one.</summary>
    public List<ActorType>? Types;
}

/// <summary>Causes damage at regular intervals while the state lasts.</summary>
[ProtoSubtype(LogicType.DamageOverTime)]
public partial class LogicConfigDamageOverTime : LogicConfigBase
{
    public int DamageAmount;

    /// <summary>The distance from the object to the edge of a target.</summary>
    public float DamageRadius;

    /// <summary>The interval in ticks.</summary>
    public int DamageDelay;

    /// <summary>Who is damaged: everyone without a list, nobody with an empty one.</summary>
    public List<ActorType>? Types;
}

[ProtoSubtype(LogicType.CollectKrobles)]
public partial class LogicConfigCollectKrobles : LogicConfigBase
{
    /// <summary>The krobles for the player who activates the object.</summary>
    public int Amount;
}

/// <summary>Blocks moving bodies, but not bullets, while the state lasts.</summary>
[ProtoSubtype(LogicType.Collider)]
public partial class LogicConfigCollider : LogicConfigBase
{
    /// <summary>Relative to the object's position.</summary>
    public Vector2 CenterPosition;

    /// <summary>Half of the width and of the height.</summary>
    [Range(0, 50)] public Vector2 Size;

    /// <summary>In degrees, counter-clockwise.</summary>
    public float Rotation;
}
