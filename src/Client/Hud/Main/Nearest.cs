using Vector2 = Game.Common.Base.Vector2;

namespace Client.Hud.Main;

/// <summary>Finds the nearest of several positions without a list. Among equals, the first wins. Without any, the distance is zero.</summary>
/// <param name="from">The position of the player.</param>
/// <param name="kept">The last result, for targets that move and die: positions close to it are preferred, so that the target changes less.</param>
internal struct Nearest(Vector2 from, Vector2? kept = null)
{
    private const float SwitchPenalty = 0.5f;

    private float _minCost = float.MaxValue;

    public Vector2 Distance { get; private set; }

    public bool Try(Vector2 position)
    {
        var cost = (position - from).magnitude + (kept is { } last ? (position - last).magnitude * SwitchPenalty : 0f);
        if (cost >= _minCost)
            return false;
        (Distance, _minCost) = (position - from, cost);
        return true;
    }
}
