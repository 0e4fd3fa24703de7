using System.Numerics;
using Engine;

namespace Screens.Events;

/// <summary>Something that happened in the game, for whoever wants to know.</summary>
public interface IGameEvent;

/// <summary>An event of several kinds. Sounds and the like are named by its class and this.</summary>
public interface IGameEventIdPostfix : IGameEvent
{
    string? Postfix { get; }
}

/// <summary>Happened at a place.</summary>
public interface IGameEventWithPosition : IGameEvent
{
    Vector3 Position { get; }
}

/// <summary>Happens to an object of the scene, and goes where that goes.</summary>
public interface IGameEventWithTransform : IGameEvent
{
    Transform? Transform { get; }
}

/// <summary>Says by numbers how it sounds.</summary>
public interface IGameEventSoundParameters : IGameEvent
{
    IReadOnlyDictionary<string, float>? Parameters { get; }
}

/// <summary>Something that is heard for as long as it lasts.</summary>
public interface IGameEventSoundLoop : IGameEventSoundParameters
{
    /// <summary>What lasts: whatever comes later with an equal one is about the same sound.</summary>
    object? SourceId { get; }

    /// <summary>It begins or changes; otherwise it ends.</summary>
    bool IsStart { get; }

    /// <summary>Lets a held sound play on to its end.</summary>
    bool IsKeyOff { get; }
}

/// <summary>Changes how everything sounds, for a while.</summary>
public interface IGameEventSoundSnapshot : IGameEventSoundParameters
{
    bool IsEnable { get; }
}

public enum GameEventQueue : ushort
{
    /// <summary>Within the call that publishes the event.</summary>
    Immediately = 0,

    /// <summary>In the next frame, in the order in which events were published.</summary>
    NextFrame = 1,
}
