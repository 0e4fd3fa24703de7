namespace Game.Common.Fight.PvpCore;

/// <summary>Adjusts the bounds of the client's jitter buffer to the number of messages that were recently in it.</summary>
public sealed class EvenBufferBoundsBalancer
{
    /// <summary>The number of ticks between two adjustments.</summary>
    public const int AverageTimeFrameUpdate = 20;

    private readonly List<int> _counts = [];
    private readonly List<int> _changes = [];
    private int _lastCount;

    public EvenBufferBoundsBalancer() => SetDefaultMinMax();

    /// <summary>The lower bound. With fewer messages in the buffer, none is applied.</summary>
    public int MinCount { get; set; }

    /// <summary>The upper bound. Messages in excess of it are applied at once.</summary>
    public int MaxCount { get; set; }

    public void Process(int currentBufferCount, int frameId)
    {
        _counts.Add(currentBufferCount);
        _changes.Add(Math.Abs(_lastCount - currentBufferCount));
        _lastCount = currentBufferCount;
        if (frameId % AverageTimeFrameUpdate != 0)
            return;
        var count = TakeMedian(_counts);
        var change = TakeMedian(_changes);
        MinCount = Math.Max(0, count - change / 2);
        MaxCount = count + change / 2;
    }

    public void SetDefaultMinMax() => (MinCount, MaxCount) = (0, 2);

    public void Clean()
    {
        _counts.Clear();
        _changes.Clear();
        SetDefaultMinMax();
    }

    private static int TakeMedian(List<int> samples)
    {
        samples.Sort();
        var median = samples[samples.Count / 2];
        samples.Clear();
        return median;
    }
}
