/*
 * Measures how many bytes the current thread allocates while a client reads and applies packets of
 * events, and expects none, or only the slots of added collection items. The constructor runs a
 * match, takes a snapshot of it and applies that to a client core, so both sides know the same
 * entities by the same ids. Each test builds its events with Of, Step or local helpers and hands
 * them to Cost, which formats them once, warms up and then measures. The packets of a round must
 * leave the client in a state in which they can be applied again.
 */
using Core.Coroutines;
using Game.Client.Fight;
using Game.Client.Fight.Actors.Enemies;
using Game.Common.Base;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Common.Fight.Generated;
using Game.Common.Fight.WeaponSystem.BulletSystem.ServerBullets;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging.Abstractions;
using ClientPlayer = Game.Client.Fight.Actors.Player;

namespace Fight.Tests.Replication;

/// <summary>Clients read and apply the events of a tick within one rendered frame, so they should not allocate memory for it.</summary>
public sealed class EventReadingTests : IDisposable
{
    /// <summary>
    /// Cost divides by this in whole numbers, so a total below 100 bytes counts as 0, while an
    /// allocation in each round shows up in full.
    /// </summary>
    private const int Rounds = 100;

    // The size of the object that identifies an added item, on 64-bit systems.
    private const int JointSize = 48;

    private readonly TestMatch _match = new(GameModeCode.DevMode, bots: 2);
    private readonly CoroutineManagerBase _coroutines = new(4, 1000, NullLogger.Instance);
    private readonly ListNetEventDtoProtoFormatter _formatter = new();
    private readonly ClientCore _core;
    private readonly TestClientSession _session;
    private readonly NetPlayer _server;

    public EventReadingTests()
    {
        _match.Run(5);
        // Done before the snapshot, so that the client gets the effect too. The test of the
        // collection items looks it up there.
        _match.Players[0].StatusEffectHolder.ApplyStatusEffect(1, StatusEffectType.Ink, 1000);
        _core = new(new ClientMatchSetup { UserId = 9, NetPlayerId = 200, LocationId = _match.Location, IsReplay = true }, _coroutines);
        _session = new(_core.Core);
        _server = _core.Core.Domain.NetPlayerManager.GetNetPlayerByNetPlayerId(NetPlayerManager.ServerNetPlayerId);
        // The ids 9 and 200 are those of the setup above, so the snapshot is prepared for the
        // player that the client core represents.
        _session.ApplyState(_match.Match.Session.PrepareStateForNetPlayer(new NetPlayer(9, 200)), _server);
        // Only possible after the snapshot, which brings the entity to the client under the id it
        // has on the server.
        Player = (ClientPlayer)_core.Core.Domain.GetById(_match.Players[0].Node.Id, _server);
    }

    private ClientPlayer Player { get; }

    [Fact]
    public void ApplyingChangesAllocatesNothing()
    {
        var state = Player.ServerState!;
        // Two packets with different values take turns, so each one really changes the members; a
        // single one would do so only in the first round. The second is applied last, hence the
        // health of 60.
        Assert.Equal(0, Cost(Changes(50, new Vector2(1f, 2f)), Changes(60, new Vector2(2f, 1f))));
        Assert.Equal(60, Player.Health);

        NetEventDtoBase[] Changes(int health, Vector2 vector) =>
        [
            Of(new FcInt32Dto { NewValue = health }, Player.Node.Id, EntityTypeCode.Player, nameof(Player.Health)),
            Of(new FcVector2Dto { NewValue = vector }, state.Node.Id, EntityTypeCode.PlayerState, nameof(state.Position)),
            Of(new FcVector2Dto { NewValue = vector }, state.Node.Id, EntityTypeCode.PlayerState, nameof(state.Direction)),
        ];
    }

    /// <summary>The player itself subscribes to the second signal.</summary>
    [Fact]
    public void ApplyingSignalsAllocatesNothing()
    {
        Assert.Equal(0, Cost(
        [
            Of(new SignalBooleanDto { Arguments = true }, Player.Node.Id, EntityTypeCode.Player, nameof(Player.ImpactHealthReceived)),
            Of(new SignalInt32Dto { Arguments = 7 }, Player.Node.Id, EntityTypeCode.Player, nameof(Player.LastTeleportationFrameId)),
        ]));
    }

