using System.Numerics;
using Engine;

namespace Screens.Events;

/// <summary>An event on the game's event bus.</summary>
public interface IGameEvent;

/// <summary>An event with a different sound for each variant: the postfix is appended to the sound's name.</summary>
public interface IGameEventIdPostfix : IGameEvent
{
    string? Postfix { get; }
}

/// <summary>An event that happened at a position.</summary>
public interface IGameEventWithPosition : IGameEvent
{
    Vector3 Position { get; }
}

/// <summary>An event that happened to a scene object, whose movement its sound can follow.</summary>
public interface IGameEventWithTransform : IGameEvent
{
    Transform? Transform { get; }
}

/// <summary>An event with parameters for its sound.</summary>
public interface IGameEventSoundParameters : IGameEvent
{
    IReadOnlyDictionary<string, float>? Parameters { get; }
}

/// <summary>An event that starts, changes or stops a continuous sound.</summary>
public interface IGameEventSoundLoop : IGameEventSoundParameters
{
    /// <summary>Identifies the sound: later events with an equal source change or stop it.</summary>
    object? SourceId { get; }

    /// <summary>Whether the event starts or changes the sound; if not, it stops it.</summary>
    bool IsStart { get; }

    /// <summary>Whether the sound, if it is already playing, stops looping and plays on to its end.</summary>
    bool IsKeyOff { get; }
}

/// <summary>An event that starts or ends a sound snapshot, which changes how everything sounds.</summary>
public interface IGameEventSoundSnapshot : IGameEventSoundParameters
{
    bool IsEnable { get; }
}

public enum GameEventQueue : ushort
{
    /// <summary>Handlers run within the call that publishes the event.</summary>
    Immediately = 0,

    /// <summary>Handlers run when the bus is next updated, once per frame, in the order in which the events were published.</summary>
    NextFrame = 1,
}
