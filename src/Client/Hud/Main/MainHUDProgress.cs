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

/// <summary>The progress of the current player, of the llama or of the train.</summary>
public sealed partial class MainHUDProgressSubModel(IRxZaridoroFacade rxZaridoroFacade, ILogger log) : SubModelBase<MainHUDProgressSubModel>(log)
{
    /// <summary>The seconds until the train has to move, since players have to find krobles first.</summary>
    private const float HeadStart = 20f;

    /// <summary>The distance between the points of a path that are compared, in units.</summary>
    private const float Step = 0.1f;

    /// <summary>The localization key of the goal, in modes where no other part of the HUD shows it.</summary>
    [Observable] public partial string Goal { get; private set; } = "";

    /// <summary>The localization key of the progress, or empty if it has no text.</summary>
    [Observable] public partial string ProgressText { get; private set; } = "";

    [Observable] public partial float CurrentValue { get; private set; }

    /// <summary>The value to reach, or 0 if there is no progress to show.</summary>
    [Observable] public partial float RequiredValue { get; private set; }

    /// <summary>The value that has to be reached by now, or 0 in modes without a schedule.</summary>
    [Observable] public partial float TimelyValue { get; private set; }

    /// <summary>The number of krobles that the train needs to reach the next checkpoint.</summary>
    [Observable] public partial int MissingToNextStop { get; private set; }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        if (rxZaridoroFacade.TryGetGameMode<IRxBattleForKroblesGameMode>(out var battle))
        {
            // Another player may have started the final countdown. From then on, reaching the target has no effect.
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

    /// <summary>Calculates how many krobles the llama needs, based on its remaining way to the goal: it eats while it walks.</summary>
    private void CountLamaFood()
    {
        if (rxZaridoroFacade.GetPulledCollector()?.Entity is not { } lama
            || rxZaridoroFacade.GetPlayerTeamCollectorGoalZone(rxZaridoroFacade.GetCurrentPlayerTeamId()) is not { } home
            || lama.Info is not { Speed: [> 0f and var speed, ..] } info)
        {
            // There is no llama: the previous one has reached a goal, and the next one hasn't appeared yet.
            RequiredValue = 0f;
            return;
        }
        var seconds = Math.Max((home.Position - lama.Position).magnitude - home.Radius, 0f) / speed;
        CurrentValue = lama.CollectedCount;
        RequiredValue = lama.CollectedCount + MathF.Ceiling(seconds * 1000f / info.TransferPackLoadTimeMs * info.TransferPackSize);
    }

    /// <summary>Calculates how many krobles the train needs, based on the length of its path: each one moves it by the same distance.</summary>
    private void CountTrainLoad()
    {
        foreach (var train in rxZaridoroFacade.GetCurrentPlayer()!.Entity!.GetAll<PushedCollector>())
        {
            var info = train.Info;
            var path = new LineSegmentPathTracker(info.Path);
            CurrentValue = train.CollectedCount;
            RequiredValue = info.InitialCount + MathF.Ceiling(path.TotalDistance / info.MovePerKroble);
            var (last, next) = FindCheckpoints(path);
            TimelyValue = info.InitialCount + float.Lerp(last, next, GetPassedTime()) / info.MovePerKroble;
            MissingToNextStop = Math.Max((int)MathF.Ceiling(info.InitialCount + next / info.MovePerKroble) - train.CollectedCount, 0);
        }
    }

    /// <summary>Returns how far along the path the checkpoints behind and ahead of the train are.</summary>
    private (float Last, float Next) FindCheckpoints(LineSegmentPathTracker path)
    {
        var player = rxZaridoroFacade.GetCurrentPlayer()!.Entity!;
        var (last, next) = (0f, path.TotalDistance);
        foreach (var checkpoint in player.GetAll<MatchStaticParameters>()[0].GetInteractiveObjectSettings().PushedCollectorCheckpoints ?? [])
        {
            // The train only has to touch a checkpoint, but must reach the middle of the final one.
            var distance = FindDistanceAlong(path, checkpoint.Position) - (checkpoint.IsFinal ? 0f : checkpoint.Radius);
            if (player.GetAll<PushedCollectorCheckpoint>().Exists(waiting => waiting.InfoId == checkpoint.Id))
                next = Math.Min(next, distance);
            else
                last = Math.Max(last, distance);
        }
        return (last, next);
    }

    /// <summary>Returns the share of the time for the way to the next checkpoint that has passed.</summary>
    private float GetPassedTime()
    {
        var timer = rxZaridoroFacade.GetMatch().Entity!.MatchTimer;
        return Math.Clamp((float)((timer.Elapsed.TotalSeconds - HeadStart) / Math.Max(timer.Duration.TotalSeconds - HeadStart, 1.0)), 0f, 1f);
    }

    private static float FindDistanceAlong(LineSegmentPathTracker path, Game.Common.Base.Vector2 position)
    {
        var (nearestDistance, minSquaredGap) = (0f, float.MaxValue);
        for (var distance = 0f; distance <= path.TotalDistance; distance += Step)
        {
            var squaredGap = (path.GetShiftedFromCurrent(distance) - position).sqrMagnitude;
            if (squaredGap < minSquaredGap)
                (nearestDistance, minSquaredGap) = (distance, squaredGap);
        }
        return nearestDistance;
    }
}

public sealed partial class MainHUDProgressSubViewModel(ILocalizer localizer, MainHUDProgressSubModel model, ILogger log)
    : SubViewModelBase<MainHUDProgressSubModel, MainHUDProgressSubViewModel>(model, log)
{
    public bool HasGoal => Model.Goal.Length > 0;

    public string GoalValue => localizer.Localize(Model.Goal);

    public bool HasProgress => Model.RequiredValue > 0f;

    public float ProgressBarFill => GetShare(Model.CurrentValue);

    /// <summary>The progress that has to be reached by now, from 0 to 1.</summary>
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
