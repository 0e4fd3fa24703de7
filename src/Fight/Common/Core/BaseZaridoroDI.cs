namespace Game.Common.Fight.PvpCore;

/// <summary>Adds the services of one side to a match core.</summary>
public interface IZaridoroInstaller
{
    void InjectIntoZariDoro(Container container, ILogger logger);
}

public abstract class BaseZaridoroDI : IZaridoroInstaller, IDisposable
{
    /// <summary>What ends with the match, in the order in which it is to be released.</summary>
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
