namespace Core.Rx.IoC;

/// <summary>
/// Disposes all its members with it, and at once what is added afterwards. Clearing and removing dispose too and leave it open.
/// </summary>
public interface ICompositeDisposable : ICollection<IDisposable>, IDisposable
{
    bool IsDisposed { get; }
}
