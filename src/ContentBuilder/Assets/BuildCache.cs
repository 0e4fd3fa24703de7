using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using Engine.Storage;

namespace ContentBuilder.Assets;

/// <summary>
/// Caches compiled drawings and sounds, so that changing one doesn't require compiling all others of its bundle. Several programs can share a folder:
/// only one of them creates new entries at a time, and the others use them.
/// </summary>
public sealed class BuildCache : IDisposable
{
    /// <summary>The format of cached files. Increase it when it changes.</summary>
    private const int PackFormat = 2;

    private const string SharedFolder = ".drawings";

    // Each change of the code leaves about 100 MB of unused files.
    private const long MaxBytes = 1L << 30;

    private static readonly TimeSpan MaxUnusedTime = TimeSpan.FromDays(3);

    // Long enough for all drawings, even on a busy machine. A program in a debugger may keep the lock forever.
    private static readonly TimeSpan LockTimeout = TimeSpan.FromMinutes(5);
    private static readonly TimeSpan Hour = TimeSpan.FromHours(1);
    private readonly string _folder;
    private readonly Lazy<IDisposable?> _lock;

    internal BuildCache(string folder)
    {
        _folder = folder;
        Directory.CreateDirectory(folder);
        // The lock is specific to the version of the code, because results of other versions can't be used.
        _lock = new Lazy<IDisposable?>(() => CompilerLock.TryTake(Path.Combine(folder, $"{DrawingVersion}.lock"), LockTimeout));
    }

    /// <summary>
    /// Opens the cache. In a checkout, the game, its server and the test projects share one, so that drawings are compiled only once.
    /// </summary>
    /// <param name="contentFolder">The folder "content".</param>
    /// <param name="ownFolder">The folder to use outside of a checkout.</param>
    internal static BuildCache Open(string contentFolder, string ownFolder)
    {
        var checkout = Path.GetDirectoryName(Path.GetFullPath(contentFolder))!;
        return new BuildCache(Path.Exists(Path.Combine(checkout, ".git")) ? Path.Combine(checkout, SharedFolder) : ownFolder);
    }

    /// <summary>The version of the code that creates bundles. When it changes, all bundles are outdated.</summary>
    internal static string Version { get; } = string.Concat(
        new[] { typeof(BuildCache), typeof(Engine.Assets.AssetBundle), typeof(Formats.Skeletons.SkeletonFile) }
            .Select(static type => $"{type.Module.ModuleVersionId:N}"));

    /// <summary>
    /// The version of the code that draws. All of it is in this project, or embedded in it, so that changes of the engine don't invalidate all
    /// drawings.
    /// </summary>
    private static string DrawingVersion => $"{typeof(BuildCache).Module.ModuleVersionId:N}";

    /// <summary>Returns the cached result of a recipe for a source, or creates it. Can be called from any thread.</summary>
    /// <param name="recipe">The name of the work, with all settings that affect the result, such as "page 2048 1024 True".</param>
    /// <param name="source">Everything else that the result depends on.</param>
    /// <param name="make">Creates the result.</param>
    /// <param name="code">The version of the code that does the work, if it is tracked separately.</param>
    /// <param name="isPacked">Whether the result is already compressed.</param>
    public byte[] GetOrCreate(string recipe, ReadOnlySpan<byte> source, Func<byte[]> make, string? code = null, bool isPacked = false)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(Encoding.UTF8.GetBytes($"{PackFormat} {code ?? DrawingVersion} {recipe}\n"));
        hash.AppendData(source);
        var path = Path.Combine(_folder, Convert.ToHexStringLower(hash.GetHashAndReset())[..32]);
        if (Find(path) is { } cached)
            return cached;
        // Another program may have created it before it released the lock.
        _ = _lock.Value;
        if (Find(path) is { } cachedMeanwhile)
            return cachedMeanwhile;
        var result = make();
        WriteWhole(path, Pack(result, isPacked ? CompressionLevel.NoCompression : CompressionLevel.Fastest));
        return result;
    }

    /// <summary>Releases the lock.</summary>
    public void Dispose()
    {
        if (_lock.IsValueCreated)
            _lock.Value?.Dispose();
    }

    /// <summary>Writes to a temporary file first, so that nobody ever reads an incomplete one.</summary>
    internal static void WriteWhole(string path, ReadOnlySpan<byte> bytes)
    {
        var draft = $"{path}.{Guid.NewGuid():N}";
        try
        {
            File.WriteAllBytes(draft, bytes);
            SharedFile.Replace(path, draft);
        }
        catch
        {
            // The file would never be used, and the disk may be full.
            File.Delete(draft);
            throw;
        }
    }

    internal void DeleteUnused()
    {
        var size = 0L;
        try
        {
            foreach (var file in new DirectoryInfo(_folder).EnumerateFiles().OrderByDescending(static file => file.LastWriteTimeUtc))
            {
                size += file.Length;
                if (size > MaxBytes || DateTime.UtcNow - file.LastWriteTimeUtc > MaxUnusedTime)
                    file.Delete();
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Another process is deleting the files.
        }
    }

    private static byte[]? Find(string path)
    {
        if (TryRead(path) is not { } packed || TryUnpack(packed) is not { } kept)
            return null;
        // Marks the file as used.
        Touch(path);
        return kept;
    }

    /// <summary>Returns null if the file doesn't exist, or another process has just deleted it.</summary>
    private static byte[]? TryRead(string path)
    {
        try
        {
            return File.Exists(path) ? File.ReadAllBytes(path) : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    private static void Touch(string path)
    {
        try
        {
            if (DateTime.UtcNow - File.GetLastWriteTimeUtc(path) > Hour)
                File.SetLastWriteTimeUtc(path, DateTime.UtcNow);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Another process has deleted the file.
        }
    }

    // Even the fastest compression reduces pixels to a tenth.
    private static byte[] Pack(byte[] bytes, CompressionLevel level)
    {
        using var packed = new MemoryStream();
        packed.Write(BitConverter.GetBytes(bytes.Length));
        using (var stream = new DeflateStream(packed, level, leaveOpen: true))
            stream.Write(bytes);
        return packed.ToArray();
    }

    /// <summary>Returns null if the data is damaged.</summary>
    private static byte[]? TryUnpack(byte[] packed)
    {
        try
        {
            var bytes = new byte[BitConverter.ToInt32(packed)];
            using var stream = new DeflateStream(new MemoryStream(packed, sizeof(int), packed.Length - sizeof(int)), CompressionMode.Decompress);
            stream.ReadExactly(bytes);
            return bytes;
        }
        catch (Exception error) when (error is InvalidDataException or EndOfStreamException or ArgumentException or OverflowException)
        {
            return null;
        }
    }
}
