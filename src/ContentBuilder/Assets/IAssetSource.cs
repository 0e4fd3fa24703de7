using Engine.Assets;

namespace ContentBuilder.Assets;

/// <summary>Compiles files of one kind into bundles. All sources are listed in <see cref="AssetCompiler"/>.</summary>
public interface IAssetSource
{
    /// <summary>Finds the bundles and the files that they depend on, without compiling anything.</summary>
    /// <param name="contentFolder">The folder "content".</param>
    IEnumerable<BundleDraft> Find(string contentFolder);
}

/// <summary>A bundle to compile. Its assets are loaded and unloaded together.</summary>
/// <param name="Url">The unique path of the bundle, in lower case, such as "skeltas/enemies/fat_body".</param>
/// <param name="Files">All files that it depends on. It is compiled again when one of them is changed, added or deleted.</param>
/// <param name="Compile">Compiles the assets, on any thread. Mistakes in the content throw a <see cref="ContentException"/>.</param>
public sealed record BundleDraft(string Url, IReadOnlyList<string> Files, Func<BuildCache, IEnumerable<AssetDraft>> Compile)
{
    /// <summary>Everything else that affects the result, such as a scale that isn't in any of the files.</summary>
    public string Settings { get; init; } = "";

    /// <summary>Whether players see it while the other bundles are still being compiled.</summary>
    public bool IsUrgent { get; init; }
}

/// <summary>An asset of a bundle to compile.</summary>
/// <param name="ResourceId">The id by which the game requests it, in lower case. Null if it has only <see cref="OtherIds"/>, or none.</param>
/// <param name="Name">The name in the bundle.</param>
/// <param name="Kind">The kind of its reader, such as those in <see cref="AssetKinds"/>.</param>
/// <param name="Bytes">The data for the reader.</param>
public sealed record AssetDraft(string? ResourceId, string Name, string Kind, byte[] Bytes)
{
    /// <summary>Creates a picture. It is compressed here, on the calling thread, because each bundle is written on a single thread.</summary>
    public AssetDraft(string? resourceId, string name, Picture picture)
        : this(resourceId, name, picture.Pack())
    {
    }

    /// <summary>Creates a picture that is already compressed.</summary>
    public AssetDraft(string? resourceId, string name, byte[] packedPicture)
        : this(resourceId, name, AssetKinds.Picture, packedPicture) => IsPacked = true;

    /// <summary>Further ids of the same asset.</summary>
    public IReadOnlyList<string> OtherIds { get; init; } = [];

    /// <summary>Whether the data is already compressed.</summary>
    public bool IsPacked { get; init; }

    /// <summary>Drawings that the game needs from this asset, but that don't exist and are replaced by a placeholder.</summary>
    public IReadOnlyList<string> Missing { get; init; } = [];
}
