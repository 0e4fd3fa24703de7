/*
 * Shows one reward of the trophy road on the title screen, with the player's progress towards it.
 * The sub-model selects the reward and the reputation range around it each time the road changes.
 * The view model combines these values with two states, whether a reward can be taken and whether
 * the road has ended, and derives the picture, the labels and the progress bar. The picture waits
 * until the panel is first visible, but the texts don't.
 */
using Client.Rewards;
using Client.Widgets.Scoring;
using Engine;
using Game.Common.Definitions.Enums;
using Lobby.TrophyRoad;
using Screens.Formatting;

namespace Lobby.TitleScreen;

/// <summary>The first reward on the trophy road that can be taken, or else the next one to reach.</summary>
public sealed partial class TitleScreenTrophyRoadSubModel(
    IRoomController roomController, IVisualUserProfile visualProfile, ILogger log, IStuffExtractorService stuffs)
    : SubModelBase<TitleScreenTrophyRoadSubModel>(log)
{
    /// <summary>The number of rewards that can be taken.</summary>
    [Observable] public partial int TrophyRoadNotificationCount { get; private set; }

    [Observable] public partial int TrophyRoadReputationCurrent { get; private set; }

    /// <summary>The reputation of the reward before the shown one.</summary>
    [Observable] public partial int TrophyRoadReputationRequireMin { get; private set; }

    /// <summary>The reputation of the shown reward.</summary>
    [Observable] public partial int TrophyRoadReputationRequireMax { get; private set; }

    [Observable] public partial StuffData? TrophyRoadRewardStuffData { get; private set; }

    [Observable] public partial bool IsTrophyRoadEnded { get; private set; }

    [Observable] public partial bool HaveNewAvailableGoals { get; private set; }

    /// <summary>
    /// Take rewards at 100, 200 and 300. If 100 is received and 200 is reached but not received,
    /// 200 is shown with the range from 100 to 200. Once 200 is received too and the next goal is
    /// 300, the range is from 200 to 300.
    /// </summary>
    public void UpdateTrophyRoadReward(
        (IReadOnlyList<TrophyRoadRewardData> All, TrophyRoadRewardData? NextGoal, IReadOnlyDictionary<int, bool> Reached) road)
    {
        // Without rewards there is nothing to select, and the previous values stay.
        if (road.All is not { Count: > 0 })
            return;
        TrophyRoadRewardData[] rewards = [.. road.All.OrderBy(static reward => reward.Reputation)];
        // Reached maps the id of a reached reward to whether it's received. A missing id means not
        // reached. Since the array is sorted, this finds the pending reward with the lowest
        // reputation.
        var pending = Array.Find(rewards, reward => road.Reached.TryGetValue(reward.Id, out var isReceived) && !isReceived);
        HaveNewAvailableGoals = pending is not null;
        // With nothing to take and no next goal, the last reward stays on display.
        var shown = pending ?? road.NextGoal ?? rewards[^1];
        TrophyRoadRewardStuffData = stuffs.GetData(shown.Reward);
        // The comparison is strict, so rewards that share the shown reputation are skipped. The
        // first reward has none before it, and its range starts at 0.
        TrophyRoadReputationRequireMin = Array.FindLast(rewards, reward => reward.Reputation < shown.Reputation)?.Reputation ?? 0;
        TrophyRoadReputationRequireMax = shown.Reputation;
    }

    protected override void OnInitialize()
    {
        if (roomController.Room?.RequestContext<ITrophyRoadContext>() is not { } road)
            return;
        // The current values go first, so that a reward is selected before the road changes for
        // the first time.
        road.WhenAny(road => road.OrderedRewards, road => road.NextGoal, road => road.TrophyRoadOrderedReachedGoals)
            .StartWith((road.OrderedRewards, road.NextGoal, road.TrophyRoadOrderedReachedGoals)).Subscribe(UpdateTrophyRoadReward).AddTo(CompositeDisposable);
        visualProfile.GetResourceValueStream(ResourceType.TotalReputation).Subscribe(value => TrophyRoadReputationCurrent = value).AddTo(CompositeDisposable);
        CompositeDisposable.Follow(road, road => road.AvailableGoalsCount, count => TrophyRoadNotificationCount = count);
        CompositeDisposable.Follow(road, road => road.IsTrophyRoadEnded, isEnded => IsTrophyRoadEnded = isEnded);
    }
}

