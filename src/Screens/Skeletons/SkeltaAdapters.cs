/*
 * Adapts the engine's skeleton components to the interfaces that the screens use, so views never
 * handle engine types for figures, tracks or bones. The adapter for animations drives a figure in
 * the world, and the one for graphics a figure on a canvas. Animations are started through Show,
 * which wraps the new track entry, connects the callbacks and advances the skeleton a little.
 * Wrappers hold no playback state of their own: each reads and writes the engine object behind it.
 * Disposing a figure destroys its whole scene object.
 */
using System.Numerics;
using Core.Utils;
using Engine;
using Engine.Skeletons;
using Formats.Skeletons;

namespace Screens.Skeletons;

/// <inheritdoc cref="ISkeltaSkeletonAnimation"/>
internal sealed class SkeltaSkeletonAnimationAdapter(SkeletonAnimation skeletonAnimation) : ISkeltaSkeletonAnimation
{
    // Advances a new animation by a moment, so that it shows at once.
    private const float FirstStep = 0.001f;

    /// <summary>
    /// Read once at construction, so the animation must already have its skeleton by then.
    /// </summary>
    private readonly Skeleton _skeleton = skeletonAnimation.Skeleton!;
    /// <summary>
    /// One slot per track, indexed by track number and filled by GetCurrent.
    /// </summary>
    private readonly SkeltaTrackEntryAdapter?[] _shown = new SkeltaTrackEntryAdapter?[Skeleton.TrackCount];

    public SceneObject SceneObject { get; } = skeletonAnimation.SceneObject;

    public Transform Transform { get; } = skeletonAnimation.Transform;

    public bool IsVisible => skeletonAnimation.IsVisible;

    /// <summary>
    /// Switches movement, not visibility: a disabled figure stays on the scene.
    /// </summary>
    public bool IsEnabled
    {
        get => skeletonAnimation.IsMoving;
        set => skeletonAnimation.IsMoving = value;
    }

    public float TimeScale
    {
        get => _skeleton.TimeScale;
        set => _skeleton.TimeScale = value;
    }

    public ISkeltaTrackEntry? GetCurrent(int trackIndex)
    {
        // A track that plays nothing gives null, and its old wrapper stays in the slot until
        // another entry is seen.
        if (_skeleton.GetCurrent(trackIndex) is not { } entry)
            return null;
        // Cached, because views may ask in every frame.
        ref var shown = ref _shown[trackIndex];
        // An empty slot yields null here, which also differs from the entry. As long as the entry
        // stays current, callers get the same wrapper; Show returns a separate one for the same
        // entry, so compare Track and not the wrappers.
        if (shown?.Track != entry)
            shown = new SkeltaTrackEntryAdapter(entry);
        return shown;
    }

    public ISkeltaTrackEntry? AddAnimation(
        int trackIndex,
        string animationName,
        bool loop,
        float delay = 0f,
        Action<ISkeltaTrackEntry>? onStart = null,
        Action<ISkeltaTrackEntry>? onStop = null) =>
        Show(_skeleton.Add(trackIndex, animationName, loop, delay), onStart, onStop);

    public ISkeltaTrackEntry? SetAnimation(
        int trackIndex,
        string animationName,
        bool loop,
        Action<ISkeltaTrackEntry>? onStart = null,
        Action<ISkeltaTrackEntry>? onStop = null) =>
        Show(_skeleton.Set(trackIndex, animationName, loop), onStart, onStop);

    /// <summary>
    /// Skips idle tracks, so they don't receive an empty entry just to fade nothing out.
    /// </summary>
    public void SetEmptyAnimations(float mixDuration)
    {
        for (var i = 0; i < Skeleton.TrackCount; i++)
        {
            if (_skeleton.GetCurrent(i) is not null)
                _skeleton.SetEmpty(i, mixDuration);
        }
    }

    /// <summary>Does nothing for a track without an animation: views call this in every frame while a figure stands still.</summary>
    public ISkeltaTrackEntry? SetEmptyAnimation(int trackIndex, float mixDuration) =>
        _skeleton.GetCurrent(trackIndex) is null ? null : new SkeltaTrackEntryAdapter(_skeleton.SetEmpty(trackIndex, mixDuration));

    /// <summary>
    /// Unlike SetEmptyAnimation, this doesn't check for a current animation and also queues on an
    /// idle track.
    /// </summary>
    public ISkeltaTrackEntry? AddEmptyAnimation(int trackIndex, float mixDuration, float delay) =>
        new SkeltaTrackEntryAdapter(_skeleton.AddEmpty(trackIndex, mixDuration, delay));

    /// <summary>
    /// Replaces only the alpha; the tint in the other channels is kept.
    /// </summary>
    public void SetAlpha(float alpha) => skeletonAnimation.Color = skeletonAnimation.Color with { A = alpha };

    public void ClearTracks() => _skeleton.ClearAll();

    public bool HasAnimation(string animationName) => _skeleton.Model.HasClip(animationName);

    /// <summary>
    /// Resets bones and pictures together; SetSlotsToSetupPose leaves the bones as they are.
    /// </summary>
    public void SetToSetupPose()
    {
        _skeleton.ResetBones();
        _skeleton.ResetPictures();
    }

    public void ClearTrack(int trackIndex) => _skeleton.Clear(trackIndex);

