using System.Numerics;
using Core.Client.Vellum.UI.Binding;
using Engine.Graphics;

namespace Client.Hud;

public static class HudBindingAdapters
{
    private const float CardHeight = 205f;

    // 240 × 36 pixels in the design drafts.
    private static readonly Vector2 RowSize = new(457f, 68.5f);

    /// <summary>Converts the size of a player's card to that of a row, since the view shows rows.</summary>
    [BindingAdapter]
    public static Vector2 FromCardToRowSize(Vector2 card) => RowSize with { Y = RowSize.Y * card.Y / CardHeight };

    [BindingAdapter]
    public static Sprite? FromTextureToSprite(Texture? texture) => texture is null ? null : new Sprite(texture);
}
