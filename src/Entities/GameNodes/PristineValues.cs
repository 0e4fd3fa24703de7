using Game.Common.Entities.Collections;

namespace Game.Common.Entities.GameNodes;

/// <summary>
/// Resets the replicated properties of a reused game node to the values of a new one. Only changes are sent: if the node kept an old value
/// and got the same one again, clients that joined in between and create a new node would never receive it.
/// </summary>
internal sealed class PristineValues(Container container)
{
    private readonly Dictionary<Type, (PropertyJointInfo Joint, object? Value)[]> _values = [];

    public void Restore(IEntity entity)
    {
        var dispatcher = entity.Node.Dispatcher;
        var wasSilent = dispatcher.SilentMode;
        dispatcher.SilentMode = true;
        try
        {
            RestoreQuietly(entity);
        }
        finally
        {
            dispatcher.SilentMode = wasSilent;
        }
    }

    private void RestoreQuietly(IEntity entity)
    {
        if (entity is PrimitiveCollection collection)
        {
            collection.Clear();
            return;
        }

        var type = entity.GetType();
        if (!_values.TryGetValue(type, out var values))
            _values.Add(type, values = Read(type));
        foreach (var (joint, value) in values)
            joint.SetValue(entity, value);
        foreach (var subEntity in entity.Node.SubEntities)
            RestoreQuietly(subEntity.Node.Entity);
    }

    private (PropertyJointInfo Joint, object? Value)[] Read(Type type)
    {
        var pristine = (IEntity)container.GetConstructor(type)(type);
        return
        [
            .. MetatypeCache.Get(type).PropertyJoints
                .Where(static joint => joint is { HasSyncAttr: true, IsSignal: false, IsSubEntity: false })
                .Select(joint => (joint, joint.GetValue(pristine))),
        ];
    }
}
