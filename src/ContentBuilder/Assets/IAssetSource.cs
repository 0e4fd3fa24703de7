using Engine.Assets;

namespace ContentBuilder.Assets;

/// <summary>Turns files of one kind into bundles. All of them stand in <see cref="AssetCompiler"/>.</summary>
public interface IAssetSource
{
    /// <summary>Looks only for which files there are. What they hold is read when their bundle is compiled.</summary>
    /// <param name="contentFolder">The folder "content".</param>
    IEnumerable<BundleDraft> Find(string contentFolder);
}

/// <summary>A bundle to be: assets that are loaded and let go together.</summary>
/// <param name="Url">Its path, lower case, as in "skeltas/characters/nappo". No other bundle has it.</param>
/// <param name="Files">All that it is made from: only when one of them changes, comes or goes it is compiled again.</param>
/// <param name="Compile">Runs beside others, on any thread. What an author has to mend is a <see cref="ContentException"/>.</param>
public sealed record BundleDraft(string Url, IReadOnlyList<string> Files, Func<Workshop, IEnumerable<AssetDraft>> Compile)
{
    /// <summary>Whatever else decides what comes out, as a scale that stands in no file.</summary>
    public string Settings { get; init; } = "";

    /// <summary>Somebody looks at it while the others are still being made.</summary>
    public bool IsUrgent { get; init; }
}

/// <summary>An asset on its way into a bundle.</summary>
/// <param name="ResourceId">What the game asks for, lower case; null for what only other assets of the bundle ask for.</param>
/// <param name="Name">Its name in the bundle.</param>
/// <param name="Kind">What reads it, one of <see cref="AssetKinds"/>.</param>
/// <param name="Bytes">What the reader gets.</param>
public sealed record AssetDraft(string? ResourceId, string Name, string Kind, byte[] Bytes)
{
    /// <summary>A picture, made small on whichever thread asks for it: writing the bundle takes one thread alone.</summary>
    public AssetDraft(string? resourceId, string name, Picture picture)
        : this(resourceId, name, picture.Pack())
    {
    }

    /// <summary>The same, made small before.</summary>
    public AssetDraft(string? resourceId, string name, byte[] packedPicture)
        : this(resourceId, name, AssetKinds.Picture, packedPicture) => IsPacked = true;

    /// <summary>Further ids that give the same asset.</summary>
    public IReadOnlyList<string> OtherIds { get; init; } = [];

    /// <summary>It can't be made smaller.</summary>
    public bool IsPacked { get; init; }

    /// <summary>What the game will ask of it that nobody has drawn, and a placeholder stands for.</summary>
    public IReadOnlyList<string> Missing { get; init; } = [];
}
