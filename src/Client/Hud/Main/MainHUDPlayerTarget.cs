using System.Numerics;
using Client.App;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Core.Reactive;
using Engine.Graphics;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using KrobleView._Zaridoro.Facade.DI;
using Microsoft.Extensions.Logging;
using Screens.Formatting;
using Screens.Storage;
using Screens.Widgets.Tweens;

namespace Client.Hud.Main;

/// <summary>Decides what the player is told to do.</summary>
public sealed partial class MainHUDPlayerTargetSubModel(
    ICoroutineManager coroutineManager, IRxZaridoroFacade rxZaridoroFacade, IRoomIdentity roomIdentity, ILocalPlayerPrefs preferences, ILogger log)
    : SubModelBase<MainHUDPlayerTargetSubModel>(log)
{
    private const string SaveKrobles = "MAIN_HUD_PLAYER_TARGET_SAVE_KROBLES_LABEL";
    private const string KillLeader = "MAIN_HUD_PLAYER_TARGET_KILL_LEADER_LABEL";
    private const float ChangingLeaderSeconds = 1f;

    /// <summary>Seconds. Krobles have to be found before they can be loaded.</summary>
    private const float HeadStart = 20f;

    /// <summary>Of a way that is looked at in steps.</summary>
    private const float Step = 0.1f;

    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private byte _lastLeaderId = NetPlayerManager.UndefinedNetPlayerId;

    /// <summary>A key, alone or with arguments.</summary>
    [Observable] public partial string? PlayerTarget { get; private set; }

    /// <summary>The player has already done what this mode is about.</summary>
    [Observable] public partial bool IsGoalKnown { get; private set; }

    /// <summary>The target explains the mode, and says nothing about this moment.</summary>
    public bool IsLesson => PlayerTarget is not (SaveKrobles or KillLeader) && GameMode != GameModeCode.BattleNewbieLocation0;

    /// <summary>The key of what the progress counts, if it has to be said.</summary>
    [Observable] public partial string ProgressText { get; private set; } = "";

    /// <summary>Only of the first two matches.</summary>
    [Observable] public partial GameModeCode GameMode { get; private set; }

    [Observable] public partial float CurrentTargetValue { get; private set; }

    [Observable] public partial float RequiredTargetValue { get; private set; }

    /// <summary>The current value has to be so high by now; 0 where nobody has to hurry.</summary>
    [Observable] public partial float TimelyTargetValue { get; private set; }

    /// <summary>More krobles carry the train to its next checkpoint.</summary>
    [Observable] public partial int MissingToNextStop { get; private set; }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        IsGoalKnown = preferences.KnowsGoal(roomIdentity.GameMode);
        if (rxZaridoroFacade.GetPlayerInsuranceScore(rxZaridoroFacade.GetCurrentPlayerId()) is { } scores)
            CompositeDisposable.Follow(scores, own => own.TransferredKrobles, LearnGoal);
        if (rxZaridoroFacade.TryGetGameMode<IRxBattleForKroblesGameMode>(out var battle))
        {
            var target = ((IRxGameMode)battle).TargetScore;
            CountOwnScore(target, "MAIN_HUD_PROGRESS_OWN");
            CompositeDisposable.Follow(
                battle, mode => mode.LeaderId, mode => mode.IsFinalTimerStarted, (leader, isFinal) => ShowMessage_BattleForKrobles(leader, isFinal, target));
        }
        else if (rxZaridoroFacade.TryGetGameMode<IRxCoopHotSpotGameMode>(out _))
        {
            PlayerTarget = "COOP_MAIN_HUD_PLAYER_TARGET_COOP_HOTSPOT_LABEL";
        }
        else if (rxZaridoroFacade.TryGetGameMode<IRxCoopLamaGameMode>(out _))
        {
            var toFinish = rxZaridoroFacade.GetCurrentPlayer()!.Entity!.GetAll<MatchStaticParameters>()[0].GetConfig<CoopLamaConfig>()!.CollectorsToFinish;
            PlayerTarget = "COOP_MAIN_HUD_PLAYER_TARGET_COOP_LAMA_LABEL".ToLocalizedFormatString(toFinish);
            ProgressText = "MAIN_HUD_PROGRESS_LAMA";
            CompositeDisposable.Follow(rxZaridoroFacade.GetMatch(), match => match.RemainedSeconds, _ => CountLamaFood());
        }
        else if (rxZaridoroFacade.TryGetGameMode<IRxCoopTrainGameMode>(out _))
        {
            PlayerTarget = "COOP_MAIN_HUD_PLAYER_TARGET_COOP_TRAIN_LABEL";
            CompositeDisposable.Follow(rxZaridoroFacade.GetMatch(), match => match.RemainedSeconds, _ => CountTrainLoad());
        }
        else if (rxZaridoroFacade.TryGetGameMode<IRxNewbieKillZombiesGameMode>(out var zombies))
        {
            SetGoalWithScore("MAIN_HUD_MATCH_PLAYER_TARGET_TUTORIAL_1", ((IRxGameMode)zombies).TargetScore, "MAIN_HUD_PROGRESS_OWN");
            GameMode = GameModeCode.BattleNewbieLocation0;
        }
        else if (rxZaridoroFacade.TryGetGameMode<IRxNewbieTransferKroblesGameMode>(out var krobles))
        {
            SetGoalWithScore("MAIN_HUD_MATCH_PLAYER_TARGET_TUTORIAL_2", ((IRxGameMode)krobles).TargetScore, "MAIN_HUD_PROGRESS_TUBE");
            GameMode = GameModeCode.BattleNewbieLocation1;
        }
    }

    protected override void OnDispose()
    {
        coroutineManager.KillCoroutines(_coroutineTag);
        base.OnDispose();
    }

    private void LearnGoal(int transferredKrobles)
    {
        if (IsGoalKnown || transferredKrobles == 0)
            return;
        preferences.LearnGoal(roomIdentity.GameMode);
        IsGoalKnown = true;
    }

    private void SetGoalWithScore(string textId, int targetScore, string progressText)
    {
        CompositeDisposable.Follow(
            rxZaridoroFacade.GetCurrentPlayer()!,
            player => player.Score,
            score => PlayerTarget = textId.ToLocalizedFormatString(Math.Max(targetScore - score, 0)));
        CountOwnScore(targetScore, progressText);
    }

    private void CountOwnScore(int targetScore, string progressText)
    {
        ProgressText = progressText;
        CompositeDisposable.Follow(
            rxZaridoroFacade.GetCurrentPlayer()!, player => player.Score, score => (CurrentTargetValue, RequiredTargetValue) = (score, targetScore));
    }

    /// <summary>It eats while it walks, so its way home tells how many it still needs.</summary>
    private void CountLamaFood()
    {
        if (rxZaridoroFacade.GetPulledCollector()?.Entity is not { } lama
            || rxZaridoroFacade.GetPlayerTeamCollectorGoalZone(rxZaridoroFacade.GetCurrentPlayerTeamId()) is not { } home
            || lama.Info is not { Speed: [> 0f and var speed, ..] } info)
        {
            return;
        }
        var seconds = Math.Max((home.Position - lama.Position).magnitude - home.Radius, 0f) / speed;
        CurrentTargetValue = lama.CollectedCount;
        RequiredTargetValue = lama.CollectedCount + MathF.Ceiling(seconds * 1000f / info.TransferPackLoadTimeMs * info.TransferPackSize);
    }

    /// <summary>Each kroble moves the train a little, so its way tells how many it needs.</summary>
    private void CountTrainLoad()
    {
        foreach (var train in rxZaridoroFacade.GetCurrentPlayer()!.Entity!.GetAll<PushedCollector>())
        {
            var info = train.Info;
            var path = new LineSegmentPathTracker(info.Path);
            CurrentTargetValue = train.CollectedCount;
            RequiredTargetValue = info.InitialCount + MathF.Ceiling(path.TotalDistance / info.MovePerKroble);
            var (last, next) = FindStops(path);
            TimelyTargetValue = info.InitialCount + float.Lerp(last, next, GetPassedTime()) / info.MovePerKroble;
            MissingToNextStop = Math.Max((int)MathF.Ceiling(info.InitialCount + next / info.MovePerKroble) - train.CollectedCount, 0);
        }
    }

    /// <summary>How far it is to the checkpoints before and behind the train.</summary>
    private (float Last, float Next) FindStops(LineSegmentPathTracker path)
    {
        var player = rxZaridoroFacade.GetCurrentPlayer()!.Entity!;
        var (last, next) = (0f, path.TotalDistance);
        foreach (var checkpoint in player.GetAll<MatchStaticParameters>()[0].GetInteractiveObjectSettings().PushedCollectorCheckpoints ?? [])
        {
            // The train need not come further than to their edge, but all the way home.
            var way = FindWay(path, checkpoint.Position) - (checkpoint.IsFinal ? 0f : checkpoint.Radius);
            if (player.GetAll<PushedCollectorCheckpoint>().Exists(waiting => waiting.InfoId == checkpoint.Id))
                next = Math.Min(next, way);
            else
                last = Math.Max(last, way);
        }
        return (last, next);
    }

    /// <summary>Of the time that has to last to the next checkpoint, which gives more of it.</summary>
    private float GetPassedTime()
    {
        var timer = rxZaridoroFacade.GetMatch().Entity!.MatchTimer;
        return Math.Clamp((float)((timer.Elapsed.TotalSeconds - HeadStart) / Math.Max(timer.Duration.TotalSeconds, 1.0)), 0f, 1f);
    }

    private static float FindWay(LineSegmentPathTracker path, Game.Common.Base.Vector2 place)
    {
        var (found, least) = (0f, float.MaxValue);
        for (var way = 0f; way <= path.TotalDistance; way += Step)
        {
            var distance = (path.GetShiftedFromCurrent(way) - place).sqrMagnitude;
            if (distance < least)
                (found, least) = (way, distance);
        }
        return found;
    }

    private void ShowMessage_BattleForKrobles(byte leaderId, bool isFinalTimerStarted, int targetScore)
    {
        coroutineManager.KillCoroutines(_coroutineTag);
        coroutineManager.RunCoroutine(Show(leaderId, isFinalTimerStarted, targetScore), _coroutineTag);
    }

    private IEnumerator<YieldData> Show(byte leaderId, bool isFinalTimerStarted, int targetScore)
    {
        if (rxZaridoroFacade.GetProfile(leaderId) is not { } leader)
        {
            PlayerTarget = "MAIN_HUD_PLAYER_TARGET_GET_KROBLES_LABEL".ToLocalizedFormatString(targetScore);
            yield break;
        }
        if (leaderId != _lastLeaderId)
        {
            _lastLeaderId = leaderId;
            PlayerTarget = "MAIN_HUD_PLAYER_TARGET_CHANGING_LEADER_LABEL";
            yield return ChangingLeaderSeconds;
        }
        if (isFinalTimerStarted)
            PlayerTarget = leader.IsCurrent ? SaveKrobles : KillLeader;
    }
}

