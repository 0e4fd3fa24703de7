namespace Engine.Sound;

/// <summary>A sample that is being played. The game sets the volume, and the mixer changes it gradually to avoid clicks.</summary>
internal sealed class Voice(Sample sample, bool isLooping)
{
    private double _position;
    private float _left;
    private float _right;
    private bool _hasBegun;
    private Sample.Window _window;

    public float Left { get; set; }

    public float Right { get; set; }

    public float Pitch { get; set; } = 1f;

    public bool IsPaused { get; set; }

    public bool IsLooping { get; set; } = isLooping;

    /// <summary>Whether the voice is removed after the next block.</summary>
    public bool IsRemoved { get; set; }

    public bool IsOver { get; private set; }

    /// <summary>Advances the sample by one block, and adds it to the output.</summary>
    /// <param name="output">Interleaved left and right samples; empty if there is no sound card.</param>
    /// <param name="frames">The length of the block, in frames.</param>
    /// <param name="rate">The number of frames per second.</param>
    public void Play(Span<float> output, int frames, int rate)
    {
        if (IsPaused || IsOver)
            return;
        if (!_hasBegun)
        {
            _hasBegun = true;
            (_left, _right) = (Left, Right);
        }
        var step = (double)sample.Rate / rate * Pitch;
        if (!output.IsEmpty && (Left, Right, _left, _right) != default)
            Mix(output, frames, step);
        (_left, _right) = (Left, Right);
        _position += step * frames;
        if (_position < sample.Length)
            return;
        if (IsLooping)
            _position %= sample.Length;
        else
            IsOver = true;
    }

    private void Mix(Span<float> output, int frames, double step)
    {
        var length = sample.Length;
        var channels = sample.Channels;
        var (leftStep, rightStep) = ((Left - _left) / frames, (Right - _right) / frames);
        var position = _position;
        for (var i = 0; i < frames; i++, position += step)
        {
            if (position >= length)
            {
                if (!IsLooping)
                    return;
                position %= length;
            }
            var frame = (int)position;
            var index = frame - _window.First;
            if (index < 0 || index >= _window.Count - 1)
            {
                sample.MoveWindow(ref _window, frame, IsLooping);
                index = frame - _window.First;
            }
            var share = (float)(position - frame);
            var data = _window.Data;
            var at = index * channels;
            var next = at + channels;
            var second = channels - 1;
            output[i * 2] += float.Lerp(data[at], data[next], share) * (_left + leftStep * i);
            output[i * 2 + 1] += float.Lerp(data[at + second], data[next + second], share) * (_right + rightStep * i);
        }
    }
}
