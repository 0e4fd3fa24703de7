using System.Numerics;
using Engine;

namespace Screens.Skeletons;

/// <summary>A figure on an object of its own, which ends with it.</summary>
public interface ISkeltaObject : IDisposable
{
    SceneObject SceneObject { get; }

    Transform Transform { get; }

    /// <summary>Whether it moves. It is seen in either case.</summary>
    bool IsEnabled { get; set; }

    float TimeScale { get; set; }
}

/// <summary>A figure on a canvas.</summary>
public interface ISkeltaSkeletonGraphic : ISkeltaObject;

/// <summary>A figure in the world. It has three tracks, from 0 to 2; higher ones lie on top.</summary>
public interface ISkeltaSkeletonAnimation : ISkeltaObject
{
    /// <summary>Whether any camera sees it.</summary>
    bool IsVisible { get; }

    /// <summary>None while nothing plays on the track.</summary>
    ISkeltaTrackEntry? GetCurrent(int trackIndex);

    /// <summary>Plays it when the one before has ended.</summary>
    /// <param name="trackIndex">Where it plays.</param>
    /// <param name="animationName">One that the figure has.</param>
    /// <param name="loop">Again and again.</param>
    /// <param name="delay">In seconds after the beginning of the one before; 0 for its end.</param>
    /// <param name="onStart">Told once.</param>
    /// <param name="onStop">Told once, when it has been played for the first time.</param>
    ISkeltaTrackEntry? AddAnimation(
        int trackIndex,
        string animationName,
        bool loop,
        float delay = 0f,
        Action<ISkeltaTrackEntry>? onStart = null,
        Action<ISkeltaTrackEntry>? onStop = null);

    /// <summary>Plays it now.</summary>
    /// <param name="trackIndex">Where it plays.</param>
    /// <param name="animationName">One that the figure has.</param>
    /// <param name="loop">Again and again.</param>
    /// <param name="onStart">Told once.</param>
    /// <param name="onStop">Told once, when it has been played for the first time.</param>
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

    /// <summary>In the space of the figure.</summary>
    Vector2 GetBonePosition(string boneName);

    /// <inheritdoc cref="GetBonePosition"/>
    void SetBonePosition(string boneName, Vector2 position);

    /// <summary>None empties the slot.</summary>
    void SetAttachment(string slotName, string? attachmentName);

    /// <summary>Keeps an object at a bone.</summary>
    ISkeltaSkeletonBoneFollower FollowBone(SceneObject follower, string boneName);
}

/// <summary>An animation that plays on a track, or waits for its turn.</summary>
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

/// <summary>Lets go of the object when it is disposed.</summary>
public interface ISkeltaSkeletonBoneFollower : IDisposable
{
    bool IsEnabled { get; set; }

    string BoneName { get; }

    bool FollowSkeletonFlip { get; set; }
}
