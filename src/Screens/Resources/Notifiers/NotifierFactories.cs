/*
 * Gives the notifier pools a typed way to obtain new notifiers, while the delegate passed to each
 * class decides how one is built. The factories store no notifiers; each call of Create runs the
 * delegate.
 */
namespace Screens.Resources;

/// <summary>Creates new notifiers for the pools.</summary>
public interface IResourceNotifierFactory
{
    IResourceNotifier Create();
}

/// <inheritdoc cref="IResourceNotifierFactory"/>
public interface IBinaryNotifierFactory
{
    IBinaryNotifier Create();
}

/// <inheritdoc cref="IResourceNotifierFactory"/>
public sealed class ResourceNotifierFactory(Func<IResourceNotifier> create) : IResourceNotifierFactory
{
    public IResourceNotifier Create() => create();
}

/// <inheritdoc cref="IResourceNotifierFactory"/>
public sealed class BinaryNotifierFactory(Func<IBinaryNotifier> create) : IBinaryNotifierFactory
{
    public IBinaryNotifier Create() => create();
}
