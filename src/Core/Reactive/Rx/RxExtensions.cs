using Core.Rx.IoC;

namespace Core.Rx;

/// <summary>The stream operators as extension methods. They call the implementation that the program installs at start-up.</summary>
[Forwards(typeof(IRxFacade), nameof(Installed))]
public static partial class RxExtensions
{
    private static IRxFacade? _rx;

    public static bool IsInitialized => _rx is not null;

    private static IRxFacade Installed => _rx ?? throw new InvalidOperationException("RxExtensions is not initialized.");

    public static void Initialize(IRxFacade rx) => _rx = rx;

    /// <summary>Adds a subscription to a collection, which disposes it.</summary>
    public static T AddTo<T>(this T disposable, ICompositeDisposable compositeDisposable)
        where T : IDisposable
    {
        ArgumentNullException.ThrowIfNull(disposable);
        compositeDisposable.Add(disposable);
        return disposable;
    }
}
