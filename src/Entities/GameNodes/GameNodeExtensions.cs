using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Game.Common.Entities.GameNodes;

public static class GameNodeExtensions
{
    private static ILogger Log => field ??= LogManager.GetLogger<IGameNodeDescriptor>();

    /// <summary>Casts the descriptor to the type that the node needs. Logs an error and returns null if it has another type.</summary>
    public static T? CastDescriptor<T>(this IGameNode? source, IGameNodeDescriptor? descriptor)
        where T : class, IGameNodeDescriptor
    {
        if (descriptor is not null and not T)
            Log.Error($"Trying reuse game node - {source?.GetType()} with not correct type of descriptor - {descriptor.GetType()}");
        return descriptor as T;
    }

    /// <summary>Returns the node to its pool.</summary>
    public static void ReleaseSelf(this IZaridoroGameNode gameNode) => gameNode.Node.Container.Release(gameNode);
}
