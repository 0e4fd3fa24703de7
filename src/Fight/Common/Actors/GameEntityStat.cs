namespace Game.Common.Fight.StatsTracker;

public enum GameEntityStatType : byte
{
    None = 0,
    HealthChange = 1,
}

/// <summary>One change of a figure that clients show, for instance as a number above an enemy.</summary>
[ProtoRecord]
public sealed partial class GameEntityStat : IDisposable
{
    public GameEntityStatType Type;
    public int OwnerEntityId;
    public int Delta;

    /// <summary>The entity that caused it.</summary>
    public int ReasonEntityId;

    /// <summary>Makes it ready for its next use.</summary>
    public void Dispose()
    {
        Type = GameEntityStatType.None;
        OwnerEntityId = Delta = ReasonEntityId = 0;
    }
}

/// <summary>Gathers the changes of one tick.</summary>
public interface IGameEntityStatsTracker
{
    /// <summary>Opens the tick; disposing the result sends what was tracked.</summary>
    IDisposable Use();

    void Track(GameEntityStatType statType, IEntity owner, IEntity? reason, int delta);
}
