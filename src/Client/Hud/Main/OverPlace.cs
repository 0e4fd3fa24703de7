using System.Numerics;
using Client.Hud.Sticks;
using Core.Client.Vellum;
using Engine;
using Engine.Ui;

namespace Client.Hud.Main;

/// <summary>Keeps a sign over a place of the match. It is on an object that fills the window.</summary>
public sealed class OverPlace : UITankoBase
{
    public RectTransform? Target { get; set; }

    /// <summary>How far over the ground, in units of the match.</summary>
    public float Height { get; set; }

    /// <summary>How near the sign may come to the edge.</summary>
    public float Margin { get; set; }

    [Authored(false)]
    public IMatchCursor? Cursor { get; set; }

    [Authored(false)]
    public Vector2 Place { get; set; }

    protected override void LateUpdate()
    {
        if (Target is null || Cursor is null)
            return;
        var size = RectTransform.Size;
        var most = (size - Target.Size) * 0.5f - new Vector2(Margin);
        Target.AnchoredPosition = Vector2.Clamp((Cursor.Locate(Place + new Vector2(0f, Height)) - new Vector2(0.5f)) * size, -most, most);
    }
}