    public void SetFlip(bool isFlipped) => _skeleton.IsFlipped = isFlipped;

    public void SetSkin(string skinName) => _skeleton.SetSkin(skinName);

    public void SetSlotsToSetupPose() => _skeleton.ResetPictures();

    /// <summary>
    /// The default skin is put first and is filtered like the others. With skins a and b and a
    /// excluded, the result is the default skin followed by b. Each call builds a new list.
    /// </summary>
    public IReadOnlyList<string> GetSkinNames(IReadOnlyCollection<string> excludedNames) =>
        [.. _skeleton.Model.Data.Skins.Prepend(SkeletonData.DefaultSkin).Where(name => !excludedNames.Contains(name))];

    public Vector2 GetBonePosition(string boneName) => _skeleton.GetBonePosition(boneName);

    public void SetBonePosition(string boneName, Vector2 position) => _skeleton.SetBonePosition(boneName, position);

    public void SetAttachment(string slotName, string? attachmentName) => _skeleton.SetPicture(slotName, attachmentName);

    /// <summary>
    /// Each call adds another component to the follower, so the returned adapter must be disposed
    /// to end the following.
    /// </summary>
    public ISkeltaSkeletonBoneFollower FollowBone(SceneObject follower, string boneName)
    {
        var component = follower.AddComponent<BoneFollower>();
        component.Follow(skeletonAnimation, boneName);
        return new SkeltaSkeletonBoneFollowAdapter(component);
    }

    public void Dispose() => SceneObject.Destroy();

    /// <summary>
    /// The handlers are attached before the first step, so events raised during that step reach
    /// them. Both callbacks and the caller receive the same wrapper. The step advances the whole
    /// skeleton, not just the new entry.
    /// </summary>
    private SkeltaTrackEntryAdapter Show(TrackEntry entry, Action<ISkeltaTrackEntry>? onStart, Action<ISkeltaTrackEntry>? onStop)
    {
        var adapter = new SkeltaTrackEntryAdapter(entry);
        // The track drops these handlers together with the entry, so they keep nothing alive.
        if (onStart is not null)
            entry.Started += _ => onStart.SafeInvoke(adapter);
        if (onStop is not null)
            entry.Completed += _ => onStop.SafeInvoke(adapter);
        _skeleton.Advance(FirstStep);
        return adapter;
    }
}

/// <inheritdoc cref="ISkeltaSkeletonGraphic"/>
internal sealed class SkeltaSkeletonGraphicAdapter(SkeletonGraphic skeleton) : ISkeltaSkeletonGraphic
{
    public SceneObject SceneObject { get; } = skeleton.SceneObject;

    public Transform Transform { get; } = skeleton.Transform;

    /// <summary>
    /// Switches the component itself, whereas the animation adapter only stops movement.
    /// </summary>
    public bool IsEnabled
    {
        get => skeleton.Enabled;
        set => skeleton.Enabled = value;
    }

    public float TimeScale
    {
        // Looked up on each access; a graphic without a skeleton would throw here.
        get => skeleton.Skeleton!.TimeScale;
        set => skeleton.Skeleton!.TimeScale = value;
    }

    public void Dispose() => SceneObject.Destroy();
}

/// <inheritdoc cref="ISkeltaTrackEntry"/>
internal sealed class SkeltaTrackEntryAdapter(TrackEntry track) : ISkeltaTrackEntry
{
    /// <summary>
    /// Lets GetCurrent see whether a cached wrapper still belongs to the current entry.
    /// </summary>
    public TrackEntry Track => track;

    public float Duration => track.Duration;

    public string AnimationName => track.Name;

    public bool IsComplete => track.IsComplete;

    /// <summary>
    /// Animations are taken to start at 0, so the end equals the duration: one of 1.5 runs from 0
    /// to 1.5.
    /// </summary>
    public float AnimationEnd => track.Duration;

    public float AnimationStart => 0f;

    /// <summary>
    /// This and the setters below change the live entry, so other wrappers of it see the new value
    /// too.
    /// </summary>
    public float TimeScale
    {
        get => track.TimeScale;
        set => track.TimeScale = value;
    }

    public float MixDuration
    {
        get => track.MixDuration;
        set => track.MixDuration = value;
    }

    public float Delay
    {
        get => track.Delay;
        set => track.Delay = value;
    }

    public float TrackTime
    {
        get => track.TrackTime;
        set => track.TrackTime = value;
    }

    public bool IsLoop
    {
        get => track.IsLoop;
        set => track.IsLoop = value;
    }
}

/// <inheritdoc cref="ISkeltaSkeletonBoneFollower"/>
internal sealed class SkeltaSkeletonBoneFollowAdapter(BoneFollower boneFollower) : ISkeltaSkeletonBoneFollower
{
    public bool IsEnabled
    {
        get => boneFollower.Enabled;
        set => boneFollower.Enabled = value;
    }

    public string BoneName => boneFollower.BoneName;

    public bool FollowSkeletonFlip
    {
        get => boneFollower.FollowsFlip;
        set => boneFollower.FollowsFlip = value;
    }

    /// <summary>
    /// Removes only the following component; the scene object that followed the bone remains.
    /// </summary>
    public void Dispose() => boneFollower.Destroy();
}
