namespace Core.Rx.IoC;

/// <summary>
/// A collection that disposes its items with itself, and items added afterwards at once. Clearing and removing also dispose the items, but
/// leave the collection usable.
/// </summary>
public interface ICompositeDisposable : ICollection<IDisposable>, IDisposable
{
    bool IsDisposed { get; }
}
