using Vector2 = Game.Common.Base.Vector2;

namespace Client.Hud.Main;

/// <summary>Looks through places at each step of the player, so without a list of them. The first of equally near ones stays; none is no distance.</summary>
/// <param name="from">Where the player is.</param>
/// <param name="kept">Where the last one was, for what walks and falls all the time: the next one is looked for there.</param>
internal struct Nearest(Vector2 from, Vector2? kept = null)
{
    private const float DetourShare = 0.5f;

    private float _least = float.MaxValue;

    public Vector2 Distance { get; private set; }

    public bool Try(Vector2 place)
    {
        var cost = (place - from).magnitude + (kept is { } last ? (place - last).magnitude * DetourShare : 0f);
        if (cost >= _least)
            return false;
        (Distance, _least) = (place - from, cost);
        return true;
    }
}
