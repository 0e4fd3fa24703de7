using System.Numerics;
using Client.Hud.Sticks;
using Core.Client.Vellum;
using Engine;
using Engine.Ui;

namespace Client.Hud.Main;

/// <summary>Something in the match that an arrow shows.</summary>
/// <param name="Feet">Where it stands.</param>
/// <param name="Height">In units of the match, with what floats over it.</param>
public readonly record struct SeenThing(Vector2 Feet, float Height);

/// <summary>Keeps an arrow over something in the match, or below it where there is no room. It is on an object that fills the window.</summary>
public sealed class SeenThingWidget : UITankoBase
{
    /// <summary>Places come ten times a second.</summary>
    private const float FollowRate = 8f;

    private const float HopHeight = 15f;
    private const float HopsPerSecond = 1.5f;

    /// <summary>Of the window's height: above are the clock and the goal.</summary>
    private const float Ceiling = 0.85f;

    private Vector2? _feet;

    public RectTransform Arrow { get; set; } = null!;

    /// <summary>A part of the arrow that never stands on its head.</summary>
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
        var place = Cursor.ToWindow(feet + new Vector2(0f, Thing.Height));
        var side = place.Y <= Ceiling ? 1f : -1f;
        if (side < 0f)
            place = Cursor.ToWindow(feet);
        Arrow.Transform.LocalScale = Number.Transform.LocalScale = new Vector3(1f, side, 1f);
        var hop = MathF.Abs(MathF.Sin(Time.Now * HopsPerSecond * MathF.PI)) * HopHeight;
        Arrow.AnchoredPosition = (place - new Vector2(0.5f)) * RectTransform.Size + new Vector2(0f, side * (Arrow.Size.Y * 0.5f + hop));
    }
}
