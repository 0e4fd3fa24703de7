namespace Game.Common.Fight.PvpCore;

/// <summary>Adds the services of one side to a match core.</summary>
public interface IZaridoroInstaller
{
    void InjectIntoZariDoro(Container container, ILogger logger);
}

public abstract class BaseZaridoroDI : IZaridoroInstaller, IDisposable
{
    /// <summary>The objects to dispose at the end of the match, in this order.</summary>
    protected List<IDisposable?> Disposables { get; } = [];

    public abstract void InjectIntoZariDoro(Container container, ILogger logger);

    public virtual void Dispose()
    {
        foreach (var disposable in Disposables)
            disposable?.Dispose();
        Disposables.Clear();
        GC.SuppressFinalize(this);
    }
}
