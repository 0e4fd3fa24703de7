/*
 * Keeps released game nodes in one list per concrete type, so a request for a base type or
 * interface finds nothing. Returned nodes go to the end of their list and searches start at the
 * front, which hands out the matching node that has waited longest.
 */
using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Game.Common.Entities.GameNodes;

public sealed class GameNodeMemoryAllocationPool : IGameNodeMemoryAllocationPool
{
    private readonly Dictionary<Type, List<IGameNode>> _pooled = [];

    private static ILogger Log => field ??= LogManager.GetLogger<GameNodeMemoryAllocationPool>();

    public bool IsAnyInPool(Type type) => _pooled.TryGetValue(type, out var nodes) && nodes.Count > 0;

    public IGameNode? GetFromPool(Type type) => GetFromPool(type, static _ => true);

    public IGameNode? GetFromPool(Type type, Predicate<IGameNode> condition)
    {
        if (!_pooled.TryGetValue(type, out var nodes))
            return null;
        var index = nodes.FindIndex(condition);
        if (index < 0)
            return null;
        var gameNode = nodes[index];
        nodes.RemoveAt(index);
        return gameNode;
    }

    public void ReturnToPool(IGameNode gameNode)
    {
        if (!_pooled.TryGetValue(gameNode.GetType(), out var nodes))
            _pooled.Add(gameNode.GetType(), nodes = []);
        nodes.Add(gameNode);
    }

    /// <summary>
    /// Disposes before clearing, since the nodes are enumerated from the lists. A Dispose must not
    /// return nodes here, as changing a list meanwhile throws.
    /// </summary>
    public void Shrink()
    {
        foreach (var node in _pooled.Values.SelectMany(static nodes => nodes).OfType<IDisposable>())
            node.Dispose();
        _pooled.Clear();
        Log.Debug("Pool size after shrink is 0");
    }
}
