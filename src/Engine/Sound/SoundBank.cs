using System.IO.Compression;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Engine.Sound;

/// <summary>
/// Events that come and go together. A bank is a ZIP archive of "events.json", which describes them by name, and their samples.
/// Reading it goes on in the background.
/// </summary>
public sealed class SoundBank : Operation
{
    internal const string Description = "events.json";

    private static readonly JsonSerializerOptions Format = new(JsonSerializerDefaults.Web)
    {
        Converters = { new JsonStringEnumConverter() },
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
    };

    internal SoundBank(string name, byte[] content)
    {
        Name = name;
        _ = Task.Run(() => Read(content));
    }

    public string Name { get; }

    /// <summary>Why it can't be used, in words.</summary>
    public string? Error { get; private set; }

    public IReadOnlyDictionary<string, SoundEvent> Events { get; private set; } = new Dictionary<string, SoundEvent>();

    private void Read(byte[] content)
    {
        try
        {
            using var archive = new ZipArchive(new MemoryStream(content));
            var events = JsonSerializer.Deserialize<Dictionary<string, SoundEvent>>(ReadEntry(archive, Description), Format)!;
            var samples = new Dictionary<string, Sample>();
            foreach (var (name, soundEvent) in events)
            {
                soundEvent.Name = name;
                soundEvent.Recordings = [.. soundEvent.Samples.Select(Find)];
                soundEvent.LayerRecordings = [.. soundEvent.Layers.Select(layer => KeyValuePair.Create(layer.Key, Find(layer.Value)))];
                Progress += 1f / events.Count;
            }
            Events = events;

            Sample Find(string file) => samples.TryGetValue(file, out var known)
                ? known
                : samples[file] = Sample.Read(file, ReadEntry(archive, file));
        }
        catch (Exception error)
        {
            // Whatever goes wrong is the result.
            Error = $"Sound bank {Name} can't be read: {error.Message}";
            EngineLog.Error(typeof(SoundBank), Error);
        }
        Progress = 1f;
        IsDone = true;
    }

    /// <summary>Makes a bank's file.</summary>
    public static byte[] Write(IReadOnlyDictionary<string, SoundEvent> events, IEnumerable<KeyValuePair<string, byte[]>> samples)
    {
        using var content = new MemoryStream();
        using (var archive = new ZipArchive(content, ZipArchiveMode.Create, leaveOpen: true))
        {
            foreach (var (name, bytes) in samples.Prepend(new(Description, JsonSerializer.SerializeToUtf8Bytes(events, Format))))
            {
                // Samples are packed already, and equal banks have equal files.
                var entry = archive.CreateEntry(name, CompressionLevel.NoCompression);
                entry.LastWriteTime = new DateTimeOffset(1980, 1, 1, 0, 0, 0, TimeSpan.Zero);
                using var stream = entry.Open();
                stream.Write(bytes);
            }
        }
        return content.ToArray();
    }

    private static byte[] ReadEntry(ZipArchive archive, string name)
    {
        var entry = archive.GetEntry(name) ?? throw new InvalidDataException($"{name} is missing.");
        using var stream = entry.Open();
        using var content = new MemoryStream();
        stream.CopyTo(content);
        return content.ToArray();
    }
}
