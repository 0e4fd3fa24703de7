using Core.Reflection;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.MatchResult;
using Game.Common.Fight.SignalParameters;
using Game.Server.Fight.Actors;

namespace Game.Server.Fight.GameModes;

/// <summary>A running match.</summary>
public interface IMatch : IDisposable
{
    /// <summary>Raised once, with the results of all participants.</summary>
    event Action<IReadOnlyList<PlayerBattleRawStatsDto>>? OnFinished;

    /// <param name="config">The mode and its duration.</param>
    /// <param name="enemyTags">The ids that stand for the tags of enemies in the results.</param>
    void Start(GameModeEntry config, IReadOnlyDictionary<string, int>? enemyTags);

    void UserReplacedByBot(byte netPlayerId);
}

public interface IGameMode;

/// <summary>Marks the class for a game mode. A class may implement several.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true, Inherited = false)]
public sealed class GameModeAttribute(GameModeCode code) : Attribute, IFactoryAttribute<GameModeCode>
{
    private static readonly BaseElementFactory<GameModeCode, GameModeAttribute, IGameMode> Modes = new(typeof(IGameMode).Assembly);

    public GameModeCode Code { get; } = code;

    public static Type? FindGameMode(GameModeCode code) => Modes.GetFactoryElementType(code);
}

/// <summary>The reward for a kill or an assist.</summary>
public sealed record RewardDescription(RewardType RewardType, int RewardValue);

/// <summary>The rules of a mode for krobles and scores.</summary>
public interface IGameModeLogic : IEntity
{
    RewardDescription GetRewardForKillAssist(BattleProfile killer, BattleProfile killed);

    /// <summary>Returns how many of the player's krobles go into a grave. Negative if there is no grave.</summary>
    int GetDroppedKroblesOnDeath(Player deadPlayer);

    /// <summary>Returns the id of the loot table, or -1 for none.</summary>
    int GetLootTableIdOnPlayerDeath(Player deadPlayer);

    void UpdateScore(PlayerTeam playerTeam);

    /// <summary>Called at the end of the match, before the results are created.</summary>
    void CalculateFinalResults();
}

public interface IGameModeLogicWithLeader : IGameModeLogic
{
    Player? Leader { get; }
}

/// <summary>Calculates the current places of participants, starting at 0. They are the indexes in the tables of a mode.</summary>
public interface IPlaceCalculator : ISingleton
{
    int CalculatePlace(BattleProfile profile);
}
