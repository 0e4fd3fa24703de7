/*
 * Shows the state of the championship on the title screen and keeps it up to date. The sub-model
 * follows the championship context, runs a countdown to its expire time and requests fresh data
 * once that has passed. Which championship and which result the player has looked at is stored
 * with the seen entities under one category, and UpdateSeen derives both markers from there. The
 * sub-view-model formats these values, and opening the ranking through it writes the seen entries
 * back.
 */
using Core.Rx.IoC;
using Game.Common.Definitions.Enums;
using Lobby.Championships;
using Screens.Formatting;

namespace Lobby.TitleScreen;

/// <summary>The time until the championship ends or the next one begins. After that, the server is asked for the new state.</summary>
public sealed partial class TitleScreenChampionshipSubModel(
    IRoomController roomController, ISeenEntitiesManager seenEntities, IUserProfileController profile, ITimerManager timerManager, ILogger log)
    : SubModelBase<TitleScreenChampionshipSubModel>(log)
{
    /// <summary>
    /// Holds the timer of the current expire time. It is separate from CompositeDisposable so that
    /// a new time can replace the timer alone.
    /// </summary>
    private readonly ICompositeDisposable _countdown = RxExtensions.CreateCompositeDisposable();
    private IChampionshipsContext? _context;
    /// <summary>
    /// True from sending a request until its answer or failure, so that only one is under way at a
    /// time.
    /// </summary>
    private bool _isRequesting;

    [Observable] public partial bool IsChampionshipAvailable { get; private set; }

    [Observable] public partial bool IsRunning { get; private set; }

    [Observable] public partial int CurrentLeague { get; private set; }

    /// <summary>
    /// Stays 0 until a timer has been started, which IsTimeKnown relies on.
    /// </summary>
    [Observable] public partial int SecondsToRefresh { get; private set; }

    /// <summary>Whether the player hasn't looked at the championship yet.</summary>
    [Observable] public partial bool IsNewChampionship { get; private set; }

    /// <summary>Whether the championship has ended and the player hasn't seen the result yet.</summary>
    [Observable] public partial bool IsResultNew { get; private set; }

    [Observable] public partial ChampionshipPlaceChangedData? PlaceChangedData { get; private set; }

    public void MarkChampionshipSeen()
    {
        // Drops the category's earlier entries first, so only the entries of the present
        // championship remain.
        seenEntities.Delete(Category.Championship);
        var id = ConvertChampId(_context?.ChampionshipId ?? 0);
        // While the championship runs, only its own id is marked. The result id stays unseen, and
        // so IsResultNew can become true when the championship ends.
        seenEntities.MarkAsSeen(Category.Championship, id);
        if (!IsRunning)
            seenEntities.MarkAsSeen(Category.Championship, GetResultId(id));
    }

    public void MarkPlaceChangedDataSeen() => _context?.MarkChampionshipPlaceChangedDataSeen();

    protected override void OnInitialize()
    {
        if (roomController.Room?.RequestContext<IChampionshipsContext>() is not { } context)
            return;
        // Must be set before the subscriptions, since UpdateSeen and TryToForceDataUpdate read the
        // field.
        _context = context;
        // Comes before the subscription to ExpireTime, because UpdateRefillingTimer ignores a time
        // that arrives while this flag is false.
        CompositeDisposable.Follow(profile, profile => profile.AvailableFeatures, features => IsChampionshipAvailable = features.Contains(FeatureCode.Champs));
        CompositeDisposable.Follow(context, context => context.IsChampionshipActive, isActive =>
        {
            // UpdateSeen reads IsRunning, so the flag has to be set first.
            IsRunning = isActive;
            UpdateSeen();
        });
        CompositeDisposable.Follow(context, context => context.LeagueId, league => CurrentLeague = league);
        CompositeDisposable.Follow(context, context => context.ExpireTime, UpdateRefillingTimer);
        CompositeDisposable.Follow(context, context => context.ChampionshipPlaceChangedData, data => PlaceChangedData = data);
        CompositeDisposable.Follow(context, context => context.ChampionshipId, _ => UpdateSeen());
        seenEntities.OnSeenInfoChanged.Where(static category => category == Category.Championship).Subscribe(_ => UpdateSeen()).AddTo(CompositeDisposable);
        CompositeDisposable.Follow(this, model => model.IsChampionshipAvailable, isAvailable =>
        {
            // A default time means that none has been reported yet, so no timer could trigger the
            // request.
            if (isAvailable && context.ExpireTime == default)
                TryToForceDataUpdate();
        });
    }

    protected override void OnDispose() => _countdown.Clear();

    /// <summary>Shortens the id to 32 bits, as for all seen entities.</summary>
    private static int ConvertChampId(long id) => (int)id ^ (int)(id >> 32);

    /// <summary>
    /// Gives the result an entry of its own beside the championship in the same category. The
    /// complement always differs from the id: 5 becomes -6.
    /// </summary>
    private static int GetResultId(int id) => ~id;

    private void UpdateSeen()
    {
        // An id of 0 counts as no championship, and the markers then keep their values.
        if (_context is not { ChampionshipId: not 0 } context)
            return;
        var id = ConvertChampId(context.ChampionshipId);
        IsNewChampionship = !seenEntities.WasSeen(Category.Championship, id);
        IsResultNew = !IsRunning && !seenEntities.WasSeen(Category.Championship, GetResultId(id));
    }

    private void UpdateRefillingTimer(DateTime expireTime)
    {
        // Returns before the countdown is cleared, so a default time leaves a running timer alone.
        if (!IsChampionshipAvailable || expireTime == default)
            return;
        _countdown.Clear();
        var timer = timerManager.GetClientServerTimerWithMandatoryCall(expireTime).AddTo(_countdown);
        _countdown.Follow(timer, timer => timer.TimeLeftInSeconds, seconds => SecondsToRefresh = seconds);
        // StartWith also covers a timer that has already expired when it is subscribed to. Without
        // it, such a time would depend on a later change of IsExpired.
        timer.When(timer => timer.IsExpired).StartWith(timer.IsExpired).Where(static isExpired => isExpired).Subscribe(_ => TryToForceDataUpdate())
            .AddTo(_countdown);
    }

    private void TryToForceDataUpdate()
    {
        if (_isRequesting)
            return;
        // Set before subscribing, because an answer that arrives immediately would otherwise reset
        // the flag too early and leave it stuck on true.
        _isRequesting = true;
        // The answer itself isn't used here. New values reach the model through the context
        // properties followed in OnInitialize.
        _context!.GetChampionshipInfo(withUsers: false, withDefs: false).Subscribe(
            _ => _isRequesting = false,
            error =>
            {
                _isRequesting = false;
                Log.Error("Unable to get the championship", error);
            }).AddTo(CompositeDisposable);
    }
}

