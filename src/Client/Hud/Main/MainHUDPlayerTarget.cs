/*
 * Picks the goal text for the current game mode and shows it with a progress bar and the best
 * rival. On initialization the sub-model takes the first mode that matches: co-op modes get a
 * fixed text, the two tutorial modes follow the scores, and the battle for krobles restarts a
 * coroutine whenever the leader or the final countdown changes. In other modes no goal is set. The
 * sub-view-model follows these properties, localizes each text and keeps the previous one beside
 * it, so that a tween can blend the two.
 */
using System.Numerics;
using Client.Hud.Messages;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Core.Rx;
using Engine.Graphics;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using KrobleView._Zaridoro.Facade.DI;
using Microsoft.Extensions.Logging;
using Screens.Events;
using Screens.Formatting;
using Screens.Resources;
using Screens.Widgets.Tweens;

namespace Client.Hud.Main;

/// <summary>The goal that is shown to the player.</summary>
public sealed partial class MainHUDPlayerTargetSubModel(ICoroutineManager coroutineManager, IRxZaridoroFacade rxZaridoroFacade, ILogger log)
    : SubModelBase<MainHUDPlayerTargetSubModel>(log)
{
    /// <summary>
    /// How long the news of a new leader stays before the text of the final countdown may replace
    /// it.
    /// </summary>
    private const float ChangingLeaderSeconds = 1f;
    /// <summary>
    /// The tutorial warning goes out once, at the first value above 1 and up to this limit. A
    /// player who joins with 12 seconds left is warned with 12, and one who joins with 1 second
    /// left gets no warning.
    /// </summary>
    private const int WarningSeconds = 20;

    /// <summary>
    /// Marks the coroutines of this sub-model, so that a new message or OnDispose can stop them by
    /// tag.
    /// </summary>
    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    /// <summary>
    /// Outlives the single coroutine, so that a restart for the same leader doesn't announce that
    /// leader again. Starts as undefined, which makes the first leader count as a change.
    /// </summary>
    private byte _lastLeaderId = NetPlayerManager.UndefinedNetPlayerId;

    /// <summary>The localization key of the goal, with or without arguments.</summary>
    [Observable] public partial string? PlayerTarget { get; private set; }

    /// <summary>The game mode. Only set in the first two matches of new players.</summary>
    [Observable] public partial GameModeCode GameMode { get; private set; }

    [Observable] public partial float CurrentTargetValue { get; private set; }

    /// <summary>
    /// Stays 0 outside the tutorial modes, which hides the progress bar.
    /// </summary>
    [Observable] public partial float RequiredTargetValue { get; private set; }

    /// <summary>The highest score of the other players.</summary>
    [Observable] public partial int RivalScore { get; private set; }

    /// <summary>The skin of the player with this score, or null while no other player has scored.</summary>
    [Observable] public partial string? RivalSkinId { get; private set; }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        if (rxZaridoroFacade.TryGetGameMode<IRxBattleForKroblesGameMode>(out var battle))
        {
            // Read once and captured, so the text keeps the target that was valid on
            // initialization.
            var target = ((IRxGameMode)battle).TargetScore;
            CompositeDisposable.Follow(
                battle, mode => mode.LeaderId, mode => mode.IsFinalTimerStarted, (leader, isFinal) => ShowMessage_BattleForKrobles(leader, isFinal, target));
        }
        else if (rxZaridoroFacade.TryGetGameMode<IRxCoopHotSpotGameMode>(out _))
        {
            PlayerTarget = "COOP_MAIN_HUD_PLAYER_TARGET_COOP_HOTSPOT_LABEL";
        }
        else if (rxZaridoroFacade.TryGetGameMode<IRxCoopLamaGameMode>(out _))
        {
            PlayerTarget = "COOP_MAIN_HUD_PLAYER_TARGET_COOP_LAMA_LABEL";
        }
        else if (rxZaridoroFacade.TryGetGameMode<IRxNewbieKillZombiesGameMode>(out var zombies))
        {
            SetGoalWithScore("MAIN_HUD_MATCH_PLAYER_TARGET_TUTORIAL_1", ((IRxGameMode)zombies).TargetScore);
            GameMode = GameModeCode.BattleNewbieLocation0;
        }
        else if (rxZaridoroFacade.TryGetGameMode<IRxNewbieTransferKroblesGameMode>(out var krobles))
        {
            SetGoalWithScore("MAIN_HUD_MATCH_PLAYER_TARGET_TUTORIAL_2", ((IRxGameMode)krobles).TargetScore);
            GameMode = GameModeCode.BattleNewbieLocation1;
        }
    }

    protected override void OnDispose()
    {
        coroutineManager.KillCoroutines(_coroutineTag);
        base.OnDispose();
    }

    private void SetGoalWithScore(string textId, int targetScore)
    {
        // The text counts down and stops at 0, while the progress keeps the real score. With a
        // target of 10, a score of 7 gives "3 left" and a score of 12 gives 0.
        CompositeDisposable.Follow(rxZaridoroFacade.GetCurrentPlayer()!, player => player.Score, score =>
        {
            PlayerTarget = textId.ToLocalizedFormatString(Math.Max(targetScore - score, 0));
            (CurrentTargetValue, RequiredTargetValue) = (score, targetScore);
        });
        // Each rival gets a subscription of its own that captures the id, because the score alone
        // doesn't tell whose skin to show. Ids without a player object are skipped.
        foreach (var id in rxZaridoroFacade.GetAllPlayersIds())
        {
            if (id != rxZaridoroFacade.GetCurrentPlayerId() && rxZaridoroFacade.GetPlayer(id) is { } rival)
                CompositeDisposable.Follow(rival, rival => rival.Score, score => CompareRival(id, score));
        }
        // These matches also end when the time is up, but show no clock. Players who reconnect in the last seconds get the warning, too.
        rxZaridoroFacade.GetMatch().When(match => match.RemainedSeconds)
            .Where(static seconds => seconds is > 1 and <= WarningSeconds)
            .Take(1)
            .Subscribe(static seconds => GameEventMainHUDMessage.TimeRunsOut(seconds).Publish())
            .AddTo(CompositeDisposable);
    }

    /// <summary>Updates the best of the other players. Scores never fall in these modes.</summary>
    private void CompareRival(byte id, int score)
    {
        // On a tie, the player who got there first stays. As RivalScore starts at 0, a rival
        // without points never gets an icon.
        if (score <= RivalScore)
            return;
        RivalScore = score;
        RivalSkinId = rxZaridoroFacade.GetProfile(id)?.PlayerDescriptor?.SkinDef?.Id.ToStringInvariant();
    }

    private void ShowMessage_BattleForKrobles(byte leaderId, bool isFinalTimerStarted, int targetScore)
    {
        // Stops a message that is still waiting, or it could overwrite the newer text with
        // outdated arguments.
        coroutineManager.KillCoroutines(_coroutineTag);
        coroutineManager.RunCoroutine(Show(leaderId, isFinalTimerStarted, targetScore), _coroutineTag);
    }

    private IEnumerator<YieldData> Show(byte leaderId, bool isFinalTimerStarted, int targetScore)
    {
        // While nobody leads, the id belongs to no profile, and the text asks for the target score
        // instead.
        if (rxZaridoroFacade.GetProfile(leaderId) is not { } leader)
        {
            PlayerTarget = "MAIN_HUD_PLAYER_TARGET_GET_KROBLES_LABEL".ToLocalizedFormatString(targetScore);
            yield break;
        }
        if (leaderId != _lastLeaderId)
        {
            // Stored before the wait. If the final countdown starts during that second, the
            // restarted coroutine skips this block and shows the final text at once.
            _lastLeaderId = leaderId;
            PlayerTarget = "MAIN_HUD_PLAYER_TARGET_CHANGING_LEADER_LABEL";
            yield return ChangingLeaderSeconds;
        }
        // Without the final countdown, the text about the new leader stays until the next change.
        if (isFinalTimerStarted)
            PlayerTarget = leader.IsCurrent ? "MAIN_HUD_PLAYER_TARGET_SAVE_KROBLES_LABEL" : "MAIN_HUD_PLAYER_TARGET_KILL_LEADER_LABEL";
    }
}

