using System.Text.Json.Serialization;

namespace Screens.Resources;

/// <summary>A build of a bundle for one platform and one language.</summary>
public sealed class PhysicalFile(long fileId, string url, string platform, string locale, string hash, string packName, long size)
{
    /// <summary>The first part of the URLs of uncompressed bundles.</summary>
    public const string CompressionSign = "uncompressed";

    /// <summary>The id of the bundle, which all its builds share.</summary>
    public long FileId { get; } = fileId;

    /// <summary>The path of the bundle, without platform and language.</summary>
    public string Url { get; } = url;

    /// <summary>The platform's name in the catalogue, in lower case.</summary>
    public string Platform { get; } = platform;

    /// <summary>"default", or a language in lower case.</summary>
    public string Locale { get; } = locale;

    /// <summary>The first 32 hexadecimal digits of the content's SHA-256 hash.</summary>
    public string Hash { get; } = hash;

    /// <summary>The pack that the bundle is installed with.</summary>
    public string PackName { get; } = packName;

    /// <summary>The size in bytes.</summary>
    public long Size { get; } = size;

    /// <summary>The ids of the bundles that must be loaded before this one.</summary>
    [JsonInclude]
    public IReadOnlyList<long> Dependencies { get; private set; } = [];

    [JsonIgnore]
    public bool IsUncompressed => Url.StartsWith(CompressionSign, StringComparison.Ordinal);

    public void AddDependencies(IEnumerable<long> fileIds) => Dependencies = [.. Dependencies, .. fileIds];
}
