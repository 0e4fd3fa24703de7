namespace Client.Features;

/// <summary>Whoever wants to go to the road from the result of a match comes to the lobby first, which leads him on.</summary>
public sealed class TrophyRoadWish
{
    private bool _isOpen;

    public void Make() => _isOpen = true;

    /// <summary>True once for each wish.</summary>
    public bool Take()
    {
        var wasOpen = _isOpen;
        _isOpen = false;
        return wasOpen;
    }
}
