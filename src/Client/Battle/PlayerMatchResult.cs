using Client.Profile;
using Game.Common.Entities.Badges;

namespace Client.Battle;

/// <summary>The result of one player.</summary>
public sealed record PlayerMatchResult
{
    public long UserId { get; init; }

    public byte TeamId { get; init; }

    public string? Name { get; init; }

    public required PlayerDescriptor PlayerDescriptor { get; init; }

    public int PedestalId { get; init; }

    /// <summary>The level as it is displayed, starting at 1.</summary>
    public int Level { get; init; }

    /// <summary>Whether this is the signed-in user.</summary>
    public bool IsCurrent { get; init; }

    public UserBadgesEntry? UserBadges { get; init; }

    public int Place { get; init; }

    public int Score { get; init; }

    public int TransferredKrobles { get; init; }

    public int ZombiesKilled { get; init; }

    public int KillAssists { get; init; }

    public int Rank { get; init; }

    public int Reputation { get; init; }

    public int ReputationDiff { get; init; }

    public int BattleCount { get; init; }
}
