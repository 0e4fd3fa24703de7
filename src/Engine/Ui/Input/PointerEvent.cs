using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>The mouse or a finger, and what it has done since it came down.</summary>
public sealed class PointerEvent
{
    /// <summary>The mouse is −1, fingers count from 0.</summary>
    public int Id { get; init; } = -1;

    /// <summary>In pixels from the bottom left of the window, like all positions here.</summary>
    public Vector2 Position { get; set; }

    /// <summary>How far it has moved since the last frame.</summary>
    public Vector2 Delta { get; set; }

    public Vector2 PressPosition { get; set; }

    /// <summary>Steps of the wheel.</summary>
    public float Scrolled { get; set; }

    /// <summary>What lies under it.</summary>
    public SceneObject? Hit { get; internal set; }

    /// <summary>What heard that it came down.</summary>
    public SceneObject? Pressed { get; internal set; }

    /// <summary>What will have been clicked if it goes up there as well.</summary>
    internal SceneObject? Clicked { get; set; }

    /// <summary>What follows its moves.</summary>
    public SceneObject? Dragged { get; internal set; }

    public bool IsDragging { get; internal set; }

    /// <summary>Whether letting go now would be a click.</summary>
    public bool IsClick { get; set; }

    /// <summary>The system has taken it away, so what it held was not let go.</summary>
    public bool IsCancelled { get; internal set; }

    /// <summary>Clicks in quick succession, with this one.</summary>
    public int ClickCount { get; internal set; }

    /// <summary>Shows the canvas that was hit.</summary>
    public Camera? Camera { get; internal set; }

    internal List<SceneObject> Entered { get; } = [];

    internal float PressTime { get; set; }

    /// <summary>Its place on the canvas in the world.</summary>
    public Vector2 WorldPosition => ToWorld(Position);

    /// <summary>From pixels to the canvas that was hit.</summary>
    public Vector2 ToWorld(Vector2 screenPoint) => Camera.IsAlive() ? Camera.ScreenToWorld(screenPoint) : screenPoint;
}
