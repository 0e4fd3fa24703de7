/*
 * Supplies numbered notifiers for figure results; the pool obtains new ones through the factory,
 * which calls the injected delegate.
 */
using Microsoft.Extensions.Logging;
using Screens.Resources;

namespace Screens.Skeletons;

/// <summary>A notifier for figures.</summary>
public interface ISkeltaNotifier : IBaseNotifier<ISkeltaNotifier, ISkeltaResult>;

/// <inheritdoc cref="ISkeltaNotifier"/>
public sealed class SkeltaNotifier(ILogger log) : BaseNotifier<ISkeltaNotifier, ISkeltaResult>(log), ISkeltaNotifier
{
    /// <summary>
    /// Shared by all instances and raised before use, so ids run 1, 2, 3, and 0 is not the first.
    /// </summary>
    private static ulong _commonLastId;

    public override ulong Id { get; } = ++_commonLastId;
}

/// <inheritdoc cref="IResourceNotifierFactory"/>
public interface ISkeltaNotifierFactory
{
    ISkeltaNotifier Create();
}

/// <inheritdoc cref="IResourceNotifierFactory"/>
public sealed class SkeltaNotifierFactory(Func<ISkeltaNotifier> create) : ISkeltaNotifierFactory
{
    public ISkeltaNotifier Create() => create();
}

public sealed class SkeltaNotifierPool(ISkeltaNotifierFactory factory) : NotifierPool<ISkeltaNotifier, ISkeltaResult>(factory.Create);
