namespace Screens.Resources;

/// <summary>Makes notifiers, a new one each time. Pools ask for them, and keep them.</summary>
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
