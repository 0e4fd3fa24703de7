/*
 * Sends developer commands to a running dev mode match and checks what they change on the server.
 * The fixture joins as the second player, and Run passes a command through that connection as a
 * client message and then advances one tick, after which the result is read. The match is created
 * with developer rights; one test creates another without them to show that the same message then
 * does nothing.
 */
using Game.Common.Base;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Protocol;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.GameModes;
using GameServer.Matches;

namespace Fight.Tests.Matches;

public sealed class DeveloperConsoleTests : IDisposable
{
    /// <summary>
    /// The user id of the second player, whom Second returns. Both must denote the same player,
    /// since spawned enemies are expected beside the sender.
    /// </summary>
    private const long Sender = 2;
    /// <summary>
    /// An id that belongs to no player of the match.
    /// </summary>
    private const long Stranger = 77;

    private readonly TestMatch _match = new(GameModeCode.DevMode, players: 2, isDeveloper: true);
    private readonly MatchConnection _connection;

    public DeveloperConsoleTests()
    {
        _connection = _match.Host.Join(Sender, static _ => { });
        _match.Run(2);
    }

    private Player Second => _match.Players[1];

    private DevModeGameMode Mode => (DevModeGameMode)_match.Match.Mode;

    public void Dispose() => _match.Dispose();

    [Theory]
    [InlineData(DevModeGameToolCommandCode.ApplyInkOnMe, StatusEffectType.Ink, 150)]
    [InlineData(DevModeGameToolCommandCode.ApplySleepOnMe, StatusEffectType.Sleep, 100)]
    [InlineData(DevModeGameToolCommandCode.ApplyFreezeOnMe, StatusEffectType.Freeze, 100)]
    [InlineData(DevModeGameToolCommandCode.ApplyWallOnMe, StatusEffectType.Wall, 160)]
    [InlineData(DevModeGameToolCommandCode.ApplyBaitOnMe, StatusEffectType.Bait, 60)]
    [InlineData(DevModeGameToolCommandCode.ApplyNemoNetOnMe, StatusEffectType.NetTrap, 70)]
    [InlineData(DevModeGameToolCommandCode.ApplySodaCurseOnMe, StatusEffectType.Weaknesses, 80)]
    [InlineData(DevModeGameToolCommandCode.ApplySodaBlessOnMe, StatusEffectType.Vigour, 80)]
    public void EffectCommandsApplyToAllPlayers(DevModeGameToolCommandCode command, StatusEffectType type, int duration)
    {
        Run(command);
        foreach (var player in _match.Players)
        {
            Assert.True(player.StatusEffectHolder.TryGetStatusEffect(type, out var effect));
            // Although the command names end in OnMe, both players get the effect, and each is the
            // initiator of their own rather than the sender.
            Assert.Equal((duration, player.PlayerNetId), (effect.Duration, effect.InitiatorId));
        }
    }

    [Fact]
    public void TheSpawnCommandCyclesThroughAllEnemiesBesideTheSender()
    {
        var kinds = Enum.GetValues<EnemyBehaviorTypes>().Length;
        var seen = new List<int>();
        // Runs once more than there are kinds, so the last round shows that the cycle starts
        // again: three kinds would give 1, 2, 3, 1.
        for (var i = 0; i <= kinds; i++)
        {
            // A command from an unknown sender must neither spawn an enemy nor advance the cycle.
            // Otherwise the check for a single living enemy or the order of kinds would fail.
            Second.GetSingleton<IDevModeGameToolConsole>().RunCommand(Stranger, DevModeGameToolCommandCode.SpawnDefZombie);
            Run(DevModeGameToolCommandCode.SpawnDefZombie);
            var enemy = Assert.Single(_match.Match.Core.Domain.ByInterface<Enemy>(), static enemy => !enemy.IsDead);
            seen.Add(enemy.EnemyDescriptor.EnemySettingsSubGroupId);
            Assert.Equal(Second.Position + Vector2.one, enemy.Position);
            // Clears the field, because the next round again expects exactly one living enemy.
            Run(DevModeGameToolCommandCode.KillAllEnemy);
        }
        Assert.Equal([.. Enumerable.Range(1, kinds), 1], seen);
    }

