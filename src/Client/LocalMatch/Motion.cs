using System.Numerics;
using System.Runtime.CompilerServices;

namespace Client.LocalMatch;

/// <summary>Ten positions a second become a smooth way: what is drawn runs after what is known, and never by jumps.</summary>
internal sealed class Motion
{
    // Catches up within one tick.
    private const float Pull = 14f;
    private const float Teleport = 2.5f;

    private readonly ConditionalWeakTable<object, Place> _places = [];

    public Vector2 Follow(object subject, Game.Common.Base.Vector2 position, float seconds)
    {
        var target = new Vector2(position.x, position.y);
        if (!_places.TryGetValue(subject, out var place))
            _places.Add(subject, place = new Place { Shown = target });
        else if (Vector2.DistanceSquared(place.Shown, target) > Teleport * Teleport)
            place.Shown = target;
        else
            place.Shown += (target - place.Shown) * (1f - MathF.Exp(-Pull * seconds));
        return place.Shown;
    }

    private sealed class Place
    {
        public Vector2 Shown;
    }
}
