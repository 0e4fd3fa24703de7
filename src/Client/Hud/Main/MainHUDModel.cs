/*
 * Assembles the HUD of a match from sub-models for the timer and the team scores, plus a ranked
 * list of players. CreateOthers fills the sub-models, which are null before it runs, and then
 * hands the list to PlayerRanking. The sub-models are created whatever the game mode is; the llama
 * scores, for example, check the mode themselves and stay empty in other matches.
 */
using Client.App;
using Client.Server;
using Core.Client.UI;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Microsoft.Extensions.Logging;

namespace Client.Hud.Main;

/// <summary>The HUD of all matches except those for the flag, with the timer and the scores.</summary>
public sealed partial class MainHUDModel(
    IPingHandler pingHandler,
    IRxZaridoroFacade rxZaridoroFacade,
    ModelCollection<MainHUDDeathReasonModel> deathReasons,
    ModelCollection<MainHUDPlayerModel> players,
    ISubModelFactory subModelFactory,
    IRoomIdentity roomIdentity,
    ILogger log)
    : MatchHUDModelBase<MainHUDModel>(pingHandler, rxZaridoroFacade, deathReasons, subModelFactory, roomIdentity, log)
{
    [Observable] public partial MainHUDTimerSubModel? Timer { get; private set; }

    [Observable] public partial MainHUDCoopTeamScoreSubModel? CoopTeamScore { get; private set; }

    [Observable] public partial MainHUDLamaTeamScoreSubModel? LamaTeamScore { get; private set; }

    public ModelCollection<MainHUDPlayerModel> Players { get; } = players;

    protected override void CreateOthers()
    {
        Timer = Create<MainHUDTimerSubModel>();
        CoopTeamScore = Create<MainHUDCoopTeamScoreSubModel>();
        LamaTeamScore = Create<MainHUDLamaTeamScoreSubModel>();
        new PlayerRanking(Players).UpdatePlayers(Facade, CompositeDisposable);
    }

    protected override void OnDispose()
    {
        // Empties the list first, while the state of the base class still exists.
        Players.Clear();
        base.OnDispose();
    }
}
