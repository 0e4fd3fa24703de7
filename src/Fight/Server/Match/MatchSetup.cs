using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Room;
using Game.Server.Fight.Bot;
using Game.Server.Fight.PathFinding;

namespace Game.Server.Fight;

/// <summary>The settings of a match.</summary>
public sealed class MatchSetup
{
    public required GameModeCode GameMode { get; init; }

    /// <summary>The full location id: the static one, which identifies the arena, times 100, plus the number of a variant.</summary>
    public required int LocationId { get; init; }

    public required GameModeConfigBase? Config { get; init; }

    public required int DurationInSeconds { get; init; }

    public RoomTypeCode RoomType { get; init; } = RoomTypeCode.Battle;

    /// <summary>The ids that stand for the tags of enemies in the results.</summary>
    public IReadOnlyDictionary<string, int>? EnemyTags { get; init; }

    /// <summary>The random seed. The same seed and input lead to the same match.</summary>
    public required long Seed { get; init; }

    /// <summary>The pool that all matches of a server share.</summary>
    public PathWorldPool? PathWorldPool { get; init; }

    /// <summary>The clock for delays during which a user reads or watches something. By default, they use the time of the match.</summary>
    public TimeProvider? Clock { get; init; }
}

/// <summary>A participant of a match, with their items.</summary>
public sealed record MatchParticipant
{
    /// <summary>The id, positive for users and negative for bots.</summary>
    public required long PlayerId { get; init; }

    /// <summary>The number of the team, starting at 1, or 0 in the tutorial.</summary>
    public required byte TeamId { get; init; }

    public required string Name { get; init; }

    public required int SkinId { get; init; }

    public required int MainWeaponDefId { get; init; }

    public required int RageWeaponDefId { get; init; }

    public required int PerkDefId { get; init; }

    public required int Grave { get; init; }

    public int Pedestal { get; init; }

    public int Level { get; init; }

    /// <summary>Whether the participant may use the match's console, if it has one.</summary>
    public bool IsDeveloper { get; init; }

    /// <summary>The parameters of a bot, or null for a user.</summary>
    public BotParameters? Bot { get; init; }
}
