/*
 * Sends handmade network events to a match of two players and checks which of them the server
 * applies. The constructor joins both users and runs five ticks, after which the first connection
 * misbehaves while the second mostly serves as a fair comparison. Walk builds an event, Ready
 * wraps events into a message, Receive hands it to the server, and the effect is checked after the
 * next ticks. Receive also returns whether the connection still accepts messages.
 */
using Game.Common.Base;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Common.Fight.Generated;
using Game.Common.Fight.Input;
using Game.Common.Fight.PerkSystem;
using Game.Common.Fight.WeaponSystem.BulletSystem;
using Game.Common.Protocol;
using Game.Server.Fight.Bot;
using GameServer.Matches;
using Microsoft.Extensions.Logging;

namespace Fight.Tests.Matches;

/// <summary>Clients can send anything, but they only control their own player, at the speed of the match.</summary>
public sealed class ClientEventTests : IDisposable
{
    /// <summary>
    /// Ids of replicated members of the input entity, which must agree with those of the server.
    /// With a wrong id, an event would address another member and a test could pass for the wrong
    /// reason.
    /// </summary>
    private const int OwnerId = 2;
    private const int WalkAxis = 3;
    private const int AttackAxis = 5;
    private const int AttackAxisType = 6;
    private const int AttackAxisState = 7;
    private const int PerkAxisState = 8;
    private const int ShootWasMade = 9;
    /// <summary>
    /// The same number as WalkAxis, but for the player entity. An id has a meaning only together
    /// with its entity type.
    /// </summary>
    private const int Health = 3;

    // Ids from 1000 on belong to members that aren't replicated.
    private const int Node = 1006;

    private readonly TestMatch _match = new(GameModeCode.DevMode, players: 2);
    private readonly MatchConnection _cheater;
    private readonly MatchConnection _other;

    public ClientEventTests()
    {
        // The user ids follow the order of the players: user 1 controls Players[0] and user 2
        // controls Players[1].
        _cheater = _match.Host.Join(1, static _ => { });
        _other = _match.Host.Join(2, static _ => { });
        _match.Run(5);
    }

    public void Dispose() => _match.Dispose();

    [Fact]
    public void InvalidEventsOfAClientAreRejectedAndLoggedOnce()
    {
        var log = MatchLog.Collect(LogLevel.Warning);
        var (cheater, victim) = (_match.Players[0], _match.Players[1]);
        var (input, victimInput) = (cheater.Profile!.Input!, victim.Profile!.Input!);
        var health = cheater.Health;
        // Each inner array is sent as a message of its own. They cover a member that isn't
        // replicated, an undefined enum value, the input of another player, a direction that isn't
        // a number, the owner, the health and the destruction of an entity.
        NetEventDtoBase[][] rejectedEvents =
        [
            [new FcInputDTODto { SenderNodeId = input.Node.Id, PropertyTypeId = EntityTypeCode.Input, PropertyId = Node }],
            [new FcInputAxisStateDto
            {
                SenderNodeId = input.Node.Id,
                PropertyTypeId = EntityTypeCode.Input,
                PropertyId = AttackAxisState,
                NewValue = (InputAxisState)99,
            }],
            [Walk(victimInput, Vector2.up)],
            [Walk(input, new Vector2(float.NaN, 0f))],
            [new FcByteDto { SenderNodeId = input.Node.Id, PropertyTypeId = EntityTypeCode.Input, PropertyId = OwnerId, NewValue = 2 }],
            [new FcInt32Dto { SenderNodeId = cheater.Node.Id, PropertyTypeId = EntityTypeCode.Player, PropertyId = Health, NewValue = 9999 }],
            [new ContainerNetEventDto { SenderNodeId = victim.Node.Id, EventType = ContainerEventType.Destroy, TypeId = EntityTypeCode.Player }],
            // Together with a valid change, which is still applied.
            [
                new FcInt32Dto { SenderNodeId = input.Node.Id, PropertyTypeId = EntityTypeCode.Input, PropertyId = WalkAxis, NewValue = 1 },
                new FcInt32Dto { SenderNodeId = input.Node.Id, PropertyTypeId = EntityTypeCode.Input, PropertyId = 99 },
                new FcInt32Dto { SenderNodeId = input.Node.Id, PropertyTypeId = (EntityTypeCode)999, PropertyId = 1 },
                new FcInt32Dto { SenderNodeId = 123456, PropertyTypeId = EntityTypeCode.Input, PropertyId = 1 },
                new FcPlayerDto { SenderNodeId = input.Node.Id, PropertyTypeId = EntityTypeCode.Input, PropertyId = 1, NewValue = 123456 },
                Walk(input, Vector2.right),
            ],
        ];
        var (cheaterStart, victimStart) = (cheater.Position, victim.Position);
        // Five rounds of 8 messages make 40 from the first client, and yet the log may contain
        // only one line.
        for (var i = 0; i < 5; i++)
        {
            foreach (var events in rejectedEvents)
                _cheater.Receive(Ready(events));
            _other.Receive(Ready([Walk(victimInput, Vector2.right)]));
            _match.Run(1);
        }

        Assert.Equal((byte)1, input.OwnerId);
        Assert.Equal(health, cheater.Health);
        Assert.Equal(Vector2.right, victimInput.WalkAxis);
        Assert.True(victim.Position.x > victimStart.x, "the other player did not move");
        Assert.True(cheater.Position.x > cheaterStart.x, "the valid change was not applied");
        Assert.Contains("unauthorized", Assert.Single(log), StringComparison.Ordinal);
        // The first event was aimed at this reference, which must still be set.
        Assert.NotNull(input.Node);
    }

