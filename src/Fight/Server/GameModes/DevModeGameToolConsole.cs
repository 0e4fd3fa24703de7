/*
 * Runs developer commands on the live entities of a match. RunCommand first checks that the sender
 * is in the match, then picks the action by command code. Most actions go through ForEachPlayer or
 * CommandEnemies, which visit living entities only. The sender matters just for spawning, which
 * places an enemy next to their player, and the position in the spawn order is shared by all
 * senders.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.SpawnSystem.Enemies.EnemyDescription;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.MatchLogic.Actors.TestMapOnlyActors;
using Game.Server.Fight.SpawnSystem;

namespace Game.Server.Fight.GameModes;

public interface IDevModeGameToolConsole
{
    /// <summary>
    /// An id that is not in the match only causes a warning, and an unknown command code only an
    /// error in the log.
    /// </summary>
    void RunCommand(long playerId, DevModeGameToolCommandCode commandCode);
}

/// <summary>Executes the commands of developers. They affect the whole match, whoever sends them.</summary>
public sealed partial class DevModeGameToolConsole : Entity, ISingleton, IDevModeGameToolConsole
{
    private const int KroblesForAll = 10;

    private (int Type, int SubType)[]? _enemySpawnOrder;
    /// <summary>
    /// Counts all spawns of the match and is never reset. The remainder by the length of the order
    /// selects the entry.
    /// </summary>
    private int _enemySpawnIndex;

    public DevModeGameMode DevMode { get; set; } = null!;

    [Tracked] public partial MatchStaticParameters MatchParameters { get; set; }

    public ISpawnSystem EnemySpawnSystem { get; set; } = null!;

    private static new ILogger Log => field ??= LogManager.GetLogger<DevModeGameToolConsole>();

    public void RunCommand(long playerId, DevModeGameToolCommandCode commandCode)
    {
        // The pattern rejects a missing player and takes the net id in one step. The code below
        // works with this net id, not with playerId.
        if (Node.Domain.NetPlayerManager.GetNetPlayerById(playerId) is not { NetPlayerId: var netId })
        {
            Log.Warn($"Dev mode command {commandCode} was called by player id {playerId}, who is not in this match");
            return;
        }
        Log.Warn($"Dev mode command {commandCode} was called by player id {netId}");
        switch (commandCode)
        {
            case DevModeGameToolCommandCode.SpawnDefZombie:
                SpawnDefZombie(netId);
                break;
            case DevModeGameToolCommandCode.KillAllEnemy:
                // Goes over Enemy instead of using CommandEnemies, which would miss enemies that
                // are not IRemoteMoveSetEnemy.
                foreach (var enemy in this.Living<Enemy>())
                    enemy.Die();
                break;
            case DevModeGameToolCommandCode.GodEnemy:
                CommandEnemies(static enemy => enemy.StartGodMod());
                break;
            case DevModeGameToolCommandCode.StartZombie:
                CommandEnemies(static enemy => enemy.StartMove());
                break;
            case DevModeGameToolCommandCode.StopZombie:
                CommandEnemies(static enemy => enemy.StopMove());
                break;
            case DevModeGameToolCommandCode.SpeedupEnemy:
                CommandEnemies(static enemy => enemy.Speedup());
                break;
            case DevModeGameToolCommandCode.SlowdownEnemy:
                CommandEnemies(static enemy => enemy.SlowDown());
                break;
            case DevModeGameToolCommandCode.GiveMeRage:
                ForEachPlayer(static player => player.Profile!.RageModel!.CurrentEnergyCount = player.Profile.RageModel.MaxEnergyCount);
                break;
            case DevModeGameToolCommandCode.UnlimitedRage:
                // Lowers the maximum instead of filling the current energy. If GiveMeRage is sent
                // afterwards, it copies this 0 into the current energy.
                ForEachPlayer(static player => player.Profile!.RageModel!.MaxEnergyCount = 0);
                break;
            case DevModeGameToolCommandCode.ApplyInkOnMe:
                // Despite the names of these commands, the effect goes to all living players and
                // not just to the sender.
                ApplyToAllPlayers(StatusEffectType.Ink, 150);
                break;
            case DevModeGameToolCommandCode.ApplySleepOnMe:
                ApplyToAllPlayers(StatusEffectType.Sleep, 100);
                break;
            case DevModeGameToolCommandCode.ApplyFreezeOnMe:
                ApplyToAllPlayers(StatusEffectType.Freeze, 100);
                break;
            case DevModeGameToolCommandCode.ApplyWallOnMe:
                ApplyToAllPlayers(StatusEffectType.Wall, 160);
                break;
            case DevModeGameToolCommandCode.ApplyBaitOnMe:
                ApplyToAllPlayers(StatusEffectType.Bait, 60);
                break;
            case DevModeGameToolCommandCode.ApplyNemoNetOnMe:
                ApplyToAllPlayers(StatusEffectType.NetTrap, 70);
                break;
            case DevModeGameToolCommandCode.ApplySodaCurseOnMe:
                ApplyToAllPlayers(StatusEffectType.Weaknesses, 80);
                break;
            case DevModeGameToolCommandCode.ApplySodaBlessOnMe:
                ApplyToAllPlayers(StatusEffectType.Vigour, 80);
                break;
            case DevModeGameToolCommandCode.GiveKroblesToAll:
                // These are carried krobles, so players can still lose them, unlike those in
                // TransferredKrobles.
                ForEachPlayer(static player => player.Krobles += KroblesForAll);
                break;
            case DevModeGameToolCommandCode.KillAllPlayers:
                // Twice the maximum exceeds even full health: a player with a maximum of 100 gets
                // an impact of -200.
                ForEachPlayer(static player => player.ImpactHealth(-2 * player.MaxHealth, null));
                break;
            case DevModeGameToolCommandCode.SetMatchTimerToMinute:
                // Replaces the time left, so it can lengthen the match as well as shorten it.
                DevMode.MatchTimer.Start(TimeSpan.FromMinutes(1));
                break;
            case DevModeGameToolCommandCode.NextLeader:
                // This is a switch and not a step through the players: the first call picks the
                // first player, the second clears the leader, and the third picks the first player
                // again.
                DevMode.Leader = DevMode.Leader is null ? this.GetAll<Player>().FirstOrDefault() : null;
                break;
            default:
                Log.Error($"Unknown dev mode command {commandCode}");
                break;
        }
    }

    private void ForEachPlayer(Action<Player> action)
    {
        foreach (var player in this.Living<Player>())
            action(player);
    }

    /// <summary>
    /// Passes each player's own net id along with the effect, not the id of the sender.
    /// </summary>
    private void ApplyToAllPlayers(StatusEffectType statusEffectType, int duration) =>
        ForEachPlayer(player => player.StatusEffectHolder.ApplyStatusEffect(player.PlayerNetId, statusEffectType, duration));

    /// <summary>
    /// Reaches only living enemies that implement IRemoteMoveSetEnemy. Others are skipped silently.
    /// </summary>
    private void CommandEnemies(Action<IRemoteMoveSetEnemy> command)
    {
        foreach (var enemy in this.Living<IRemoteMoveSetEnemy>())
            command(enemy);
    }

    /// <summary>Spawns an enemy near the player. Each call uses the next type.</summary>
    private void SpawnDefZombie(byte netOwnerId)
    {
        if (this.FindPlayer(netOwnerId) is not { } player)
            return;
        // Built on first use and then kept. If type 1 has subtypes 1 and 2, and type 2 has subtype
        // 1, the order is (1, 1), (1, 2), (2, 1), and the fourth call starts over.
        _enemySpawnOrder ??=
        [
            .. from type in MatchParameters.GetEnemySettings().Raw.EnemyTypes
               from subType in type.SubTypes
               select (type.Id, subType.Id),
        ];
        // With an empty order, the remainder below would divide by zero.
        if (_enemySpawnOrder.Length == 0)
            return;
        var (typeId, subTypeId) = _enemySpawnOrder[_enemySpawnIndex++ % _enemySpawnOrder.Length];
        // The offset of one unit on both axes keeps the enemy from appearing exactly on the
        // player.
        EnemySpawnSystem.CreateEnemyBySpawnWave(
            new EnemySettingsInfo(EnemySettingsSources.Wave, 1, typeId, subTypeId), player.Position + Vector2.one);
    }
}
