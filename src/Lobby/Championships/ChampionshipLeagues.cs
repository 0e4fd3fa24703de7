/*
 * Lists the leagues of a season as rows and shows the rewards of the selected one. The list model
 * walks the season, fills one entry per league and subscribes to its selections. A click goes from
 * the row's view model through the entry model's subject back to the list model, which updates the
 * shared rewards panel and the selection flag of all rows. The list model has to be initialized
 * before it gets its data, because the rewards panel is created then.
 */
using Client.Events.Analytics;
using Client.Rewards;
using Core.Rx.IoC;
using Game.Common.Entities.Champ;
using Screens.Formatting;

namespace Lobby.Championships;

/// <summary>All leagues of the season, and the rewards of the selected one.</summary>
public sealed partial class ChampionshipLeaguesModel(
    IUserProfileController profile, ModelCollection<LeagueEntryModel> leagueEntries, ISubModelFactory subModelFactory, ILogger log)
    : ModelWithSubModelBase<ChampionshipLeaguesModel>(subModelFactory, log)
{
    /// <summary>
    /// Null until InitializeFromData, which sets it ahead of the first selection. Later clicks
    /// carry just a league id and look up the rest here.
    /// </summary>
    private ClientChampSeasonInfo? _season;

    [Observable] public partial LeagueRewardsSubModel? Rewards { get; private set; }

    public ModelCollection<LeagueEntryModel> LeagueEntries => leagueEntries;

    /// <param name="userLeagueId">The player's league.</param>
    /// <param name="season">The season with all its leagues.</param>
    public void InitializeFromData(int userLeagueId, ClientChampSeasonInfo season)
    {
        _season = season;
        // League ids run from 0 without gaps, so the first id that has no league ends the list.
        for (var i = 0; season.GetLeague(i) is not null; i++)
        {
            // Subscribing has to follow the entry's own InitializeFromData, which creates the
            // subject behind LeagueSelected. Leagues up to the player's highest one count as
            // passed: with LeagueMax 2, these are ids 0, 1 and 2. Without championship data the
            // limit is 0, so just the lowest league is passed.
            leagueEntries.AddNew(i, (id, entry) => entry.InitializeFromData(
                season, id, isCurrent: id == userLeagueId, isPassed: id <= (profile.ProfileChamp?.LeagueMax ?? 0)))
                .LeagueSelected.Subscribe(Select).AddTo(CompositeDisposable);
        }
        // Comes after the loop, since the rows must exist to be marked. It takes the same path as
        // a click, so the panel and the marked row agree from the start.
        Select(userLeagueId);
    }

    protected override void OnInitialize() => Rewards = CreateSubModel<LeagueRewardsSubModel>().AddTo(CompositeDisposable);

    protected override void OnDispose() => leagueEntries.Clear();

    /// <summary>
    /// Compares every row with the id, so one pass marks the new row and clears the previous one.
    /// If the id isn't in the list, no row stays marked.
    /// </summary>
    private void Select(int leagueId)
    {
        Rewards!.Show(_season!, leagueId);
        foreach (var entry in leagueEntries)
            entry.IsSelected = entry.LeagueId == leagueId;
    }
}

