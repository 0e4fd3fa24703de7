using System.ComponentModel;
using Core.Coroutines;
using Core.Rx.IoC;

namespace Lobby.App;

/// <summary>Something that opens by itself when the player comes into the lobby, if it has a reason to.</summary>
public interface IViewTrigger : INotifyPropertyChanged, IDisposable
{
    bool IsReadyToShow { get; }

    void Initialize();

    /// <summary>Whatever has to be known before anything opens, such as what the server gives.</summary>
    IEnumerator<YieldData> PrepareAsync();

    /// <summary>Ends when the player is done with it.</summary>
    IEnumerator<YieldData> ShowViewAsync();
}

/// <inheritdoc/>
public interface IViewTrigger<T> : IViewTrigger;

/// <summary>Something that is still there the next time. It opens when nothing else does, and one of them at a time.</summary>
public interface IPatientViewTrigger : IViewTrigger;

/// <summary>Something that may have nothing to show when its turn comes.</summary>
public interface IQuietViewTrigger : IViewTrigger
{
    bool IsQuiet { get; }
}

/// <summary>The base of all of them. <see cref="ViewTriggerSystem"/> has their order.</summary>
public abstract partial class ViewTriggerBase<T>(IUIManager uiManager, ILogger log) : ReactiveObject<T>, IViewTrigger<T>
    where T : class, IReactiveObject<T>
{
    [Observable] public partial bool IsReadyToShow { get; protected set; }

    protected IUIManager UIManager { get; } = uiManager;

    protected ILogger Log { get; } = log;

    protected ICompositeDisposable? CompositeDisposable { get; private set; }

    /// <summary>One that fails here doesn't open.</summary>
    public void Initialize()
    {
        try
        {
            CompositeDisposable = RxExtensions.CreateCompositeDisposable();
            OnInitialize();
        }
        catch (Exception error)
        {
            Log.Error("Unable to initialize model!", error);
        }
    }

    public virtual IEnumerator<YieldData> PrepareAsync()
    {
        yield return 0f;
    }

    public abstract IEnumerator<YieldData> ShowViewAsync();

    public void Dispose()
    {
        CompositeDisposable?.Dispose();
        CompositeDisposable = null;
        GC.SuppressFinalize(this);
    }

    /// <summary>Follows what <see cref="IsReadyToShow"/> depends on.</summary>
    protected virtual void OnInitialize()
    {
    }

    /// <summary>Until the player has closed it. A screen that couldn't open is closed.</summary>
    protected static IEnumerator<YieldData> WaitUntilClosed<TModel>(ModelBase<TModel>? model)
        where TModel : class, IModel<TModel>
    {
        while (model is { CompositeDisposable.IsDisposed: false })
            yield return 0f;
    }
}
