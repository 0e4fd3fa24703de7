using Core.Logging;
using Engine;
using Microsoft.Extensions.Logging;
using Screens.Skeletons;

namespace KrobleView.Animations;

/// <summary>Plays animations of a figure by name. Missing ones are logged and skipped. Without a figure, all methods do nothing.</summary>
/// <example><code>
/// controller.SwitchTo("walk", timeScale: 1.5f);
/// controller.PlayOnce("attack", track: 1);          // while it goes on walking
/// </code></example>
public sealed class SkeletonAnimationController(ISkeltaSkeletonAnimation? skeletonAnimation)
{
    /// <summary>A controller without a figure, whose methods do nothing.</summary>
    public static readonly SkeletonAnimationController None = new((ISkeltaSkeletonAnimation?)null);

    private const float DefaultMix = 0.25f;

    // In seconds. At the very end, loops would start again.
    private const float EndMargin = 0.01f;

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

    /// <summary>Whether the animation exists. Logs a warning if it doesn't.</summary>
    public bool CheckIfAnimationExists(string name)
    {
        if (HasAnimation(name))
            return true;
        Log.Warn($"Animation {name} does not exist. Bad animation naming");
        return false;
    }

    /// <param name="name">The name of the animation.</param>
    /// <param name="track">The track to play it on.</param>
    /// <param name="maxDuration">The maximum duration in seconds. Longer animations are played faster.</param>
    /// <param name="returnToSetupPose">Whether to return to the setup pose; the last frame stays if not.</param>
    /// <param name="mixDuration">The duration of the transitions at the beginning and the end, in seconds.</param>
    /// <param name="onStart">Called when the animation starts.</param>
    /// <param name="onStop">Called when the animation has been played to its end, but not if another one replaces it before.</param>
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
        SetDurations(entry, mixDuration, maxDuration);
        if (returnToSetupPose)
            SkeletonAnimation.AddEmptyAnimation(track, mixDuration ?? DefaultMix, delay: 0f);
        return entry;
    }

    /// <summary>Plays an animation after those on the track have ended.</summary>
    /// <param name="name">The name of the animation.</param>
    /// <param name="track">The track to play it on.</param>
    /// <param name="loop">Whether to repeat the animation.</param>
    /// <param name="mixDuration">The duration of the transition from the previous animation, in seconds.</param>
    /// <param name="maxDuration">The maximum duration in seconds. Longer animations are played faster.</param>
    /// <param name="duration">The exact duration in seconds.</param>
    /// <param name="onStart">Called when the animation starts.</param>
    /// <param name="onStop">Called when the animation has been played once, even if it repeats.</param>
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
        SetDurations(entry, mixDuration, maxDuration);
        if (entry is not null && duration is { } exact)
            entry.TimeScale = entry.Duration / exact;
        return entry;
    }

    public ISkeltaTrackEntry? PlayOnceIfNotPlaying(string name, int track) =>
        GetCurrent(track) is { } current && current.AnimationName == name ? current : PlayOnce(name, track);

    /// <summary>Repeats an animation. If it is already playing, only its speed changes.</summary>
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
            current.TrackTime = current.AnimationEnd - current.AnimationStart - EndMargin;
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

    private static void SetDurations(ISkeltaTrackEntry? entry, float? mixDuration, float? maxDuration)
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
