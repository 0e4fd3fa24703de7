using Game.Common.Definitions.Models.GameModes;
using Game.Common.Fight.Actors;
using Game.Common.Fight.SignalParameters;
using Game.Server.Fight.Actors;

namespace Game.Server.Fight.GameModes;

public abstract partial class BaseGameModeLogic<TPlaceCalculator> : Entity, IGameModeLogic, ISingleton
    where TPlaceCalculator : class, IPlaceCalculator
{
    protected static readonly RewardDescription NoReward = new(RewardType.Krobles, 0);

    [Tracked] public partial GameModeBase? GameMode { get; set; }

    [Tracked] public partial MatchStaticParameters MatchStaticParameters { get; set; }

    public TPlaceCalculator PlaceCalculator { get; private set; } = null!;

    public void Initialize(GameModeBase scenario, TPlaceCalculator placeCalculator)
    {
        PlaceCalculator = placeCalculator;
        GameMode = scenario;
    }

    public abstract RewardDescription GetRewardForKillAssist(BattleProfile killer, BattleProfile killed);

    public abstract int GetDroppedKroblesOnDeath(Player deadPlayer);

    public abstract int GetLootTableIdOnPlayerDeath(Player deadPlayer);

    public abstract void UpdateScore(PlayerTeam playerTeam);

    public virtual void CalculateFinalResults()
    {
    }

    /// <summary>Returns all krobles that the team has delivered, plus those that its living players carry.</summary>
    protected static int CountKrobles(PlayerTeam playerTeam)
    {
        var sum = 0;
        foreach (var player in playerTeam.Players)
            sum += (player.IsDead ? 0 : player.Krobles) + player.Profile!.Results!.TransferredKrobles;
        return sum;
    }

    protected static void RaiseMaxKrobles(BattleProfile profile, int krobles)
    {
        if (profile.Results is { } results)
            results.MaxKrobles = Math.Max(results.MaxKrobles, krobles);
    }

    /// <summary>Counts the krobles that living players carry as delivered, and sets the score of their teams accordingly.</summary>
    protected void DeliverCarriedKrobles()
    {
        foreach (var player in this.GetAll<Player>())
        {
            var profile = player.Profile!;
            var results = profile.Results!;
            if (!player.IsDead)
            {
                // The krobles are removed before they are added, or else rules that sum up both values would count them twice.
                var carried = player.Krobles;
                player.Krobles = 0;
                results.TransferredKrobles += carried;
            }
            profile.Team!.Score = results.TransferredKrobles;
            RaiseMaxKrobles(profile, results.TransferredKrobles);
        }
    }

    /// <summary>Sets the delivered krobles in the results of every participant to the score of the team.</summary>
    protected void ShareTeamScores()
    {
        foreach (var profile in this.GetAll<BattleProfile>())
            profile.Results!.TransferredKrobles = profile.Team!.Score;
    }
}

/// <summary>The rules of modes whose rewards and losses are in tables, by the place of the player who dies.</summary>
public abstract class TableGameModeLogic<TPlaceCalculator> : BaseGameModeLogic<TPlaceCalculator>
    where TPlaceCalculator : class, IPlaceCalculator
{
    private GameModeConfigBase? Config => MatchStaticParameters.Config;

    public override RewardDescription GetRewardForKillAssist(BattleProfile killer, BattleProfile killed) =>
        new(RewardType.Krobles, ByPlace(Config?.KillAssistKrobleRewards, killed, 0));

    public override int GetDroppedKroblesOnDeath(Player deadPlayer)
    {
        ArgumentNullException.ThrowIfNull(deadPlayer);
        return (int)(ByPlace(Config?.DropKroblesOnDeath, deadPlayer.Profile!, 1f) * deadPlayer.Krobles);
    }

    public override int GetLootTableIdOnPlayerDeath(Player deadPlayer)
    {
        ArgumentNullException.ThrowIfNull(deadPlayer);
        return ByPlace(Config?.PlayerDeathLootTableIds, deadPlayer.Profile!, -1);
    }

    protected T ByPlace<T>(T[]? table, BattleProfile profile, T otherwise)
    {
        if (table is null or { Length: 0 })
            return otherwise;
        var place = PlaceCalculator.CalculatePlace(profile);
        return place >= 0 && place < table.Length ? table[place] : otherwise;
    }
}
