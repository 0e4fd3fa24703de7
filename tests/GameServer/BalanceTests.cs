using Core.Logging;
using Game.Common.Base;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Inventory;
using Game.Server.Fight.Bot;
using GameServer.Matches;

namespace GameServer.Tests;

/// <summary>
/// A number with a digit too many makes somebody win or lose all the time. Finer differences need a thousand matches and a look at the
/// table in the content's README.
/// </summary>
public sealed class BalanceTests
{
    private const int MatchesForEach = 8;

    [Fact]
    public void Every_main_weapon_wins_and_loses()
    {
        LogManager.Initialize(new NoLogging());
        var factory = MatchFactory.Load();
        var mode = factory.GetMode((long)GameModeCode.BattleForKrobles);
        var definitions = BaseDataFacade.Instance;
        var weapons = definitions.WeaponDefs.Values.Where(static def => def.WeaponType == WeaponType.Main).OrderBy(static def => def.Id).ToArray();
        var places = weapons.ToDictionary(static weapon => weapon.Name, static _ => new List<int>());
        var rnd = new Rnd(1);
        var deck = new List<WeaponDef>();
        for (var round = 0; round < MatchesForEach; round++)
        {
            rnd.Shuffle(weapons);
            deck.AddRange(weapons);
        }
        Parallel.ForEach(deck.Chunk(mode.PlayerCount), (players, _, match) =>
        {
            var participants = players.Select((weapon, i) =>
                MatchFactory.CreateParticipant(-i - 1, mode.GetTeamId(i), weapon.Name, definitions.CharacterDefs[weapon.CharacterId]) with
                {
                    MainWeaponDefId = weapon.Id,
                    Bot = new BotParameters(),
                }).ToArray();
            using var host = factory.CreateFor(participants, mode, mode.LocationId, match + 1);
            while (!host.IsOver)
                host.Tick();
            lock (places)
            {
                foreach (var row in host.Match.Results!)
                    places[participants[-row.ProfileId - 1].Name].Add(row.Place);
            }
        });
        Assert.All(places, static weapon => Assert.InRange(weapon.Value.Average(), 1.3, 3.7));
    }
}