    [Fact]
    public void CreatingAndDestroyingPooledReplicasAllocatesNothing()
    {
        const EntityTypeCode Bullet = EntityTypeCode.ServerStraightforwardBullet;
        // Neither this id nor the next one may belong to an entity of the snapshot.
        const int BulletId = 1_000_000;
        const int EnemyId = 1_000_001;
        // Each replica is activated, gets its first values, is created, receives a signal and is
        // destroyed. Both are gone at the end of the packet, so the next round can use the same
        // ids, and after the warm-up the pools can supply the objects.
        Assert.Equal(0, Cost(
        [
            Step(ContainerEventType.ActivatePoolable, BulletId, Bullet),
            Of(new FcBooleanDto { NewValue = true }, BulletId, Bullet, nameof(ServerStraightforwardBullet.IsActive)),
            Step(ContainerEventType.Create, BulletId, Bullet),
            Step(ContainerEventType.ActivatePoolable, EnemyId, EntityTypeCode.Enemy),
            Of(new FcInt32Dto { NewValue = 30 }, EnemyId, EntityTypeCode.Enemy, nameof(Enemy.Health)),
            Step(ContainerEventType.Create, EnemyId, EntityTypeCode.Enemy),
            Of(new ParameterlessSignalNetEventDto(), EnemyId, EntityTypeCode.Enemy, nameof(Enemy.DamageReceived)),
            Step(ContainerEventType.DestroyPoolable, EnemyId, EntityTypeCode.Enemy),
            Of(new SignalVector2Dto(), BulletId, Bullet, nameof(ServerStraightforwardBullet.ServerExplode)),
            Step(ContainerEventType.DestroyPoolable, BulletId, Bullet),
        ]));
    }

    [Fact]
    public void AddingCollectionItemsAllocatesOnlyTheirSlots()
    {
        var effects = Player.StatusEffectHolder!.StatusEffects;
        // Read before anything is removed, because the events must name the same entities and
        // slots when they put them back.
        var (ink, inkSlot) = (effects[StatusEffectType.Ink].Node.Id, effects.GetJoint(StatusEffectType.Ink)!.Id);
        var perks = Player.Profile!.Perks;
        var (perk, perkSlot) = (perks[0].Node.Id, perks.GetJoint(0).Id);
        // Removing comes first, so each round ends with the items it started with. Two items are
        // added per round, which makes 2 * 48 = 96 bytes.
        Assert.Equal(2 * JointSize, Cost([Effect(ItemEventType.Removed), Perk(ItemEventType.Removed), Effect(ItemEventType.Added), Perk(ItemEventType.Added)]));
        Assert.Equal((ink, perk), (effects[StatusEffectType.Ink].Node.Id, perks[0].Node.Id));

        NetEventDtoBase Effect(ItemEventType type) => new CollectionItemStatusEffectTypeIBaseStatusEffectDto
        {
            SenderNodeId = effects.Node.Id,
            EventType = type,
            JointId = inkSlot,
            Key = StatusEffectType.Ink,
            Item = ink,
        };

        // Index stays 0, the place of the perk read above, whereas the effect is addressed by its
        // Key.
        NetEventDtoBase Perk(ItemEventType type) =>
            new CollectionItemBasePerkBasePerkDto { SenderNodeId = perks.Node.Id, EventType = type, JointId = perkSlot, Item = perk };
    }

    public void Dispose()
    {
        // In the reverse order of creation. The test framework creates the class anew for each
        // test, so each has its own match and client.
        _session.Dispose();
        _core.Dispose();
        _coroutines.Dispose();
        _match.Dispose();
    }

    private static NetEventDtoBase Step(ContainerEventType step, int id, EntityTypeCode code) =>
        new ContainerNetEventDto { SenderNodeId = id, EventType = step, TypeId = code };

    private static MemberNetEventDto Of(MemberNetEventDto record, int id, EntityTypeCode code, string member)
    {
        (record.SenderNodeId, record.PropertyTypeId) = (id, code);
        // The id is looked up for the type code, since the same name can have different ids in
        // different types. For Health of a player it is 3.
        record.PropertyId = MetatypeCache.Get(EntityDtoConverter.ClientEntityTypesByCode[code]).PropertyJointsByNames[member].Id;
        return record;
    }

    /// <summary>Returns the allocated bytes per round, after a warm-up.</summary>
    private long Cost(params NetEventDtoBase[][] batches)
    {
        // Formatted in advance, so that only reading and applying are measured.
        var packets = Array.ConvertAll(batches, _formatter.FormatEvents);
        // Lets pools and buffers grow and methods be compiled before the measurement.
        Apply();
        // The minimum, because something may grow once in between.
        return Enumerable.Range(0, 3).Min(_ =>
        {
            // Counts this thread only, so work on other threads doesn't disturb the result.
            var before = GC.GetAllocatedBytesForCurrentThread();
            Apply();
            return (GC.GetAllocatedBytesForCurrentThread() - before) / Rounds;
        });

        void Apply()
        {
            for (var i = 0; i < Rounds; i++)
            {
                // The number of events isn't part of the packet, so it is passed along. One that
                // is too high makes ReadEvents throw.
                for (var packet = 0; packet < packets.Length; packet++)
                    _session.ApplyEventsFromServer(_formatter.ReadEvents(packets[packet], batches[packet].Length), _server);
                // One update follows all packets of a round, and what it allocates counts as well.
                _core.Core.LoopProvider.Update();
            }
        }
    }
}
