using System.ComponentModel;
using System.Numerics;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Game.Client.Vellum.GameViewEvents.MatchResult;
using Microsoft.Extensions.Logging;
using Screens.Events;
using Screens.Widgets.Tweens;

namespace Client.Results;

/// <summary>The animated message that a result screen starts with.</summary>
public interface IMatchEndMessage : INotifyPropertyChanged
{
    float MessageAlpha { get; }

    Vector3 MessageLabelRotation { get; }

    Vector3 MessageSubLabelRotation { get; }

    Vector3 MessageRootScale { get; }
}

/// <summary>The base class of result screens. They start with a short message about the outcome of the match, and then show the result.</summary>
public abstract partial class MatchEndViewModel<TModel, TSelf>(
    TModel model, ICoroutineManager coroutineManager, ITweenManager tweenManager, ILogger log) : ViewModelBase<TModel, TSelf>(model, log), IMatchEndMessage
    where TModel : class, IModel
    where TSelf : class, IViewModel<TSelf, TModel>
{
    private const float AnimationDuration = 0.5f;
    private const float AnimationAngle = 30f;

    // In addition to WaitDuration: the time for the message to appear and disappear, and a short pause.
    private const float RestDuration = 1.5f;

    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private ITween? _matchEndMessageTween;

    [Observable] public partial float MessageAlpha { get; private set; }

    [Observable] public partial Vector3 MessageLabelRotation { get; private set; }

    [Observable] public partial Vector3 MessageSubLabelRotation { get; private set; }

    [Observable] public partial Vector3 MessageRootScale { get; private set; } = Vector3.One;

    /// <summary>How long the message is fully visible, in seconds.</summary>
    protected virtual float WaitDuration => 1.5f;

    /// <summary>Whether to play the sounds for a good result.</summary>
    protected virtual bool IsGood => true;

    /// <summary>Called when the message has disappeared.</summary>
    protected abstract void ShowResult();

    /// <summary>Called when the message appears.</summary>
    protected virtual void PublishResult()
    {
        if (IsGood)
            new GameViewEventMatchResultGood().Publish();
        else
            new GameViewEventMatchResultBad().Publish();
    }

    protected override void OnInitialize()
    {
        var tilt = new Vector3(0f, 0f, AnimationAngle);
        _matchEndMessageTween = tweenManager.BuildTweenChain()
            .Other(tweenManager.BuildTweenChain()
                .Float(0f, 1f, AnimationDuration, alpha => MessageAlpha = alpha, Ease.EaseInOutSine)
                .Vector3(tilt, default, AnimationDuration, angles => MessageLabelRotation = angles, Ease.EaseOutBounce)
                .Vector3(-tilt, default, AnimationDuration, angles => MessageSubLabelRotation = angles, Ease.EaseOutBounce)
                .Parallel())
            .Wait(WaitDuration)
            .Other(tweenManager.BuildTweenChain()
                .Float(1f, 0f, AnimationDuration, alpha => MessageAlpha = alpha, Ease.EaseInOutSine)
                .Vector3(Vector3.One, default, AnimationDuration, scale => MessageRootScale = scale, Ease.EaseInBack)
                .Parallel())
            .Sequence();
    }

    protected override void OnVisibilityChanged(bool isShown)
    {
        if (!isShown || !IsInitialized)
            return;
        PublishResult();
        coroutineManager.RunCoroutine(MatchEndSequenceCoroutine(), _coroutineTag);
    }

    protected override void OnDispose()
    {
        coroutineManager.KillCoroutines(_coroutineTag);
        _matchEndMessageTween?.Dispose();
        _matchEndMessageTween = null;
    }

    private IEnumerator<YieldData> MatchEndSequenceCoroutine()
    {
        _matchEndMessageTween?.Replay();
        yield return WaitDuration + RestDuration;
        ShowResult();
    }
}
