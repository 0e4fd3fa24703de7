using Game.Common.Definitions.Models.BattleEvent;
using Game.Server.Fight.Actors;
using Game.Server.Fight.GameModes;
using Game.Server.Fight.GameModes.BattleForKrobles;
using Game.Server.Fight.GameModes.FlagCapture;
using Game.Server.Fight.MatchLogic.SpawnZones.EventZone;

namespace Game.Server.Fight.MatchLogic.BattleEvents;

/// <summary>Creates the conditions for events in the definitions. Those about changes compare the value with that of the last call.</summary>
internal static class BattleEventConditions
{
    public static Func<bool> Create(BattleEventConfigBase config, Domain domain) => config switch
    {
        PlayerEnemySpawnBorderIntersectsEnemySpawnZoneConfig border =>
            IsAnyPlayerAt(domain, border.SpawnZoneId, static player => player.EnemySpawnBorder),
        PlayerIntersectsEnemySpawnZoneConfig body => IsAnyPlayerAt(domain, body.SpawnZoneId, static player => player.BodyRect),
        TimeSinceStartElapsedConfig time => () => domain.Get<GameModeBase>()?.MatchTimer.Elapsed.TotalSeconds >= time.Seconds,
        EnemySpawnZoneEnemyCountConfig count => () => FindZone(domain, count.SpawnZoneId) is { } zone && Count(zone, count) >= count.Count,
        LeaderHasChangedConfig => HasChanged(() => FindLeader(domain), null),
        LastTimerHasStartedConfig => () => domain.Get<BattleForKroblesGameModeLogic>()?.IsLastFinalTimerStarted == true,
        PlayerTeamScoreHasChangedConfig => HasChanged(() => domain.All<PlayerTeam>().Sum(static team => team.Score), 0),
        FlagOwnerHasChangeConfig => HasChanged(() => domain.Get<FlagCaptureGameModeLogic>()?.FlagOwner, null),
        _ => throw new ArgumentOutOfRangeException(nameof(config), config, "There is no such battle event"),
    };

    private static object? FindLeader(Domain domain) => domain.Get<GameModeBase>() switch
    {
        DevModeGameMode devMode => devMode.Leader,
        BattleForKroblesGameMode battle => battle.GameModeLogic.Leader,
        FlagCaptureGameMode flagCapture => flagCapture.GameModeLogic.Leader,
        _ => null,
    };

    private static EnemyEventSpawnZone? FindZone(Domain domain, int configId) =>
        domain.All<EnemyEventSpawnZone>().Find(zone => zone.ConfigId == configId);

    private static int Count(EnemyEventSpawnZone zone, EnemySpawnZoneEnemyCountConfig config) =>
        config.EnemyType != 0 && config.EnemySubType != 0
            ? zone.GetSpawnedCount(config.EnemyType, config.EnemySubType)
            : zone.GetSpawnedCount();

    private static Func<bool> IsAnyPlayerAt(Domain domain, int zoneId, Func<Player, Rect> getRect)
    {
        EnemyEventSpawnZone? zone = null;
        return () =>
        {
            zone ??= FindZone(domain, zoneId);
            return zone is not null && domain.All<Player>().Exists(player => !player.IsDead && getRect(player).Intersect(zone.Area) is not null);
        };
    }

    private static Func<bool> HasChanged<T>(Func<T> getValue, T last) => () =>
    {
        var value = getValue();
        var hasChanged = !Equals(value, last);
        last = value;
        return hasChanged;
    };
}
