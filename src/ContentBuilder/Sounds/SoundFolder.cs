/*
 * Finds the bank files and holds what banks share: the defaults of buses, the text of the
 * instruments and the sounds already made. The shared files are read on first use and then kept,
 * so one instance doesn't see later edits to them. Inherit fills a sound's head from its buses,
 * while MakeOnce keeps results by their source text.
 */
using System.Collections.Concurrent;
using System.Security.Cryptography;

namespace ContentBuilder.Sounds;

/// <summary>The folder "content/sounds", with the files that all banks share.</summary>
internal sealed class SoundFolder
{
    public const string Map = "map";

    private const string BusFile = "buses";
    private const string InstrumentFile = "instruments";

    /// <summary>
    /// GetOrAdd can run its factory on several threads at once, but only one Lazy is stored, and
    /// that one runs the work once. The key must cover everything that affects the sound, because a
    /// known key ignores the new function. Callers get the same array, so they must not change it.
    /// </summary>
    private readonly ConcurrentDictionary<string, Lazy<byte[]>> _made = [];
    private readonly string _folder;
    private readonly Lazy<Dictionary<string, SoundLine>> _buses;
    private readonly Lazy<string> _instrumentText;
    private readonly Lazy<HashSet<string>> _instrumentNames;

    public SoundFolder(string contentFolder)
    {
        _folder = Path.Combine(contentFolder, "sounds");
        // Grouping first lets a duplicate bus be reported with its line, which ToDictionary alone
        // couldn't do.
        _buses = new(() => SoundLine.ReadBlocks(File.ReadAllText(GetPath(BusFile)), $"{BusFile}.txt").GroupBy(static block => block.Name)
            .ToDictionary(static same => same.Key, static same => same.Count() == 1
                ? same.First().Head
                : throw same.Last().Head.Error($"{same.Key} is defined twice")));
        _instrumentText = new(() => File.ReadAllText(GetPath(InstrumentFile)));
        _instrumentNames = new(() => [.. SoundLine.ReadBlocks(InstrumentText, $"{InstrumentFile}.txt").Select(static block => block.Name)]);
    }

    /// <summary>The version of the code that creates sounds.</summary>
    public static string Code { get; } = GetCode();

    public string InstrumentText => _instrumentText.Value;

    public IReadOnlySet<string> InstrumentNames => _instrumentNames.Value;

    /// <summary>
    /// Calls the reader on each access, unlike the lazy values above.
    /// </summary>
    public Instruments Instruments => Instruments.Read(InstrumentText, $"{InstrumentFile}.txt");

    /// <summary>The files that every bank depends on.</summary>
    public IEnumerable<string> CommonFiles => [GetPath(BusFile), GetPath(InstrumentFile)];

    public string GetPath(string name) => Path.Combine(_folder, $"{name}.txt");

    /// <summary>Returns the names of all banks, such as "music/scenes/800".</summary>
    public IEnumerable<string> FindBanks() => !Directory.Exists(_folder) ? [] :
        from path in SourceFiles.Enumerate(_folder, "*.txt")
        let name = Path.ChangeExtension(Path.GetRelativePath(_folder, path).Replace('\\', '/'), null)
        where name is not (Map or BusFile or InstrumentFile)
        orderby name
        select name;

    /// <summary>Creates a sound only once. Other banks with the same sound wait for it.</summary>
    public byte[] MakeOnce(string source, Func<byte[]> make) => _made.GetOrAdd(source, _ => new Lazy<byte[]>(make)).Value;

    /// <summary>Adds the defaults of the sound's bus, and of the buses above it.</summary>
    public void Inherit(SoundLine head, string bus)
    {
        if (bus.Length > 0 && !_buses.Value.ContainsKey(bus))
            throw head.Error($"there is no bus {bus}");
        // Goes from "A/B" to "A" and then to an empty path, which ends the loop. Inherited values
        // never replace existing ones, so the nearest bus wins. Parents that aren't defined are
        // skipped.
        for (var path = bus; path.Length > 0; path = path[..Math.Max(path.LastIndexOf('/'), 0)])
            head.Inherit(_buses.Value.GetValueOrDefault(path));
    }

    private static string GetCode()
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        var assembly = typeof(SoundFolder).Assembly;
        // Sorted, because the hash depends on the order in which the contents are appended.
        foreach (var name in assembly.GetManifestResourceNames().Where(static name => name.StartsWith("SoundCode/", StringComparison.Ordinal)).Order())
        {
            using var stream = assembly.GetManifestResourceStream(name)!;
            var file = new byte[stream.Length];
            stream.ReadExactly(file);
            hash.AppendData(file);
        }
        return Convert.ToHexStringLower(hash.GetHashAndReset());
    }
}
