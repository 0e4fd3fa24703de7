using Game.Common.Base;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Tutorial;

/// <summary>The settings of the scripted first match. Durations are in seconds; vertical lines are x coordinates.</summary>
[ProtoRecord]
public partial class TutorialDef
{
    public float DelayBeforeFinish;

    // Skins of the hint character.
    public string UpperHintEmo;
    public string UpperHintDislikeSmile;
    public string UpperHintDislikeAngry;

    public string FirstHintKey;
    public float FirstHintDuration;
    public float CameraStartXPosition;
    public float CameraTransitDuration;
    public float PlayerBacksAwayDuration;
    public Vector2 BacksAwayPosition;
    public float PlayerPositionTargetTolerance;
    public float HideKroblesHintVerticalLine;
    public float ShootingRoomCompleteVerticalLine;
    public float RageHintVerticalLine;
    public float RageOutVerticalLine;
    public int BigRageChargePickupTableId;
    public Vector2 PlayerTargetPosition;
    public Vector2 RageEnergySpawnPos;
    public Vector2 BotSpawnPosition;

    /// <summary>The factor for the share of krobles that the scripted grave gives with each pack.</summary>
    public float GraveUpSpeed;

    public int EnemyFirstWaveType;
    public int EnemyFirstWaveSubType;
    public List<Vector2> EnemyFirstWaveSpawnPoints;
    public int EnemySecondWaveType;
    public int EnemySecondWaveSubType;
    public List<Vector2> EnemySecondWaveSpawnPoints;

    public List<Vector2> IntroKroblesSpawnPointsFirst;
    public List<Vector2> IntroKroblesSpawnPointsSeconds;
    public List<Vector2> ToBusPathKroblesSpawnPoints;
    public Vector2 InArenaPoint;
    public float InArenaTolerance;
    public Vector2 InBussPoint;
    public float InBussPointTolerance;

    public List<Vector2> SecondDoorsSettings;

    // The outlines of colliders.
    public List<Vector2> FirstDoorCollider;
    public List<Vector2> SecondDoorCollider;
    public List<Vector2> RageDoorCollider;
    public List<Vector2> FinalDoorCollider;
    public List<Vector2> RoadToShootingTopCollider;
    public List<Vector2> RoadToShootingBottomCollider;
    public List<Vector2> RoadToRageBatteryTopCollider;
    public List<Vector2> RoadToRageBatteryBottomCollider;
}