    [Fact]
    public void CommandsSetKroblesEnergyTimerAndLeaderAndKillPlayers()
    {
        Run(DevModeGameToolCommandCode.GiveKroblesToAll);
        Assert.All(_match.Players, static player => Assert.Equal(10, player.Krobles));
        Run(DevModeGameToolCommandCode.GiveMeRage);
        Assert.All(_match.Players, static player => Assert.Equal(30, player.Profile!.RageModel!.CurrentEnergyCount));
        Run(DevModeGameToolCommandCode.UnlimitedRage);
        Assert.All(_match.Players, static player => Assert.False(player.Profile!.RageModel!.IsRageWeaponBlocked));
        Run(DevModeGameToolCommandCode.SetMatchTimerToMinute);
        // A range, because the tick that Run advances may already have used up part of the minute.
        Assert.InRange(Mode.MatchTimer.Remained.TotalSeconds, 59, 60);
        Run(DevModeGameToolCommandCode.NextLeader);
        Assert.Equal(_match.Players[0], Mode.Leader);
        Run(DevModeGameToolCommandCode.NextLeader);
        Assert.Null(Mode.Leader);
        Run(DevModeGameToolCommandCode.KillAllPlayers);
        Assert.All(_match.Players, static player => Assert.True(player.IsDead));
    }

    [Fact]
    public void TheTestEnemyWalksToAndFroOnCommand()
    {
        // Keeps the player 8 units away from the enemy, so that its movement comes from the
        // commands.
        Second.ApplyTeleport(new Vector2(0f, -5f));
        var enemy = _match.Spawn(EnemyBehaviorTypes.FatEnemyForTests, new Vector2(0f, 3f));
        _match.Run(5);
        Run(DevModeGameToolCommandCode.StartZombie);
        Assert.Equal(new Vector2(-0.75f, 0f), enemy.Velocity);
        // Speed changes in steps of 0.75: from 0.75 to 1.5 here, and two slowdowns later back to
        // 0.
        Run(DevModeGameToolCommandCode.SpeedupEnemy);
        Assert.Equal(new Vector2(-1.5f, 0f), enemy.Velocity);
        _match.Run(30);
        // After 30 ticks the enemy must have turned round and be moving right, without having gone
        // as far as -4.5.
        Assert.True(enemy.Velocity.x > 0f && enemy.Position.x > -4.5f);
        Run(DevModeGameToolCommandCode.SlowdownEnemy);
        Run(DevModeGameToolCommandCode.SlowdownEnemy);
        Assert.Equal(Vector2.zero, enemy.Velocity);
        // Gets the enemy moving again, so that the stop command has something to stop.
        Run(DevModeGameToolCommandCode.SpeedupEnemy);
        Run(DevModeGameToolCommandCode.StopZombie);
        Assert.Equal(Vector2.zero, enemy.Velocity);

        Run(DevModeGameToolCommandCode.GodEnemy);
        enemy.OnAttackReceived(Second.PlayerNetId, 10, 0f, false);
        _match.Run(1);
        Assert.Equal(enemy.MaxHealth, enemy.Health);
    }

    [Fact]
    public void CommandsOfOrdinaryPlayersAreIgnored()
    {
        // Created without isDeveloper. The command would give each player 10 Krobles in the
        // fixture's match, but here the count must stay at 0.
        using var match = new TestMatch(GameModeCode.DevMode, players: 1);
        match.Host.Join(1, static _ => { }).Receive(new PlayerMessage.CheatDevModeCommandC2S { Command = DevModeGameToolCommandCode.GiveKroblesToAll });
        match.Run(2);
        Assert.Equal(0, match.Players[0].Krobles);
    }

    private void Run(DevModeGameToolCommandCode command)
    {
        _connection.Receive(new PlayerMessage.CheatDevModeCommandC2S { Command = command });
        _match.Run(1);
    }
}
