using System.Runtime.CompilerServices;
using Game.Common.Base;

namespace Client.LocalMatch;

/// <summary>How long bullets have been in the air. They are used again: one that was away, or starts elsewhere, has just been fired.</summary>
internal sealed class Flights
{
    private readonly ConditionalWeakTable<object, Flight> _flights = [];

    /// <summary>Asked for every bullet in every frame.</summary>
    public float GetAge(object bullet, Vector2 start, int frame, float seconds)
    {
        var flight = _flights.GetOrCreateValue(bullet);
        flight.Age = flight.Start == start && flight.Frame == frame - 1 ? flight.Age + seconds : 0f;
        (flight.Start, flight.Frame) = (start, frame);
        return flight.Age;
    }

    private sealed class Flight
    {
        public Vector2 Start;
        public int Frame;
        public float Age;
    }
}