    [Fact]
    public void ClientsThatSendMoreOftenAreNotFaster()
    {
        const int Ticks = 60;
        // The lead in steps that a client may gain over the ticks of the match, for example after
        // a delay in the network.
        const int MaxStepsAhead = 11;
        var (fast, fair) = (_match.Players[0], _match.Players[1]);
        var (fastDistance, fairDistance) = (0f, 0f);
        for (var i = 0; i < Ticks; i++)
        {
            // To and fro, so that neither player reaches the edge of the arena.
            var direction = i / 10 % 2 == 0 ? Vector2.right : Vector2.left;
            var positions = (fast.ServerPosition, fair.ServerPosition);
            // If each message moved the player, 5 per tick would make 300 steps in 60 ticks, while
            // the limit below is about 71.
            for (var message = 0; message < 5; message++)
                _cheater.Receive(Ready([Walk(fast.Profile!.Input!, direction)]));
            _other.Receive(Ready([Walk(fair.Profile!.Input!, direction)]));
            _match.Run(1);
            // The distance is added up tick by tick, because the way to and the way back would
            // cancel each other out.
            fastDistance += (fast.ServerPosition - positions.Item1).magnitude;
            fairDistance += (fair.ServerPosition - positions.Item2).magnitude;
        }
        // The distance of one tick. The fair player must cover 58 to 61 of them in 60 ticks.
        var step = fair.Profile!.MoveSpeed / 10f;
        Assert.InRange(fairDistance, step * (Ticks - 2), step * (Ticks + 1));
        Assert.InRange(fastDistance, fairDistance - step, fairDistance + step * MaxStepsAhead);
    }

    /// <summary>With saved steps, a frozen player would jump away when the effect ends.</summary>
    [Fact]
    public void StepsCannotBeSavedUpWhileAPlayerCannotMove()
    {
        const int MaxStepsAhead = 11;
        var player = _match.Players[0];
        player.StatusEffectHolder.ApplyStatusEffect(2, StatusEffectType.Freeze, 40);
        // The effect blocks the movement only after a tick.
        _match.Run(1);
        Assert.True(player.IsBlocked(Capabilities.Movement));
        // Nothing is sent during the freeze, so steps could only be saved up through the passing
        // time.
        while (player.IsBlocked(Capabilities.Movement))
            _match.Run(1);
        var start = player.ServerPosition;
        // 40 messages arrive at once, but they may move the player by no more than 11 steps. The
        // lower limit shows that he can move again.
        for (var message = 0; message < 40; message++)
            _cheater.Receive(Ready([Walk(player.Profile!.Input!, Vector2.right)]));
        _match.Run(2);
        Assert.InRange((player.ServerPosition - start).magnitude, 0.1f, player.Profile!.MoveSpeed / 10f * MaxStepsAhead);
    }

