using Engine.Assets;
using Engine.Graphics;
using Formats.Skeletons;

namespace Engine.Skeletons;

/// <summary>A figure of a bundle, as it was read: its sides are unpacked by those who show it.</summary>
public class SkeltaModelInformer : IRenewable
{
    private readonly List<(WeakReference<SkeletonModel> Model, bool IsBack)> _unpacked = [];
    private Func<SkeltaModelInformer>? _loadLarge;

    public required byte[] JsonFront { get; set; }

    /// <summary>None for figures of one side.</summary>
    public byte[]? JsonBack { get; set; }

    public required Texture TextureFront { get; init; }

    public Texture? TextureBack { get; init; }

    public required byte[] AtlasFront { get; set; }

    /// <summary>None when the other side lies with the front.</summary>
    public byte[]? AtlasBack { get; set; }

    /// <summary>The same with finer pictures, for menus that show it large. They are read at the first call.</summary>
    public SkeltaModelInformer Large => _loadLarge?.Invoke() ?? this;

    /// <summary>Reads <see cref="Large"/> on another thread: it takes as long as several frames.</summary>
    public Task ReadLargeAsync() => _loadLarge is { } load ? Task.Run(load) : Task.CompletedTask;

    /// <summary>What all figures of one side share. It takes the time of thousands of poses.</summary>
    /// <param name="isBack">The other side, which has to be there.</param>
    /// <param name="scale">See <see cref="SkeletonModel"/>.</param>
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
        // The pictures have changed already, in their places.
        var other = (SkeltaModelInformer)newer;
        (JsonFront, JsonBack, AtlasFront, AtlasBack) = (other.JsonFront, other.JsonBack ?? JsonBack, other.AtlasFront, other.AtlasBack);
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

/// <summary>The figure of a player, which code may put other pictures on.</summary>
public sealed class PlayerSkeltaModelInformer : SkeltaModelInformer
{
    /// <inheritdoc cref="FigureSide.Slots"/>
    public required byte[] SlotsJsonFront { get; init; }

    /// <inheritdoc cref="SlotsJsonFront"/>
    public byte[]? SlotsJsonBack { get; init; }
}
