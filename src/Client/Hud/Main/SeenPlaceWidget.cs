using System.Numerics;
using Client.Hud.Sticks;
using Core.Client.Vellum;
using Engine;
using Engine.Ui;

namespace Client.Hud.Main;

/// <summary>Keeps an arrow over something in the match, and lets it hop there. It is on an object that fills the window.</summary>
public sealed class SeenPlaceWidget : UITankoBase
{
    /// <summary>Places come ten times a second.</summary>
    private const float FollowRate = 8f;

    private const float HopHeight = 8f;
    private const float HopsPerSecond = 1.5f;

    private Vector2? _shown;

    public RectTransform Arrow { get; set; } = null!;

    [Authored(false)]
    public IMatchCursor? Cursor { get; set; }

    /// <summary>In the match.</summary>
    [Authored(false)]
    public Vector2 Place { get; set; }

    protected override void LateUpdate()
    {
        if (Cursor is null || !Arrow.SceneObject.IsActive)
        {
            _shown = null;
            return;
        }
        var place = Vector2.Lerp(_shown ?? Place, Place, Math.Min(Time.DeltaTime * FollowRate, 1f));
        _shown = place;
        var hop = MathF.Abs(MathF.Sin(Time.Now * HopsPerSecond * MathF.PI)) * HopHeight;
        Arrow.AnchoredPosition = (Cursor.ToWindow(place) - new Vector2(0.5f)) * RectTransform.Size + new Vector2(0f, Arrow.Size.Y * 0.5f + hop);
    }
}
