namespace Game.Common.Entities;

/// <summary>Shortcuts from an entity to its match.</summary>
public static class EntityExtensions
{
    public static void DestroySelf(this IEntity entity) => entity.Node.Container.Destroy(entity);

    public static void Destroy(this IEntity entity, object subject) => entity.Node.Container.Destroy(subject);

    public static T Create<T>(this IEntity entity, Action<T>? initializer = null) => entity.Node.Container.Create(initializer);

    public static T GetSingleton<T>(this IEntity entity) => entity.Node.Container.GetSingleton<T>();

    /// <summary>Returns the match's entities of a type. The list is live: copy it before a loop that changes the match.</summary>
    public static List<T> GetAll<T>(this IEntity entity) => entity.Node.Domain.All<T>();

    public static void DestroyAll<T>(this IEntity entity)
    {
        foreach (var subject in entity.Node.Domain.ByInterface<T>())
            entity.Node.Container.Destroy(subject);
    }

    /// <summary>Returns the getter's result, or the default value if it throws.</summary>
    public static T? GetSafe<T, TEntity>(this TEntity? entity, Func<TEntity, T> getter)
    {
        try
        {
            return getter(entity!);
        }
        catch (Exception)
        {
            return default;
        }
    }

    /// <summary>Whether the type is replicated by value.</summary>
    public static bool IsValueLike(this Type type) =>
        type.IsValueType || type == typeof(string) || type == typeof(Type) || type.IsDerivedFrom<IImmutable>();

    internal static TValue GetWithException<TKey, TValue>(this Dictionary<TKey, TValue> dictionary, TKey key)
        where TKey : notnull =>
        dictionary.TryGetValue(key, out var value) ? value : throw new ArgumentException($"Key:{key} doesn't exists in {dictionary}.");
}
