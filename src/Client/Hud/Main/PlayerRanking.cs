/*
 * Keeps the Place of each player model in step with the scores. UpdatePlayers rebuilds the
 * collection from the facade and subscribes to each player's Score, and from then on a score
 * change leads to ReorderPlayersByScores, which sorts a copy and writes the places back. The
 * collection itself keeps its order.
 */
using Core.Client.UI;
using Core.Rx;
using Core.Rx.IoC;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;

namespace Client.Hud.Main;

/// <summary>Lists the players of a match, ranked by their scores.</summary>
internal sealed class PlayerRanking(ModelCollection<MainHUDPlayerModel> players)
{
    private readonly List<MainHUDPlayerModel> _ranking = [];

    public void UpdatePlayers(IRxZaridoroFacade facade, ICompositeDisposable disposable)
    {
        players.Clear();
        foreach (var id in facade.GetAllPlayersIds())
        {
            players.AddNew(id, (id, player) =>
            {
                player.Initialize();
                player.InitializeFromPlayerId(id);
                player.When(player => player.Score).Subscribe(_ => ReorderPlayersByScores()).AddTo(disposable);
            });
        }
        // Players who reconnect to a match see the current ranking at once.
        if (players.Any(static player => player.Score != 0))
            ReorderPlayersByScores();
    }

    public void ReorderPlayersByScores()
    {
        _ranking.Clear();
        for (var i = 0; i < players.Count; i++)
            _ranking.Add(players[i]);
        // Equal scores go to the higher PlayerId, which keeps ties in a fixed order although
        // List.Sort isn't stable. Scores 5, 7 and 5 for ids 1, 2 and 3 give places 3, 1 and 2.
        _ranking.Sort(static (a, b) => a.Score != b.Score ? b.Score.CompareTo(a.Score) : b.PlayerId.CompareTo(a.PlayerId));
        for (var i = 0; i < _ranking.Count; i++)
            _ranking[i].Place = i + 1;
    }
}
