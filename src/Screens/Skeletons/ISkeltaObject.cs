using System.Numerics;
using Engine;

namespace Screens.Skeletons;

/// <summary>An animated figure on its own scene object, which is destroyed together with it.</summary>
public interface ISkeltaObject : IDisposable
{
    SceneObject SceneObject { get; }

    Transform Transform { get; }

    /// <summary>Whether the figure is animated. If not, one in the world stands still, and one on a canvas is hidden.</summary>
    bool IsEnabled { get; set; }

    float TimeScale { get; set; }
}

/// <summary>A figure on a canvas.</summary>
public interface ISkeltaSkeletonGraphic : ISkeltaObject;

/// <summary>A figure in the world. It has three animation tracks, 0 to 2; higher ones are applied on top of lower ones.</summary>
public interface ISkeltaSkeletonAnimation : ISkeltaObject
{
    /// <summary>Whether any camera sees it.</summary>
    bool IsVisible { get; }

    /// <summary>Returns the animation that plays on a track, or null.</summary>
    ISkeltaTrackEntry? GetCurrent(int trackIndex);

    /// <summary>Queues an animation after the last one of the track.</summary>
    /// <param name="delay">The start in seconds after the start of the previous animation; 0 to start when that one ends.</param>
    /// <param name="onStart">Called once, when the animation starts.</param>
    /// <param name="onStop">Called once, when the animation has played for the first time, even if it loops.</param>
    ISkeltaTrackEntry? AddAnimation(
        int trackIndex,
        string animationName,
        bool loop,
        float delay = 0f,
        Action<ISkeltaTrackEntry>? onStart = null,
        Action<ISkeltaTrackEntry>? onStop = null);

    /// <summary>Plays an animation at once.</summary>
    /// <param name="onStart">Called once, when the animation starts.</param>
    /// <param name="onStop">Called once, when the animation has played for the first time, even if it loops.</param>
    ISkeltaTrackEntry? SetAnimation(
        int trackIndex,
        string animationName,
        bool loop,
        Action<ISkeltaTrackEntry>? onStart = null,
        Action<ISkeltaTrackEntry>? onStop = null);

    void SetEmptyAnimations(float mixDuration);

    ISkeltaTrackEntry? SetEmptyAnimation(int trackIndex, float mixDuration);

    ISkeltaTrackEntry? AddEmptyAnimation(int trackIndex, float mixDuration, float delay);

    void SetAlpha(float alpha);

    void ClearTracks();

    bool HasAnimation(string animationName);

    void SetToSetupPose();

    void ClearTrack(int trackIndex);

    void SetFlip(bool isFlipped);

    void SetSkin(string skinName);

    void SetSlotsToSetupPose();

    IReadOnlyList<string> GetSkinNames(IReadOnlyCollection<string> excludedNames);

    /// <summary>Returns the position of a bone, relative to the figure.</summary>
    Vector2 GetBonePosition(string boneName);

    /// <summary>Moves a bone to a position relative to the figure.</summary>
    void SetBonePosition(string boneName, Vector2 position);

    /// <summary>Sets the picture of a slot; null empties it.</summary>
    void SetAttachment(string slotName, string? attachmentName);

    /// <summary>Makes an object follow a bone.</summary>
    ISkeltaSkeletonBoneFollower FollowBone(SceneObject follower, string boneName);
}

/// <summary>An animation that plays or is queued on a track.</summary>
public interface ISkeltaTrackEntry
{
    float Duration { get; }

    string AnimationName { get; }

    bool IsComplete { get; }

    float AnimationEnd { get; }

    float AnimationStart { get; }

    float TimeScale { get; set; }

    float MixDuration { get; set; }

    float Delay { get; set; }

    float TrackTime { get; set; }

    bool IsLoop { get; set; }
}

/// <summary>Keeps an object at a bone until it is disposed.</summary>
public interface ISkeltaSkeletonBoneFollower : IDisposable
{
    bool IsEnabled { get; set; }

    string BoneName { get; }

    bool FollowSkeletonFlip { get; set; }
}
