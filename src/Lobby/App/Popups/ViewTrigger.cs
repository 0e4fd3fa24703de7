using System.ComponentModel;
using Core.Coroutines;
using Core.Rx.IoC;

namespace Lobby.App;

/// <summary>A view that opens by itself when the player enters the lobby, if there is a reason for it.</summary>
public interface IViewTrigger : INotifyPropertyChanged, IDisposable
{
    bool IsReadyToShow { get; }

    void Initialize();

    /// <summary>Loads what must be known before any view opens, such as presents from the server.</summary>
    IEnumerator<YieldData> PrepareAsync();

    /// <summary>Shows the view. The coroutine ends when the player has finished with it.</summary>
    IEnumerator<YieldData> ShowViewAsync();
}

/// <inheritdoc/>
public interface IViewTrigger<T> : IViewTrigger;

/// <summary>A trigger whose reason lasts until a later visit. It is skipped if another view opens before the title screen.</summary>
public interface IPatientViewTrigger : IViewTrigger;

/// <summary>A trigger that may turn out to have nothing to show.</summary>
public interface IQuietViewTrigger : IViewTrigger
{
    bool IsQuiet { get; }
}

/// <summary>The base class of all view triggers. <see cref="ViewTriggerSystem"/> defines their order.</summary>
public abstract partial class ViewTriggerBase<T>(IUIManager uiManager, ILogger log) : ReactiveObject<T>, IViewTrigger<T>
    where T : class, IReactiveObject<T>
{
    [Observable] public partial bool IsReadyToShow { get; protected set; }

    protected IUIManager UIManager { get; } = uiManager;

    protected ILogger Log { get; } = log;

    protected ICompositeDisposable? CompositeDisposable { get; private set; }

    /// <summary>Initializes the trigger. If this fails, the error is logged and the view doesn't open.</summary>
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

    /// <summary>Subscribes to everything that <see cref="IsReadyToShow"/> depends on.</summary>
    protected virtual void OnInitialize()
    {
    }

    /// <summary>Waits until the player has closed the view. Ends at once if the view couldn't be opened.</summary>
    protected static IEnumerator<YieldData> WaitUntilClosed<TModel>(ModelBase<TModel>? model)
        where TModel : class, IModel<TModel>
    {
        while (model is { CompositeDisposable.IsDisposed: false })
            yield return 0f;
    }
}