/// <summary>The button that opens the ranking.</summary>
public sealed partial class TitleScreenChampionshipSubViewModel(
    TitleScreenChampionshipSubModel model, IUIManager uiManager, ILocalizer localizer, IChampionshipResourceHelper pictures, ILogger log)
    : SubViewModelBase<TitleScreenChampionshipSubModel, TitleScreenChampionshipSubViewModel>(model, log)
{
    public bool IsChampionshipAvailable => Model.IsChampionshipAvailable;

    /// <summary>
    /// The key contains the league number as it is, so league 0 uses LEAGUE_0_HEADER, while
    /// LeagueId adds one and gives 1 for it.
    /// </summary>
    public string LeagueLabel => localizer.Localize($"LEAGUE_{Model.CurrentLeague.ToStringInvariant()}_HEADER");

    public string LeagueId => (Model.CurrentLeague + 1).ToStringInvariant();

    public string LeagueSprite => pictures.GetSpriteForLeague(Model.CurrentLeague);

    public string TimerLabel => localizer.Localize(Model.IsRunning ? "CHAMPIONSHIP_END_IN" : "CHAMPIONSHIP_START_AT");

    /// <summary>Whether the server has reported the time, which happens after the lobby has opened.</summary>
    public bool IsTimeKnown => Model.SecondsToRefresh > 0;

    public string ChampionshipLeftTimeValue => Model.SecondsToRefresh.SecondsToUIFormat(localizer);

    public bool ChampionshipButtonNotificationShown => Model.IsNewChampionship;

    public bool IsResultNew => Model.IsResultNew;

    /// <summary>Whether the player has climbed in the ranking and hasn't seen it yet.</summary>
    public bool IsReadyToShowPopup => IsShown && Model.PlaceChangedData is { } change && change.PlaceNew < change.PlaceOld;

    public void ClickHandler()
    {
        // A championship may also begin or end while the ranking is open.
        if (uiManager.ShowView<ChampionshipViewModel, ChampionshipModel>() is { } ranking)
            ranking.CompositeDisposable.Follow(ranking, ranking => ranking.TimeLeft, _ => Model.MarkChampionshipSeen());
    }

    /// <summary>
    /// Refuses only a missing change. Whether the place has improved is tested by
    /// IsReadyToShowPopup.
    /// </summary>
    public void ShowPopup()
    {
        if (Model.PlaceChangedData is not { } change)
            return;
        uiManager.ShowView<ChampionshipPlaceChangedViewModel, ChampionshipPlaceChangedModel>()?.InitializeFromData(change);
        Model.MarkPlaceChangedDataSeen();
    }
}
