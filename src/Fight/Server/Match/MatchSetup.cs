using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Room;
using Game.Server.Fight.Bot;
using Game.Server.Fight.PathFinding;

namespace Game.Server.Fight;

/// <summary>What a match is played by.</summary>
public sealed class MatchSetup
{
    public required GameModeCode GameMode { get; init; }

    /// <summary>The full id.</summary>
    public required int LocationId { get; init; }

    public required GameModeConfigBase? Config { get; init; }

    public required int DurationInSeconds { get; init; }

    public RoomTypeCode RoomType { get; init; } = RoomTypeCode.Battle;

    /// <summary>The ids by which results name the tags of enemies.</summary>
    public IReadOnlyDictionary<string, int>? EnemyTags { get; init; }

    /// <summary>The same seed and input give the same match.</summary>
    public required long Seed { get; init; }

    /// <summary>Shared by the matches of one host.</summary>
    public PathWorldPool? PathWorldPool { get; init; }

    /// <summary>For what lasts as long as somebody reads or watches it; without it that takes the match's own time.</summary>
    public TimeProvider? Clock { get; init; }
}

/// <summary>Who plays, and with what.</summary>
public sealed record MatchParticipant
{
    /// <summary>Above 0 for users, below 0 for bots.</summary>
    public required long PlayerId { get; init; }

    /// <summary>From 1.</summary>
    public required byte TeamId { get; init; }

    public required string Name { get; init; }

    public required int SkinId { get; init; }

    public required int MainWeaponDefId { get; init; }

    public required int RageWeaponDefId { get; init; }

    public required int PerkDefId { get; init; }

    public required int Grave { get; init; }

    public int Pedestal { get; init; }

    public int Level { get; init; }

    public bool HasInsurance { get; init; }

    /// <summary>May use the console of a match that has one.</summary>
    public bool IsDeveloper { get; init; }

    /// <summary>For bots only.</summary>
    public BotParameters? Bot { get; init; }
}
