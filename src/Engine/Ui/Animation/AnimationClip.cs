using Engine.Rendering;

namespace Engine.Ui;

/// <summary>An animation of numeric properties. Immutable, so that animators can share it.</summary>
/// <param name="Name">The name of the clip and of the state that plays it.</param>
/// <param name="Duration">The duration in seconds.</param>
/// <param name="IsLooping">Whether the clip starts again at its end.</param>
/// <param name="Tracks">The animated properties.</param>
/// <param name="Events">Parameterless methods to call on components of the animator's object.</param>
public sealed record AnimationClip(
    string Name,
    float Duration,
    bool IsLooping,
    IReadOnlyList<AnimationTrack> Tracks,
    IReadOnlyList<(float Time, string Method)> Events);

/// <summary>The animation of a single number.</summary>
/// <param name="Path">The path from the animator's object to the animated one, with slashes; empty for the animator's object.</param>
/// <param name="Component">The class of the component, "Transform", or "Object" to activate and deactivate the object.</param>
/// <param name="Property">The property. A dot selects an element of a colour or vector: "Color.A".</param>
/// <param name="Curve">The value over time.</param>
public sealed record AnimationTrack(string Path, string Component, string Property, AnimationCurve Curve);

/// <summary>The clips of an animator and the transitions between them.</summary>
/// <param name="Clips">The clips. The first one is played when the animator is enabled.</param>
/// <param name="Transitions">The transitions. The first one whose condition is met is used.</param>
public sealed record AnimatorController(IReadOnlyList<AnimationClip> Clips, IReadOnlyList<AnimatorTransition> Transitions);

/// <summary>A change to another state under a condition.</summary>
/// <param name="From">The state in which the transition is possible; empty means any state.</param>
/// <param name="To">The state to start.</param>
/// <param name="Parameter">The switch or trigger to check; empty means the end of the clip.</param>
/// <param name="Value">The required value of the parameter. Triggers count as true.</param>
public sealed record AnimatorTransition(string From, string To, string Parameter, bool Value);
