using Game.Common.Fight.Actors;

namespace Game.Common.Fight.Helpers;

/// <summary>Finds actors that can currently be targeted. The results are evaluated lazily.</summary>
public interface ITargetQueryResolver
{
    /// <summary>Returns the actor with the id, even if it is disabled, or null if there is none.</summary>
    TEntity? GetSingleByEntity<TEntity>(int entityId)
        where TEntity : TargetableActor;

    /// <summary>Returns the targets in a circle. With a maximum the nearest come first, otherwise the oldest.</summary>
    IEnumerable<TEntity> QueryAvailableTargetsInCircle<TEntity>(
        Vector2 point, float radius, int? maxCount = null, ICollection<int>? ignoredEntities = null)
        where TEntity : TargetableActor;

    /// <param name="point">The corner of the sector.</param>
    /// <param name="direction">The direction of its middle.</param>
    /// <param name="sectorAngel">The whole angle in degrees.</param>
    /// <param name="maxCount">The maximum number of results. If it is set, the nearest come first.</param>
    /// <param name="ignoredEntities">The ids of entities to leave out.</param>
    IEnumerable<TEntity> QueryAvailableTargetsInSector<TEntity>(
        Vector2 point, Vector2 direction, float radius, float sectorAngel, int? maxCount = null, ICollection<int>? ignoredEntities = null)
        where TEntity : TargetableActor;
}

public sealed class ZaridoroTargetQueryResolver(Domain domain) : ITargetQueryResolver
{
    public TEntity? GetSingleByEntity<TEntity>(int entityId)
        where TEntity : TargetableActor => domain.All<TEntity>().Find(entity => entity.EntityId == entityId);

    public IEnumerable<TEntity> QueryAvailableTargetsInCircle<TEntity>(
        Vector2 point, float radius, int? maxCount = null, ICollection<int>? ignoredEntities = null)
        where TEntity : TargetableActor =>
        Nearest(
            Available<TEntity>(ignoredEntities).Where(entity => (entity.Position - point).SqrMagnitude() <= radius * radius), point, maxCount);

    public IEnumerable<TEntity> QueryAvailableTargetsInSector<TEntity>(
        Vector2 point, Vector2 direction, float radius, float sectorAngel, int? maxCount = null, ICollection<int>? ignoredEntities = null)
        where TEntity : TargetableActor
    {
        var circle = new Circle(point, radius);
        return Nearest(
            Available<TEntity>(ignoredEntities).Where(entity =>
                new Circle(entity.Position, entity.BodyRadius).IntersectsSector(circle, direction, sectorAngel)),
            point,
            maxCount);
    }

    private static IEnumerable<TEntity> Nearest<TEntity>(IEnumerable<TEntity> targets, Vector2 point, int? maxCount)
        where TEntity : TargetableActor =>
        maxCount is { } count ? targets.OrderBy(entity => (entity.Position - point).SqrMagnitude()).Take(count) : targets;

    private IEnumerable<TEntity> Available<TEntity>(ICollection<int>? ignoredEntities)
        where TEntity : TargetableActor =>
        domain.ByInterface<TEntity>().Where(entity => entity.IsEnabled && ignoredEntities?.Contains(entity.EntityId) != true);
}
