/*
 * Defines the states, codes and data records that tutorial matches exchange, without any logic.
 * The enum members have explicit numbers, so inserting or reordering members doesn't change the
 * value of the others. The records hold public fields, and their strings and arrays may be null.
 */
namespace Game.Common.Fight.Tutorial;

// The parameters of signals in tutorial matches.

/// <summary>A step of a tutorial match, on either side.</summary>
public interface IScenarioStep : IEntity;

public enum ScenarioStepState
{
    /// <summary>
    /// As the value 0, this is also what an unset field reads as.
    /// </summary>
    JustCreated = 0,
    InProgress = 1,
    Finished = 2,
}

/// <summary>
/// The numbers have gaps, so a value can't serve as an index or be assumed to have a name.
/// </summary>
public enum GameViewEventTutorialSteps
{
    None = 0,
    IntroIsCompleted = 1,
    BeforeArenaEnter = 2,
    ShootingBegins = 4,
    FirstEnemyKilled = 5,
    ActivateRageShoot = 6,
    RageGroupKilled = 7,
    ShootInEnemy = 9,
    PerkFirstUsed = 12,
    PerkHasBeenUsedOnEnemy = 13,
    GraveCollected = 15,
    BusSceneActionStarted = 17,
    PlayerInBusFinal = 19,
}

/// <summary>The position of a hint on the screen.</summary>
public enum TutorialHints
{
    /// <summary>
    /// There is no member for "none" here: a default value means this position.
    /// </summary>
    UpperHint = 0,
    LeftStickHint = 1,
    RightStickHint = 2,
    RageStickHint = 3,
    PerkHint = 4,
    MiddleHint = 5,
    HugeMiddleHint = 6,
    /// <summary>
    /// The next number in the row, not a combination of flags, so test for it by equality and not
    /// with bit operations.
    /// </summary>
    All = 7,
}

public enum FingersTooltips
{
    None = 0,
    Hold = 1,
    MoveTooltip = 2,
    AutoAttackTooltip = 3,
    ManualAttackTooltip = 4,
    PerkTooltip = 5,
    RageTooltip = 6,
}

/// <summary>
/// The numbers are codes, not amounts: Krobles10 has the value 7.
/// </summary>
public enum PickupType
{
    None = 0,
    SingleKroble = 1,
    TutorialPistol = 2,
    TutorialRageEnergy = 3,
    TutorialKroble = 4,
    Krobles3 = 5,
    Krobles5 = 6,
    Krobles10 = 7,
    Krobles25 = 8,
    Krobles50 = 9,
    Krobles100 = 10,
}

[ProtoRecord]
public sealed partial class SkeltaAnimationStepSettings
{
    public bool IsForceStart;
    public bool IsLastAnimationIdle;
    public string? AnimationName;
    public string?[]? TrackNamesList;
    public float FirstTrackMixDuration;
}

[ProtoRecord]
public sealed partial class SeveralSettingsContainer
{
    /// <summary>
    /// Both the array and its single elements may be null, so readers have to check each level.
    /// </summary>
    public SkeltaAnimationStepSettings?[]? AnimationStepSettings;
}

[ProtoRecord]
public sealed partial class SeveralAnimationToHide
{
    public string?[]? AnimationToHide;
}

[ProtoRecord]
public sealed partial class TutorialIntro
{
    public string? FirstHintKey;
    public float FirstHintDuration;
    public float CameraStartXPosition;
    public float CameraTransitDuration;
    public float PlayerBacksAwayDuration;
    public Vector2 BacksAwayPosition;
}

[ProtoRecord]
public sealed partial class HintShowContainer
{
    /// <summary>
    /// One record has separate texts for several positions, so a single signal can fill more than
    /// one of them.
    /// </summary>
    public bool IsUpperHintOnRight;
    public string? UpperHintSkinName;
    public string? UpperHint;
    public string? LeftHint;
    public string? RightHint;
    public string? RageHint;
    public string? MiddleHint;
    public string? HugeMiddleHint;
    public bool IsTutorialGoalVisible;
    public bool IsTutorialGoalReadyForComplete;
    public string? PerkHint;
    public int TutorialGoalCount;
}