    /// <summary>With saved steps, a player who leaves and rejoins again and again would be twice as fast.</summary>
    [Fact]
    public void StepsCannotBeSavedUpWhileABotReplacesAPlayer()
    {
        const int MaxStepsAhead = 11;
        const int Returns = 10;
        var player = _match.Players[0];
        var connection = _cheater;
        var distance = 0f;
        for (var i = 0; i < Returns; i++)
        {
            // A bot takes over the player for 20 ticks, enough time to save up steps if that were
            // possible.
            _match.Host.Leave(connection, new BotParameters());
            _match.Run(20);
            connection = _match.Host.Join(1, static _ => { });
            // Taken after the return, so that the way of the bot doesn't count.
            var start = player.ServerPosition;
            for (var message = 0; message < 20; message++)
            {
                connection.Receive(new PlayerMessage.ReadyMsg
                {
                    IsReadyForState = true,
                    NetControllersEventDtos = [Walk(player.Profile!.Input!, i % 2 == 0 ? Vector2.right : Vector2.left)],
                });
            }
            _match.Run(2);
            distance += (player.ServerPosition - start).magnitude;
        }
        // Ten returns with 2 ticks each allow 20 steps, plus a single lead of 11, so 31 in total.
        // If each absence renewed the lead, up to 110 steps would be possible.
        Assert.InRange(distance, 0.1f, player.Profile!.MoveSpeed / 10f * ((2 * Returns) + MaxStepsAhead));
    }

    /// <summary>Bullets end after a certain distance. Without speed they would stay in the arena for ever.</summary>
    [Theory]
    [InlineData(0f)]
    [InlineData(0.1f)]
    public void BulletsWithAShortAimStillFlyToTheirEnd(float aim)
    {
        var player = _match.Players[0];
        var input = player.Profile!.Input!;
        var shots = new HashSet<BaseBulletEntity>();
        // Shots are reported in this message and in the first 5 ticks of the loop. The other 15
        // ticks give the bullets time to end.
        Send(true);
        for (var tick = 0; tick < 20; tick++)
        {
            Send(tick < 5);
            // Bullets are collected in each tick, since they may be gone at the end. The set
            // counts a bullet once, however long it flies.
            shots.UnionWith(GetFlying());
        }
        // Without this check, the next one would also pass if no shot had been fired.
        Assert.NotEmpty(shots);
        Assert.Empty(GetFlying());

        // The stick stays held in all messages, and only the report of a shot changes. Aim, kind
        // of attack and state go together in one message, so that no tick sees just a part of
        // them.
        void Send(bool isShooting)
        {
            _cheater.Receive(Ready(
            [
                new FcVector2Dto { SenderNodeId = input.Node.Id, PropertyTypeId = EntityTypeCode.Input, PropertyId = AttackAxis, NewValue = new(aim, 0f) },
                new FcActiveAttackAxisDto
                {
                    SenderNodeId = input.Node.Id,
                    PropertyTypeId = EntityTypeCode.Input,
                    PropertyId = AttackAxisType,
                    NewValue = ActiveAttackAxis.Main,
                },
                new FcInputAxisStateDto
                {
                    SenderNodeId = input.Node.Id,
                    PropertyTypeId = EntityTypeCode.Input,
                    PropertyId = AttackAxisState,
                    NewValue = InputAxisState.ManualShootHold,
                },
                new FcBooleanDto { SenderNodeId = input.Node.Id, PropertyTypeId = EntityTypeCode.Input, PropertyId = ShootWasMade, NewValue = isShooting },
            ]));
            _match.Run(1);
        }

        IEnumerable<BaseBulletEntity> GetFlying() => _match.Match.Core.Domain.All<BaseBulletEntity>().FindAll(static bullet => bullet.IsActive);
    }

