using Core.Collections;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.BattleEvent;

public enum BattleEventType
{
    None = 0,
    PlayerEnemySpawnBorderIntersectsEnemySpawnZone = 1,
    TimeSinceStartElapsed = 2,
    PlayerIntersectsEnemySpawnZone = 3,
    EnemySpawnZoneEnemyCount = 4,
    LeaderHasChanged = 5,
    LastTimerHasStarted = 6,
    PlayerTeamScoreHasChanged = 7,
    FlagOwnerHasChange = 8,
}

/// <summary>
/// An event that can happen in a match. Equal events are checked together, once per tick. Those that differ in <see cref="IsOneShot"/> are
/// checked separately, although they are equal too.
/// </summary>
[ProtoFamily(54, typeof(BattleEventType))]
public abstract partial class BattleEventConfigBase : IDeepCloneable<BattleEventConfigBase>, IEquatable<BattleEventConfigBase>
{
    /// <summary>Whether the event has an effect only the first time that it happens.</summary>
    public bool IsOneShot;

    /// <summary>Returns a copy that isn't one-shot, even if the original is.</summary>
    public abstract BattleEventConfigBase DeepClone();

    public bool Equals(BattleEventConfigBase? other) => other is not null && ClassType == other.ClassType && EqualsInternal(other);

    public override bool Equals(object? obj) =>
        ReferenceEquals(this, obj) || (obj?.GetType() == GetType() && Equals((BattleEventConfigBase)obj));

    public override int GetHashCode()
    {
        unchecked
        {
            var hash = ((IsOneShot ? 1 : 0) * 397) ^ (int)ClassType;
            return (hash * 397) ^ GetHashCodeInternal();
        }
    }

    /// <summary>Returns the hash code of the event's own members.</summary>
    protected virtual int GetHashCodeInternal() => 0;

    /// <summary>Compares the event's own members with those of an event of the same class.</summary>
    protected virtual bool EqualsInternal(BattleEventConfigBase other) => true;
}
