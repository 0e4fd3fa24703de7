namespace Engine.Assets;

/// <summary>
/// The kinds of assets that the engine can read; <see cref="AssetReaders.Add"/> adds others. An asset's kind is the extension of its file name in
/// the bundle.
/// </summary>
public static class AssetKinds
{
    /// <summary>The pixels of a texture: see <see cref="Picture"/>.</summary>
    public const string Picture = "picture";

    /// <summary>The names and positions of sprites on pictures in the same bundle.</summary>
    public const string Atlas = "atlas";

    /// <summary>A figure with its clips, on a picture in the same bundle.</summary>
    public const string Figure = "figure";

    /// <summary>An animated effect, which the game gets as a template object.</summary>
    public const string Effect = "effect";

    /// <summary>A repeating picture: see <see cref="TileAsset"/>.</summary>
    public const string Tile = "tile";
}
