using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using Engine.Storage;

namespace ContentBuilder.Assets;

/// <summary>
/// Keeps what was made, so that one changed drawing doesn't cost all others of its bundle. Several programs may share its folder: only one
/// of them makes something new at a time, and the others find it there.
/// </summary>
public sealed class Workshop : IDisposable
{
    /// <summary>Raise it when what is kept is written in another way.</summary>
    private const int PackFormat = 2;

    private const string SharedFolder = ".drawings";

    // Each change of the code leaves a hundred megabytes behind that nobody will ask for again.
    private const long MostBytes = 1L << 30;

    private static readonly TimeSpan KeptUnused = TimeSpan.FromDays(3);

    // All drawings take less, even on a busy machine. Somebody may look at the one who has the turn with a debugger.
    private static readonly TimeSpan PatienceWithOthers = TimeSpan.FromMinutes(5);
    private static readonly TimeSpan Hour = TimeSpan.FromHours(1);
    private readonly string _folder;
    private readonly Lazy<IDisposable?> _turn;

    internal Workshop(string folder)
    {
        _folder = folder;
        Directory.CreateDirectory(folder);
        // Those with other code make nothing that we could use.
        _turn = new Lazy<IDisposable?>(() => CompilerTurn.TryTake(Path.Combine(folder, $"{DrawingVersion}.lock"), PatienceWithOthers));
    }

    /// <summary>The game, its server and each test project have outputs of their own. In a checkout they draw but once.</summary>
    /// <param name="contentFolder">The folder "content".</param>
    /// <param name="ownFolder">Where to keep things that lie in no checkout.</param>
    internal static Workshop Open(string contentFolder, string ownFolder)
    {
        var checkout = Path.GetDirectoryName(Path.GetFullPath(contentFolder))!;
        return new Workshop(Path.Exists(Path.Combine(checkout, ".git")) ? Path.Combine(checkout, SharedFolder) : ownFolder);
    }

    /// <summary>Changes with the code that makes bundles, and so outdates them.</summary>
    internal static string Version { get; } = string.Concat(
        new[] { typeof(Workshop), typeof(Engine.Assets.AssetBundle), typeof(Formats.Skeletons.SkeletonFile) }.Select(static type => $"{type.Module.ModuleVersionId:N}"));

    /// <summary>
    /// Changes with the code that draws. All of it lies in this project, or is embedded in it: whoever works on the engine needn't wait
    /// for every drawing after each change.
    /// </summary>
    private static string DrawingVersion => $"{typeof(Workshop).Module.ModuleVersionId:N}";

    /// <summary>What was made of the same source by the same recipe, or else makes it. For any thread.</summary>
    /// <param name="recipe">Names the work, with every setting that changes its result: "sprite 0.72".</param>
    /// <param name="source">All that the result depends on besides.</param>
    /// <param name="make">Does the work.</param>
    /// <param name="code">Changes with the code that does it, where that is worth to be told from all other code.</param>
    /// <param name="isPacked">It can't be made smaller.</param>
    public byte[] Make(string recipe, ReadOnlySpan<byte> source, Func<byte[]> make, string? code = null, bool isPacked = false)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(Encoding.UTF8.GetBytes($"{PackFormat} {code ?? DrawingVersion} {recipe}\n"));
        hash.AppendData(source);
        var path = Path.Combine(_folder, Convert.ToHexStringLower(hash.GetHashAndReset())[..32]);
        if (Find(path) is { } kept)
            return kept;
        // Whoever had the turn before may have made it.
        _ = _turn.Value;
        if (Find(path) is { } others)
            return others;
        var made = make();
        WriteWhole(path, Pack(made, isPacked ? CompressionLevel.NoCompression : CompressionLevel.Fastest));
        return made;
    }

    /// <summary>Others may make something now.</summary>
    public void Dispose()
    {
        if (_turn.IsValueCreated)
            _turn.Value?.Dispose();
    }

    /// <summary>Under another name first, so that nobody ever reads half of it.</summary>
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
            // Nobody would look for it, and the disk may be full.
            File.Delete(draft);
            throw;
        }
    }

    internal void Tidy()
    {
        var size = 0L;
        try
        {
            foreach (var file in new DirectoryInfo(_folder).EnumerateFiles().OrderByDescending(static file => file.LastWriteTimeUtc))
            {
                size += file.Length;
                if (size > MostBytes || DateTime.UtcNow - file.LastWriteTimeUtc > KeptUnused)
                    file.Delete();
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Another process tidies.
        }
    }

    private static byte[]? Find(string path)
    {
        if (TryRead(path) is not { } packed || TryUnpack(packed) is not { } kept)
            return null;
        // Tells that it is still of use.
        Touch(path);
        return kept;
    }

    /// <summary>Nothing when it isn't there, or another process has tidied it away just now.</summary>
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
            // It has gone meanwhile.
        }
    }

    // Pixels shrink to a tenth in no time.
    private static byte[] Pack(byte[] bytes, CompressionLevel level)
    {
        using var packed = new MemoryStream();
        packed.Write(BitConverter.GetBytes(bytes.Length));
        using (var stream = new DeflateStream(packed, level, leaveOpen: true))
            stream.Write(bytes);
        return packed.ToArray();
    }

    /// <summary>Nothing when it is damaged.</summary>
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
