namespace Game.Common.Fight.StatsTracker;

public enum GameEntityStatType : byte
{
    None = 0,
    HealthChange = 1,
}

/// <summary>A change of an entity's value that clients display, such as damage above an enemy.</summary>
[ProtoRecord]
public sealed partial class GameEntityStat : IDisposable
{
    public GameEntityStatType Type;
    public int OwnerEntityId;
    public int Delta;

    /// <summary>The id of the entity that caused the change.</summary>
    public int ReasonEntityId;

    /// <summary>Resets the object for its next use.</summary>
    public void Dispose()
    {
        Type = GameEntityStatType.None;
        OwnerEntityId = Delta = ReasonEntityId = 0;
    }
}

/// <summary>Collects the changes of one tick.</summary>
public interface IGameEntityStatsTracker
{
    /// <summary>Starts a tick. Disposing the result sends the changes that were tracked.</summary>
    IDisposable Use();

    void Track(GameEntityStatType statType, IEntity owner, IEntity? reason, int delta);
}
