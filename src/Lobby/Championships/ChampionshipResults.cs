using Client.Events.Analytics;
using Client.Rewards;
using Engine;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Badges;
using Game.Common.Entities.Champ;
using Screens.Formatting;

namespace Lobby.Championships;

/// <summary>The result of the last championship, and its rewards.</summary>
public sealed partial class ChampionshipResultsModel(
    IStuffExtractorService stuffs,
    IRoomController roomController,
    IUserProfileController profile,
    ModelCollection<SmallRewardModel> rewards,
    ModelCollection<ParticipantResultsModel> participants,
    ILogger log) : ModelBase<ChampionshipResultsModel>(log)
{
    private IChampionshipsContext? _context;

    [Observable] public partial int LeagueId { get; private set; }

    [Observable] public partial bool IsLeagueFrozen { get; private set; }

    /// <summary>Whether there is no higher league.</summary>
    [Observable] public partial bool IsLastLeague { get; private set; }

    /// <summary>Counted from 0.</summary>
    [Observable] public partial int Place { get; private set; }

    [Observable] public partial UserChampResultStatus Status { get; private set; }

    [Observable] public partial UserBadgesFlags Badges { get; private set; }

    /// <summary>The most important reward for the player's result, even if they have missed it.</summary>
    [Observable] public partial StuffData? BigReward { get; private set; }

    [Observable] public partial bool IsLeagueRewardAlreadyReceived { get; private set; }

    public IReadOnlyList<StuffRewardDescription> RewardsToReceive { get; private set; } = [];

    /// <summary>The other rewards.</summary>
    public ModelCollection<SmallRewardModel> Rewards => rewards;

    public ModelCollection<ParticipantResultsModel> Participants => participants;

    public void InitializeFromData(ChampionshipFinishedData data)
    {
        ArgumentNullException.ThrowIfNull(data);
        LeagueId = data.LeagueId;
        IsLeagueFrozen = data.ChampLeagueInfo.IsFrozen;
        Place = data.User.Place;
        Status = data.User.Status;
        IsLastLeague = data.IsLastLeague;
        Badges = data.User.Badges?.Flags ?? UserBadgesFlags.None;
        RewardsToReceive = data.RewardsToReceive ?? [];
        StuffData[] shownRewards = [.. data.RewardsToDisplay.SelectMany(stuffs.GetParts)];
        BigReward = shownRewards.FirstOrDefault();
        IsLeagueRewardAlreadyReceived = shownRewards.Length > 0
            && (Status >= UserChampResultStatus.Awardee || profile.HasStuffItem(data.RewardsToDisplay[0].StuffId));
        rewards.AddRange(shownRewards.Skip(1), static (reward, tile) => tile.InitializeFromData(reward));
        participants.AddRange(data.Users, (user, row) => row.InitializeFromData(user, data.ChampLeagueInfo));
        // Without a list of rewards there is nothing to report.
        if (data.RewardsToReceive is null)
            return;
        new GameViewEventChampionshipResultScreenAppear(Place, [.. RewardsToReceive.Select(static reward => reward.StuffId)])
        {
            Postfix = Status switch
            {
                UserChampResultStatus.Participant => "Simple",
                UserChampResultStatus.Awardee or UserChampResultStatus.Winner => "Up",
                _ => "Down",
            },
        }.Publish();
    }

    public void MarkFinishedDataSeen() => _context?.MarkChampionshipFinishedDataSeen();

    protected override void OnInitialize() => _context = roomController.Room?.RequestContext<IChampionshipsContext>();

    protected override void OnDispose()
    {
        rewards.Clear();
        participants.Clear();
    }
}

