using Core.Client.Utilities;
using Core.Coroutines;
using Core.Rx;
using Core.Rx.IoC;
using Engine.Input;

namespace Client.Platform;

/// <summary>A press of the device's back button.</summary>
public readonly record struct ClickInfo;

/// <summary>Passes presses of the back button to the open screens.</summary>
public interface INativeButtonsHandler : IService
{
    /// <summary>Emits presses until the next reset, which replaces the observable.</summary>
    IObservable<ClickInfo> OnNativeButtonClicked { get; }

    void Initialize();

    /// <summary>Ignores the button until <see cref="DequeueDisable"/> has been called as often as this method.</summary>
    void EnqueueDisable();

    void DequeueDisable();
}

public sealed class NativeButtonsHandler(ICoroutineManager coroutineManager) : INativeButtonsHandler
{
    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private ISubject<ClickInfo>? _clicks;
    private int _blockRequests;

    public IObservable<ClickInfo> OnNativeButtonClicked =>
        _clicks ?? throw new InvalidOperationException($"{nameof(NativeButtonsHandler)} is not initialized.");

    public void Initialize()
    {
        if (_clicks is not null)
            return;
        _blockRequests = 0;
        _clicks = RxExtensions.CreateSubject<ClickInfo>();
        coroutineManager.RunCoroutine(Check(), _coroutineTag);
    }

    public void EnqueueDisable()
    {
        if (_clicks is not null)
            _blockRequests++;
    }

    public void DequeueDisable() => _blockRequests = Math.Max(0, _blockRequests - 1);

    public void Reset()
    {
        Dispose();
        Initialize();
    }

    public void Dispose()
    {
        coroutineManager.KillCoroutines(_coroutineTag);
        _clicks?.Dispose();
        _clicks = null;
    }

    private IEnumerator<YieldData> Check()
    {
        while (_clicks is not null)
        {
            if (_blockRequests == 0 && GameInput.WasBackPressed)
                _clicks.OnNext(default);
            yield return 0f;
        }
    }
}
