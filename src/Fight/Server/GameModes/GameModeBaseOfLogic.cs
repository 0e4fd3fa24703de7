/*
 * Connects a mode to its rules, its place calculator and its activity counters, and builds one
 * result row per profile at the end. OnStart registers these services before the base class
 * creates the spawners and the arena. When the base class ends the match, OnEnd first lets the
 * rules write their final values into the profiles, then converts each profile together with its
 * counters, and finally ranks the rows.
 */
using Game.Common.Entities.MatchResult;
using Game.Common.Fight.Actors;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Counters;
using Game.Server.Fight.MatchLogic;

namespace Game.Server.Fight.GameModes;

/// <summary>A game mode with its rules and its ranking. It converts the counted activities into results.</summary>
public abstract partial class GameModeBase<TGameModeLogic, TPlaceCalculator> : GameModeBase
    where TGameModeLogic : BaseGameModeLogic<TPlaceCalculator>
    where TPlaceCalculator : class, IPlaceCalculator
{
    [Sync] public partial TGameModeLogic GameModeLogic { get; set; }

    /// <summary>
    /// Must be available before OnStart, which reads the location id from it. ServerMatch therefore
    /// creates the parameters before the mode.
    /// </summary>
    [Tracked] public partial MatchStaticParameters MatchStaticParameters { get; set; }

    public TPlaceCalculator PlaceCalculator { get; private set; } = null!;

    public ActivityTracker ActivityTracker { get; private set; } = null!;

    public GameStatsCounterEntity GameStatsCounterEntity { get; private set; } = null!;

    private static new ILogger Log => field ??= LogManager.GetLogger<GameModeBase>();

    public override void OnStart()
    {
        var container = Node.Container;
        GameActivityCounter = new GameActivityCounter(MatchStaticParameters.LocationId);
        container.AddResolver<IGameActivityCounter>(_ => GameActivityCounter);
        GameModeLogic = this.Create<TGameModeLogic>();
        container.AddResolver<IGameModeLogic>(_ => GameModeLogic);
        PlaceCalculator = this.Create<TPlaceCalculator>();
        container.AddResolver<IPlaceCalculator>(_ => PlaceCalculator);
        // The rules receive the place calculator here, so it has to be created first.
        GameModeLogic.Initialize(this, PlaceCalculator);
        ActivityTracker = this.Create<ActivityTracker>();
        container.AddResolver(_ => ActivityTracker);
        GameStatsCounterEntity = this.Create<GameStatsCounterEntity>();
        // Comes last so that the spawners and the arena can already resolve the services
        // registered above.
        base.OnStart();
    }

    // The match is already over. If this calculation fails, some values are missing, but the results are still reported.
    protected override IReadOnlyList<PlayerBattleRawStatsDto> OnEnd()
    {
        try
        {
            // Has to run before the conversion, because the rules may still change values that the
            // rows copy, such as TransferredKrobles in CoopLamaGameModeLogic.
            GameModeLogic.CalculateFinalResults();
        }
        catch (Exception exception)
        {
            Log.Error("The final results could not be calculated", exception);
        }
        return CalculatePlaces(this.GetAll<BattleProfile>().Select(ConvertToBattleStatsDto));
    }

    /// <summary>Sorts the results by score. Equal scores share a place, and the next place is skipped.</summary>
    protected virtual PlayerBattleRawStatsDto[] CalculatePlaces(IEnumerable<PlayerBattleRawStatsDto> records)
    {
        // The rows are produced lazily, so they are put into an array once and the places are set
        // on that array. The profile id only makes the order of equal scores definite: user ids
        // are positive and bot ids negative, so users come before bots.
        PlayerBattleRawStatsDto[] ordered = [.. records.OrderByDescending(row => row.Score).ThenByDescending(row => row.ProfileId)];
        // Places start at 1 here, unlike those of IPlaceCalculator. Scores of 30, 20, 20 and 10
        // get the places 1, 2, 2 and 4.
        for (var i = 0; i < ordered.Length; i++)
            ordered[i].Place = i > 0 && ordered[i].Score == ordered[i - 1].Score ? ordered[i - 1].Place : i + 1;
        return ordered;
    }

    /// <summary>
    /// Merges the counters, the profile and the network player into one row. Score is the score of
    /// the team, so teammates have equal scores and share a place. Missing optional data becomes 0
    /// instead of stopping the report.
    /// </summary>
    private PlayerBattleRawStatsDto ConvertToBattleStatsDto(BattleProfile profile)
    {
        var counters = GameActivityCounter.GetResultCountersByNetId(profile.NetId);
        var netPlayer = Node.Domain.NetPlayerManager.Players.FirstOrDefault(player => player.NetPlayerId == profile.NetId);
        // The id of the network player takes precedence over the one in the profile. Leader time
        // is counted in frames and divided as float before rounding: at 20 frames per second, 45
        // frames are 2.25 and become 2 seconds.
        return new PlayerBattleRawStatsDto
        {
            ProfileId = netPlayer?.PlayerId ?? profile.Info?.Id ?? 0,
            GameMode = Config.GameMode,
            CharacterId = profile.CharacterDef?.Id ?? 0,
            IsEmbeddedBot = profile.IsEmbeddedBot,
            Score = profile.Team?.Score ?? 0,
            ZombiesKilled = counters.ZombiesKilled,
            ZombiesKilledByTags = ByTagIds(counters.ZombiesKilledByTags),
            RageUsages = counters.RageUsages,
            PerkUsages = counters.PerkUsages,
            KillAssists = counters.KillAssists,
            KillAssistsByTags = counters.KillAssistsByTags,
            CollectedResources = counters.CollectedResources,
            KroblesTakenAway = profile.Results?.TransferredKrobles ?? 0,
            KroblesPutIntoCollector = counters.KroblesPutIntoCollector,
            ManualAims = counters.ManualAims,
            Deaths = counters.Deaths,
            DeathsByPerk = counters.DeathsByPerk,
            DeathsByZombieAssisted = counters.DeathsByZombieAssisted,
            ShotsTriggered = counters.ShotsTriggered,
            TimesBecomeLeader = counters.TimesBecomeLeader,
            IsFirstLeader = counters.IsFirstLeader,
            DamageToZombies = counters.DamageToZombies,
            DamageToZombiesByTags = ByTagIds(counters.DamageToZombiesByTags),
            MaxKrobles = profile.Results?.MaxKrobles ?? 0,
            LastFrame = GameActivityCounter.LastFrame,
            KroblesFromGraves = counters.KroblesFromGraves,
            KroblesByPerk = counters.KroblesByPerk,
            SecondsAsLeader = Mathf.RoundToInt(counters.FramesAsLeader / (float)Common.Definitions.Models.GlobalConfiguration.Shared.ServerFps),
            ReplacedByBotFrame = counters.ReplacedByBotFrame,
            StartFrame = GameActivityCounter.StartFrame,
            KroblesLeftOnFallen = this.GetAll<Player>().Where(player => player.Profile == profile && player.IsDead).Sum(static player => player.Krobles),
        };
    }

    /// <summary>
    /// Several tags may have the same id, so their counts are added up: if two tags with the counts
    /// 3 and 2 both stand for id 7, the result is 7 with 5. Without EnemyTags, the result is empty.
    /// </summary>
    private Dictionary<int, int> ByTagIds(Dictionary<string, int> byTags)
    {
        var byIds = new Dictionary<int, int>();
        if (EnemyTags is null)
            return byIds;
        foreach (var (tag, count) in byTags)
        {
            if (EnemyTags.TryGetValue(tag, out var id))
                byIds[id] = byIds.GetValueOrDefault(id) + count;
            else
                Log.Warn($"The enemy tag {tag} has no id: its count is not part of the results");
        }
        return byIds;
    }
}
