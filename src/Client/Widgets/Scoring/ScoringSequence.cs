/*
 * Plays one gain on a screen: the counter is updated while icons fly to it. ScoringManager creates
 * a sequence through its config, calls Verify, runs Play as a coroutine and finally calls Dispose,
 * which also happens if Verify fails or the sequences are stopped early. The constructor prepares
 * the target and the spawner that Play uses and Dispose stops.
 */
using System.Text;
using Core.Coroutines;
using Core.Logging;
using Engine;
using Engine.Ui;
using Game.Client.Vellum.GameViewEvents.Scoring;
using Microsoft.Extensions.Logging;
using Screens.Events;
using Screens.Widgets.Flights;

namespace Client.Widgets.Scoring;

/// <summary>Creates sequences. Parameters that aren't given are injected.</summary>
public interface IScoringSequenceFactory
{
    /// <param name="parameters">The first parameters of the constructor.</param>
    T Create<T>(params object?[] parameters)
        where T : ScoringSequenceBase;
}

/// <summary>Base class of sequences, which show one gain. However a sequence ends, its counter then shows the actual value.</summary>
public abstract class ScoringSequenceBase(ScoringSequenceId id, IVisualUserProfile visualProfile, ILogger log) : IDisposable
{
    public ScoringSequenceId Id => id;

    public abstract ScoringSequenceType Type { get; }

    protected IVisualUserProfile VisualProfile => visualProfile;

    protected ILogger Log => log;

    /// <summary>Whether the sequence can be played. Logs the reason if it can't.</summary>
    public abstract bool Verify();

    public abstract IEnumerator<YieldData> Play();

    public void Dispose()
    {
        // Sets the counter at once, so that a sequence cut off before or during its count doesn't
        // leave an outdated number.
        VisualProfile.UpdateResourceNow(Id.Resource);
        OnDispose();
        GC.SuppressFinalize(this);
    }

    protected virtual void OnDispose()
    {
    }
}

public sealed class ScoringSequenceFlyingPoints : ScoringSequenceBase
{
    private const string Start = "Start";

    private readonly ScoringSequenceFlyingPointsConfig _config;
    private readonly Transform _targetPointTransform;
    /// <summary>
    /// Null together with the event below when the amount is less than 1; Play checks only this
    /// field before using both.
    /// </summary>
    private readonly SpawnerBase? _spawner;
    private readonly GameViewEventScoringFlyPointsSpawnResource? _spawnEvent;

    public ScoringSequenceFlyingPoints(int scoreAmount, ScoringSequenceFlyingPointsConfig config, IVisualUserProfile visualProfile, ILogger log)
        : base(config.SequenceId, visualProfile, log)
    {
        _config = config;
        _targetPointTransform = TransformDescriptorProcessor.FindTransform(config.TargetPointDescriptor);
        // Losses have no icons; only the number changes.
        if (scoreAmount < 1)
            return;
        // The thresholds are inclusive and the bigger one is checked first. With the defaults of
        // 100 and 200, 99 is Small, 100 is Medium and 200 is Big.
        var (size, spawner) = scoreAmount >= config.BigThreshold ? ("Big", config.SpawnerConfigBig)
            : scoreAmount >= config.MediumThreshold ? ("Medium", config.SpawnerConfigMedium)
            : ("Small", config.SpawnerConfigSmall);
        _spawner = spawner!.CreateSpawner();
        _spawnEvent = new GameViewEventScoringFlyPointsSpawnResource(size, Id.Resource);
    }

    public override ScoringSequenceType Type => ScoringSequenceType.FlyingPoints;

    public override bool Verify()
    {
        var message = new StringBuilder().AppendLine("Verifying Movement Curve");
        if (_config.MovementCurve.Verify(message))
            return true;
        Log.Error($"Invalid sequence configuration: {Environment.NewLine}{message}");
        return false;
    }

    public override IEnumerator<YieldData> Play()
    {
        // The counter has its own delay and duration, which have to be matched to the flight times
        // in the configuration.
        VisualProfile.UpdateResource(Id.Resource, _config.DelayBeforeUpdateCounter, _config.UpdateCounterTime);
        if (_spawner is null)
            yield break;
        _spawnEvent!.Publish();
        yield return YieldData.Join(_spawner.Start(static icon => icon.GetComponent<Animator>()?.SetTrigger(Start)));
        yield return _config.CommonDelayBeforeStartMove;

        // Holds the full number before the first launch, as early icons can land while later ones
        // still wait. Each flight's callback lowers it by one.
        var flying = _spawner.SpawnedObjects.Count;
        foreach (var icon in _spawner.SpawnedObjects)
        {
            // The target's screen may have been closed meanwhile.
            var target = _targetPointTransform.SceneObject.IsAlive() ? _targetPointTransform.Position : icon.Transform.Position;
            MoveToPoint.AddTo(
                icon, target, _config.MovementCurve, _config.Time, _config.Ease, _config.EndAnimationTriggerPercent, () => flying--);
            // Staggers the launches: between 0.1 and 0.3, a random value of 0.5 gives a delay of
            // 0.2.
            yield return float.Lerp(_config.MinSingleDelayBeforeMove, _config.MaxSingleDelayBeforeMove, Random.Shared.NextSingle());
        }
        // Keeps the coroutine running until every callback has come, since the manager joins Play
        // before it calls onDone and disposes the sequences.
        while (flying > 0)
            yield return default;
    }

    protected override void OnDispose() => _spawner?.Stop();
}
