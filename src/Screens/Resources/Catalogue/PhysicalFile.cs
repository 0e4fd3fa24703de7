using System.Text.Json.Serialization;

namespace Screens.Resources;

/// <summary>One build of a bundle: for a platform, and a language.</summary>
public sealed class PhysicalFile(long fileId, string url, string platform, string locale, string hash, string packName, long size)
{
    /// <summary>Urls of bundles that are stored without compression begin so.</summary>
    public const string CompressionSign = "uncompressed";

    /// <summary>The same for all builds of the bundle.</summary>
    public long FileId { get; } = fileId;

    /// <summary>The path without platform and language.</summary>
    public string Url { get; } = url;

    /// <summary>Lower case.</summary>
    public string Platform { get; } = platform;

    /// <summary>"default", or a language in lower case.</summary>
    public string Locale { get; } = locale;

    /// <summary>Names the version, in 32 hexadecimal digits.</summary>
    public string Hash { get; } = hash;

    /// <summary>The set of bundles that it is installed with.</summary>
    public string PackName { get; } = packName;

    /// <summary>In bytes.</summary>
    public long Size { get; } = size;

    /// <summary>Bundles that have to be there before this one.</summary>
    [JsonInclude]
    public IReadOnlyList<long> Dependencies { get; private set; } = [];

    [JsonIgnore]
    public bool IsUncompressed => Url.StartsWith(CompressionSign, StringComparison.Ordinal);

    public void AddDependencies(IEnumerable<long> fileIds) => Dependencies = [.. Dependencies, .. fileIds];
}
