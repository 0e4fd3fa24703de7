using Core.Client.Vellum;
using Engine;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Enums;
using Screens.Widgets.Flights;
using Screens.Widgets.Tweens;

namespace Client.Widgets.Scoring;

/// <summary>The screen on which gains are shown.</summary>
public enum ScoringContext
{
    None = 0,
    TitleScreen = 1,
    ZoviModeScreen = 2,
}

public enum ScoringSequenceType
{
    None = 0,
    FlyingPoints = 1,
}

/// <summary>The kind of gain that a sequence shows.</summary>
public readonly record struct ScoringSequenceId(ScoringContext Context, ResourceType Resource, UserProfileChangeType ChangeType);

public interface IScoringConfig
{
    /// <summary>The gain that is assumed for every resource while <see cref="DebugResources"/> is on.</summary>
    int DebugResourcesAmount { get; }

    bool DebugResources { get; }
}

/// <summary>The configuration of all sequences, which are below it in its view file.</summary>
public sealed class ScoringConfig : TankoBase, IScoringConfig
{
    public int DebugResourcesAmount { get; set; }

    public bool DebugResources { get; set; }

    public Dictionary<ScoringSequenceId, ScoringSequenceBaseConfig> GetSequences() =>
        SceneObject.GetComponentsInChildren<ScoringSequenceBaseConfig>(includeInactive: true).ToDictionary(static config => config.SequenceId);

    /// <summary>Returns the resources that each screen shows, in the order of the sequences.</summary>
    public Dictionary<ScoringContext, ResourceType[]> GetContextResourcesMap() => GetSequences().Keys.GroupBy(static id => id.Context)
        .ToDictionary(static ids => ids.Key, static ids => ids.Select(static id => id.Resource).Distinct().ToArray());
}

/// <summary>Base class for the configuration of a sequence, which shows a gain.</summary>
public abstract class ScoringSequenceBaseConfig : TankoBaseWithInject
{
    public ScoringContext Context { get; set; }

    public ResourceType Resource { get; set; }

    public UserProfileChangeType ChangeType { get; set; }

    public ScoringSequenceId SequenceId => new(Context, Resource, ChangeType);

    protected IScoringSequenceFactory Factory { get; private set; } = null!;

    [TankoInject]
    public void Constructor(IScoringSequenceFactory factory) => Factory = factory;

    public abstract ScoringSequenceBase CreateSequence(int scoreAmount);
}

/// <summary>A sequence in which icons fly from one part of a screen to another, where a number counts up.</summary>
public sealed class ScoringSequenceFlyingPointsConfig : ScoringSequenceBaseConfig
{
    private Relative2dCurve? _movementCurve;

    public SpawnerBaseConfig? SpawnerConfigSmall { get; set; }

    public int MediumThreshold { get; set; } = 100;

    public SpawnerBaseConfig? SpawnerConfigMedium { get; set; }

    public int BigThreshold { get; set; } = 200;

    public SpawnerBaseConfig? SpawnerConfigBig { get; set; }

    /// <summary>"Tag;Path/To/Part", as <see cref="TransformDescriptorProcessor"/> reads it.</summary>
    public string TargetPointDescriptor { get; set; } = "";

    /// <summary>The duration of one icon's flight, in seconds.</summary>
    public float Time { get; set; }

    /// <summary>The offset from the straight line during the flight. It has to be 0 at both ends.</summary>
    public Engine.Rendering.AnimationCurve? MovementCurveX { get; set; }

    /// <inheritdoc cref="MovementCurveX"/>
    public Engine.Rendering.AnimationCurve? MovementCurveY { get; set; }

    public Ease Ease { get; set; }

    public float CommonDelayBeforeStartMove { get; set; }

    public float MinSingleDelayBeforeMove { get; set; }

    public float MaxSingleDelayBeforeMove { get; set; }

    /// <summary>The part of the flight after which an icon starts its last animation, from 0 to 1.</summary>
    public float EndAnimationTriggerPercent { get; set; }

    public float DelayBeforeUpdateCounter { get; set; }

    public float UpdateCounterTime { get; set; }

    public Relative2dCurve MovementCurve => _movementCurve ??= new Relative2dCurve(ToRelative(MovementCurveX), ToRelative(MovementCurveY));

    public override ScoringSequenceBase CreateSequence(int scoreAmount) => Factory.Create<ScoringSequenceFlyingPoints>(scoreAmount, this);

    private static RelativeCurve ToRelative(Engine.Rendering.AnimationCurve? curve) => new(curve ?? Engine.Rendering.AnimationCurve.Constant(0f));
}
