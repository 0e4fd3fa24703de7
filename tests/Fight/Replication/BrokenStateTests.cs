/*
 * Checks that a client which has applied a damaged snapshot matches the server again after a valid
 * one. A match with bots supplies the snapshots, Break damages the first of each pair, and the
 * mirror comparison looks for remaining differences between both cores.
 */
using System.Reflection;
using Core.Coroutines;
using Game.Client.Fight;
using Game.Common.Base;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging.Abstractions;

namespace Fight.Tests.Replication;

public class BrokenStateTests
{
    /// <summary>The broken snapshots contain wrong ids, invalid references and unknown definitions.</summary>
    [Theory]
    [InlineData(GameModeCode.BattleForKrobles)]
    [InlineData(GameModeCode.CoopLama)]
    public void AValidSnapshotRepairsAClientAfterABrokenOne(GameModeCode mode)
    {
        GameModeConfigBase config = mode == GameModeCode.CoopLama
            ? new CoopLamaConfig { CollectorsToFinish = 2 }
            : new BattleForKrobleConfig { KroblesToCollect = 1000, FinalTimers = [] };
        using var match = new TestMatch(mode, bots: 6, config: config, location: TestGame.Location);
        using var coroutines = new CoroutineManagerBase(4, 1000, NullLogger.Instance);
        // Each seed gets a new client, so no repair profits from an earlier one, while the match
        // goes on and supplies other states.
        for (var seed = 1; seed <= 40; seed++)
        {
            match.Run(10);
            using var core = new ClientCore(
                new ClientMatchSetup { UserId = 9, NetPlayerId = 200, LocationId = match.Location, Config = config, IsReplay = true },
                coroutines);
            using var session = new TestClientSession(core.Core);
            var server = core.Core.Domain.NetPlayerManager.GetNetPlayerByNetPlayerId(NetPlayerManager.ServerNetPlayerId);
            session.ApplyState(Break(Take(), new Rnd(seed)), server);
            session.ApplyState(Take(), server);
            var differences = MirrorComparison.FindDifferences(match.Match.Core, core.Core).Take(5).ToArray();
            Assert.True(differences.Length == 0, $"seed {seed}: {string.Join('\n', differences)}");
        }

        // Uses the same user and player ids as the client's setup, so the state is prepared for
        // that client.
        PlayerMessage.StateMsg Take() => match.Match.Session.PrepareStateForNetPlayer(new NetPlayer(9, 200));
    }

    /// <summary>
    /// Overwrites 20 randomly chosen integer fields in place, with values from -1 to 399, and
    /// returns the same message. A field can be hit more than once.
    /// </summary>
    private static PlayerMessage.StateMsg Break(PlayerMessage.StateMsg state, Rnd rnd)
    {
        var records = state.EntityDtos!;
        for (var i = 0; i < 20; i++)
        {
            var record = records[rnd.InsideInterval(0, records.Length)]!;
            // Only fields of exactly the type int are candidates, so enums and other numbers stay
            // intact. Each record needs at least one such field.
            var fields = record.GetType().GetFields(BindingFlags.Public | BindingFlags.Instance)
                .Where(static field => field.FieldType == typeof(int)).ToArray();
            fields[rnd.InsideInterval(0, fields.Length)].SetValue(record, rnd.InsideInterval(-1, 400));
        }
        return state;
    }
}
