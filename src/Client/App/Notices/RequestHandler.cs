/*
 * Counts of blocking operations become a single blocked state here. The view model subscribes to
 * BlockCount and passes each count to SetBlocked, which acts only when the state flips. Blocking
 * disables the native buttons and starts a delayed fade of the spinner, and unblocking undoes
 * both.
 */
using Client.Platform;
using Client.Server;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Core.Rx;
using Microsoft.Extensions.Logging;
using Screens.Widgets.Tweens;

namespace Client.App.Notices;

public sealed class RequestHandlerModel(ILogger log) : ModelBase<RequestHandlerModel>(log);

/// <summary>Blocks all input while the player has to wait, for example for a reply, and shows a spinner if that takes long.</summary>
public sealed partial class RequestHandlerViewModel(
    ITweenManager tweenManager,
    IAsyncOperationBlocker blocker,
    ICoroutineManager coroutineManager,
    INativeButtonsHandler nativeButtons,
    RequestHandlerModel model,
    ILogger log) : ViewModelBase<RequestHandlerModel, RequestHandlerViewModel>(model, log)
{
    private const float LockScreenTime = 0.5f;
    private const float FadeDuration = 1f;

    /// <summary>
    /// Lets SetBlocked kill the pending ShowLater without touching coroutines that run under other
    /// tags.
    /// </summary>
    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private ITween? _fade;

    [Observable] public partial bool Blocked { get; private set; }

    [Observable] public partial float Alpha { get; private set; }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        blocker.When(blocker => blocker.BlockCount).Subscribe(count => SetBlocked(count > 0)).AddTo(Model.CompositeDisposable);
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        // Balances a pending EnqueueDisable if the view closes while input is blocked, and stops
        // the delayed spinner.
        SetBlocked(false);
    }

    private void SetBlocked(bool isBlocked)
    {
        // Keeps EnqueueDisable and DequeueDisable paired: when the count goes 0, 1, 2, 1, 0, only
        // the first and the last step get past this check.
        if (Blocked == isBlocked)
            return;
        Blocked = isBlocked;
        if (isBlocked)
        {
            nativeButtons.EnqueueDisable();
            Alpha = 0f;
            coroutineManager.RunCoroutine(ShowLater(), _coroutineTag);
            return;
        }
        // The fade exists only if the block lasted longer than LockScreenTime. After a shorter
        // one, killing the coroutine below is what keeps the spinner from appearing.
        tweenManager.KillTween(_fade);
        _fade = null;
        nativeButtons.DequeueDisable();
        coroutineManager.KillCoroutines(_coroutineTag);
    }

    /// <summary>Shows the spinner after a delay, so that it doesn't flicker: most replies arrive sooner.</summary>
    private IEnumerator<YieldData> ShowLater()
    {
        yield return LockScreenTime;
        // Starts 0.5 s after the block and takes 1 s, so the spinner is fully visible after 1.5 s.
        _fade = tweenManager.SpawnTween(FadeDuration, progress => Alpha = progress, () => Alpha = 1f, () => Alpha = 0f);
        _fade.Play();
    }
}
