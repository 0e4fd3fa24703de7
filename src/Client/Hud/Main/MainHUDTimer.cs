/*
 * Feeds the match clock of the HUD. The sub-model follows the remaining seconds of the match and,
 * in modes that provide IRxBattleForKroblesGameMode, the leader and the final countdown, from
 * which it derives a short news text. The sub-view-model follows the countdown flag, the
 * leadership and the time of the sub-model and sends their changes through UpdateTimerTween, which
 * sets text, colour, sizes and the blink of each second. The sub-model only picks text keys; they
 * are localized in the sub-view-model.
 */
using System.Numerics;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Engine.Graphics;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Client.Vellum.GameViewEvents;
using KrobleView._Zaridoro.Facade.DI;
using Microsoft.Extensions.Logging;
using Screens.Events;
using Screens.Formatting;
using Screens.Widgets.Tweens;

namespace Client.Hud.Main;

public sealed partial class MainHUDTimerSubModel(IRxZaridoroFacade rxZaridoroFacade, ILogger log) : SubModelBase<MainHUDTimerSubModel>(log)
{
    /// <summary>
    /// How long news stays on the clock. With a final timer of 30, it shows while Time is above 26,
    /// so at 30, 29, 28 and 27, and is gone at 26.
    /// </summary>
    private const int NewsSeconds = 4;

    /// <summary>The remaining time in whole seconds.</summary>
    [Observable] public partial int Time { get; private set; }

    /// <summary>Whether the current player leads.</summary>
    [Observable] public partial bool IsLeader { get; private set; }

    [Observable] public partial bool IsFinalTimerStarted { get; private set; }

    /// <summary>The reason why the clock has just been reset, with the new time; null otherwise.</summary>
    [Observable] public partial string? News { get; private set; }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        CompositeDisposable.Follow(rxZaridoroFacade.GetMatch(), match => match.RemainedSeconds, seconds => Time = seconds);
        // Other modes only have the remaining time: IsLeader and IsFinalTimerStarted stay false,
        // and News stays null.
        if (!rxZaridoroFacade.TryGetGameMode<IRxBattleForKroblesGameMode>(out var mode))
            return;
        CompositeDisposable.Follow(mode, mode => mode.LeaderId, _ => UpdateLeader(mode));
        CompositeDisposable.Follow(mode, mode => mode.IsFinalTimerStarted, UpdateIsFinalTimerStarted);
        CompositeDisposable.Follow(mode, mode => mode.FinalTimerIndex, _ => UpdateNews(mode));
        // The passing time has to trigger this too, since nothing else changes when the news runs
        // out.
        CompositeDisposable.Follow(this, timer => timer.Time, _ => UpdateNews(mode));
    }

    private void UpdateLeader(IRxBattleForKroblesGameMode mode)
    {
        // Set before UpdateNews, which reads it to choose between the texts for the leader and for
        // the others.
        IsLeader = mode.LeaderId == rxZaridoroFacade.GetCurrentPlayerId();
        UpdateNews(mode);
    }

    private void UpdateIsFinalTimerStarted(bool isStarted) => IsFinalTimerStarted = isStarted;

    private void UpdateNews(IRxBattleForKroblesGameMode mode)
    {
        var index = mode.FinalTimerIndex;
        // The index is tested first, because a negative one can't be looked up in FinalTimers.
        // Index 0 has separate texts for the leader and the others; a later index gives the same
        // text to both.
        News = index >= 0 && mode.FinalTimers[index] is var seconds && Time > seconds - NewsSeconds
            ? ((index, IsLeader) switch
            {
                (0, true) => "MAIN_HUD_CLOCK_GOAL_REACHED_LEADER",
                (0, false) => "MAIN_HUD_CLOCK_GOAL_REACHED",
                _ => "MAIN_HUD_CLOCK_LEADER_FELL",
            }).ToLocalizedFormatString(seconds)
            : null;
    }
}