public sealed partial class ChampionshipResultsViewModel(
    IChampionshipResourceHelper pictures,
    ILocalizer localizer,
    IUIManager uiManager,
    ITopControlsController topControls,
    IStuffTemplateProcessor templates,
    ViewModelCollection<SmallRewardViewModel, SmallRewardModel> rewards,
    ViewModelCollection<ParticipantResultsViewModel, ParticipantResultsModel> participants,
    ChampionshipResultsModel model,
    ILogger log) : ViewModelBase<ChampionshipResultsModel, ChampionshipResultsViewModel>(model, log)
{
    private const string RewardState = "Rewards-State";
    private const string ResultState = "Results-State";

    private bool _isClaimed;

    /// <summary>The visible page: the player's rewards, or the ranking.</summary>
    [Observable] public partial string WindowState { get; private set; } = RewardState;

    [Observable] public partial SceneObject? BigReward { get; private set; }

    /// <summary>Whether the player has the league's reward or has missed it, as a group of the view.</summary>
    public string RewardReceivedOrNotStates => Model.IsLeagueRewardAlreadyReceived ? "Recieved-State" : IsParticipant ? "" : "NotReceived-State";

    /// <summary>The medal of winners and awardees.</summary>
    public string? PlaceSprite => Model.Status switch
    {
        UserChampResultStatus.Winner => "icon_championship_gold",
        UserChampResultStatus.Awardee => "icon_championship_silver",
        _ => null,
    };

    /// <summary>Whether the player has already competed in one of the top leagues.</summary>
    public bool HasTopLeagueBadge => Model.Badges.HasFlag(UserBadgesFlags.TopLeague);

    public string LeagueStates => Model.Status switch
    {
        UserChampResultStatus.Awardee or UserChampResultStatus.Winner => Model.IsLastLeague ? "StayLeague-State" : "NextLeague-State",
        UserChampResultStatus.Participant => "StayLeague-State",
        _ => Model.IsLeagueFrozen ? "StayLeague-State" : "PreviousLeague-State",
    };

    public string PlaceStates => Model.Status switch
    {
        UserChampResultStatus.Winner => "PlaceGold-State",
        UserChampResultStatus.Awardee => "PlaceSilver-State",
        _ => "PlaceParticipants-State",
    };

    public string PlaceValueLabel => (Model.Place + 1).ToStringInvariant();

    public string LeagueLabel => localizer.Localize($"LEAGUE_{Model.LeagueId.ToStringInvariant()}_HEADER");

    public string LeagueSprite => pictures.GetSpriteForLeague(Model.LeagueId);

    /// <summary>
    /// The badge of the finished league, or else the player's badge from an earlier top league. Unlike in the list of leagues, the thresholds for
    /// badges are compared with the league counted from 0.
    /// </summary>
    public string? Badge => LeagueRewardsSubViewModel.GetBadge(Model.LeagueId) ?? (HasTopLeagueBadge ? "badge_top_league_1" : null);

    /// <summary>Whether the player gets a reward.</summary>
    public bool IsParticipant => Model.Status >= UserChampResultStatus.Participant;

    /// <summary>Whether the player never had enough krobles to be ranked. There are no missed rewards to show then.</summary>
    public bool IsUnranked => Model.Status == UserChampResultStatus.None;

    /// <summary>Missed rewards are shown faintly.</summary>
    public float RewardsOpacity => Model.Status >= UserChampResultStatus.Participant ? 1f : 0.45f;

    public string ClaimRewardsButtonLabel => localizer.Localize(
        Model.Status >= UserChampResultStatus.Participant ? "CHAMPIONSHIP_END_QUALIFIED_BTN" : "CHAMPIONSHIP_END_NOT_QUALIFIED_BTN");

    public ViewModelCollection<SmallRewardViewModel, SmallRewardModel> Rewards => rewards;

    public ViewModelCollection<ParticipantResultsViewModel, ParticipantResultsModel> Participants => participants;

    public void ClaimRewardsClickHandler()
    {
        Claim();
        CloseScreen();
    }

    public void ChangeStateButtonClickHandler() => WindowState = WindowState == RewardState ? ResultState : RewardState;

    protected override void OnInitialize()
    {
        rewards.Bind(Model.Rewards);
        participants.Bind(Model.Participants);
        Model.CompositeDisposable.Follow(Model, model => model.BigReward, ShowBigReward);
    }

    protected override void OnFocusedChanged(bool isFocused)
    {
        if (isFocused)
            topControls.SetState(TopControlsState.TrophyRoadState);
    }

    protected override void OnDispose()
    {
        ShowBigReward(null);
        rewards.Unbind();
        participants.Unbind();
        // The back button claims and reveals the rewards too.
        Claim();
    }

    private void ShowBigReward(StuffData? reward) => BigReward = templates.Replace(BigReward, StuffContextType.OfferLarge, reward);

    private void Claim()
    {
        if (_isClaimed)
            return;
        _isClaimed = true;
        if (Model.Status >= UserChampResultStatus.Participant && Model.RewardsToReceive.Count > 0)
            uiManager.RevealRewards(Model.RewardsToReceive);
        Model.MarkFinishedDataSeen();
    }
}
