/*
 * Replays the player's rise in a ranking. The rows are loaded in their final order, then their
 * Place values are set back to the old ranking, so index and Place differ until the replay is
 * over. As SelfIndex is moved from the old place to the new one, the model gives each passed row
 * its final place. The view model forwards the index and publishes events for the stages of the
 * animation. Before InitializeFromData, the index reads -1 and setting it moves no row.
 */
using Game.Client.Vellum.GameViewEvents.Championships;
using Game.Common.Entities.Champ;
using Screens.Formatting;

namespace Lobby.Championships;

/// <summary>The ranking after a change of the player's place. The player's row moves from its old place to the new one, step by step.</summary>
public sealed partial class ChampionshipPlaceChangedModel(ModelCollection<ParticipantPlaceModel> participants, ILogger log)
    : ModelBase<ChampionshipPlaceChangedModel>(log)
{
    private ParticipantPlaceModel? _ownParticipant;

    [Observable] public partial int LeagueId { get; private set; }

    /// <summary>The old and the new place, both -1 until they are known.</summary>
    [Observable] public partial (int Old, int New) PlaceChangedData { get; private set; } = (-1, -1);

    [Observable] public partial ClientChampSeasonInfo? SeasonInfo { get; private set; }

    /// <summary>The players in their new order.</summary>
    public ModelCollection<ParticipantPlaceModel> Participants => participants;

    /// <summary>
    /// The Place of the player's row, not its index in the list, which stays the same throughout.
    /// </summary>
    public int SelfIndex
    {
        get => _ownParticipant?.Place ?? -1;
        set
        {
            if (_ownParticipant is null)
                return;
            // Read before it is overwritten, because it bounds the loop. Going from 5 to 3 in one
            // call gives rows 4 and 5 their final places.
            var before = _ownParticipant.Place;
            _ownParticipant.Place = value;
            // Move all rows that the player has passed since the last call. At a low frame rate, that may be several.
            for (var i = value + 1; i <= before && i < participants.Count; i++)
                participants[i].Place = i;
        }
    }

    public void InitializeFromData(ChampionshipPlaceChangedData data)
    {
        ArgumentNullException.ThrowIfNull(data);
        (LeagueId, SeasonInfo) = (data.LeagueId, data.SeasonInfo);
        // The season must contain this league, since the rows are filled from it.
        var league = data.SeasonInfo.GetLeague(data.LeagueId)!;
        participants.AddRange(data.Users, (user, row) => row.InitializeFromData(user, league));
        _ownParticipant = participants.FirstOrDefault(static row => row.IsSelf);
        // Needs the filled rows, whose index has to equal their new place.
        Rewind(data.PlaceOld, data.PlaceNew);
        // Set last, so that whoever reacts to it finds the rows already in their old order.
        PlaceChangedData = (data.PlaceOld, data.PlaceNew);
    }

    protected override void OnDispose() => participants.Clear();

    /// <summary>
    /// Restores the old ranking. For a rise from 5 to 2, row 2 gets place 5, and rows 3, 4 and 5
    /// move up to 2, 3 and 4. The new place must be a valid index, while an old place beyond the
    /// list merely ends the loop early.
    /// </summary>
    private void Rewind(int placeOld, int placeNew)
    {
        participants[placeNew].Place = placeOld;
        for (var i = placeNew + 1; i <= placeOld && i < participants.Count; i++)
            participants[i].Place--;
    }
}

public sealed partial class ChampionshipPlaceChangedViewModel(
    IChampionshipResourceHelper pictures,
    ILocalizer localizer,
    IUIManager uiManager,
    ViewModelCollection<ParticipantPlaceViewModel, ParticipantPlaceModel> participants,
    ChampionshipPlaceChangedModel model,
    ILogger log) : ViewModelBase<ChampionshipPlaceChangedModel, ChampionshipPlaceChangedViewModel>(model, log)
{
    public string LeagueLabel => localizer.Localize($"LEAGUE_{Model.LeagueId.ToStringInvariant()}_HEADER");

    public string LeagueId => (Model.LeagueId + 1).ToStringInvariant();

    public string LeagueSprite => pictures.GetSpriteForLeague(Model.LeagueId);

    public (int Old, int New) PlaceChangedData => Model.PlaceChangedData;

    /// <summary>The current position of the player's row.</summary>
    [WatchedByHand]
    public int SelfIndex
    {
        get => Model.SelfIndex;
        set
        {
            // A negative index stands for an unknown place, so it neither moves rows nor publishes
            // the event.
            if (value < 0)
                return;
            Model.SelfIndex = value;
            new GameViewEventPlaceChange().Publish();
        }
    }

    public ViewModelCollection<ParticipantPlaceViewModel, ParticipantPlaceModel> Participants => participants;

    public void CloseClickHandler() => CloseScreen();

    public void LeagueRewardClickHandler()
    {
        // Without a season there is nothing to list, so the screen just closes.
        if (Model.SeasonInfo is { } season)
            uiManager.ShowView<ChampionshipLeaguesViewModel, ChampionshipLeaguesModel>()?.InitializeFromData(Model.LeagueId, season);
        CloseScreen();
    }

    public void OnBeginScaleAnimation() => new GameViewEventPlaceChangeBegin().Publish();

    public void OnEndScaleAnimation()
    {
        // Rows are in their new order, so the new place is also the index. If it is -1 or outside
        // the list, the effect is skipped, but the end event still goes out.
        if (Model.PlaceChangedData.New is >= 0 and var place && place < participants.Count)
            participants[place].ActivatePlaceChangedEffect();
        new GameViewEventPlaceChangeEnd().Publish();
    }

    protected override void OnInitialize() => participants.Bind(Model.Participants);

    protected override void OnDispose() => participants.Unbind();
}
