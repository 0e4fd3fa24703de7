namespace Core.Client.Utilities;

/// <summary>Is notified of objects in the <see cref="Registry"/>. Callbacks must not subscribe or unsubscribe listeners of the same type.</summary>
public interface IRegistryListener<in T>
{
    void OnRegistryAdd(T element);

    void OnRegistryRemove(T element);
}
