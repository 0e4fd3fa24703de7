namespace Game.Common.Fight.PvpCore;

/// <summary>Finds how many messages of the server should wait on the client, from how many have been waiting lately.</summary>
public sealed class EvenBufferBoundsBalancer
{
    /// <summary>Frames between two looks back.</summary>
    public const int AverageTimeFrameUpdate = 20;

    private readonly List<int> _counts = [];
    private readonly List<int> _changes = [];
    private int _lastCount;

    public EvenBufferBoundsBalancer() => SetDefaultMinMax();

    /// <summary>With fewer messages waiting none is applied.</summary>
    public int MinCount { get; set; }

    /// <summary>Messages above this are applied at once.</summary>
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
