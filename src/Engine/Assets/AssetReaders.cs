using System.Collections.Concurrent;
using Engine.Effects;
using Engine.Graphics;
using Engine.Skeletons;

namespace Engine.Assets;

/// <summary>Makes an asset of its bytes. Runs on any thread, so it touches neither scenes nor the graphics card.</summary>
/// <param name="bundle">Gives other assets that this one needs, such as its picture.</param>
/// <param name="name">The asset's name in the bundle.</param>
/// <param name="bytes">What the content builder has written.</param>
public delegate object AssetReader(AssetBundle bundle, string name, byte[] bytes);

/// <summary>Knows how each kind of asset is read.</summary>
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

    /// <summary>Once for each kind, before the first bundle is read.</summary>
    public static void Add(string kind, AssetReader reader) => Readers[kind] = reader;

    private static Texture2D ReadPicture(AssetBundle bundle, string name, byte[] bytes)
    {
        var texture = Picture.Read(bytes).ToTexture(name);
        FirstDrawing.DrawLater(texture);
        return texture;
    }

    internal static AssetReader Get(string kind) =>
        Readers.TryGetValue(kind, out var reader) ? reader : throw new InvalidDataException($"Nothing reads assets of the kind \"{kind}\"");
}