public sealed partial class MainHUDPlayerTargetSubViewModel(
    ITweenManager tweenManager, ILocalizer localizer, MainHUDPlayerTargetSubModel model, ILogger log)
    : SubViewModelBase<MainHUDPlayerTargetSubModel, MainHUDPlayerTargetSubViewModel>(model, log)
{
    private const float FadeSeconds = 0.5f;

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

    public bool HasTarget => NewPlayerTargetValue.Length > 0 && !(Model.IsGoalKnown && Model.IsLesson);

    public bool HasProgress => Model.RequiredTargetValue > 0f;

    /// <summary>What the time asks for, beside what there is.</summary>
    public float TimelyProgressBarFill => Model.RequiredTargetValue <= 0f ? 0f : Math.Min(Model.TimelyTargetValue / Model.RequiredTargetValue, 1f);

    public bool IsTimed => Model.TimelyTargetValue > 0f;

    public bool IsInTime => IsTimed && !IsLate;

    public bool IsLate => Model.TimelyTargetValue > Model.CurrentTargetValue;

    public string TimeValue => localizer.LocalizeAndFormat(
        (IsLate ? "MAIN_HUD_TRAIN_LATE" : "MAIN_HUD_TRAIN_IN_TIME").ToLocalizedFormatString(Model.MissingToNextStop));

    public string ProgressValue => Model.ProgressText.Length == 0
        ? ""
        : localizer.LocalizeAndFormat(Model.ProgressText.ToLocalizedFormatString((int)Model.CurrentTargetValue, (int)Model.RequiredTargetValue));

    protected override void OnInitialize()
    {
        base.OnInitialize();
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
        OldPlayerTargetValue = NewPlayerTargetValue;
        NewPlayerTargetValue = localizer.LocalizeAndFormat(playerTarget);
    }

    private void UpdateProgressBarFill(float current, float required) =>
        TutorialProgressBarFill = required <= 0f ? 0f : Math.Min(current / required, 1f);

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
