using Core.Client.Utilities;
using Core.Coroutines;
using Core.Rx;
using Core.Rx.IoC;
using Engine.Input;

namespace Client.Platform;

/// <summary>One press of a button of the device.</summary>
public readonly record struct ClickInfo;

/// <summary>The button that goes back, for the screens that are open.</summary>
public interface INativeButtonsHandler : IService
{
    /// <summary>Of the time until the next reset.</summary>
    IObservable<ClickInfo> OnNativeButtonClicked { get; }

    void Initialize();

    /// <summary>Nobody hears of the button until as many calls of <see cref="DequeueDisable"/> have followed.</summary>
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
