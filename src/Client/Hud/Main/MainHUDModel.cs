using Client.App;
using Client.Server;
using Core.Client.UI;
using Core.Reactive;
using Core.Rx;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Microsoft.Extensions.Logging;

namespace Client.Hud.Main;

/// <summary>What stands over a running match, with the clock and everybody's scores.</summary>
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
    private readonly List<MainHUDPlayerModel> _ranking = [];

    [Observable] public partial MainHUDTimerSubModel? Timer { get; private set; }

    [Observable] public partial MainHUDCoopTeamScoreSubModel? CoopTeamScore { get; private set; }

    [Observable] public partial MainHUDLamaTeamScoreSubModel? LamaTeamScore { get; private set; }

    public ModelCollection<MainHUDPlayerModel> Players { get; } = players;

    protected override void CreateOthers()
    {
        Timer = Create<MainHUDTimerSubModel>();
        CoopTeamScore = Create<MainHUDCoopTeamScoreSubModel>();
        LamaTeamScore = Create<MainHUDLamaTeamScoreSubModel>();
        UpdatePlayers();
    }

    protected override void OnDispose()
    {
        Players.Clear();
        base.OnDispose();
    }

    private void UpdatePlayers()
    {
        Players.Clear();
        foreach (var id in Facade.GetAllPlayersIds())
        {
            Players.AddNew(id, (id, player) =>
            {
                player.Initialize();
                player.InitializeFromPlayerId(id);
                player.When(player => player.Score).Subscribe(_ => ReorderPlayersByScores()).AddTo(CompositeDisposable);
            });
        }
    }

    private void ReorderPlayersByScores()
    {
        _ranking.Clear();
        for (var i = 0; i < Players.Count; i++)
            _ranking.Add(Players[i]);
        _ranking.Sort(static (a, b) => a.Score != b.Score ? b.Score.CompareTo(a.Score) : b.PlayerId.CompareTo(a.PlayerId));
        for (var i = 0; i < _ranking.Count; i++)
            _ranking[i].Place = i + 1;
    }
}
