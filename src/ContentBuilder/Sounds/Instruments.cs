using System.Collections.Concurrent;

namespace ContentBuilder.Sounds;

/// <summary>All instruments by name. Each is a group of layers. They have the same loudness, so that "vol" means the same for each.</summary>
internal sealed class Instruments
{
    private const double Loudness = -16;

    private static readonly ConcurrentDictionary<string, Lazy<Instruments>> ByText = [];

    private readonly Dictionary<string, (List<Layer> Layers, double Gain)> _instruments = [];

    private Instruments(string text, string file)
    {
        foreach (var block in SoundLine.ReadBlocks(text, file))
        {
            if (block.Lines.Count == 0 || block.Lines.Exists(line => line.Words[0] == block.Name))
                throw block.Head.Error($"{block.Name} has no layers, or contains itself");
            if (!_instruments.TryAdd(block.Name, ([.. block.Lines.Select(static line => new Layer(line))], 1)))
                throw block.Head.Error($"{block.Name} is defined twice");
            // The loudness is measured at C5, or at the note that follows the name.
            var note = block.Head.ReadNumber(block.Head.Words.ElementAtOrDefault(1) ?? "C5");
            var tone = block.Head.ReportErrors(() => Play(block.Name, new Tone(note, .3), new Dice(block.Name)));
            var gain = Loudness - Meter.GetLoudness([tone], isMusic: false);
            _instruments[block.Name] = (_instruments[block.Name].Layers, Math.Pow(10, gain / 20));
        }
    }

    /// <summary>Returns the instruments of a file. All banks share them.</summary>
    public static Instruments Read(string text, string file) =>
        ByText.GetOrAdd(text, _ => new Lazy<Instruments>(() => new Instruments(text, file))).Value;

    public bool Has(string name) => _instruments.ContainsKey(name);

    public float[] Play(string name, Tone tone, Dice dice)
    {
        var (layers, gain) = _instruments[name];
        var sounds = layers.Select(layer => layer.Play(this, tone, dice)).ToList();
        var sum = new float[sounds.Max(static sound => sound.Length)];
        foreach (var sound in sounds)
        {
            for (var i = 0; i < sound.Length; i++)
                sum[i] += (float)(sound[i] * gain);
        }
        return sum;
    }
}
