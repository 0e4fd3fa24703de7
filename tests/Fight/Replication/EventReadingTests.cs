using Core.Coroutines;
using Fight.Tests.Matches;
using Game.Client.Fight;
using Game.Common.Base;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Common.Fight.Generated;
using Game.Common.Fight.PvpCore;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging.Abstractions;

namespace Fight.Tests.Replication;

public class EventReadingTests
{
    /// <summary>A client does this within a rendered frame, some seventy times a tick.</summary>
    [Fact]
    public void Changed_values_cost_a_client_no_memory()
    {
        using var match = new TestMatch(GameModeCode.DevMode, bots: 2);
        match.Run(5);
        using var coroutines = new CoroutineManagerBase(4, 1000, NullLogger.Instance);
        using var core = new ClientCore(new ClientMatchSetup { UserId = 9, NetPlayerId = 200, LocationId = match.Location, IsReplay = true }, coroutines);
        using var session = new Session(core.Core);
        var server = core.Core.Domain.NetPlayerManager.GetNetPlayerByNetPlayerId(NetPlayerManager.ServerNetPlayerId);
        session.ApplyState(match.Match.Session.PrepareStateForNetPlayer(new NetPlayer(9, 200)), server);

        var player = match.Players[0];
        var formatter = new ListNetEventDtoProtoFormatter();
        byte[][] batches = [Batch(50, new Vector2(1f, 2f)), Batch(60, new Vector2(2f, 1f))];
        for (var i = 0; i < 100; i++)
            Apply(i);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++)
            Apply(i);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.Equal(60, ((Game.Client.Fight.Actors.Player)core.Core.Domain.GetById(player.Node.Id, server)).Health);

        void Apply(int tick) => session.ApplyEventsFromServer(formatter.ReadEvents(batches[tick % 2], 3), server);

        byte[] Batch(int health, Vector2 place) => formatter.FormatEvents(
        [
            new FcInt32Dto { SenderNodeId = player.Node.Id, PropertyTypeId = EntityTypeCode.Player, PropertyId = 3, NewValue = health },
            new FcVector2Dto { SenderNodeId = player.ServerState!.Node.Id, PropertyTypeId = EntityTypeCode.PlayerState, PropertyId = 1, NewValue = place },
            new FcVector2Dto { SenderNodeId = player.ServerState.Node.Id, PropertyTypeId = EntityTypeCode.PlayerState, PropertyId = 2, NewValue = place },
        ]);
    }

    private sealed class Session(ZariDoro core) : ClientGameSessionBase(core, new NetEventDtoConverter(), new EntityDtoConverter())
    {
        public override void OnUpdate(int frameId)
        {
        }
    }
}
