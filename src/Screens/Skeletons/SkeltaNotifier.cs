using Microsoft.Extensions.Logging;
using Screens.Resources;

namespace Screens.Skeletons;

/// <summary>For figures.</summary>
public interface ISkeltaNotifier : IBaseNotifier<ISkeltaNotifier, ISkeltaResult>;

/// <inheritdoc cref="ISkeltaNotifier"/>
public sealed class SkeltaNotifier(ILogger log) : BaseNotifier<ISkeltaNotifier, ISkeltaResult>(log), ISkeltaNotifier
{
    private static ulong _commonLastId;

    public override ulong Id { get; } = ++_commonLastId;
}

public sealed class SkeltaNotifierPool(ILogger log) : NotifierPool<ISkeltaNotifier, ISkeltaResult>(() => new SkeltaNotifier(log));
