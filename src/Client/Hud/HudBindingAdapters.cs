using Core.Client.Vellum.UI.Binding;
using Engine.Graphics;

namespace Client.Hud;

public static class HudBindingAdapters
{
    [BindingAdapter]
    public static Sprite? FromTextureToSprite(Texture? texture) => texture is null ? null : new Sprite(texture);
}
