namespace Core.Client.UI;

public static class Extensions
{
    /// <summary>Resizes the list. New models are initialized; removed ones are not disposed.</summary>
    public static void Initialize<T>(this ModelCollection<T> collection, int count)
        where T : class, IModel
    {
        while (collection.Count < count)
            collection.AddNew().Initialize();
        while (collection.Count > count)
            collection.RemoveAt(collection.Count - 1);
    }
}
