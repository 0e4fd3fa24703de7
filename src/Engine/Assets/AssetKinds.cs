namespace Engine.Assets;

/// <summary>What reads an asset: the ending of its name in the bundle.</summary>
public static class AssetKinds
{
    /// <summary>Pixels that become a texture: see <see cref="Picture"/>.</summary>
    public const string Picture = "picture";

    /// <summary>Names and places of sprites on a picture of the same bundle.</summary>
    public const string Atlas = "atlas";

    /// <summary>A figure with its clips, on a picture of the same bundle.</summary>
    public const string Figure = "figure";

    /// <summary>Pictures that move, for matches: the game takes them as objects.</summary>
    public const string Effect = "effect";

    /// <summary>A picture that repeats: see <see cref="TileAsset"/>.</summary>
    public const string Tile = "tile";
}
