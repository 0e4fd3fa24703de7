namespace Game.Common.Fight.PvpCore;

/// <summary>
/// Goes through the living entities of a type as they are when the pass begins; they may come and go on the way. The list is
/// used again in every tick.
/// </summary>
public sealed class LivingPass<T>(Domain domain)
    where T : IEntity
{
    private readonly List<T> _entities = [];

    public void Run<TState>(TState state, Action<T, TState> action)
    {
        _entities.Clear();
        _entities.AddRange(domain.All<T>());
        for (var i = 0; i < _entities.Count; i++)
        {
            if (_entities[i].Node.State != NodeState.Destroyed)
                action(_entities[i], state);
        }
        _entities.Clear();
    }

    public void Run(Action<T> action) => Run(action, static (entity, action) => action(entity));
}
