using Engine.Assets;
using Engine.Graphics;
using Formats.Skeletons;

namespace Engine.Skeletons;

/// <summary>A figure of a bundle, as it was read: its sides are unpacked by those who show it.</summary>
public sealed class SkeltaModelInformer
{
    private Func<SkeltaModelInformer>? _loadLarge;

    public required byte[] JsonFront { get; init; }

    /// <summary>None for figures of one side.</summary>
    public byte[]? JsonBack { get; init; }

    public required Texture TextureFront { get; init; }

    public Texture? TextureBack { get; init; }

    public required byte[] AtlasFront { get; init; }

    /// <summary>None when the other side lies with the front.</summary>
    public byte[]? AtlasBack { get; init; }

    /// <summary>The same with finer pictures, for menus that show it large. They are read at the first call.</summary>
    public SkeltaModelInformer Large => _loadLarge?.Invoke() ?? this;

    internal static SkeltaModelInformer Read(AssetBundle bundle, string name, byte[] bytes)
    {
        var file = FigureFile.Read(bytes);
        var page = bundle.Load<Texture2D>(file.Page);
        return new SkeltaModelInformer
        {
            JsonFront = file.Front,
            JsonBack = file.Back,
            AtlasFront = file.Atlas,
            TextureFront = page,
            TextureBack = file.Back is null ? null : page,
            _loadLarge = file.Large is { } large ? () => bundle.Load<SkeltaModelInformer>(large) : null,
        };
    }
}
