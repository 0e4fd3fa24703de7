using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Numbers of components over time. It can't change, so all who play it share it.</summary>
/// <param name="Name">Of the state that plays it, too.</param>
/// <param name="Duration">In seconds.</param>
/// <param name="IsLooping">Starts again at its end.</param>
/// <param name="Tracks">What it drives.</param>
/// <param name="Events">Methods without arguments that it calls on components of the animator's object.</param>
public sealed record AnimationClip(
    string Name,
    float Duration,
    bool IsLooping,
    IReadOnlyList<AnimationTrack> Tracks,
    IReadOnlyList<(float Time, string Method)> Events);

/// <summary>One number of one component.</summary>
/// <param name="Path">From the animator's object to the one it is on: names with slashes, or nothing.</param>
/// <param name="Component">The name of its class, "Transform", or "Object" for the switch of the object itself.</param>
/// <param name="Property">With the part of a colour or a place behind a dot: "Color.A".</param>
/// <param name="Curve">Its value over time.</param>
public sealed record AnimationTrack(string Path, string Component, string Property, AnimationCurve Curve);

/// <summary>Which clips there are and what leads from one to another.</summary>
/// <param name="Clips">The first one plays by itself.</param>
/// <param name="Transitions">The first that fits counts.</param>
public sealed record AnimatorController(IReadOnlyList<AnimationClip> Clips, IReadOnlyList<AnimatorTransition> Transitions);

/// <summary>Leads to a state when its condition is met.</summary>
/// <param name="From">The state that it leaves; any when empty.</param>
/// <param name="To">The state that it starts.</param>
/// <param name="Parameter">What it waits for: the end of the clip when empty.</param>
/// <param name="Value">What the parameter has to be; triggers are true once.</param>
public sealed record AnimatorTransition(string From, string To, string Parameter, bool Value);