public sealed partial class LeagueEntryModel(
    IStuffExtractorService stuffs, IUserProfileController profile, ModelCollection<RewardModel> rewards, ILogger log) : ModelBase<LeagueEntryModel>(log)
{
    private ISubject<int>? _leagueSelected;

    [Observable] public partial int LeagueId { get; private set; }

    /// <summary>Whether the player is in this league.</summary>
    [Observable] public partial bool IsCurrentLeague { get; private set; }

    /// <summary>Whether the player has ever reached this league.</summary>
    [Observable] public partial bool IsPassed { get; private set; }

    [Observable] public partial bool IsSelected { get; set; }

    [Observable] public partial bool IsLeagueFireproof { get; private set; }

    [Observable] public partial bool IsRewardReceived { get; private set; }

    /// <summary>The reward for promotion to the next league.</summary>
    public ModelCollection<RewardModel> Rewards => rewards;

    /// <summary>
    /// Must not be read before initialization, when OnInitialize creates the subject.
    /// </summary>
    public IObservable<int> LeagueSelected => _leagueSelected!;

    public void InitializeFromData(ClientChampSeasonInfo season, int id, bool isCurrent, bool isPassed)
    {
        Initialize();
        LeagueId = id;
        IsCurrentLeague = isCurrent;
        IsPassed = isPassed;
        IsLeagueFireproof = season.IsFireproof(id);
        // Slot 0 holds the promotion reward, the same slot that ChampionshipGoalSubModel checks.
        // An id without a league gives null.
        var reward = season.GetLeague(id)?.GetReward(0);
        var rewardData = stuffs.GetData(reward);
        IsRewardReceived = LeagueRewardsSubModel.IsReceived(profile, rewardData, reward, id);
        // A reward without data leaves the row without a tile.
        if (rewardData is not null)
            rewards.AddNew(rewardData, static (rewardData, tile) => tile.InitializeFromData(rewardData));
    }

    /// <summary>
    /// Leaves IsSelected alone: the list model sets it when the id arrives, because it has to clear
    /// the other rows as well.
    /// </summary>
    public void Select() => _leagueSelected!.OnNext(LeagueId);

    protected override void OnInitialize() => _leagueSelected = RxExtensions.CreateSubject<int>().AddTo(CompositeDisposable);

    protected override void OnDispose() => rewards.Clear();
}

public sealed partial class ChampionshipLeaguesViewModel(
    ITopControlsController topControls,
    ViewModelCollection<LeagueEntryViewModel, LeagueEntryModel> leagueEntries,
    ChampionshipLeaguesModel model,
    ISubViewModelFactory subViewModelFactory,
    ILogger log) : ViewModelWithSubViewModelBase<ChampionshipLeaguesModel, ChampionshipLeaguesViewModel>(model, subViewModelFactory, log)
{
    [Observable] public partial LeagueRewardsSubViewModel? Rewards { get; private set; }

    public ViewModelCollection<LeagueEntryViewModel, LeagueEntryModel> LeagueEntries => leagueEntries;

    protected override void OnInitialize()
    {
        // Rewards gets its value through this binding; nothing else in the class assigns it.
        BindSubViewModel(model => model.Rewards, viewModel => viewModel.Rewards);
        leagueEntries.Bind(Model.LeagueEntries);
    }

    protected override void OnFocusedChanged(bool isFocused)
    {
        if (isFocused)
            topControls.SetState(TopControlsState.TrophyRoadState);
    }

    protected override void OnDispose() => leagueEntries.Unbind();
}

public sealed class ChampionshipLeaguesView : ViewBase<ChampionshipLeaguesViewModel>
{
    protected override void OnEnable() => new GameViewEventChampionshipLeagueScreenAppear().Publish();
}

public sealed partial class LeagueEntryViewModel(
    IChampionshipResourceHelper pictures,
    ILocalizer localizer,
    ViewModelCollection<RewardViewModel, RewardModel> rewards,
    LeagueEntryModel model,
    ILogger log) : ViewModelBase<LeagueEntryModel, LeagueEntryViewModel>(model, log)
{
    public string Name => localizer.Localize($"LEAGUE_{Model.LeagueId.ToStringInvariant()}_HEADER");

    public string LeagueSprite => pictures.GetSpriteForLeague(Model.LeagueId);

    /// <summary>
    /// Counted from 1 for display, so id 0 is shown as "1". The localization key and the sprite use
    /// the id counted from 0.
    /// </summary>
    public string LeagueId => (Model.LeagueId + 1).ToStringInvariant();

    public bool IsSelected => Model.IsSelected;

    public bool IsPassed => Model.IsPassed;

    public bool IsCurrentPlayerLeague => Model.IsCurrentLeague;

    public bool IsLeagueFireproof => Model.IsLeagueFireproof;

    public bool IsRewardReceived => Model.IsRewardReceived;

    public ViewModelCollection<RewardViewModel, RewardModel> Rewards => rewards;

    public void ClickHandler() => Model.Select();

    protected override void OnInitialize() => rewards.Bind(Model.Rewards);

    protected override void OnDispose() => rewards.Unbind();
}
