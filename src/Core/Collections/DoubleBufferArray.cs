namespace Core.Collections;

/// <summary>One list fills while the other is worked through.</summary>
/// <example><code>
/// _events.Swap();
/// foreach (var published in _events.Idle)
///     Handle(published);      // what this adds has its turn after the next swap
/// </code></example>
public sealed class DoubleBufferArray<T>(int initialCapacity)
{
    private readonly List<T> _buffer1 = new(initialCapacity);
    private readonly List<T> _buffer2 = new(initialCapacity);
    private bool _isFirstActive;

    public List<T> Active => _isFirstActive ? _buffer1 : _buffer2;

    public List<T> Idle => _isFirstActive ? _buffer2 : _buffer1;

    public void Add(T data) => Active.Add(data);

    /// <summary>What has been idle is emptied.</summary>
    public void Swap()
    {
        _isFirstActive = !_isFirstActive;
        Active.Clear();
    }

    public void Clear()
    {
        _buffer1.Clear();
        _buffer2.Clear();
        _isFirstActive = true;
    }
}
