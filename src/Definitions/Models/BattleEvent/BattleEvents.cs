using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.BattleEvent;

/// <summary>Happens when the area around a living player in which enemies appear touches the zone.</summary>
[ProtoSubtype(BattleEventType.PlayerEnemySpawnBorderIntersectsEnemySpawnZone)]
public partial class PlayerEnemySpawnBorderIntersectsEnemySpawnZoneConfig : BattleEventConfigBase
{
    /// <summary>The id of one of the location's EnemyEventSpawnZones.</summary>
    public int SpawnZoneId;

    public override PlayerEnemySpawnBorderIntersectsEnemySpawnZoneConfig DeepClone() =>
        new PlayerEnemySpawnBorderIntersectsEnemySpawnZoneConfig { SpawnZoneId = SpawnZoneId };

    protected override int GetHashCodeInternal() => SpawnZoneId;

    protected override bool EqualsInternal(BattleEventConfigBase other) =>
        SpawnZoneId == ((PlayerEnemySpawnBorderIntersectsEnemySpawnZoneConfig)other).SpawnZoneId;
}

[ProtoSubtype(BattleEventType.TimeSinceStartElapsed)]
public partial class TimeSinceStartElapsedConfig : BattleEventConfigBase
{
    /// <summary>From this time of the match timer on, the event happens in every tick. FinalTimers and checkpoints restart the timer.</summary>
    public int Seconds;

    public override TimeSinceStartElapsedConfig DeepClone() => new TimeSinceStartElapsedConfig { Seconds = Seconds };

    protected override int GetHashCodeInternal() => Seconds;

    protected override bool EqualsInternal(BattleEventConfigBase other) => Seconds == ((TimeSinceStartElapsedConfig)other).Seconds;
}

/// <summary>Happens when a living player touches the zone.</summary>
[ProtoSubtype(BattleEventType.PlayerIntersectsEnemySpawnZone)]
public partial class PlayerIntersectsEnemySpawnZoneConfig : BattleEventConfigBase
{
    /// <summary>The id of one of the location's EnemyEventSpawnZones.</summary>
    public int SpawnZoneId;

    public override PlayerIntersectsEnemySpawnZoneConfig DeepClone() => new PlayerIntersectsEnemySpawnZoneConfig { SpawnZoneId = SpawnZoneId };

    protected override int GetHashCodeInternal() => SpawnZoneId;

    protected override bool EqualsInternal(BattleEventConfigBase other) =>
        SpawnZoneId == ((PlayerIntersectsEnemySpawnZoneConfig)other).SpawnZoneId;
}

/// <summary>Happens while at least this many enemies of the zone are alive: those of one sub-type, or all if the type or sub-type is 0.</summary>
[ProtoSubtype(BattleEventType.EnemySpawnZoneEnemyCount)]
public partial class EnemySpawnZoneEnemyCountConfig : BattleEventConfigBase
{
    public int Count;

    /// <summary>The id of one of the location's EnemyEventSpawnZones.</summary>
    public int SpawnZoneId;

    public int EnemyType;
    public int EnemySubType;

    public override EnemySpawnZoneEnemyCountConfig DeepClone() => new EnemySpawnZoneEnemyCountConfig
    {
        Count = Count,
        SpawnZoneId = SpawnZoneId,
        EnemyType = EnemyType,
        EnemySubType = EnemySubType,
    };

    protected override int GetHashCodeInternal() =>
        unchecked((((((Count * 397) ^ SpawnZoneId) * 397) ^ EnemyType) * 397) ^ EnemySubType);

    protected override bool EqualsInternal(BattleEventConfigBase other)
    {
        var that = (EnemySpawnZoneEnemyCountConfig)other;
        return (Count, SpawnZoneId, EnemyType, EnemySubType) == (that.Count, that.SpawnZoneId, that.EnemyType, that.EnemySubType);
    }
}

/// <summary>Happens only in krobles battles and flag matches.</summary>
[ProtoSubtype(BattleEventType.LeaderHasChanged)]
public partial class LeaderHasChangedConfig : BattleEventConfigBase
{
    public override LeaderHasChangedConfig DeepClone() => new LeaderHasChangedConfig();
}

/// <summary>Happens in every tick of the last of the FinalTimers.</summary>
[ProtoSubtype(BattleEventType.LastTimerHasStarted)]
public partial class LastTimerHasStartedConfig : BattleEventConfigBase
{
    public override LastTimerHasStartedConfig DeepClone() => new LastTimerHasStartedConfig();
}

[ProtoSubtype(BattleEventType.PlayerTeamScoreHasChanged)]
public partial class PlayerTeamScoreHasChangedConfig : BattleEventConfigBase
{
    public override PlayerTeamScoreHasChangedConfig DeepClone() => new PlayerTeamScoreHasChangedConfig();
}

[ProtoSubtype(BattleEventType.FlagOwnerHasChange)]
public partial class FlagOwnerHasChangeConfig : BattleEventConfigBase
{
    public override FlagOwnerHasChangeConfig DeepClone() => new FlagOwnerHasChangeConfig();
}
