using Core.Logging;
using Engine;
using Microsoft.Extensions.Logging;
using Screens.Skeletons;

namespace KrobleView.Animations;

/// <summary>
/// Plays a figure's animations by their names. One that the figure doesn't have is logged and left out, and without a figure
/// nothing happens: no match ends for a missing picture.
/// </summary>
/// <example><code>
/// controller.SwitchTo("walk", timeScale: 1.5f);
/// controller.PlayOnce("attack", track: 1);          // while it goes on walking
/// </code></example>
public sealed class SkeletonAnimationController(ISkeltaSkeletonAnimation? skeletonAnimation)
{
    /// <summary>For views that have no figure at the time.</summary>
    public static readonly SkeletonAnimationController None = new((ISkeltaSkeletonAnimation?)null);

    private const float DefaultMix = 0.25f;

    // Just before the end, since loops would begin again there.
    private const float LastMoment = 0.01f;

    private static ILogger? _log;

    public SkeletonAnimationController(ISkeltaSkeletonBuilderResult? result)
        : this((result as StaticSkeltaSkeletonBuilderResult ?? throw new ArgumentOutOfRangeException(nameof(result))).Animation)
    {
    }

    public ISkeltaSkeletonAnimation? SkeletonAnimation { get; } = skeletonAnimation;

    public Transform? Transform => SkeletonAnimation?.Transform;

    public SceneObject? SceneObject => SkeletonAnimation?.SceneObject;

    private static ILogger Log => _log ??= LogManager.GetLogger<SkeletonAnimationController>();

    public bool HasAnimation(string name) => SkeletonAnimation?.HasAnimation(name) is true;

    /// <summary>Says so in the log when it isn't there.</summary>
    public bool CheckIfAnimationExists(string name)
    {
        if (HasAnimation(name))
            return true;
        Log.Warn($"Animation {name} does not exist. Bad animation naming");
        return false;
    }

    /// <param name="name">The animation.</param>
    /// <param name="track">Where it plays.</param>
    /// <param name="maxDuration">A longer one is played faster, so that it ends then.</param>
    /// <param name="returnToSetupPose">Otherwise its last picture stays.</param>
    /// <param name="mixDuration">How long it takes over from what was there, and gives back.</param>
    /// <param name="onStart">Told once.</param>
    /// <param name="onStop">Told once, at its end.</param>
    public ISkeltaTrackEntry? PlayOnce(
        string name,
        int track,
        float? maxDuration = null,
        bool returnToSetupPose = true,
        float? mixDuration = null,
        Action<ISkeltaTrackEntry>? onStart = null,
        Action<ISkeltaTrackEntry>? onStop = null)
    {
        if (SkeletonAnimation is null || !CheckIfAnimationExists(name))
            return null;
        var entry = SkeletonAnimation.SetAnimation(track, name, loop: false, onStart, onStop);
        SetPace(entry, mixDuration, maxDuration);
        if (returnToSetupPose)
            SkeletonAnimation.AddEmptyAnimation(track, mixDuration ?? DefaultMix, delay: 0f);
        return entry;
    }

    /// <summary>Plays it after what is there.</summary>
    /// <param name="name">The animation.</param>
    /// <param name="track">Where it plays.</param>
    /// <param name="loop">Again and again.</param>
    /// <param name="mixDuration">How long it takes over from what was there.</param>
    /// <param name="maxDuration">A longer one is played faster, so that it ends then.</param>
    /// <param name="duration">It lasts exactly so long.</param>
    /// <param name="onStart">Told once.</param>
    /// <param name="onStop">Told once, at its end.</param>
    public ISkeltaTrackEntry? QueueAnimation(
        string name,
        int track,
        bool loop = false,
        float? mixDuration = null,
        float? maxDuration = null,
        float? duration = null,
        Action<ISkeltaTrackEntry>? onStart = null,
        Action<ISkeltaTrackEntry>? onStop = null)
    {
        if (SkeletonAnimation is null || !CheckIfAnimationExists(name))
            return null;
        var entry = SkeletonAnimation.AddAnimation(track, name, loop, delay: 0f, onStart, onStop);
        SetPace(entry, mixDuration, maxDuration);
        if (entry is not null && duration is { } exact)
            entry.TimeScale = entry.Duration / exact;
        return entry;
    }

    public ISkeltaTrackEntry? PlayOnceIfNotPlaying(string name, int track) =>
        GetCurrent(track) is { } current && current.AnimationName == name ? current : PlayOnce(name, track);

    /// <summary>Plays it again and again, or only changes its speed when it is playing already.</summary>
    public void SwitchTo(
        string name, float timeScale = 1f, int trackIdx = 0, Action<ISkeltaTrackEntry>? onStart = null, Action<ISkeltaTrackEntry>? onStop = null)
    {
        if (SkeletonAnimation is null || !CheckIfAnimationExists(name))
            return;
        var entry = GetCurrent(trackIdx);
        if (entry?.AnimationName != name)
            entry = SkeletonAnimation.SetAnimation(trackIdx, name, loop: true, onStart, onStop);
        if (entry is not null)
            entry.TimeScale = timeScale;
    }

    public ISkeltaTrackEntry? GetCurrent(int track) => SkeletonAnimation?.GetCurrent(track);

    public bool IsAnimationPlaying(int track, string name) =>
        GetCurrent(track) is { IsComplete: false } current && current.AnimationName == name;

    public void SetCurrentToEnd(int track)
    {
        if (GetCurrent(track) is { } current)
            current.TrackTime = current.AnimationEnd - current.AnimationStart - LastMoment;
    }

    public void SetAlpha(float alpha) => SkeletonAnimation?.SetAlpha(alpha);

    public void StopAnimation(string name, int track, float mixDuration = 0f)
    {
        if (GetCurrent(track)?.AnimationName == name)
            StopAnimationOnTrack(track, mixDuration);
    }

    public void StopAnimationOnTrack(int track, float mixDuration = 0f) => SkeletonAnimation?.SetEmptyAnimation(track, mixDuration);

    public void ClearAllAnimations() => SkeletonAnimation?.ClearTracks();

    public void PauseAllAnimations() => SetTimeScale(0f);

    public void ResumeAllAnimations() => SetTimeScale(1f);

    public static float GetWalkAnimationTimeScale(float speed, float referenceSpeed) => speed / referenceSpeed;

    public void Reset() => SkeletonAnimation?.SetToSetupPose();

    public void SetFlip(bool isFlipped) => SkeletonAnimation?.SetFlip(isFlipped);

    private static void SetPace(ISkeltaTrackEntry? entry, float? mixDuration, float? maxDuration)
    {
        if (entry is null)
            return;
        if (mixDuration is { } mix)
            entry.MixDuration = mix;
        if (maxDuration is { } longest && entry.Duration > longest)
            entry.TimeScale = entry.Duration / longest;
    }

    private void SetTimeScale(float scale)
    {
        if (SkeletonAnimation is not null)
            SkeletonAnimation.TimeScale = scale;
    }
}
