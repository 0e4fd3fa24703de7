using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Game.Common.Entities.GameNodes;

public static class GameNodeExtensions
{
    private static ILogger Log => field ??= LogManager.GetLogger<IGameNodeDescriptor>();

    /// <summary>The descriptor as the type the node needs. One of another type is logged and gives nothing.</summary>
    public static T? CastDescriptor<T>(this IGameNode? source, IGameNodeDescriptor? descriptor)
        where T : class, IGameNodeDescriptor
    {
        if (descriptor is not null and not T)
            Log.Error($"Trying reuse game node - {source?.GetType()} with not correct type of descriptor - {descriptor.GetType()}");
        return descriptor as T;
    }

    /// <summary>Parks the node until its type is needed again.</summary>
    public static void ReleaseSelf(this IZaridoroGameNode gameNode) => gameNode.Node.Container.Release(gameNode);
}
