using System.Collections.Concurrent;
using Engine.Effects;
using Engine.Graphics;
using Engine.Skeletons;

namespace Engine.Assets;

/// <summary>Creates an asset from its bytes. It runs on any thread, so it must not use scenes or the graphics card.</summary>
/// <param name="bundle">The bundle, for loading other assets that this one needs.</param>
/// <param name="bytes">The data that the content builder has written.</param>
public delegate object AssetReader(AssetBundle bundle, string name, byte[] bytes);

/// <summary>The readers for all kinds of assets.</summary>
public static class AssetReaders
{
    private static readonly ConcurrentDictionary<string, AssetReader> Readers = new()
    {
        [AssetKinds.Picture] = ReadPicture,
        [AssetKinds.Atlas] = AtlasFile.Read,
        [AssetKinds.Figure] = SkeltaModelInformer.Read,
        [AssetKinds.Effect] = EffectAsset.Read,
        [AssetKinds.Tile] = TileAsset.Read,
    };

    /// <summary>Adds a reader for another kind. Has to be called before the first bundle is read.</summary>
    public static void Add(string kind, AssetReader reader) => Readers[kind] = reader;

    private static Texture2D ReadPicture(AssetBundle bundle, string name, byte[] bytes)
    {
        var texture = Picture.Read(bytes).ToTexture(name);
        GraphicsWarmup.DrawLater(texture);
        return texture;
    }

    internal static AssetReader Get(string kind) =>
        Readers.TryGetValue(kind, out var reader) ? reader : throw new InvalidDataException($"Nothing reads assets of the kind \"{kind}\"");
}
