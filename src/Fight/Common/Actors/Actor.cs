namespace Game.Common.Fight.Actors;

/// <summary>An object with a position in the arena.</summary>
public interface IActor : IEntity
{
    bool IsDead { get; }

    bool Enabled { get; }

    Vector2 Position { get; }
}

public abstract partial class Actor : Entity, IActor
{
    [Sync] public partial bool IsDead { get; set; }

    /// <summary>Whether the actor takes part in the match.</summary>
    [Sync] public partial bool Enabled { get; set; } = true;

    [Sync] public virtual partial Vector2 Position { get; set; }

    /// <summary>A number that changes with each new life of the actor. Only the server counts it; on clients it is always 0.</summary>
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
            // Set even if OnDie throws: the actor must not stay half dead.
            IsDead = true;
        }
    }

    protected virtual void OnDie()
    {
    }
}
