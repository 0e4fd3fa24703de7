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

    /// <summary>The one that was kept, unless it has been damaged since, or can't be read: then it is downloaded anew.</summary>
    public AssetBundle? Find(PhysicalFile file)
    {
        var path = GetPath(file);
        try
        {
            if (!File.Exists(path) || !IsSound(File.ReadAllBytes(path), file))
                return null;
            var bundle = new AssetBundle(path);
            TellUse(path);
            return bundle;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            log.Warn($"Unable to read kept bundle: {file.Url}", error);
            return null;
        }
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

    public void Clear()
    {
        foreach (var file in GetFiles())
            file.Delete();
    }

    /// <summary>Lets those go that nobody has asked for in a long time: each new version leaves the one before behind.</summary>
    public void ForgetUnused()
    {
        try
        {
            foreach (var file in GetFiles())
            {
                if (DateTime.UtcNow - file.LastWriteTimeUtc > KeptUnused)
                    file.Delete();
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            log.Warn("Unable to delete old bundles", error);
        }
    }

    private FileInfo[] GetFiles() => new DirectoryInfo(_folder) is { Exists: true } kept ? kept.GetFiles() : [];

    /// <summary>Who may only read them, as after a start by somebody else, keeps them as long as that one uses them.</summary>
    private static void TellUse(string path)
    {
        try
        {
            File.SetLastWriteTimeUtc(path, DateTime.UtcNow);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // It serves nevertheless.
        }
    }

    // The catalogue comes from outside: what it calls a version must not lead out of the folder.
    private string GetPath(PhysicalFile file) => Path.Combine(_folder, Convert.ToHexStringLower(Convert.FromHexString(file.Hash)));
}
