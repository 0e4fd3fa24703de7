/*
 * Drives the timer view of a flag match from the remaining time, the flag's owner, the speed stage
 * and the creation of flag pickups. The rules may fire before a view is connected; they then only
 * store what they learn, and Initialize shows the stored state together with the current state of
 * the logic. The first sign of a flag switches the goal from finding to holding it and lets the
 * bonus appear. The last ten seconds get their own colours, sizes and a blink per second.
 */
using System.Numerics;
using Client.Hud.Flag;
using Client.Hud.Messages;
using Core.Client.UI;
using Game.Client.Fight.Actors;
using Game.Client.Fight.GameModes;
using Game.Client.Fight.GameModes.Logics;
using Game.Client.Vellum.GameViewEvents;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight.Actors;
using Screens.Events;
using Screens.Formatting;
using Screens.Widgets.Tweens;
using Color = Engine.Graphics.Color;
using Pickup = Game.Client.Fight.Actors.InteractiveObjects.Pickup;

namespace KrobleView.Interfaces;

/// <summary>Fills the timer of a flag match: the remaining time, the goal, and the current bonus for holding the flag.</summary>
public sealed partial class FlagCaptureTimerController : Entity, IListener, IHUDController
{
    private const int LastSeconds = 10;
    private const string TimeFormat = "mm\\:ss";
    private const float DefaultTimerTextSize = 40f;
    private const float FinalTimerTextSize = 54f;

    private static readonly Color DefaultTimerColor = new(180f / 255f, 180f / 255f, 180f / 255f);
    private static readonly Color FinalTimerForLeaderColor = new(134f / 255f, 1f, 39f / 255f);
    private static readonly Color FinalTimerForLoserColor = new(1f, 62f / 255f, 62f / 255f);
    private static readonly Vector2 DefaultTimerTextBackSize = new(205f, 85f);
    private static readonly Vector2 FinalTimerTextBackSize = new(250f, 90f);

    private FlagCaptureTimerView? _captureTimerView;
    private Player? _currentPlayer;
    private FlagCaptureConfig _gameModeConfig = null!;
    private ITween? _blinkTween;
    /// <summary>
    /// Remaining whole seconds, stored even without a view so that Initialize can show them.
    /// </summary>
    private int _time;
    /// <summary>
    /// The index into TicksForOneKroble after clamping; 0 means there is no bonus to show.
    /// </summary>
    private int _bonusStage;
    private bool _isFlagOwner;
    /// <summary>
    /// Set by the first flag pickup or flag owner and kept from then on, even while nobody holds
    /// the flag.
    /// </summary>
    private bool _isFlagSpawned;

    [Tracked] public partial FlagCaptureGameModeLogic? FlagCaptureLogic { get; set; }

    [Tracked] public partial FlagCaptureGameMode? FlagCaptureGameMode { get; set; }

    [Tracked] public partial MatchStaticParameters? MatchStaticParameters { get; set; }

    public ITweenManager TweenManager { get; private set; } = null!;

    public ILocalizer Localizer { get; private set; } = null!;

    /// <summary>Connects the view and shows the current state, since the match may have been running for a while.</summary>
    public void Initialize(Player? currentPlayer, FlagCaptureTimerView view)
    {
        ArgumentNullException.ThrowIfNull(view);
        (_currentPlayer, _captureTimerView) = (currentPlayer, view);
        // Has to be loaded before SetGoal and UpdateBonus, which read the goal and the ticks from
        // it.
        _gameModeConfig = MatchStaticParameters!.GetConfig<FlagCaptureConfig>()!;
        view.SetRewardVisibility(false);
        SetGoal("MAIN_HUD_FLAG_FIND_GOAL");
        if (_isFlagSpawned)
            ShowFirstFlag();
        // Read from the logic again, because UpdateBonus stores nothing while there is no view. It
        // isn't announced, since a stage reached earlier is no news.
        UpdateBonus(FlagCaptureLogic?.FlagSpeedStage ?? 0, isAnnounced: false);
        // Comes before the timer, whose final colour depends on _isFlagOwner.
        UpdateFlagOwner(FlagCaptureLogic?.FlagOwner);
        UpdateTimerTween(_isFlagOwner, _time);
    }

    public void SetVisibility(bool isVisible) => _captureTimerView?.SceneObject.SetActive(isVisible);

    public void SetTimerColorAndSize(Color color, float textSize, Vector2 backSize)
    {
        _captureTimerView!.SetTimerColor(color);
        _captureTimerView.SetTimerFontSize(textSize);
        _captureTimerView.SetBackgroundDeltaSize(backSize.X, backSize.Y);
    }

