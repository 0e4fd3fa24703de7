using Engine.Assets;
using Engine.Graphics;
using Formats.Skeletons;

namespace Engine.Skeletons;

/// <summary>A figure in a bundle, in serialized form. Code that shows the figure unpacks the sides that it needs.</summary>
public class SkeltaModelInformer : IRenewable
{
    private readonly List<(WeakReference<SkeletonModel> Model, bool IsBack)> _unpacked = [];
    private Func<SkeltaModelInformer>? _loadLarge;

    public required byte[] JsonFront { get; set; }

    /// <summary>Null for figures with only one side.</summary>
    public byte[]? JsonBack { get; set; }

    public required Texture TextureFront { get; init; }

    public Texture? TextureBack { get; init; }

    public required byte[] AtlasFront { get; set; }

    /// <summary>Null if the front's atlas also contains the back.</summary>
    public byte[]? AtlasBack { get; set; }

    /// <summary>The same figure with a higher resolution, for menus that show it large. It is loaded on first access.</summary>
    public SkeltaModelInformer Large => _loadLarge?.Invoke() ?? this;

    /// <summary>Loads <see cref="Large"/> on another thread, because that takes about as long as a frame.</summary>
    public Task ReadLargeAsync() => _loadLarge is { } load ? Task.Run(load) : Task.CompletedTask;

    /// <summary>Creates a model for all figures that show one side. This takes as long as computing 20 poses.</summary>
    /// <param name="isBack">Whether to unpack the back, which has to exist.</param>
    /// <param name="scale">The scale, as for <see cref="SkeletonModel"/>.</param>
    public SkeletonModel Unpack(bool isBack, float scale)
    {
        var (data, atlas) = ReadSide(isBack);
        var model = new SkeletonModel(data, atlas, isBack ? TextureBack ?? TextureFront : TextureFront, scale);
        _unpacked.RemoveAll(static one => !one.Model.TryGetTarget(out _));
        _unpacked.Add((new WeakReference<SkeletonModel>(model), isBack));
        return model;
    }

    void IRenewable.Renew(object newer)
    {
        // The textures have already been updated in place.
        var other = (SkeltaModelInformer)newer;
        JsonFront = other.JsonFront;
        JsonBack = other.JsonBack ?? JsonBack;
        AtlasFront = other.AtlasFront;
        AtlasBack = other.AtlasBack;
        foreach (var (reference, isBack) in _unpacked)
        {
            if (!reference.TryGetTarget(out var model))
                continue;
            var (data, atlas) = ReadSide(isBack);
            model.Read(data, atlas);
        }
    }

    internal static SkeltaModelInformer Read(AssetBundle bundle, string name, byte[] bytes)
    {
        var (front, back, large) = FigureFile.Read(bytes);
        var (pageFront, pageBack) = (bundle.Load<Texture2D>(front.Page), back is null ? null : bundle.Load<Texture2D>(back.Page));
        var atlas = front.Atlas ?? throw new InvalidDataException($"{name} has no atlas");
        var model = front.Slots is null
            ? new SkeltaModelInformer { JsonFront = front.Skeleton, AtlasFront = atlas, TextureFront = pageFront, TextureBack = pageBack }
            : new PlayerSkeltaModelInformer
            {
                JsonFront = front.Skeleton,
                AtlasFront = atlas,
                TextureFront = pageFront,
                TextureBack = pageBack,
                SlotsJsonFront = front.Slots,
                SlotsJsonBack = back?.Slots,
            };
        (model.JsonBack, model.AtlasBack) = (back?.Skeleton, back?.Atlas);
        if (large is not null)
            model._loadLarge = () => bundle.Load<SkeltaModelInformer>(large);
        return model;
    }

    private (SkeletonData Data, AtlasData Atlas) ReadSide(bool isBack) => (
        SkeletonFile.ReadSkeleton(isBack ? JsonBack ?? throw new InvalidOperationException("The figure has no back") : JsonFront),
        SkeletonFile.ReadAtlas(isBack ? AtlasBack ?? AtlasFront : AtlasFront));
}

/// <summary>The figure of a player, whose pictures can be replaced by code.</summary>
public sealed class PlayerSkeltaModelInformer : SkeltaModelInformer
{
    /// <inheritdoc cref="FigureSide.Slots"/>
    public required byte[] SlotsJsonFront { get; init; }

    /// <inheritdoc cref="SlotsJsonFront"/>
    public byte[]? SlotsJsonBack { get; init; }
}
