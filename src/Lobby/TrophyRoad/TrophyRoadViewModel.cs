using System.Numerics;
using Client.Events.Analytics;
using Client.Rewards;
using Client.Skeletons;
using Engine;
using Screens.Formatting;
using Screens.Skeletons;
using Screens.Widgets.Tweens;

namespace Lobby.TrophyRoad;

/// <summary>The trophy road with all its rewards. The player's figure runs from its position at the last visit to the current one.</summary>
public sealed partial class TrophyRoadViewModel(
    ITopControlsController topControls,
    ILocalizer localizer,
    ISkeltaSkeletonManager skeletons,
    IStuffTemplateProcessor templates,
    ITweenManager tweens,
    ViewModelCollection<TrophyRoadRewardViewModel, TrophyRoadRewardModel> rewards,
    TrophyRoadModel model,
    ILogger log) : ViewModelBase<TrophyRoadModel, TrophyRoadViewModel>(model, log)
{
    private const string Idle = "start_menu_idle";
    private const string Run = "run";
    private const float SecondsPerGoal = 0.7f;

    // The figure passes no more goals than this, since players don't want to watch it for long.
    private const int MaxGoals = 4;

    private PlayerFigure? _figure;
    private ITween? _walkTween;

    /// <summary>The space before the first goal, whose character may be wider than its place. None if the player's figure stands there.</summary>
    private Vector2 RoomAtEdge => new(Model.Place == 0 ? 0f : 50f, 0f);

    public string ReputationLabel => localizer.LocalizeAndFormat("TROPHY_ROAD_REPUTATION".ToLocalizedFormatString(Model.Reputation));

    public string PlayerLabel => localizer.LocalizeAndFormat("TROPHY_ROAD_PLAYER".ToLocalizedFormatString(Model.Reputation));

    public ViewModelCollection<TrophyRoadRewardViewModel, TrophyRoadRewardModel> Rewards => rewards;

    /// <summary>The position of the player's figure on the road, from 0 to 1.</summary>
    [Observable] public partial float Progress { get; private set; }

    /// <summary>The position to which the player's figure runs.</summary>
    [Observable] public partial float Destination { get; private set; }

    [Observable] public partial ISkeltaSkeletonBuilderResult? PlayerSkeltaSkeletonBuilderResult { get; private set; }

    [Observable] public partial string PlayerAnimationName { get; private set; } = Idle;

    /// <summary>The most valuable reward that can be taken.</summary>
    [Observable] public partial TrophyRoadRewardViewModel? Greatest { get; private set; }

    [Observable] public partial SceneObject? GreatestTemplate { get; private set; }

    protected override void OnInitialize()
    {
        rewards.Bind(Model.Rewards);
        _figure = new PlayerFigure(skeletons, Log, figure => PlayerSkeltaSkeletonBuilderResult = figure);
        Model.CompositeDisposable.Follow(Model, model => model.Player, _figure.Show);
        Model.CompositeDisposable.Follow(Model, model => model.Greatest, ShowGreatest);
        Walk(Math.Max(Model.LastPlace, Model.Place - MaxGoals), Model.Place);
        new GameViewEventTrophyRoadViewEnabled().Publish();
    }

    protected override void OnFocusedChanged(bool isFocused)
    {
        if (isFocused)
            topControls.SetState(TopControlsState.DefaultState);
    }

    protected override void OnDispose()
    {
        _walkTween?.Dispose();
        _figure?.Show(null);
        GreatestTemplate = templates.Replace(GreatestTemplate, StuffContextType.Common, null);
        rewards.Unbind();
    }

    private void ShowGreatest(TrophyRoadRewardModel? greatest)
    {
        Greatest = rewards.FirstOrDefault(reward => reward.Model == greatest);
        foreach (var reward in rewards)
            reward.IsGreatest = reward == Greatest;
        GreatestTemplate = templates.Replace(GreatestTemplate, StuffContextType.Common, greatest?.Reward);
    }

    private void Walk(int from, int to)
    {
        for (var i = 0; i < rewards.Count; i++)
        {
            if (i < from)
                rewards[i].Pass(isSeen: false);
            // The space for the player's figure.
            rewards[i].RoomBefore = i == to ? GetRoomOfPlayer() : i == 0 ? RoomAtEdge : Vector2.Zero;
            rewards[i].RoomAfter = i == rewards.Count - 1 && to == rewards.Count ? GetRoomOfPlayer() : Vector2.Zero;
        }
        var start = GetProgress(from);
        (Progress, Destination) = (start, GetProgress(to));
        if (from == to)
            return;
        PlayerAnimationName = Run;
        _walkTween = tweens.BuildTween().Float(start, Destination, (to - from) * SecondsPerGoal, Pass);
        _walkTween.Play(() => PlayerAnimationName = Idle);
    }

    private void Pass(float progress)
    {
        Progress = progress;
        for (var i = 0; i < Model.Place; i++)
        {
            if (GetProgress(i + 1) <= progress)
                rewards[i].Pass(isSeen: true);
        }
    }

    // In interface units. More at both ends of the road, where the window would cut off the figure.
    private Vector2 GetRoomOfPlayer() => new(Model.Place == 0 || Model.Place == rewards.Count ? 290f : 230f, 0f);

    /// <summary>Returns the position after a number of goals, from 0 to 1.</summary>
    private float GetProgress(int goals)
    {
        var (before, all) = (RoomAtEdge.X, RoomAtEdge.X + GetRoomOfPlayer().X);
        for (var i = 0; i < rewards.Count; i++)
        {
            all += rewards[i].Room.X;
            if (i < goals)
                before += rewards[i].Room.X;
        }
        return (before + (goals == Model.Place ? GetRoomOfPlayer().X / 2f : 0f)) / all;
    }
}

/// <summary>A class of its own, so that the lobby tutorial can find the view by its type.</summary>
public sealed class TrophyRoadView : ViewBase<TrophyRoadViewModel>;
