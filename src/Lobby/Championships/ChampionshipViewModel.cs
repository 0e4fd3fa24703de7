using Client.Events.Analytics;
using Client.Skeletons;
using Core.Client.Vellum.UI.Extensions;
using Game.Common.Entities.Champ;
using Lobby.Shop;
using Screens.Formatting;
using Screens.Skeletons;

namespace Lobby.Championships;

/// <summary>The ranking of the weekly championship. The player's own row stays visible while they scroll.</summary>
public sealed partial class ChampionshipViewModel(
    ILocalizer localizer,
    ITopControlsController topControls,
    IUIManager uiManager,
    IUserProfileController profile,
    ISkeltaSkeletonManager skeletons,
    ViewModelCollection<ParticipantViewModel, ParticipantModel> champion,
    ViewModelCollection<ParticipantViewModel, ParticipantModel> topVrakels,
    ViewModelCollection<ParticipantViewModel, ParticipantModel> participants,
    ViewModelCollection<ParticipantViewModel, ParticipantModel> qualifications,
    ViewModelCollection<ParticipantViewModel, ParticipantModel> overlaidHelper,
    ChampionshipModel model,
    ISubViewModelFactory subViewModelFactory,
    ILogger log) : ViewModelWithSubViewModelBase<ChampionshipModel, ChampionshipViewModel>(model, subViewModelFactory, log)
{
    // The heights of the player's own row, in interface units.
    private const float SmallRow = 75f;
    private const float LargeRow = 100f;

    private PlayerFigure? _figure;

    // Set when the player visits the shop, where a purchase may raise their score in the ranking.
    private bool _shouldBeDataUpdated;

    [Observable] public partial LeagueRewardsSubViewModel? Rewards { get; private set; }

    [Observable] public partial ChampionshipGoalSubViewModel? Goal { get; private set; }

    /// <summary>The player's character, which hangs on to the player's row.</summary>
    [Observable] public partial ISkeltaSkeletonBuilderResult? PlayerSkeltaSkeletonBuilderResult { get; private set; }

    public int PlayerIndex => Model.SelfPlace;

    /// <summary>Whether there is a row for the character. There is none once the championship has ended.</summary>
    public bool HasRow => PlayerIndex >= 0;

    public float PlayerElementHeight => Model.SelfChampResultStatus < UserChampResultStatus.Awardee ? SmallRow : LargeRow;

    public string ChampionshipLeftTimeValue => Model.SecondsToRefresh.SecondsToUIFormat(localizer);

    public string TimerLabel => localizer.Localize(Model.IsChampionshipOver ? "CHAMPIONSHIP_START_AT" : "CHAMPIONSHIP_END_IN");

    /// <summary>Whether to show that a place is free.</summary>
    public bool IsSearchChampionActive => Model.HasFreeChampions;

    /// <inheritdoc cref="IsSearchChampionActive"/>
    public bool IsSearchTopVrakelsActive => Model.HasFreeTopVrakels;

    /// <inheritdoc cref="IsSearchChampionActive"/>
    public bool IsSearchParticipantsActive => Model.HasFreeParticipants;

    /// <inheritdoc cref="IsSearchChampionActive"/>
    public bool IsSearchQualificationActive => Model.HasFreeQualifications;

    /// <summary>The number of awardees, and of places for them.</summary>
    public string TopVrakelsCounter => $"{Model.TopVrakelsCount.ToStringInvariant()}/{Model.LeagueTopVrakelsCount.ToStringInvariant()}";

    /// <summary>The text for free places.</summary>
    public string SearchLabel => localizer.Localize(Model.IsChampionshipOver ? "CHAMPIONSHIP_SEARCH_WAITING" : "CHAMPIONSHIP_SEARCH_QUALIFY");

    public ViewModelCollection<ParticipantViewModel, ParticipantModel> Champion => champion;

    public ViewModelCollection<ParticipantViewModel, ParticipantModel> TopVrakels => topVrakels;

    public ViewModelCollection<ParticipantViewModel, ParticipantModel> Participants => participants;

    public ViewModelCollection<ParticipantViewModel, ParticipantModel> Qualifications => qualifications;

    public ViewModelCollection<ParticipantViewModel, ParticipantModel> OverlaidHelper => overlaidHelper;

    public void LeaguesClickHandler()
    {
        if (Model.SeasonInfo is { } season)
            uiManager.ShowView<ChampionshipLeaguesViewModel, ChampionshipLeaguesModel>()?.InitializeFromData(Model.UserLeagueId, season);
        else
            uiManager.SystemMessage("CHAMP_TITLE", "CHAMP_SEASON_OVER").WithButton("BUTTON_OKAY_TEXT", null, isHighlighted: false);
    }

    public void RulesClickHandler() => uiManager.ShowView<ChampionshipRulesViewModel>();

    /// <summary>Opens the shop at the bonuses, some of which raise the player's score in the ranking.</summary>
    public void ShopClickHandler()
    {
        uiManager.ShowView<ShopViewModel, ShopModel>()?.SetCategory(ClientStoreGroupType.Bonuses);
        _shouldBeDataUpdated = true;
    }

    protected override void OnInitialize()
    {
        BindSubViewModel(model => model.Rewards, viewModel => viewModel.Rewards);
        BindSubViewModel(model => model.Goal, viewModel => viewModel.Goal);
        _figure = new PlayerFigure(skeletons, Log, figure => PlayerSkeltaSkeletonBuilderResult = figure);
        if (profile.Characters.GetValueOrDefault(profile.SelectedItems?.Character ?? 0) is { } character)
            _figure.Show(PlayerDescriptor.FromSkinId(character.Skin));
        champion.Bind(Model.Champion);
        topVrakels.Bind(Model.TopVrakels);
        participants.Bind(Model.Participants);
        qualifications.Bind(Model.Qualifications);
        overlaidHelper.Bind(Model.OverlaidHelper);
        Model.CompositeDisposable.Follow(Model, model => model.ChampionshipFinishedData, data =>
        {
            if (data is not null)
                uiManager.ShowView<ChampionshipResultsViewModel, ChampionshipResultsModel>()?.InitializeFromData(data);
        });
        Model.When(model => model.TimeLeft).Subscribe(ShowSchedule).AddTo(Model.CompositeDisposable);
    }

    protected override void OnFocusedChanged(bool isFocused)
    {
        if (!isFocused)
            return;
        topControls.SetState(TopControlsState.TrophyRoadState);
        if (!_shouldBeDataUpdated)
            return;
        _shouldBeDataUpdated = false;
        Model.UpdateChampionshipInfo();
    }

    protected override void OnDispose()
    {
        PlayerSkeltaSkeletonBuilderResult = null;
        _figure?.Show(null);
        champion.Unbind();
        topVrakels.Unbind();
        participants.Unbind();
        qualifications.Unbind();
        overlaidHelper.Unbind();
    }

    /// <summary>Shows when the next championship begins, unless one is running or the result of the last one hasn't been seen yet.</summary>
    private void ShowSchedule(TimeSpan timeLeft)
    {
        if (Model.IsChampionshipOver && timeLeft > TimeSpan.Zero && Model.ChampionshipFinishedData is null)
            uiManager.ShowView<ChampionshipScheduleViewModel, ChampionshipScheduleModel>()?.SetTime(timeLeft);
    }
}

public sealed class ChampionshipView : ViewBase<ChampionshipViewModel>
{
    protected override void OnEnable() => new GameViewEventChampionshipScreenAppear().Publish();
}