    public void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For(this).On(timer => timer.FlagCaptureGameMode!.MatchTimer.Remained.TotalSeconds).BindToValue(seconds =>
        {
            // The cast drops any fraction, so 10.9 counts as 10 and already belongs to the last
            // seconds.
            _time = (int)seconds;
            UpdateTimerTween(_isFlagOwner, _time);
        });
        context.For(this).On(timer => timer.FlagCaptureLogic!.FlagOwner).BindToValue(owner =>
        {
            // Only stores the result; the timer takes on the new owner's colour when its text next
            // changes.
            UpdateFlagOwner(owner);
            if (owner is not null)
                NoticeFirstFlag();
        });
        // A flag that is already held proves that one has spawned, even if its pickup was never
        // noticed here.
        context.For(this).On(timer => timer.FlagCaptureLogic!.FlagSpeedStage).BindToValue(stage => UpdateBonus(stage, isAnnounced: true));
        context.For<Pickup>().When(LifetimeEventType.Created).Do(pickup =>
        {
            if (pickup.PickupDef?.ResourceType == ArenaResourceType.Flag)
                NoticeFirstFlag();
        });
    }

    /// <summary>
    /// Compares net ids, and is false if either player is missing.
    /// </summary>
    private void UpdateFlagOwner(Player? owner) =>
        _isFlagOwner = owner is not null && _currentPlayer is not null && owner.NetPlayerOwnerNetId == _currentPlayer.NetPlayerOwnerNetId;

    private void UpdateTimerTween(bool isFlagOwner, int time)
    {
        if (_captureTimerView is not { } view)
            return;
        var text = time.SecondsToHumanFormat(TimeFormat);
        // The shown text serves as memory of the last update. Several calls within one second end
        // here, so the blink and the tick event come once per second.
        if (view.ShowingTime == text)
            return;
        view.SetTimerValue(text);
        if (time > LastSeconds)
        {
            // Stopping a blink halfway would leave alpha and scale between two values, so both are
            // set back to 1 below.
            _blinkTween?.Dispose();
            _blinkTween = null;
            SetTimerColorAndSize(DefaultTimerColor, DefaultTimerTextSize, DefaultTimerTextBackSize);
            view.SetTimerCanvasAlpha(1f);
            view.SetTimerLocalScale(1f, 1f);
            return;
        }
        // Fades in and shrinks from three times the size to normal within 0.3 s, then waits 0.7 s,
        // which fills the second until the next tick. The Dispose handed to Play belongs to this
        // chain, so it releases itself even if the field already holds the next one.
        _blinkTween = TweenManager.BuildTweenChain()
            .Other(TweenManager.BuildTweenChain()
                .Float(0f, 1f, 0.3f, view.SetTimerCanvasAlpha, Ease.EaseOutExpo)
                .Float(3f, 1f, 0.3f, scale => view.SetTimerLocalScale(scale, scale), Ease.EaseOutExpo)
                .Parallel())
            .Wait(0.7f)
            .Sequence();
        // Green tells the player that he holds the flag as time runs out, red that he doesn't.
        SetTimerColorAndSize(isFlagOwner ? FinalTimerForLeaderColor : FinalTimerForLoserColor, FinalTimerTextSize, FinalTimerTextBackSize);
        new GameViewEventFinalTimerTick(time).Publish();
        // A new animation is created for each second.
        _blinkTween.Play(_blinkTween.Dispose);
    }

    private void UpdateBonus(byte stage, bool isAnnounced)
    {
        if (_captureTimerView is not { } view)
            return;
        if (stage == 0)
        {
            _bonusStage = 0;
            view.SetRewardVisibility(false);
            return;
        }
        var ticks = _gameModeConfig.TicksForOneKroble;
        // Stages beyond the table use its last entry. With ticks 6, 3, 2, stage 1 gives a bonus of
        // 6 / 3 = 2, and stages 2 and 5 both give 6 / 2 = 3.
        _bonusStage = Math.Clamp(stage, 0, ticks.Length - 1);
        var multiplier = ticks[0] / ticks[_bonusStage];
        // The value is filled in even while the bonus is hidden, so ShowFirstFlag only needs to
        // make it visible.
        view.SetRewardVisibility(_isFlagSpawned);
        view.SetBonusValue(multiplier.ToStringInvariant());
        if (!_isFlagSpawned || !isAnnounced)
            return;
        GameEventMainHUDMessage.FlagCapture_BonusValue(multiplier).Publish();
        // Carries the stage as received, not the clamped one.
        new GameViewEventFlagSpeedStageChanged(stage).Publish();
    }

    private void NoticeFirstFlag()
    {
        if (_isFlagSpawned)
            return;
        _isFlagSpawned = true;
        ShowFirstFlag();
    }

    private void ShowFirstFlag()
    {
        // Stage 0 has no bonus, so the flag's appearance alone doesn't reveal an empty one.
        _captureTimerView?.SetRewardVisibility(_bonusStage > 0);
        SetGoal("MAIN_HUD_FLAG_HOLD_GOAL");
    }

    /// <summary>
    /// Without a view, the conditional access skips the argument as well, so the config isn't
    /// touched before Initialize has loaded it.
    /// </summary>
    private void SetGoal(string text) =>
        _captureTimerView?.SetMatchGoal(Localizer.LocalizeAndFormat(text.ToLocalizedFormatString(_gameModeConfig!.KroblesToCollect)));
}
