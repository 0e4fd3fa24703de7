using Core.Rx.IoC;
using Game.Common.Entities.Champ;

namespace Lobby.Championships;

/// <summary>The player's group, from the winner down to those who have hardly begun, and what there is to win.</summary>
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
    private const int Nowhere = -1;

    private readonly ICompositeDisposable _countdown = RxExtensions.CreateCompositeDisposable();
    private IChampionshipsContext? _context;

    [Observable] public partial int SecondsToRefresh { get; private set; }

    /// <summary>The next one hasn't begun yet.</summary>
    [Observable] public partial bool IsChampionshipOver { get; private set; }

    /// <summary>As the server has just said.</summary>
    [Observable] public partial TimeSpan TimeLeft { get; private set; }

    /// <summary>None while there is no season.</summary>
    [Observable] public partial ClientChampSeasonInfo? SeasonInfo { get; private set; }

    [Observable] public partial int UserLeagueId { get; private set; }

    /// <summary>From 0; below it while nobody knows.</summary>
    [Observable] public partial int SelfPlace { get; private set; } = Nowhere;

    [Observable] public partial UserChampResultStatus SelfChampResultStatus { get; private set; }

    /// <summary>Nobody has won so far.</summary>
    [Observable] public partial bool HasFreeChampions { get; private set; }

    /// <summary>There are more places than players who have enough for them.</summary>
    [Observable] public partial bool HasFreeTopVrakels { get; private set; }

    /// <inheritdoc cref="HasFreeTopVrakels"/>
    [Observable] public partial bool HasFreeParticipants { get; private set; }

    /// <summary>The group isn't full.</summary>
    [Observable] public partial bool HasFreeQualifications { get; private set; }

    [Observable] public partial ChampionshipFinishedData? ChampionshipFinishedData { get; private set; }

    /// <summary>Who has reached the second group, which goes up like the winner.</summary>
    [Observable] public partial int TopVrakelsCount { get; private set; }

    /// <summary>There is room for so many.</summary>
    [Observable] public partial int LeagueTopVrakelsCount { get; private set; }

    [Observable] public partial LeagueRewardsSubModel? Rewards { get; private set; }

    [Observable] public partial ChampionshipGoalSubModel? Goal { get; private set; }

    public ModelCollection<ParticipantModel> Champion => champion;

    public ModelCollection<ParticipantModel> TopVrakels => topVrakels;

    public ModelCollection<ParticipantModel> Participants => participants;

    /// <summary>Those who don't have enough yet.</summary>
    public ModelCollection<ParticipantModel> Qualifications => qualifications;

    /// <summary>The player's own row once more, for when he has scrolled away from it.</summary>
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
        // The time comes last: whoever hears of it wants to know whose it is.
        (SeasonInfo, UserLeagueId, IsChampionshipOver, TimeLeft) = (info.Def, info.League, !info.IsRunning, info.TimeLeft);
        RestartTimer(info.TimeLeft);
        ClearParticipants();
        if (info.Def.GetLeague(info.League) is not { } league)
        {
            // Nobody holds a place any more, and there is nothing to go for.
            (HasFreeChampions, HasFreeTopVrakels) = (true, LeagueTopVrakelsCount > 0);
            (HasFreeParticipants, HasFreeQualifications) = (Rewards!.LeagueParticipantsCount > 0, true);
            Goal!.Show(null, info.League, []);
            return;
        }
        Rewards!.Show(info.Def!, info.League);
        ChampBinUserEntry[] users = [.. (info.Users ?? []).OfType<ChampBinUserEntry>()];
        var own = Array.Find(users, user => user.UserId == profile.ProfileId);
        foreach (var user in users)
        {
            var isRanked = user.Score >= league.ScoreThreshold;
            if (user.Status == UserChampResultStatus.Winner)
                Add(champion, user);
            else if (user.Status == UserChampResultStatus.Awardee)
                Add(topVrakels, user);
            else if (isRanked)
                Add(participants, user);
            // Whatever his status is.
            if (!isRanked)
                Add(qualifications, user);
        }
        if (own is not null)
        {
            Add(overlaidHelper, own);
            (SelfPlace, SelfChampResultStatus) = (own.Place, own.Status);
        }
        (TopVrakelsCount, LeagueTopVrakelsCount) = (topVrakels.Count, league.GetPlaces(1));
        Goal!.Show(info.Def!, info.League, users);
        HasFreeChampions = champion.Count == 0;
        (HasFreeTopVrakels, HasFreeParticipants) = (topVrakels.Count < league.GetPlaces(1), participants.Count < league.GetPlaces(2));
        HasFreeQualifications = users.Length < league.BinSize;

        void Add(ModelCollection<ParticipantModel> band, ChampBinUserEntry user) =>
            band.AddNew((user, league, own), static (data, row) =>
            {
                row.InitializeFromData(data.user, data.league);
                row.Compare(data.own);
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
        (SelfPlace, TopVrakelsCount) = (Nowhere, 0);
        foreach (var band in new[] { champion, topVrakels, participants, qualifications, overlaidHelper })
            band.Clear();
    }
}
