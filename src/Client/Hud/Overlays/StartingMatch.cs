/*
 * Announces the goal of a match when it starts and records the start. The model copies the mode
 * and the location from the room's identity, and its Start method sets IsStarted, which the
 * view-model follows. The view-model prepares the goal text from the mode; on the start it counts
 * the battle, publishes events and runs ShowMatchGoalCoroutine. That coroutine shows the banner,
 * hides it and finally disposes the model, so an instance serves one start.
 */
using System.Globalization;
using System.Numerics;
using Client.App;
using Client.Battle;
using Client.Events.Analytics;
using Client.Platform;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Game.Client.Vellum.GameViewEvents;
using Game.Common.Definitions.Models.GameModes;
using Microsoft.Extensions.Logging;
using Screens.Events;
using Screens.Storage;
using Screens.Widgets.Tweens;

namespace Client.Hud.Overlays;

public sealed partial class StartingMatchModel(IRoomIdentity roomIdentity, ILogger log) : ModelBase<StartingMatchModel>(log)
{
    [Observable] public partial GameModeCode GameMode { get; private set; }

    [Observable] public partial GameModeIdent GameModeIdent { get; private set; }

    [Observable] public partial int LocationId { get; private set; }

    [Observable] public partial bool IsStarted { get; private set; }

    public void Start() => IsStarted = true;

    protected override void OnInitialize()
    {
        base.OnInitialize();
        GameMode = roomIdentity.GameMode;
        GameModeIdent = roomIdentity.GameModeIdent;
        LocationId = roomIdentity.LocationId;
    }
}

/// <summary>Shows the goal of the match for a moment.</summary>
public sealed partial class StartingMatchViewModel : ViewModelBase<StartingMatchModel, StartingMatchViewModel>
{
    private const string BattleCountKey = "BattleCount";
    private const float AnimationDuration = 0.5f;
    private const float MatchGoalShowSetsDelay = 1f;
    private const string BlueLabelColor = "Blue";
    private const string PurpleLabelColor = "Purple";

    private readonly ILocalizer _localizer;
    private readonly IAnalyticSystem _analyticSystem;
    private readonly ILocalPlayerPrefs _localPlayerPrefs;
    private readonly ICoroutineManager _coroutineManager;
    private readonly ITweenManager _tweenManager;
    private readonly IRoomController _roomController;
    private readonly ulong _coroutineTag;
    private ITweenChain? _goal;

    public StartingMatchViewModel(
        ILocalizer localizer,
        IAnalyticSystem analyticSystem,
        StartingMatchModel model,
        ILocalPlayerPrefs localPlayerPrefs,
        ICoroutineManager coroutineManager,
        ITweenManager tweenManager,
        IRoomController roomController,
        ILogger log)
        : base(model, log)
    {
        _localizer = localizer;
        _analyticSystem = analyticSystem;
        _localPlayerPrefs = localPlayerPrefs;
        _coroutineManager = coroutineManager;
        _tweenManager = tweenManager;
        _roomController = roomController;
        _coroutineTag = coroutineManager.NewCoroutineTag();
    }

    public string StartingMessageStates => Model.GameMode switch
    {
        GameModeCode.BattleNewbieLocation0 => "Zombie-State",
        GameModeCode.BattleNewbieLocation1 or GameModeCode.BattleNewbieLocation2 => "Collector-State",
        GameModeCode.FlagCapture => "Flag-State",
        GameModeCode.CoopLama => "Lama-State",
        _ => "Default-State",
    };

    public string StartingMessageColorName => Model.GameMode == GameModeCode.FlagCapture ? BlueLabelColor : PurpleLabelColor;

    [Observable] public partial string MatchGoalLabel { get; private set; } = "";

    [Observable] public partial bool IsMatchGoalShown { get; private set; }

    /// <summary>Whether the banner is visible. It is hidden if there is no text.</summary>
    public bool IsBannerShown => IsMatchGoalShown && MatchGoalLabel.Length > 0;

    [Observable] public partial float MatchGoalAlpha { get; private set; }

    [Observable] public partial Vector3 MatchGoalScale { get; private set; }

    /// <summary>
    /// Null if there is no room or it isn't a BattleRoom. It is read anew at each use, so a room
    /// that appears later is seen.
    /// </summary>
    private BattleRoom? Room => _roomController.Room as BattleRoom;

