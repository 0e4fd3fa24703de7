namespace Core.Collections;

/// <summary>Two lists that swap roles: new items go into one while the other is being processed.</summary>
/// <example><code>
/// _events.Swap();
/// foreach (var published in _events.Idle)
///     Handle(published);      // items added by this are handled after the next swap
/// </code></example>
public sealed class DoubleBufferArray<T>(int initialCapacity)
{
    private readonly List<T> _buffer1 = new(initialCapacity);
    private readonly List<T> _buffer2 = new(initialCapacity);
    private bool _isFirstActive;

    public List<T> Active => _isFirstActive ? _buffer1 : _buffer2;

    public List<T> Idle => _isFirstActive ? _buffer2 : _buffer1;

    public void Add(T data) => Active.Add(data);

    /// <summary>Swaps the two lists and clears the one that is filled from now on.</summary>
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
