/*
 * Holds a player's badge flags and counters, and compares two such entries by value.
 */
using Core.Collections;
using Game.Common.Protocol;

namespace Game.Common.Entities.Badges;

/// <summary>
/// Each badge is one bit, so they combine: 5 is TopLeague with VipPass.
/// </summary>
[Flags]
public enum UserBadgesFlags
{
    None = 0,
    TopLeague = 1,
    KroblePass = 2,
    VipPass = 4,
    Champion = 8,
}

[ProtoRecord]
public sealed partial class UserBadgesEntry : IDeepCloneable<UserBadgesEntry>, IEquatable<UserBadgesEntry>
{
    public UserBadgesFlags Flags;
    public int TopLeagueCount;
    public int KroblePassCount;
    public int VipMonthsCount;
    public int KillAssistCount;
    public int ChampionCount;

    /// <summary>
    /// Equality and hash code both use this tuple, so a new field must be added here to count in
    /// either.
    /// </summary>
    private (UserBadgesFlags, int, int, int, int, int) All =>
        (Flags, TopLeagueCount, KroblePassCount, VipMonthsCount, KillAssistCount, ChampionCount);

    public bool Equals(UserBadgesEntry? other) => other is not null && All == other.All;

    public override bool Equals(object? obj) => Equals(obj as UserBadgesEntry);

    public override int GetHashCode() => All.GetHashCode();
}