public sealed partial class MainHUDPlayerTargetSubViewModel(
    ITweenManager tweenManager,
    ILocalizer localizer,
    IResourcesLocator resources,
    IAtlasProvider atlasProvider,
    MainHUDPlayerTargetSubModel model,
    ILogger log)
    : SubViewModelBase<MainHUDPlayerTargetSubModel, MainHUDPlayerTargetSubViewModel>(model, log)
{
    private const float FadeSeconds = 0.5f;

    /// <summary>
    /// Where the new text starts. It moves from 50 to 0 while the old one moves from 0 to -50, so
    /// they keep this distance.
    /// </summary>
    private static readonly Vector3 Above = new(0f, 50f, 0f);

    private ITween? _fade;
    private bool _isPlayed;

    [Observable] public partial string OldPlayerTargetValue { get; private set; } = "";

    [Observable] public partial string NewPlayerTargetValue { get; private set; } = "";

    [Observable] public partial Color OldMessageColor { get; private set; }

    [Observable] public partial Color NewMessageColor { get; private set; }

    [Observable] public partial Vector3 OldMessagePosition { get; private set; }

    [Observable] public partial Vector3 NewMessagePosition { get; private set; }

    [Observable] public partial string TutorialPlayerTargetStates { get; private set; } = "";

    [Observable] public partial float TutorialProgressBarFill { get; private set; }

    /// <summary>
    /// Tests the localized text, not the key, so it is false until a text has arrived.
    /// </summary>
    public bool HasTarget => NewPlayerTargetValue.Length > 0;

    public bool HasProgress => Model.RequiredTargetValue > 0f;

    /// <summary>Whether another player has scored.</summary>
    public bool HasRival => !string.IsNullOrEmpty(Model.RivalSkinId);

    public Sprite? RivalIcon => HasRival ? resources.GetSprite(atlasProvider.AvatarsAtlas, Model.RivalSkinId!) : null;

    public string RivalValue => Model.RivalScore.ToStringInvariant();

    /// <summary>
    /// The target is a float, so this is no integer division: 15 of 20 gives 0.75. HasProgress
    /// keeps a target of 0 out of the division, and higher scores are capped at 1.
    /// </summary>
    public float RivalProgress => HasProgress ? Math.Min(Model.RivalScore / Model.RequiredTargetValue, 1f) : 0f;

    protected override void OnInitialize()
    {
        base.OnInitialize();
        // Has to exist before PlayerTarget is followed, since the handler starts it and would
        // silently skip a missing tween.
        _fade = tweenManager.BuildTweenChain()
            .Float(0f, 1f, FadeSeconds, SetAlpha, Ease.EaseOutSine)
            .Vector3(Above, Vector3.Zero, FadeSeconds, SetPosition, Ease.EaseInBounce)
            .Parallel();
        Model.CompositeDisposable.Follow(Model, target => target.PlayerTarget, UpdatePlayerTarget);
        Model.CompositeDisposable.Follow(Model, target => target.GameMode, mode => TutorialPlayerTargetStates = GetCurrentStartingMessageState(mode));
        Model.CompositeDisposable.Follow(Model, target => target.CurrentTargetValue, target => target.RequiredTargetValue, UpdateProgressBarFill);
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        // The subscriptions belong to the model and not to this object, so the field is set to
        // null and UpdatePlayerTarget checks for that.
        _fade?.Dispose();
        _fade = null;
    }

    private static string GetCurrentStartingMessageState(GameModeCode mode) => mode switch
    {
        GameModeCode.BattleNewbieLocation0 => "TutorialZombie-State",
        GameModeCode.BattleNewbieLocation1 => "TutorialCollector-State",
        _ => "TutorialDefault-State",
    };

    private void UpdatePlayerTarget(string? playerTarget)
    {
        if (!_isPlayed)
            _fade?.Play();
        _isPlayed = true;
        // Saves the shown text before the next line overwrites it.
        OldPlayerTargetValue = NewPlayerTargetValue;
        NewPlayerTargetValue = localizer.LocalizeAndFormat(playerTarget);
    }

    /// <summary>
    /// A score of 5 with a target of 10 fills half of the bar, and 12 fills all of it. A target of
    /// 0 means that there is no progress, and leaves the bar empty.
    /// </summary>
    private void UpdateProgressBarFill(float current, float required) =>
        TutorialProgressBarFill = required <= 0f ? 0f : Math.Min(current / required, 1f);

    /// <summary>
    /// The two alphas add up to 1: at 0.25 for the new text, the old one still has 0.75.
    /// </summary>
    private void SetAlpha(float alpha)
    {
        NewMessageColor = new Color(1f, 1f, 1f, alpha);
        OldMessageColor = new Color(1f, 1f, 1f, 1f - alpha);
    }

    private void SetPosition(Vector3 position)
    {
        NewMessagePosition = position;
        OldMessagePosition = position - Above;
    }
}
