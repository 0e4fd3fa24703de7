namespace Screens.Events;

/// <summary>Something that happened in the game, for whoever wants to know.</summary>
public interface IGameEvent;

/// <summary>An event of several kinds. Sounds and the like are named by its class and this.</summary>
public interface IGameEventIdPostfix : IGameEvent
{
    string? Postfix { get; }
}

public enum GameEventQueue : ushort
{
    /// <summary>Within the call that publishes the event.</summary>
    Immediately = 0,

    /// <summary>In the next frame, in the order in which events were published.</summary>
    NextFrame = 1,
}
