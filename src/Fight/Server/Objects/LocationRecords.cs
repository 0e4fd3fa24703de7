namespace Game.Server.Fight.Actors.InteractiveObjects;

internal static class LocationRecords
{
    /// <summary>Returns the record with the id, or throws if the location doesn't have it.</summary>
    public static T Require<T>(this List<T>? records, int id, Func<T, int> idOf)
        where T : class =>
        records?.Find(record => idOf(record) == id) ?? throw new InvalidOperationException($"The location has no {typeof(T).Name} {id}");
}
