using Core.Reflection;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.MatchResult;
using Game.Common.Fight.SignalParameters;
using Game.Server.Fight.Actors;

namespace Game.Server.Fight.GameModes;

/// <summary>What a host does with a match.</summary>
public interface IMatch : IDisposable
{
    /// <summary>Raised once, with a row for each participant.</summary>
    event Action<IReadOnlyList<PlayerBattleRawStatsDto>>? OnFinished;

    /// <param name="config">The mode and its duration.</param>
    /// <param name="enemyTags">The ids by which results name the tags of enemies.</param>
    void Start(GameModeEntry config, IReadOnlyDictionary<string, int>? enemyTags);

    void UserReplacedByBot(byte netPlayerId);
}

public interface IGameMode;

/// <summary>Marks the class that plays a game mode; a class may play several.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true, Inherited = false)]
public sealed class GameModeAttribute(GameModeCode code) : Attribute, IFactoryAttribute<GameModeCode>
{
    private static readonly BaseElementFactory<GameModeCode, GameModeAttribute, IGameMode> Modes = new(typeof(IGameMode).Assembly);

    public GameModeCode Code { get; } = code;

    public static Type? FindGameMode(GameModeCode code) => Modes.GetFactoryElementType(code);
}

/// <summary>What a kill or an assist earns.</summary>
public sealed record RewardDescription(RewardType RewardType, int RewardValue);

/// <summary>The rules of a mode about krobles and scores.</summary>
public interface IGameModeLogic : IEntity
{
    RewardDescription GetRewardForKillAssist(BattleProfile killer, BattleProfile killed);

    /// <summary>How much of what the player carries goes into a grave; below 0 there is none.</summary>
    int GetDroppedKroblesOnDeath(Player deadPlayer);

    /// <summary>-1 for none.</summary>
    int GetLootTableIdOnPlayerDeath(Player deadPlayer);

    void UpdateScore(PlayerTeam playerTeam);

    /// <summary>At the end, before the results are built.</summary>
    void CalculateFinalResults();
}

public interface IGameModeLogicWithLeader : IGameModeLogic
{
    Player? Leader { get; }
}

/// <summary>Ranks participants during the match, from 0: by this place the tables of a mode pay and take.</summary>
public interface IPlaceCalculator : ISingleton
{
    int CalculatePlace(BattleProfile profile);
}
