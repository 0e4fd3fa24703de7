using System.Security.Cryptography;
using Core.Logging;
using Engine.Assets;
using Engine.Storage;
using Microsoft.Extensions.Logging;

namespace Screens.Resources;

/// <summary>Stores downloaded bundles on disk, by their hash. Thread-safe.</summary>
public sealed class BundleCache(ILogger log, string? folder = null)
{
    private static readonly TimeSpan MaxUnusedAge = TimeSpan.FromDays(60);
    private readonly string _folder = folder ?? Path.Combine(UserFolder.Path, "bundles");

    /// <summary>Whether the content has the hash that the catalogue gives for the bundle.</summary>
    public static bool IsIntact(ReadOnlySpan<byte> content, PhysicalFile file)
    {
        Span<byte> digest = stackalloc byte[SHA256.HashSizeInBytes];
        SHA256.HashData(content, digest);
        return Convert.ToHexStringLower(digest)[..32] == file.Hash;
    }

    /// <summary>Returns the stored bundle, or null if it is missing, damaged or unreadable and has to be downloaded.</summary>
    public AssetBundle? Find(PhysicalFile file)
    {
        var path = GetPath(file);
        try
        {
            if (!File.Exists(path) || !IsIntact(File.ReadAllBytes(path), file))
                return null;
            var bundle = new AssetBundle(path);
            MarkUsed(path);
            return bundle;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            log.Warn($"Unable to read kept bundle: {file.Url}", error);
            return null;
        }
    }

    /// <summary>Stores a bundle. If that fails, for example on a full disk, the bundle is used from memory and downloaded again next time.</summary>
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

    public void Clear()
    {
        foreach (var file in GetFiles())
            file.Delete();
    }

    /// <summary>Deletes bundles that haven't been used for a long time, such as old versions.</summary>
    public void ForgetUnused()
    {
        try
        {
            foreach (var file in GetFiles())
            {
                if (DateTime.UtcNow - file.LastWriteTimeUtc > MaxUnusedAge)
                    file.Delete();
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            log.Warn("Unable to delete old bundles", error);
        }
    }

    private FileInfo[] GetFiles() => new DirectoryInfo(_folder) is { Exists: true } kept ? kept.GetFiles() : [];

    /// <summary>Sets the file's time to now, as its last use. Without the right to do so, only the use by the owner of the file counts.</summary>
    private static void MarkUsed(string path)
    {
        try
        {
            File.SetLastWriteTimeUtc(path, DateTime.UtcNow);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // The bundle can be used anyway.
        }
    }

    // The hash comes from the server. Parsing it makes sure that it is no path that leads out of the folder.
    private string GetPath(PhysicalFile file) => Path.Combine(_folder, Convert.ToHexStringLower(Convert.FromHexString(file.Hash)));
}
