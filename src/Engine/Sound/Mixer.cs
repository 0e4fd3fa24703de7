namespace Engine.Sound;

/// <summary>Adds all voices up. The sound card asks for more from a thread of its own; without one, the game lets the time pass.</summary>
internal sealed class Mixer
{
    public const int Rate = 48_000;

    private readonly Lock _lock = new();
    private readonly List<Voice> _voices = [];
    private readonly Limiter _limiter = new();

    /// <summary>Hold it while changing voices.</summary>
    public Lock.Scope Enter() => _lock.EnterScope();

    /// <summary>They begin in the same moment.</summary>
    public void Add(params ReadOnlySpan<Voice> voices)
    {
        using (Enter())
            _voices.AddRange(voices);
    }

    /// <summary>It fades within the next part: a wave that is cut off clicks.</summary>
    public void Remove(Voice voice)
    {
        using (Enter())
            (voice.Left, voice.Right, voice.IsLeaving) = (0f, 0f, true);
    }

    /// <param name="output">Left and right by turns.</param>
    public void Render(Span<float> output)
    {
        Mix(output);
        _limiter.Process(output);
    }

    /// <summary>As loud as it comes.</summary>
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
            _voices.RemoveAll(static voice => voice.IsLeaving);
        }
    }
}
