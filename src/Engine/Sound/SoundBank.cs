using System.IO.Compression;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Engine.Sound;

/// <summary>
/// Sound events that are loaded and unloaded together. A bank is a ZIP archive with the samples and "events.json", which describes the events by
/// name. It is read in the background.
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

    /// <summary>A message about the failure if the bank can't be used, otherwise null.</summary>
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

            Sample Find(string file) => samples.TryGetValue(file, out var sample)
                ? sample
                : samples[file] = Sample.Read(file, ReadEntry(archive, file));
        }
        catch (Exception error)
        {
            // Whatever fails, callers find the reason in Error.
            Error = $"Sound bank {Name} can't be read: {error.Message}";
            EngineLog.Error(typeof(SoundBank), Error);
        }
        Progress = 1f;
        IsDone = true;
    }

    /// <summary>Creates the file of a bank.</summary>
    public static byte[] Write(IReadOnlyDictionary<string, SoundEvent> events, IEnumerable<KeyValuePair<string, byte[]>> samples)
    {
        using var content = new MemoryStream();
        using (var archive = new ZipArchive(content, ZipArchiveMode.Create, leaveOpen: true))
        {
            foreach (var (name, bytes) in samples.Prepend(new(Description, JsonSerializer.SerializeToUtf8Bytes(events, Format))))
            {
                // Samples are already compressed. The fixed time gives equal banks equal files.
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
