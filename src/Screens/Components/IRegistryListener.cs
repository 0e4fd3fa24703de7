namespace Core.Client.Utilities;

/// <summary>Must not subscribe or unsubscribe others of its type while it is told something.</summary>
public interface IRegistryListener<in T>
{
    void OnRegistryAdd(T element);

    void OnRegistryRemove(T element);
}
