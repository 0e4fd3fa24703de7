namespace Game.Common.Fight.PhysicSystem;

/// <summary>A body met on the way, after a share of it.</summary>
internal readonly record struct Contact(PelmarPhysicBodyAdapter Body, float Share, Vector2 Normal) : IComparable<Contact>
{
    /// <summary>
    /// Earliest first. Ties go by place: the two sides of a match make their bodies in different order and must still agree.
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
