using Core.Logging;
using Core.Reactive;
using Core.Reflection;
using Core.Rx;
using Core.Rx.IoC;
using Microsoft.Extensions.Logging;

namespace Core.Client.UI;

/// <summary>The base of screen models. Disposing one closes its screen.</summary>
/// <example><code>
/// public sealed partial class ProfileModel(IUserProfileController profile, ILogger log) : ModelBase&lt;ProfileModel&gt;(log)
/// {
///     [Observable] public partial string Name { get; private set; } = "";
///
///     protected override void OnInitialize() =>
///         CompositeDisposable.Follow(profile, profile => profile.Name, name => Name = name ?? "");
/// }
/// </code></example>
public abstract partial class ModelBase<TSelf>(ILogger log) : ReactiveObject<TSelf>, IModel<TSelf>
    where TSelf : class, IModel<TSelf>
{
    private bool _isDisposing;

    public event Action? Closing;

    [Observable] public partial bool IsInitialized { get; private set; }

    public ICompositeDisposable CompositeDisposable { get; private set; } = null!;

    protected ILogger Log { get; } = log;

    /// <summary>Initializes the model. Exceptions are logged and the model counts as initialized, so that its screen can be closed.</summary>
    public void Initialize()
    {
        if (IsInitialized)
        {
            Log.Warn(Describe("is already initialized."));
            return;
        }

        Log.Trace(Describe("is initializing..."));
        try
        {
            CompositeDisposable = RxExtensions.CreateCompositeDisposable();
            OnInitialize();
        }
        catch (Exception error)
        {
            Log.Error("Unable to initialize model!", error);
        }
        IsInitialized = true;
        Log.Trace(Describe("is initialized."));
    }

    public void Refresh() => OnRefresh();

    public void Dispose()
    {
        if (!IsInitialized)
            throw new InvalidOperationException(Describe("is already disposed."));
        // Objects that are disposed with the model may try to close the screen again.
        if (_isDisposing)
            return;
        _isDisposing = true;
        Log.Trace(Describe("is disposing..."));
        try
        {
            try
            {
                Closing?.Invoke();
                OnDispose();
            }
            finally
            {
                CompositeDisposable.Dispose();
            }
        }
        finally
        {
            _isDisposing = false;
            IsInitialized = false;
            Log.Trace(Describe("is disposed."));
        }
        GC.SuppressFinalize(this);
    }

    protected virtual void OnInitialize()
    {
    }

    protected virtual void OnRefresh()
    {
    }

    /// <summary>Called before <see cref="CompositeDisposable"/> is disposed.</summary>
    protected virtual void OnDispose()
    {
    }

    private string Describe(string state) => $"Model: \"{this.GetTypeName()}\" {state}";
}