/// <summary>The button that opens the trophy road.</summary>
public sealed partial class TitleScreenTrophyRoadSubViewModel(
    TitleScreenTrophyRoadSubModel model, ILogger log, IUIManager uiManager, ILocalizer localizer, IStuffTemplateProcessor templates)
    : SubViewModelBase<TitleScreenTrophyRoadSubModel, TitleScreenTrophyRoadSubViewModel>(model, log)
{
    public bool TrophyRoadButtonNotificationShown => Model.TrophyRoadNotificationCount > 0;

    public bool IsTrophyRoadHaveNewGoal => Model.HaveNewAvailableGoals;

    /// <summary>Created when the panel becomes visible for the first time.</summary>
    [Observable] public partial SceneObject? RewardStuffTemplate { get; private set; }

    [Observable] public partial string TrophyRoadRewardLabel { get; private set; } = "";

    /// <summary>The number of cards, such as "3 cards", since the reward's label only names the character. Null for other rewards.</summary>
    [Observable] public partial string? CardsLabel { get; private set; }

    [Observable] public partial string TrophyRoadCurrentReputationValue { get; private set; } = "";

    [Observable] public partial string TrophyRoadMaxReputationValue { get; private set; } = "";

    [Observable] public partial float TrophyRoadReputationFillAmount { get; private set; }

    public void TrophyRoadClickHandler() => uiManager.ShowView<TrophyRoadViewModel>();

    public void UpdateRewardTemplate((StuffData? Reward, bool IsPending, bool IsEnded) road) =>
        RewardStuffTemplate = templates.Replace(RewardStuffTemplate, StuffContextType.Common, road.Reward);

    public void UpdateRewardLabel((StuffData? Reward, bool IsPending, bool IsEnded) road)
    {
        // A reward that can't be shown has no name.
        var name = road.Reward is null ? "" : localizer.Localize(road.Reward.Type switch
        {
            ClientStuffType.Resources_GoldKrobles => "GOLDKROBLES_LABEL",
            ClientStuffType.Resources_Krobles => "KROBLES_LABEL",
            _ => road.Reward.LabelLocalizationKey,
        });
        // The request to wait appears only when the road has ended and nothing is left to take. A
        // pending reward on an ended road still gets the text for taking it.
        TrophyRoadRewardLabel = road is { IsEnded: true, IsPending: false }
            ? localizer.Localize("TITLE_SCREEN_TROPHY_ROAD_WAIT_FOR_UPDATE")
            : $"{localizer.Localize(road.IsPending ? "TITLE_SCREEN_TROPHY_ROAD_GET" : "TITLE_SCREEN_TROPHY_ROAD_UNLOCK_NEXT")} {name}";
        // The pattern also reads the amount, so a reward of three cards gives the number 3
        // followed by the name for that number.
        CardsLabel = road.Reward is { Type: ClientStuffType.CharactersCard, Amount: var cards }
            ? $"{cards.ToStringInvariant()} {new InsideLine(InsideKind.Cards, cards, cards, localizer).Name}"
            : null;
    }

    public void UpdateTrophyRoadReputation((int Current, int Min, int Max, bool IsWaitingForUpdate) reputation)
    {
        var (current, min, max, isWaitingForUpdate) = reputation;
        TrophyRoadCurrentReputationValue = current.ToStringInvariant("D");
        TrophyRoadMaxReputationValue = isWaitingForUpdate ? "" : $"/{max.ToStringInvariant("D")}";
        // With a range from 100 to 200, a reputation of 150 fills half of the bar. Values outside
        // the range are limited, so 250 gives 1 and 50 gives 0. A maximum below 1, as before any
        // reward is known, counts as full and avoids dividing 0 by 0.
        TrophyRoadReputationFillAmount = max < 1 ? 1f : Math.Clamp((float)(current - min) / (max - min), 0f, 1f);
    }

    /// <summary>
    /// Replacing the picture with null removes it from the panel. OnDispose relies on this.
    /// </summary>
    public void DestroyTemplate() => RewardStuffTemplate = templates.Replace(RewardStuffTemplate, StuffContextType.Common, null);

    protected override void OnInitialize()
    {
        // CombineLatest gives nothing until each source has a value, so both streams start with
        // the current ones. Otherwise the labels would stay empty until the reward and the states
        // had both changed.
        var rewards = Model.When(model => model.TrophyRoadRewardStuffData).StartWith(Model.TrophyRoadRewardStuffData);
        var states = Model.WhenAny(model => model.HaveNewAvailableGoals, model => model.IsTrophyRoadEnded)
            .StartWith((Model.HaveNewAvailableGoals, Model.IsTrophyRoadEnded));
        // Only true passes the filter, so the first picture waits for the panel to be visible.
        // After that the last true remains, and a new reward replaces the picture even while the
        // panel is hidden.
        this.When(panel => panel.IsShown).Where(static isShown => isShown)
            .CombineLatest(rewards, states, static (_, reward, state) => (reward, state.Item1, state.Item2))
            .Subscribe(UpdateRewardTemplate).AddTo(Model.CompositeDisposable);
        rewards.CombineLatest(states, static (reward, state) => (reward, state.Item1, state.Item2))
            .Subscribe(UpdateRewardLabel).AddTo(Model.CompositeDisposable);
        // The fourth value is true when nothing is pending and the road has ended. That is the
        // same condition as for the text in UpdateRewardLabel, so the maximum disappears together
        // with the goal.
        Model.WhenAny(model => model.TrophyRoadReputationCurrent, model => model.TrophyRoadReputationRequireMin, model => model.TrophyRoadReputationRequireMax)
            .StartWith((Model.TrophyRoadReputationCurrent, Model.TrophyRoadReputationRequireMin, Model.TrophyRoadReputationRequireMax))
            .CombineLatest(states, static (values, state) => (values.Item1, values.Item2, values.Item3, state is { Item1: false, Item2: true }))
            .Subscribe(UpdateTrophyRoadReputation).AddTo(Model.CompositeDisposable);
    }

    protected override void OnDispose() => DestroyTemplate();
}
