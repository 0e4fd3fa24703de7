using Core.Client.UI;
using Core.Client.Vellum.UI;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Entities;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using KrobleView._Zaridoro.Facade.DI;
using Microsoft.Extensions.Logging;
using Screens.Formatting;

namespace Client.Hud.Main;

/// <summary>How far the own player, his llama or everybody's train has come.</summary>
public sealed partial class MainHUDProgressSubModel(IRxZaridoroFacade rxZaridoroFacade, ILogger log) : SubModelBase<MainHUDProgressSubModel>(log)
{
    /// <summary>Seconds. Krobles have to be found before they can be loaded.</summary>
    private const float HeadStart = 20f;

    /// <summary>Of a way that is looked at in steps.</summary>
    private const float Step = 0.1f;

    /// <summary>The key of what is to be done, where nothing else says so.</summary>
    [Observable] public partial string Goal { get; private set; } = "";

    /// <summary>The key of what is counted, if it has to be said.</summary>
    [Observable] public partial string ProgressText { get; private set; } = "";

    [Observable] public partial float CurrentValue { get; private set; }

    /// <summary>0 where nothing is counted.</summary>
    [Observable] public partial float RequiredValue { get; private set; }

    /// <summary>The current value has to be so high by now; 0 where nobody has to hurry.</summary>
    [Observable] public partial float TimelyValue { get; private set; }

    /// <summary>More krobles carry the train to its next checkpoint.</summary>
    [Observable] public partial int MissingToNextStop { get; private set; }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        if (rxZaridoroFacade.TryGetGameMode<IRxBattleForKroblesGameMode>(out var battle))
        {
            // Somebody else may have begun the final: then it leads nowhere any more.
            CompositeDisposable.Follow(
                battle, mode => mode.IsFinalTimerStarted, isStarted => ProgressText = isStarted ? "MAIN_HUD_PROGRESS_OWN_FINAL" : "MAIN_HUD_PROGRESS_OWN");
            var target = ((IRxGameMode)battle).TargetScore;
            CompositeDisposable.Follow(
                rxZaridoroFacade.GetCurrentPlayer()!, player => player.Score, score => (CurrentValue, RequiredValue) = (score, target));
        }
        else if (rxZaridoroFacade.TryGetGameMode<IRxCoopLamaGameMode>(out _))
        {
            ProgressText = "MAIN_HUD_PROGRESS_LAMA";
            CompositeDisposable.Follow(rxZaridoroFacade.GetMatch(), match => match.RemainedSeconds, _ => CountLamaFood());
        }
        else if (rxZaridoroFacade.TryGetGameMode<IRxCoopTrainGameMode>(out _))
        {
            Goal = "COOP_MAIN_HUD_PLAYER_TARGET_COOP_TRAIN_LABEL";
            CompositeDisposable.Follow(rxZaridoroFacade.GetMatch(), match => match.RemainedSeconds, _ => CountTrainLoad());
        }
    }

    /// <summary>It eats while it walks, so its way home tells how many it still needs.</summary>
    private void CountLamaFood()
    {
        if (rxZaridoroFacade.GetPulledCollector()?.Entity is not { } lama
            || rxZaridoroFacade.GetPlayerTeamCollectorGoalZone(rxZaridoroFacade.GetCurrentPlayerTeamId()) is not { } home
            || lama.Info is not { Speed: [> 0f and var speed, ..] } info)
        {
            // The one that has come home is counted no longer, and the next is still to come.
            RequiredValue = 0f;
            return;
        }
        var seconds = Math.Max((home.Position - lama.Position).magnitude - home.Radius, 0f) / speed;
        CurrentValue = lama.CollectedCount;
        RequiredValue = lama.CollectedCount + MathF.Ceiling(seconds * 1000f / info.TransferPackLoadTimeMs * info.TransferPackSize);
    }

    /// <summary>Each kroble moves the train a little, so its way tells how many it needs.</summary>
    private void CountTrainLoad()
    {
        foreach (var train in rxZaridoroFacade.GetCurrentPlayer()!.Entity!.GetAll<PushedCollector>())
        {
            var info = train.Info;
            var path = new LineSegmentPathTracker(info.Path);
            CurrentValue = train.CollectedCount;
            RequiredValue = info.InitialCount + MathF.Ceiling(path.TotalDistance / info.MovePerKroble);
            var (last, next) = FindStops(path);
            TimelyValue = info.InitialCount + float.Lerp(last, next, GetPassedTime()) / info.MovePerKroble;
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
}

public sealed partial class MainHUDProgressSubViewModel(ILocalizer localizer, MainHUDProgressSubModel model, ILogger log)
    : SubViewModelBase<MainHUDProgressSubModel, MainHUDProgressSubViewModel>(model, log)
{
    public bool HasGoal => Model.Goal.Length > 0;

    public string GoalValue => localizer.Localize(Model.Goal);

    public bool HasProgress => Model.RequiredValue > 0f;

    public float ProgressBarFill => GetShare(Model.CurrentValue);

    /// <summary>What the time asks for, beside what there is.</summary>
    public float TimelyProgressBarFill => GetShare(Model.TimelyValue);

    public bool IsTimed => Model.TimelyValue > 0f;

    public bool IsInTime => IsTimed && !IsLate;

    public bool IsLate => Model.TimelyValue > Model.CurrentValue;

    public string TimeValue => localizer.LocalizeAndFormat(
        (IsLate ? "MAIN_HUD_TRAIN_LATE" : "MAIN_HUD_TRAIN_IN_TIME").ToLocalizedFormatString(Model.MissingToNextStop));

    public string ProgressValue => Model.ProgressText.Length == 0
        ? ""
        : localizer.LocalizeAndFormat(Model.ProgressText.ToLocalizedFormatString((int)Model.CurrentValue, (int)Model.RequiredValue));

    private float GetShare(float value) => Model.RequiredValue <= 0f ? 0f : Math.Min(value / Model.RequiredValue, 1f);
}