    protected override void OnInitialize()
    {
        base.OnInitialize();
        // Built before IsStarted is followed, because the coroutine launched by a start replays
        // it. Alpha and scale run in parallel for 0.5 s, so they finish within the 1 s for which
        // the banner is shown.
        _goal = _tweenManager.BuildTweenChain()
            .Float(0f, 1f, AnimationDuration, alpha => MatchGoalAlpha = alpha, Ease.EaseInOutSine)
            .Vector3(Vector3.Zero, Vector3.One, AnimationDuration, scale => MatchGoalScale = scale, Ease.EaseOutBounce)
            .Parallel();
        Model.CompositeDisposable.Follow(Model, model => model.GameMode, UpdateGoal);
        Model.CompositeDisposable.Follow(Model, model => model.IsStarted, isStarted =>
        {
            if (isStarted)
                Start();
        });
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        // Stops the coroutine before the tween is removed, since ShowMatchGoalCoroutine uses _goal
        // without a null check.
        _coroutineManager.KillCoroutines(_coroutineTag);
        _goal?.Dispose();
        _goal = null;
    }

    private void UpdateGoal(GameModeCode mode)
    {
        // Modes without a text get an empty label, which keeps the banner hidden. The texts with a
        // number take it from the config of the room.
        MatchGoalLabel = mode switch
        {
            GameModeCode.BattleNewbieLocation0 =>
                Format<NewbieKillZombiesConfig>("MAIN_HUD_MATCH_GOAL_TUTORIAL_1", config => config.ZombiesToKill),
            GameModeCode.BattleNewbieLocation1 =>
                Format<NewbiePickupKroblesConfig>("MAIN_HUD_MATCH_GOAL_TUTORIAL_2", config => config.KroblesToPickup),
            GameModeCode.BattleNewbieLocation2 => _localizer.Localize("MAIN_HUD_MATCH_GOAL_TUTORIAL_3"),
            GameModeCode.BattleForKrobles or GameModeCode.BattleForKroblesHardcore =>
                Format<BattleForKrobleConfig>("MAIN_HUD_MATCH_GOAL_GET_KROBLES_LABEL", config => config.KroblesToCollect),
            GameModeCode.FlagCapture => Format<FlagCaptureConfig>("MAIN_HUD_MATCH_GOAL_GET_FLAG_LABEL", config => config.KroblesToCollect),
            GameModeCode.CoopHotSpot => _localizer.Localize("COOP_MAIN_HUD_MATCH_GOAL_COOPHOTSPOT_LABEL"),
            GameModeCode.CoopLama => _localizer.Localize("COOP_MAIN_HUD_MATCH_GOAL_COOPLAMA_LABEL"),
            GameModeCode.DevMode => "Have fun!",
            _ => "",
        };
        // No event is sent while the mode is still Undefined, nor in tutorial modes.
        if (mode != GameModeCode.Undefined && !mode.IsTutorial())
            new GameViewEventBattleInfo().Publish();
    }

    /// <summary>
    /// The config has to be of the type that belongs to the mode. If it is another, or there is no
    /// battle room, the result is an empty text instead of an error. With a localized text such as
    /// Collect {0} and a count of 10, it is Collect 10.
    /// </summary>
    private string Format<TConfig>(string key, Func<TConfig, int> count)
        where TConfig : class =>
        Room?.PvpDescriptor.Config is TConfig config ? string.Format(CultureInfo.InvariantCulture, _localizer.Localize(key), count(config)) : "";

    private void Start()
    {
        // Runs before the tutorial check, so tutorial battles count too. With 4 stored, both the
        // preferences and the analytics property become 5.
        var battles = _localPlayerPrefs.GetInt(BattleCountKey) + 1;
        _localPlayerPrefs.SetInt(BattleCountKey, battles);
        _analyticSystem.Properties.Set(SharedProperty.BattlesStarted, battles);
        if (!Model.GameMode.IsTutorial())
        {
            // A missing room and an empty token both become null, so the event doesn't carry an
            // empty team.
            var team = Room?.TeamToken is { Length: > 0 } token ? token : null;
            new GameViewEventMatchStartCountdownZero(Model.LocationId, (int)Model.GameMode, team).Publish();
        }
        _coroutineManager.RunCoroutine(ShowMatchGoalCoroutine(), _coroutineTag);
    }

    /// <summary>
    /// Takes about 2 s: the banner is up for the first, and the model is disposed after the second.
    /// </summary>
    private IEnumerator<YieldData> ShowMatchGoalCoroutine()
    {
        IsMatchGoalShown = true;
        _goal!.Replay();
        yield return MatchGoalShowSetsDelay;
        IsMatchGoalShown = false;
        // Sent in tutorial modes too, unlike the countdown event, but not if the coroutine is
        // killed while the banner is still shown.
        new GameViewEventBattleStart().Publish();
        yield return 1f;
        Model.Dispose();
    }
}
