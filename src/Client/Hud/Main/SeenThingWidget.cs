using System.Numerics;
using Client.Hud.Sticks;
using Core.Client.Vellum;
using Engine;
using Engine.Ui;

namespace Client.Hud.Main;

/// <summary>A visible object in the match with an arrow over it.</summary>
/// <param name="Feet">The position of its feet.</param>
/// <param name="Height">The height including the informer, in units.</param>
public readonly record struct SeenThing(Vector2 Feet, float Height);

/// <summary>Keeps an arrow over an object in the match, or below it if there is no room. The widget's own object has to fill the window.</summary>
public sealed class SeenThingWidget : UITankoBase
{
    /// <summary>Smooths the position, which is updated ten times per second.</summary>
    private const float FollowRate = 8f;

    private const float HopHeight = 15f;
    private const float HopsPerSecond = 1.5f;

    /// <summary>The share of the window's height up to which arrows are shown over an object. The clock and the goal are above.</summary>
    private const float Ceiling = 0.85f;

    private Vector2? _feet;

    public RectTransform Arrow { get; set; } = null!;

    /// <summary>A part of the arrow that stays upright when the arrow is flipped.</summary>
    public RectTransform Number { get; set; } = null!;

    [Authored(false)]
    public IMatchCursor? Cursor { get; set; }

    [Authored(false)]
    public SeenThing Thing { get; set; }

    protected override void LateUpdate()
    {
        if (Cursor is null || !Arrow.SceneObject.IsActive)
        {
            _feet = null;
            return;
        }
        var feet = Vector2.Lerp(_feet ?? Thing.Feet, Thing.Feet, Math.Min(Time.DeltaTime * FollowRate, 1f));
        _feet = feet;
        var windowPosition = Cursor.ToWindow(feet + new Vector2(0f, Thing.Height));
        var side = windowPosition.Y <= Ceiling ? 1f : -1f;
        if (side < 0f)
            windowPosition = Cursor.ToWindow(feet);
        Arrow.Transform.LocalScale = Number.Transform.LocalScale = new Vector3(1f, side, 1f);
        var hop = MathF.Abs(MathF.Sin(Time.Now * HopsPerSecond * MathF.PI)) * HopHeight;
        Arrow.AnchoredPosition = (windowPosition - new Vector2(0.5f)) * RectTransform.Size + new Vector2(0f, side * (Arrow.Size.Y * 0.5f + hop));
    }
}
