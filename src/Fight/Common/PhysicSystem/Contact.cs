namespace Game.Common.Fight.PhysicSystem;

/// <summary>A body that a moving one hits, after a share of its displacement.</summary>
internal readonly record struct Contact(PelmarPhysicBodyAdapter Body, float Share, Vector2 Normal) : IComparable<Contact>
{
    /// <summary>
    /// Sorts by time, and simultaneous contacts by normal and position. The order of the bodies' creation differs between the two sides of a match,
    /// which must get the same result.
    /// </summary>
    public int CompareTo(Contact other)
    {
        var order = Share.CompareTo(other.Share);
        if (order == 0)
            order = Normal.x.CompareTo(other.Normal.x);
        if (order == 0)
            order = Normal.y.CompareTo(other.Normal.y);
        if (order == 0)
            order = Body.Position.x.CompareTo(other.Body.Position.x);
        return order == 0 ? Body.Position.y.CompareTo(other.Body.Position.y) : order;
    }
}
