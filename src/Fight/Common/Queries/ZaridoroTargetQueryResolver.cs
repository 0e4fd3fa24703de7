using Game.Common.Fight.Actors;

namespace Game.Common.Fight.Helpers;

/// <summary>Finds actors that can be a target now. The results are computed while they are read.</summary>
public interface ITargetQueryResolver
{
    /// <summary>Finds disabled ones too.</summary>
    TEntity? GetSingleByEntity<TEntity>(int entityId)
        where TEntity : TargetableActor;

    /// <summary>With a maximum the nearest come first, otherwise the order is that of the match.</summary>
    IEnumerable<TEntity> QueryAvailableTargetsInCircle<TEntity>(
        Vector2 point, float radius, int? maxCount = null, ICollection<int>? ignoredEntities = null)
        where TEntity : TargetableActor;

    /// <param name="point">Where the sector begins.</param>
    /// <param name="direction">Where it opens to.</param>
    /// <param name="radius">How far it reaches.</param>
    /// <param name="sectorAngel">The whole opening, in degrees.</param>
    /// <param name="maxCount">With a maximum the nearest come first.</param>
    /// <param name="ignoredEntities">Ids of those left out.</param>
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

    private static IEnumerable<TEntity> Nearest<TEntity>(IEnumerable<TEntity> found, Vector2 point, int? maxCount)
        where TEntity : TargetableActor =>
        maxCount is { } count ? found.OrderBy(entity => (entity.Position - point).SqrMagnitude()).Take(count) : found;

    private IEnumerable<TEntity> Available<TEntity>(ICollection<int>? ignoredEntities)
        where TEntity : TargetableActor =>
        domain.ByInterface<TEntity>().Where(entity => entity.IsEnabled && ignoredEntities?.Contains(entity.EntityId) != true);
}
