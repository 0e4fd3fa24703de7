namespace Engine.Sound;

/// <summary>Mixes all voices. The sound card requests samples on its own thread. Without a card, the game only advances the voices.</summary>
internal sealed class Mixer
{
    public const int Rate = 48_000;

    private readonly Lock _lock = new();
    private readonly List<Voice> _voices = [];
    private readonly Limiter _limiter = new();

    /// <summary>Locks the mixer, which is necessary for changing voices.</summary>
    public Lock.Scope Enter() => _lock.EnterScope();

    /// <summary>Adds voices, which start at the same moment.</summary>
    public void Add(params ReadOnlySpan<Voice> voices)
    {
        using (Enter())
            _voices.AddRange(voices);
    }

    /// <summary>Removes a voice after the next block, in which it fades out. Without the fade, it would end with a click.</summary>
    public void Remove(Voice voice)
    {
        using (Enter())
        {
            (voice.Left, voice.Right) = (0f, 0f);
            voice.IsRemoved = true;
        }
    }

    /// <param name="output">Interleaved left and right samples.</param>
    public void Render(Span<float> output)
    {
        Mix(output);
        _limiter.Process(output);
    }

    /// <summary>Mixes the voices without the limiter.</summary>
    internal void Mix(Span<float> output)
    {
        output.Clear();
        Play(output, output.Length / 2);
    }

    public void Skip(float seconds) => Play([], (int)(seconds * Rate));

    private void Play(Span<float> output, int frames)
    {
        using (Enter())
        {
            foreach (var voice in _voices)
                voice.Play(output, frames, Rate);
            _voices.RemoveAll(static voice => voice.IsRemoved);
        }
    }
}
