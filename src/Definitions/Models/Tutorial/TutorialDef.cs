using Game.Common.Base;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Tutorial;

/// <summary>The settings of the scripted first match. Durations are in seconds; vertical lines are x coordinates.</summary>
[ProtoRecord]
public partial class TutorialDef
{
    /// <summary>The time from boarding the bus until the match ends.</summary>
    public float DelayBeforeFinish;

    /// <summary>The look of the figure that gives the hints.</summary>
    public string UpperHintEmo;

    /// <summary>The look of the figure that gives the hints, after the player has tried in vain to shoot the rival.</summary>
    public string UpperHintDislikeSmile;

    /// <summary>The look of that figure when the rival speaks for the first time.</summary>
    public string UpperHintDislikeAngry;

    /// <summary>The key of the first hint in texts/en.json.</summary>
    public string FirstHintKey;

    /// <summary>The time until the camera begins to move to the player.</summary>
    public float FirstHintDuration;

    /// <summary>The x coordinate where the camera starts. Its y is 0.</summary>
    public float CameraStartXPosition;

    /// <summary>How long the camera moves before the player begins to walk backwards.</summary>
    public float CameraTransitDuration;

    /// <summary>How long the player walks backwards. The camera reaches the player at the end of this time.</summary>
    public float PlayerBacksAwayDuration;

    /// <summary>Where the player begins to walk backwards, to the place in the PlayerSpawnZones where the match starts.</summary>
    public Vector2 BacksAwayPosition;

    /// <summary>The distance at which players pick up the battery at <see cref="RageEnergySpawnPos"/>.</summary>
    public float PlayerPositionTargetTolerance;

    /// <summary>When players cross this line, the hint about krobles ends, and the RoadToShooting colliders narrow the way.</summary>
    public float HideKroblesHintVerticalLine;

    /// <summary>When players cross this line, they get the hint to walk on to the battery.</summary>
    public float ShootingRoomCompleteVerticalLine;

    /// <summary>When players cross this line, the battery appears.</summary>
    public float RageHintVerticalLine;

    /// <summary>Not used.</summary>
    public float RageOutVerticalLine;

    /// <summary>The loot table with the battery.</summary>
    public int BigRageChargePickupTableId;

    /// <summary>Where players board the bus. They must come within 0.5 units.</summary>
    public Vector2 PlayerTargetPosition;

    /// <summary>Where the battery appears. Players are held there until the enemies, and in the second match the rival, are defeated.</summary>
    public Vector2 RageEnergySpawnPos;

    /// <summary>
    /// Where players must use the perk, and where the rival leaves a grave. The rival itself stands where the figure "dislikescene" is.
    /// </summary>
    public Vector2 BotSpawnPosition;

    /// <summary>The factor for the share of krobles that the scripted grave gives with each pack.</summary>
    public float GraveUpSpeed;

    /// <summary>The enemies in the shooting room: one of the EnemyTypes in the EnemySettings of both matches.</summary>
    public int EnemyFirstWaveType;

    public int EnemyFirstWaveSubType;

    /// <summary>At least 1.5 units from <see cref="InArenaPoint"/>, and in range of the main weapon from there.</summary>
    public List<Vector2> EnemyFirstWaveSpawnPoints;

    /// <summary>The enemies at the battery: one of the EnemyTypes in the EnemySettings of both matches.</summary>
    public int EnemySecondWaveType;

    public int EnemySecondWaveSubType;

    /// <summary>
    /// More than 2 units out of range of the main weapon from <see cref="RageHintVerticalLine"/>, and in range of the rage weapon from
    /// <see cref="RageEnergySpawnPos"/>.
    /// </summary>
    public List<Vector2> EnemySecondWaveSpawnPoints;

    /// <summary>
    /// The krobles on the way to the shooting room: at least 25 with the first three of <see cref="IntroKroblesSpawnPointsSeconds"/>.
    /// </summary>
    public List<Vector2> IntroKroblesSpawnPointsFirst;

    /// <summary>The krobles on the way to the battery: the first three in the first match, and all but the first in the second match.</summary>
    public List<Vector2> IntroKroblesSpawnPointsSeconds;

    public List<Vector2> ToBusPathKroblesSpawnPoints;

    /// <summary>Where players are held until they have defeated all enemies in the shooting room.</summary>
    public Vector2 InArenaPoint;

    /// <summary>How close players must come to <see cref="InArenaPoint"/>.</summary>
    public float InArenaTolerance;

    /// <summary>
    /// When players are within <see cref="InBussPointTolerance"/> of this point, the bus comes. In the second match, it is there already.
    /// </summary>
    public Vector2 InBussPoint;

    public float InBussPointTolerance;

    /// <summary>Where doors are drawn. They block nothing: <see cref="SecondDoorCollider"/> does.</summary>
    public List<Vector2> SecondDoorsSettings;

    /// <summary>The wall behind the player in the shooting room. Walls are invisible and need at least three points.</summary>
    public List<Vector2> FirstDoorCollider;

    /// <summary>
    /// The wall at the exit of the shooting room, until all enemies there are defeated. From the battery on, and in the second match from the start,
    /// it blocks the way back, until the player reaches the bus.
    /// </summary>
    public List<Vector2> SecondDoorCollider;

    /// <summary>The wall behind the enemies at the battery. Later it blocks the way back from the bus.</summary>
    public List<Vector2> RageDoorCollider;

    /// <summary>The wall in front of the bus, until players can board it.</summary>
    public List<Vector2> FinalDoorCollider;

    /// <summary>A wall that leads players to the entrance of the shooting room, so that nobody gets past it.</summary>
    public List<Vector2> RoadToShootingTopCollider;

    /// <summary>Like <see cref="RoadToShootingTopCollider"/>, on the other side.</summary>
    public List<Vector2> RoadToShootingBottomCollider;

    /// <summary>A wall that leads players to the battery, so that nobody gets past it.</summary>
    public List<Vector2> RoadToRageBatteryTopCollider;

    /// <summary>Like <see cref="RoadToRageBatteryTopCollider"/>, on the other side.</summary>
    public List<Vector2> RoadToRageBatteryBottomCollider;
}
