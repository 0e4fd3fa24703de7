using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Game.Common.Entities;

/// <summary>
/// The base class of match objects. Observed and replicated state is declared in partial properties with a marker attribute. Their setters,
/// replication and rule checks are generated.
/// </summary>
/// <example><code>
/// public partial class Enemy : Entity
/// {
///     [Sync] public partial int Health { get; set; }
///     [Sync] public partial Player? Target { get; set; }
///     [Tracked] public partial bool IsAngry { get; set; }
///     [Sync] public partial Signal Died { get; private set; }
/// }
/// </code></example>
public abstract class Entity : IEntity
{
    public Node Node { get; set; } = null!;

    protected static ILogger Log => field ??= LogManager.GetLogger<Entity>();

    public override string ToString() => Node?.ToString() ?? "";
}
