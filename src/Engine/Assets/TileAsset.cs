using Engine.Graphics;
using Engine.Rendering;

namespace Engine.Assets;

/// <summary>A picture that repeats to fill its size. The game gets it as a template object.</summary>
public sealed class TileAsset : ITemplateAsset, IDisposable, IRenewable
{
    private readonly SpriteAtlasAsset _atlas;
    private SceneObject? _template;

    private TileAsset(SpriteAtlasAsset atlas) => _atlas = atlas;

    public SceneObject Template => _template ??= Create();

    public void Dispose() => _template?.DestroyNow();

    void IRenewable.Renew(object newer) => ((IRenewable)_atlas).Renew(((TileAsset)newer)._atlas);

    /// <summary>Reads a tile, which is stored as an atlas with a single sprite.</summary>
    internal static TileAsset Read(AssetBundle bundle, string name, byte[] bytes) => new(AtlasFile.Read(bundle, name, bytes));

    private SceneObject Create()
    {
        var template = new SceneObject(_atlas.Name, SceneManager.Templates);
        var renderer = template.AddComponent<SpriteRenderer>();
        (renderer.Sprite, renderer.DrawMode) = (_atlas.Sprites.Single(), SpriteDrawMode.Tiled);
        return template;
    }
}
