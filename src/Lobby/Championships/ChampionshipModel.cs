using Core.Rx.IoC;
using Game.Common.Entities.Champ;

namespace Lobby.Championships;

/// <summary>The ranking of the player's group, and its rewards.</summary>
public sealed partial class ChampionshipModel(
    IUserProfileController profile,
    IRoomController roomController,
    ITimerManager timerManager,
    ModelCollection<ParticipantModel> champion,
    ModelCollection<ParticipantModel> topVrakels,
    ModelCollection<ParticipantModel> participants,
    ModelCollection<ParticipantModel> qualifications,
    ModelCollection<ParticipantModel> overlaidHelper,
    ISubModelFactory subModelFactory,
    ILogger log) : ModelWithSubModelBase<ChampionshipModel>(subModelFactory, log)
{
    private const int UnknownPlace = -1;

    private readonly ICompositeDisposable _countdown = RxExtensions.CreateCompositeDisposable();
    private IChampionshipsContext? _context;

    [Observable] public partial int SecondsToRefresh { get; private set; }

    /// <summary>Whether the championship has ended and the next one hasn't begun yet.</summary>
    [Observable] public partial bool IsChampionshipOver { get; private set; }

    /// <summary>The time left when the server last replied.</summary>
    [Observable] public partial TimeSpan TimeLeft { get; private set; }

    /// <summary>Null while there is no season.</summary>
    [Observable] public partial ClientChampSeasonInfo? SeasonInfo { get; private set; }

    [Observable] public partial int UserLeagueId { get; private set; }

    /// <summary>The player's place, counted from 0, or -1 while it is unknown.</summary>
    [Observable] public partial int SelfPlace { get; private set; } = UnknownPlace;

    [Observable] public partial UserChampResultStatus SelfChampResultStatus { get; private set; }

    /// <summary>Whether there is no winner yet.</summary>
    [Observable] public partial bool HasFreeChampions { get; private set; }

    /// <summary>Whether fewer players have qualified for this part of the ranking than it has places.</summary>
    [Observable] public partial bool HasFreeTopVrakels { get; private set; }

    /// <inheritdoc cref="HasFreeTopVrakels"/>
    [Observable] public partial bool HasFreeParticipants { get; private set; }

    /// <summary>Whether the group has room for more players.</summary>
    [Observable] public partial bool HasFreeQualifications { get; private set; }

    [Observable] public partial ChampionshipFinishedData? ChampionshipFinishedData { get; private set; }

    /// <summary>The number of awardees, who are promoted like the winner.</summary>
    [Observable] public partial int TopVrakelsCount { get; private set; }

    /// <summary>The number of places for awardees.</summary>
    [Observable] public partial int LeagueTopVrakelsCount { get; private set; }

    [Observable] public partial LeagueRewardsSubModel? Rewards { get; private set; }

    [Observable] public partial ChampionshipGoalSubModel? Goal { get; private set; }

    public ModelCollection<ParticipantModel> Champion => champion;

    public ModelCollection<ParticipantModel> TopVrakels => topVrakels;

    public ModelCollection<ParticipantModel> Participants => participants;

    /// <summary>The players who don't have enough krobles to be ranked yet.</summary>
    public ModelCollection<ParticipantModel> Qualifications => qualifications;

    /// <summary>The player's own row once more. It is shown while the player has scrolled away from the original.</summary>
    public ModelCollection<ParticipantModel> OverlaidHelper => overlaidHelper;

    public void UpdateChampionshipInfo() => _context?.GetChampionshipInfo(withUsers: true, withDefs: true)
        .Subscribe(Apply, error => Log.Error("Unable to get the championship", error)).AddTo(CompositeDisposable);

    protected override void OnInitialize()
    {
        Rewards = CreateSubModel<LeagueRewardsSubModel>().AddTo(CompositeDisposable);
        Goal = CreateSubModel<ChampionshipGoalSubModel>().AddTo(CompositeDisposable);
        _context = roomController.Room?.RequestContext<IChampionshipsContext>();
        UpdateChampionshipInfo();
        _context?.When(context => context.ChampionshipFinishedData).StartWith(_context.ChampionshipFinishedData)
            .Subscribe(data => ChampionshipFinishedData = data).AddTo(CompositeDisposable);
    }

    protected override void OnDispose()
    {
        _countdown.Clear();
        ClearParticipants();
    }

    private void Apply(PlayerMessage.GetChampInfoS2C info)
    {
        // TimeLeft comes after the properties that its subscribers read.
        SeasonInfo = info.Def;
        UserLeagueId = info.League;
        IsChampionshipOver = !info.IsRunning;
        TimeLeft = info.TimeLeft;
        RestartTimer(info.TimeLeft);
        ClearParticipants();
        if (info.Def.GetLeague(info.League) is not { } league)
        {
            // Without a league there are no players and no goal.
            HasFreeChampions = true;
            HasFreeTopVrakels = LeagueTopVrakelsCount > 0;
            HasFreeParticipants = Rewards!.LeagueParticipantsCount > 0;
            HasFreeQualifications = true;
            Goal!.Show(null, info.League, []);
            return;
        }
        Rewards!.Show(info.Def!, info.League);
        ChampBinUserEntry[] users = [.. (info.Users ?? []).OfType<ChampBinUserEntry>()];
        var ownEntry = Array.Find(users, user => user.UserId == profile.ProfileId);
        foreach (var user in users)
        {
            var isRanked = user.Score >= league.ScoreThreshold;
            if (user.Status == UserChampResultStatus.Winner)
                Add(champion, user);
            else if (user.Status == UserChampResultStatus.Awardee)
                Add(topVrakels, user);
            else if (isRanked)
                Add(participants, user);
            // Players without enough krobles are listed here whatever their status is.
            if (!isRanked)
                Add(qualifications, user);
        }
        if (ownEntry is not null)
        {
            Add(overlaidHelper, ownEntry);
            SelfPlace = ownEntry.Place;
            SelfChampResultStatus = ownEntry.Status;
        }
        TopVrakelsCount = topVrakels.Count;
        LeagueTopVrakelsCount = league.GetPlaces(1);
        Goal!.Show(info.Def!, info.League, users);
        HasFreeChampions = champion.Count == 0;
        HasFreeTopVrakels = topVrakels.Count < league.GetPlaces(1);
        HasFreeParticipants = participants.Count < league.GetPlaces(2);
        HasFreeQualifications = users.Length < league.BinSize;

        void Add(ModelCollection<ParticipantModel> band, ChampBinUserEntry user) =>
            band.AddNew((user, league, ownEntry), static (data, row) =>
            {
                row.InitializeFromData(data.user, data.league);
                row.Compare(data.ownEntry);
            });
    }

    private void RestartTimer(TimeSpan timeLeft)
    {
        _countdown.Clear();
        var timer = timerManager.GetCountdownClientTimer(timeLeft).AddTo(_countdown);
        _countdown.Follow(timer, timer => timer.TimeLeftInSeconds, seconds => SecondsToRefresh = seconds);
        timer.When(timer => timer.IsExpired).Where(static isExpired => isExpired).Subscribe(_ => UpdateChampionshipInfo()).AddTo(_countdown);
    }

    private void ClearParticipants()
    {
        (SelfPlace, TopVrakelsCount) = (UnknownPlace, 0);
        foreach (var band in new[] { champion, topVrakels, participants, qualifications, overlaidHelper })
            band.Clear();
    }
}
