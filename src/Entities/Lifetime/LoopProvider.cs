using System.Collections.Concurrent;

namespace Game.Common.Entities;

/// <summary>The frame loop of a match. An external clock calls <see cref="Update"/>, which runs one frame, however late the call is.</summary>
public sealed class LoopProvider
{
    private readonly ConcurrentQueue<Action> _posted = [];

    /// <summary>Raised once per frame with its number, after the posted actions.</summary>
    public event Action<int>? OnUpdate;

    public int FrameNumber { get; set; }

    public TimeSpan FrameDuration { get; set; }

    public int MsSinceStart { get; set; }

    public TimeSpan GameNow { get; set; }

    public void Init(TimeSpan frameDuration)
    {
        FrameDuration = frameDuration;
        Reset();
    }

    public void Reset()
    {
        MsSinceStart = 0;
        FrameNumber = 0;
        GameNow = TimeSpan.Zero;
    }

    public void Update()
    {
        MsSinceStart += FrameDuration.Milliseconds;
        GameNow = TimeSpan.FromMilliseconds(MsSinceStart);
        FrameNumber++;
        while (_posted.TryDequeue(out var action))
            action();
        OnUpdate?.Invoke(FrameNumber);
    }

    /// <summary>Runs the action at the start of the next frame. The only member that other threads may call.</summary>
    public void Post(Action action) => _posted.Enqueue(action);
}
