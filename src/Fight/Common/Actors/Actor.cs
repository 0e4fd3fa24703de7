namespace Game.Common.Fight.Actors;

/// <summary>Whatever has a place in the arena.</summary>
public interface IActor : IEntity
{
    bool IsDead { get; }

    bool Enabled { get; }

    Vector2 Position { get; }
}

public abstract partial class Actor : Entity, IActor
{
    [Sync] public partial bool IsDead { get; set; }

    /// <summary>Takes part in the match.</summary>
    [Sync] public partial bool Enabled { get; set; } = true;

    [Sync] public virtual partial Vector2 Position { get; set; }

    /// <summary>Counts lives.</summary>
    public virtual int Incarnation { get; set; }

    public void Die()
    {
        if (IsDead)
            return;
        try
        {
            OnDie();
        }
        finally
        {
            // Whatever fails on the way, nobody may be left between life and death.
            IsDead = true;
        }
    }

    protected virtual void OnDie()
    {
    }
}