/// <summary>The clock of the match. In the last ten seconds of a final countdown, it is animated every second.</summary>
public sealed partial class MainHUDTimerSubViewModel(
    ITweenManager tweenManager, ILocalizer localizer, MainHUDTimerSubModel model, ILogger log)
    : SubViewModelBase<MainHUDTimerSubModel, MainHUDTimerSubViewModel>(model, log)
{
    /// <summary>
    /// From this value down, inclusive, tick events are published, a plain clock turns white and a
    /// final countdown blinks.
    /// </summary>
    private const int TweenStartTime = 10;
    private const float DefaultTimerTextSize = 40f;
    private const float FinalTimerTextSize = 54f;
    /// <summary>
    /// The colon is escaped because a custom TimeSpan format doesn't accept it as a plain
    /// character.
    /// </summary>
    private const string TimeFormat = "mm\\:ss";
    /// <summary>
    /// Exclusive bound of the cached texts: 0 to 599 are cached, while 600 and more are formatted
    /// when needed.
    /// </summary>
    private const int MaxMatchSeconds = 600;

    /// <summary>
    /// Channels range from 0 to 1, so values out of 255 are divided: 180 becomes about 0.71.
    /// </summary>
    private static readonly Color DefaultTimerColor = new(180f / 255f, 180f / 255f, 180f / 255f);
    private static readonly Color AttentionTimerColor = Color.White;
    private static readonly Color FinalTimerForLeaderColor = new(134f / 255f, 1f, 39f / 255f);
    private static readonly Color FinalTimerForLoserColor = new(1f, 62f / 255f, 62f / 255f);
    // Cached, since the text changes every second even if nothing else happens.
    private static readonly string[] TimeTexts = [.. Enumerable.Range(0, MaxMatchSeconds).Select(static time => time.SecondsToHumanFormat(TimeFormat))];

    private static readonly Vector2 DefaultTimerTextBackSize = new(198f, 80f);
    private static readonly Vector2 FinalTimerTextBackSize = new(248f, 80f);

    /// <summary>
    /// Kept so that the next second, an extension or the disposal can stop it. Null until the first
    /// blink.
    /// </summary>
    private ITween? _blink;

    /// <summary>
    /// Starts with the text for zero, so a first time of zero counts as unchanged and publishes no
    /// tick.
    /// </summary>
    [Observable] public partial string TimeValue { get; private set; } = 0.SecondsToHumanFormat(TimeFormat);

    public bool IsLeader => Model.IsLeader;

    public bool HasNews => Model.News is not null;

    public string NewsValue => localizer.LocalizeAndFormat(Model.News);

    [Observable] public partial float TimerAlpha { get; private set; } = 1f;

    [Observable] public partial Vector3 TimerScale { get; private set; }

    [Observable] public partial Color TextColor { get; private set; }

    [Observable] public partial float TextSize { get; private set; }

    [Observable] public partial Vector2 TextBackSize { get; private set; }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        // One handler gets all three values, since colour, size and blink depend on their
        // combination.
        Model.CompositeDisposable.Follow(
            Model, timer => timer.IsFinalTimerStarted, timer => timer.IsLeader, timer => timer.Time, UpdateTimerTween);
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        // The callbacks of the blink write to TimerAlpha and TimerScale, so it must not outlive
        // this object.
        _blink?.Kill();
        _blink = null;
    }

    private void UpdateTimerTween(bool isFinalTimerStarted, bool isLeader, int time)
    {
        // The cast turns a negative time into a huge number, so one comparison covers both ends of
        // the array: -1 becomes 4294967295 and goes to the formatter.
        var text = (uint)time < TimeTexts.Length ? TimeTexts[time] : time.SecondsToHumanFormat(TimeFormat);
        // This method also runs when only the leader or the countdown flag changes. Comparing the
        // texts keeps such calls from publishing a second tick for the same second.
        if (text != TimeValue)
        {
            if (time <= TweenStartTime)
                new GameViewEventFinalTimerTick(time).Publish();
            TimeValue = text;
        }
        if (!isFinalTimerStarted)
        {
            SetTimerColorAndSize(time > TweenStartTime ? DefaultTimerColor : AttentionTimerColor, DefaultTimerTextSize, DefaultTimerTextBackSize);
            (TimerAlpha, TimerScale) = (1f, Vector3.One);
        }
        else if (time <= TweenStartTime)
        {
            // Also reached when the leader changes within a second, so the colour switches without
            // waiting for the next one.
            SetTimerColorAndSize(isLeader ? FinalTimerForLeaderColor : FinalTimerForLoserColor, FinalTimerTextSize, FinalTimerTextBackSize);
            // The old blink goes first, otherwise two tweens could write alpha and scale at the
            // same time.
            _blink?.Dispose();
            // The fade-in and the shrinking from triple size run together for 0.3 seconds. The
            // wait of 0.7 fills up the second, so the chain ends about when the next second
            // replaces it.
            _blink = tweenManager.BuildTweenChain()
                .Other(tweenManager.BuildTweenChain()
                    .Float(0f, 1f, 0.3f, alpha => TimerAlpha = alpha, Ease.EaseOutExpo)
                    .Vector3(new Vector3(3f), Vector3.One, 0.3f, scale => TimerScale = scale, Ease.EaseOutExpo)
                    .Parallel())
                .Wait(0.7f)
                .Sequence();
            _blink.Play();
        }
        else if (_blink is not null)
        {
            // The time was extended.
            _blink.Kill();
            _blink = null;
        }
        else
        {
            // More than ten seconds are left and there is no blink to stop: the large clock rests
            // in white.
            SetTimerColorAndSize(AttentionTimerColor, FinalTimerTextSize, FinalTimerTextBackSize);
            (TimerAlpha, TimerScale) = (1f, Vector3.One);
        }
    }

    private void SetTimerColorAndSize(Color color, float textSize, Vector2 backSize)
    {
        TextColor = color;
        TextSize = textSize;
        TextBackSize = backSize;
    }
}
