using System.Numerics;
using Core.Client.Vellum.UI.Binding;
using Engine.Graphics;

namespace Client.Hud;

public static class HudBindingAdapters
{
    private const float CardHeight = 205f;

    // 240 and 36 pixels of the studies.
    private static readonly Vector2 RowSize = new(457f, 68.5f);

    /// <summary>Players are listed in rows; their sizes are told for cards.</summary>
    [BindingAdapter]
    public static Vector2 FromCardToRowSize(Vector2 card) => RowSize with { Y = RowSize.Y * card.Y / CardHeight };

    [BindingAdapter]
    public static Sprite? FromTextureToSprite(Texture? texture) => texture is null ? null : new Sprite(texture);
}
