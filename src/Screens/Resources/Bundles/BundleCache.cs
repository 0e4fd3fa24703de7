using System.Security.Cryptography;
using Core.Logging;
using Engine.Assets;
using Engine.Storage;
using Microsoft.Extensions.Logging;

namespace Screens.Resources;

/// <summary>Bundles that were downloaded, by their versions. For any thread.</summary>
public sealed class BundleCache(ILogger log, string? folder = null)
{
    private static readonly TimeSpan KeptUnused = TimeSpan.FromDays(60);
    private readonly string _folder = folder ?? Path.Combine(UserFolder.Path, "bundles");

    /// <summary>Whether bytes are what the catalogue speaks of.</summary>
    public static bool IsSound(ReadOnlySpan<byte> content, PhysicalFile file)
    {
        Span<byte> digest = stackalloc byte[SHA256.HashSizeInBytes];
        SHA256.HashData(content, digest);
        return Convert.ToHexStringLower(digest)[..32] == file.Hash;
    }

    /// <summary>The one that was kept, unless it has been damaged since.</summary>
    public AssetBundle? Find(PhysicalFile file)
    {
        var path = GetPath(file);
        if (!File.Exists(path) || !IsSound(File.ReadAllBytes(path), file))
            return null;
        File.SetLastWriteTimeUtc(path, DateTime.UtcNow);
        return new AssetBundle(path);
    }

    /// <summary>Whoever has no room for it can play nevertheless, and downloads it again the next time.</summary>
    public AssetBundle Keep(PhysicalFile file, byte[] content)
    {
        var (path, draft) = (GetPath(file), Path.Combine(_folder, Path.GetRandomFileName()));
        try
        {
            Directory.CreateDirectory(_folder);
            try
            {
                File.WriteAllBytes(draft, content);
                File.Move(draft, path, overwrite: true);
            }
            finally
            {
                File.Delete(draft);
            }
            return new AssetBundle(path);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            log.Warn($"Unable to keep bundle: {file.Url}", error);
            return new AssetBundle(file.Url, content);
        }
    }

    /// <summary>Lets those go that nobody has asked for in a long time, or all.</summary>
    public void Clear(bool isEverything)
    {
        foreach (var file in new DirectoryInfo(_folder) is { Exists: true } kept ? kept.GetFiles() : [])
        {
            if (isEverything || DateTime.UtcNow - file.LastWriteTimeUtc > KeptUnused)
                file.Delete();
        }
    }

    // The catalogue comes from outside: what it calls a version must not lead out of the folder.
    private string GetPath(PhysicalFile file) => Path.Combine(_folder, Convert.ToHexStringLower(Convert.FromHexString(file.Hash)));
}
