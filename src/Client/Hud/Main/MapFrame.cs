using System.Numerics;
using Core.Client.Vellum;
using Engine;
using Engine.Graphics;

namespace Client.Hud.Main;

/// <summary>Gives the small map the shape of its arena. It takes as much of the screen as its view file gives it.</summary>
public sealed class MapFrame : UITankoBase
{
    private float _side;

    [Authored(false)]
    public Sprite? Picture
    {
        get;
        set
        {
            field = value;
            if (value is null || Transform.Rect is not { } rect)
                return;
            if (_side == 0f)
                _side = rect.SizeDelta.X;
            var stretch = MathF.Sqrt(value.Size.X / value.Size.Y);
            rect.SetOffsets(rect.OffsetMin, rect.OffsetMin + new Vector2(_side * stretch, _side / stretch));
        }
    }
}
