using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>The state of the mouse or a finger, and what has happened since it was pressed.</summary>
public sealed class PointerEvent
{
    /// <summary>The mouse is −1, fingers count from 0.</summary>
    public int Id { get; init; } = -1;

    /// <summary>The position in pixels from the bottom left of the window, like <see cref="PressPosition"/>.</summary>
    public Vector2 Position { get; set; }

    /// <summary>The movement since the last frame.</summary>
    public Vector2 Delta { get; set; }

    public Vector2 PressPosition { get; set; }

    /// <summary>The number of steps by which the wheel was turned.</summary>
    public float Scrolled { get; set; }

    /// <summary>The object under the pointer.</summary>
    public SceneObject? Hit { get; internal set; }

    /// <summary>The object that has handled the press.</summary>
    public SceneObject? Pressed { get; internal set; }

    /// <summary>The object that is clicked if the pointer is released on it, too.</summary>
    internal SceneObject? Clicked { get; set; }

    /// <summary>The object that handles dragging.</summary>
    public SceneObject? Dragged { get; internal set; }

    public bool IsDragging { get; internal set; }

    /// <summary>Whether a release would be a click now.</summary>
    public bool IsClick { get; set; }

    /// <summary>Whether the press was cancelled, not ended by the player.</summary>
    public bool IsCancelled { get; internal set; }

    /// <summary>The number of clicks in quick succession, including this one.</summary>
    public int ClickCount { get; internal set; }

    /// <summary>The camera of the canvas that was hit.</summary>
    public Camera? Camera { get; internal set; }

    internal List<SceneObject> Entered { get; } = [];

    internal float PressTime { get; set; }

    /// <summary>The position in world coordinates.</summary>
    public Vector2 WorldPosition => ToWorld(Position);

    /// <summary>Converts a position from pixels to world coordinates.</summary>
    public Vector2 ToWorld(Vector2 screenPoint) => Camera.IsAlive() ? Camera.ScreenToWorld(screenPoint) : screenPoint;
}
