namespace Game.Server.Fight.Actors.InteractiveObjects;

internal static class LocationRecords
{
    /// <summary>The object's own record among those of the location.</summary>
    public static T Require<T>(this List<T>? records, int id, Func<T, int> idOf)
        where T : class =>
        records?.Find(record => idOf(record) == id) ?? throw new InvalidOperationException($"The location has no {typeof(T).Name} {id}");
}
