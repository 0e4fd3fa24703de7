/*
 * Shows a short message that rises and fades out. ShowInfoMessage opens the view, whose animation
 * starts as soon as it initializes, then writes the text into the model and publishes an event for
 * the sound. The tweens write only Alpha and Position, while the text is read from the model
 * through the localizer.
 */
using System.Numerics;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Game.Client.Vellum.GameViewEvents;
using Microsoft.Extensions.Logging;
using Screens.Events;
using Screens.Widgets.Tweens;

namespace Client.App.Notices;

public sealed partial class InfoMessageModel(ILogger log) : ModelBase<InfoMessageModel>(log)
{
    [Observable] public partial string? MessageText { get; set; }
}

/// <summary>A line of text that fades out by itself.</summary>
/// <example><code>uiManager.ShowInfoMessage(localizer.Localize("MESSAGE_PROFILE_COPIED"), isGoodNews: true);</code></example>
public sealed partial class InfoMessageViewModel(ILocalizer localizer, ITweenManager tweenManager, InfoMessageModel model, ILogger log)
    : ViewModelBase<InfoMessageModel, InfoMessageViewModel>(model, log)
{
    private const float FadeInDuration = 0.6f;
    private const float IdleDuration = 1f;
    private const float FadeOutDuration = 0.5f;

    /// <summary>
    /// Each phase starts where the previous one ended, so the text doesn't jump: it rises from 150
    /// to 175 during the fade-in and on to 225 while idle. Keep IdleStartPosition shared by both
    /// tweens when changing these values.
    /// </summary>
    private static readonly Vector3 FadeInStartPosition = new(0f, 150f, 0f);
    private static readonly Vector3 IdleStartPosition = new(0f, 175f, 0f);
    private static readonly Vector3 IdleEndPosition = new(0f, 225f, 0f);

    private ITweenChain? _animation;

    public string MessageTextValue => localizer.Localize(Model.MessageText);

    [Observable] public partial float Alpha { get; private set; }

    [Observable] public partial Vector3 Position { get; private set; }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        // The inner chain runs its two tweens in parallel and counts as one step of the outer
        // sequence. The steps take 0.6 s, 1 s and 0.5 s, so the text is gone after 2.1 s, and it
        // stays in place during the last step.
        _animation = tweenManager.BuildTweenChain()
            .Other(tweenManager.BuildTweenChain()
                .Float(0f, 1f, FadeInDuration, alpha => Alpha = alpha, Ease.EaseInOutSine)
                .Vector3(FadeInStartPosition, IdleStartPosition, FadeInDuration, position => Position = position, Ease.EaseInOutSine)
                .Parallel())
            .Vector3(IdleStartPosition, IdleEndPosition, IdleDuration, position => Position = position, Ease.EaseInOutSine)
            .Float(1f, 0f, FadeOutDuration, alpha => Alpha = alpha, Ease.EaseInOutSine)
            .Sequence();
        _animation.Play();
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        // The tweens' callbacks write to this view model, so the chain must not outlive it.
        _animation?.Dispose();
        _animation = null;
    }
}

public static class InfoMessageExtensions
{
    /// <param name="text">The text or its localization key.</param>
    /// <param name="isGoodNews">Whether to play the sound of a success instead of a failure.</param>
    public static void ShowInfoMessage(this IUIManager uiManager, string text, bool isGoodNews = false)
    {
        // Without a view there is no model to fill, so neither the text is set nor the event
        // published.
        if (uiManager.ShowView<InfoMessageViewModel, InfoMessageModel>() is not { } message)
            return;
        message.MessageText = text;
        new GameViewEventInfoMessage(isGoodNews).Publish();
    }
}
