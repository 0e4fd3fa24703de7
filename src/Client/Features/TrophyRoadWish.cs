namespace Client.Features;

/// <summary>Whoever wants to go to the road from the result of a match comes to the lobby first, which leads him on.</summary>
public sealed class TrophyRoadWish
{
    public bool IsOpen { get; private set; }

    public void Make() => IsOpen = true;

    /// <summary>True once for each wish.</summary>
    public bool Take()
    {
        var wasOpen = IsOpen;
        IsOpen = false;
        return wasOpen;
    }
}