    /// <summary>All clients play a sound for it, which a manipulated client could otherwise repeat endlessly.</summary>
    [Fact]
    public void ReleasingAPerkIsIgnoredWhileItCannotBeUsed()
    {
        var player = _match.Players[0];
        var input = player.Profile!.Input!;
        var perk = (BasePerk)player[0]!;
        // Starts the cooldown, the first of three reasons to ignore the release. The others are a
        // freeze and death.
        perk.Reload();
        Assert.Equal(InputAxisState.None, Send(InputAxisState.ManualShoot));
        // Without the cooldown, the freeze is the only obstacle left.
        perk.CooldownTickTimer.Stop();
        player.StatusEffectHolder.ApplyStatusEffect(2, StatusEffectType.Freeze, 40);
        Assert.Equal(InputAxisState.None, Send(InputAxisState.ManualShoot));
        player.StatusEffectHolder.ClearAllEffects();

        // Nothing blocks the perk now, so the release gets through and starts the cooldown again.
        Assert.Equal(InputAxisState.ManualShoot, Send(InputAxisState.ManualShoot));
        Assert.True(perk.IsReloading());
        // The release comes second in the same message and would win if it were accepted. The None
        // before it clears the state of the last use.
        Assert.Equal(InputAxisState.None, Send(InputAxisState.None, InputAxisState.ManualShoot));

        // Again only one obstacle may remain, this time the death of the player.
        perk.CooldownTickTimer.Stop();
        player.ImpactHealth(-player.Health, null);
        Assert.Equal(InputAxisState.None, Send(InputAxisState.ManualShoot));

        // Sends all states in one message and returns the one that the input has after a tick.
        InputAxisState Send(params InputAxisState[] states)
        {
            _cheater.Receive(Ready(
            [
                .. states.Select(state => new FcInputAxisStateDto
                {
                    SenderNodeId = input.Node.Id, PropertyTypeId = EntityTypeCode.Input, PropertyId = PerkAxisState, NewValue = state,
                }),
            ]));
            _match.Run(1);
            return input.PerkAxisState;
        }
    }

    [Fact]
    public void ClientsThatSendTooMuchAreDisconnectedAndTheOthersPlayOn()
    {
        var (input, othersInput) = (_match.Players[0].Profile!.Input!, _match.Players[1].Profile!.Input!);
        var start = _match.Players[1].ServerPosition;
        var acceptedCount = 0;
        for (var tick = 0; tick < 20; tick++)
        {
            // Stops at the first refusal. A refused connection stays closed, so the later ticks
            // must not add to the count, which would otherwise exceed the limit of 500.
            for (var i = 0; i < 1000 && _cheater.Receive(Ready([Walk(input, Vector2.up)])); i++)
                acceptedCount++;
            Assert.True(_other.Receive(Ready([Walk(othersInput, Vector2.right)])));
            _match.Run(1);
        }
        Assert.InRange(acceptedCount, 100, 500);
        // 20 ticks of walking, with a tolerance of 0.5. The flood of the first client must not
        // slow the other player down.
        Assert.Equal(20 * _match.Players[1].Profile!.MoveSpeed / 10f, _match.Players[1].ServerPosition.x - start.x, 0.5f);

        // The same user may join again, and the new connection starts without the burden of the
        // old one.
        var newConnection = _match.Host.Join(1, static _ => { });
        Assert.True(newConnection.Receive(Ready([])));
        // A single message with 1000 events is refused as well, so the events count and not just
        // the messages. Afterwards even an empty message is refused.
        Assert.False(newConnection.Receive(Ready([.. Enumerable.Repeat(Walk(input, Vector2.up), 1000)])));
        Assert.False(newConnection.Receive(Ready([])));
    }

    private static PlayerMessage.ReadyMsg Ready(NetEventDtoBase[] events) => new() { NetControllersEventDtos = events };

    /// <summary>
    /// The sender is the node of the input, not that of the player. The direction is sent as it is,
    /// so tests can also pass invalid vectors or the input of someone else.
    /// </summary>
    private static FcVector2Dto Walk(IEntity input, Vector2 direction) =>
        new() { SenderNodeId = input.Node.Id, PropertyTypeId = EntityTypeCode.Input, PropertyId = WalkAxis, NewValue = direction };
}
