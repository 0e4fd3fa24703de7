using Client.App;
using Core.Coroutines;
using Core.Logging;
using Game.Client.Fight.Actors;
using Game.Client.Fight.Actors.Activatables;
using Game.Client.Fight.Actors.Enemies;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Fight.Pipes;
using Game.Client.Vellum.Fight.Activatables;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Level;
using Game.Common.Entities;
using Game.Common.Entities.Profile;
using Game.Common.Fight.Helpers;
using KrobleView;
using KrobleView.MatchView;
using KrobleView.MatchView.Bullets;
using KrobleView.MatchView.InteractiveObjects;

namespace Game.Client.Vellum.Fight.Room;

/// <summary>Creates the views for the entities of a match. Most are pooled, and reused for entities with the same graphics.</summary>
public abstract partial class EntityViewBinderBase : Entity, IManagedLifetime, IListener
{
    private const string InvisibleObstacle = "_GB";

    private readonly HashSet<string> _failures = [];

    public ICoroutineManager CoroutineManager { get; private set; } = null!;

    [Tracked] public partial ZaridoroEffectViewProvider? ZaridoroEffectViewProvider { get; private set; }

    [Tracked] public partial ModelPool<ObstacleView>? ObstacleViewPool { get; private set; }

    [Tracked] public partial ModelPool<ActivatableObjectView>? ActivatableObjectViewPool { get; private set; }

    [Tracked] public partial ModelPool<PickupView>? PickupViewPool { get; private set; }

    [Tracked] public partial ModelPool<EnemyView>? EnemyViewPool { get; private set; }

    [Tracked] public partial ModelPool<GraveView>? GraveViewPool { get; private set; }

    [Tracked] public partial ModelPool<KrobleReceiverGravePipeView>? GravePipeViewPool { get; private set; }

    public virtual void OnStart()
    {
        ZaridoroEffectViewProvider = this.Create<ZaridoroEffectViewProvider>();
        ZaridoroEffectViewProvider.Init();
        ObstacleViewPool = this.Create<ModelPool<ObstacleView>>();
        ActivatableObjectViewPool = this.Create<ModelPool<ActivatableObjectView>>();
        PickupViewPool = this.Create<ModelPool<PickupView>>();
        EnemyViewPool = this.Create<ModelPool<EnemyView>>();
        GraveViewPool = this.Create<ModelPool<GraveView>>();
        GravePipeViewPool = this.Create<ModelPool<KrobleReceiverGravePipeView>>();
    }

    public virtual void OnFinish() => ZaridoroEffectViewProvider?.Cleanup();

    public virtual void Rules(ListenerContext context)
    {
        Bind<Obstacle>(context, obstacle =>
        {
            var def = BaseDataFacade.Instance.ObstacleDefs[obstacle.ObstacleDefId];
            if (IsVisible(def))
                ObstacleViewPool!.GetOrCreate(view => view.ObstacleDef == def, view => view.ObstacleDef = def).SetModel(obstacle);
        });
        BindPoolableView<Enemy, EnemyView>(
            context,
            EnemyViewPool!,
            static (enemy, view) => view.EnemyDescriptor.Equals(enemy.EnemyDescriptor),
            static (enemy, view) => view.Setup(
                enemy, enemy.SettingsData!.GetPossibleSkinNames(), enemy.EnemyDescriptor, enemy.SettingsData.GetEnemyViewDef()));
        BindPoolableView<Pickup, PickupView>(
            context,
            PickupViewPool!,
            static (pickup, view) => view.PickupDef == pickup.PickupDef,
            static (pickup, view) => (view.PickupDef, view.Model) = (pickup.PickupDef, pickup));
        BindPoolableView<ActivatableObject, ActivatableObjectView>(
            context,
            ActivatableObjectViewPool!,
            static (activatable, view) => view.ResourcesHash == activatable.Config!.View!.GetSkeltasHashCode(),
            static (activatable, view) => view.SetModel(activatable));
        BindPoolableView<Grave, GraveView>(
            context,
            GraveViewPool!,
            static (grave, view) => view.Id == grave.GraveDefId,
            static (grave, view) => (view.Id, view.Model) = (grave.GraveDefId, grave));
        BindPoolableView<KrobleReceiverGravePipe, KrobleReceiverGravePipeView>(
            context, GravePipeViewPool!, static (_, _) => true, static (pipe, view) => view.Model = pipe);
        Bind<Trap>(context, trap =>
        {
            if (trap.TrapDef.IsSkeltaView)
                this.Create<SkeltaTrapView>(view => view.Model = trap);
            else
                this.Create<TrapView>(view => view.Model = trap);
        });
    }

    /// <summary>Creates views in advance, while the loading screen is visible.</summary>
    /// <param name="roomIdentity">The room of the match.</param>
    /// <param name="users">The players of the match.</param>
    /// <param name="resources">The ids of the loaded resources.</param>
    public IEnumerator<YieldData> WarmupCoroutine(
        IRoomIdentity roomIdentity, IReadOnlyCollection<UserProfileProtectedEntry> users, HashSet<string> resources)
    {
        yield return 0f;
        yield return YieldData.Join(ZaridoroEffectViewProvider!.Warmup(resources));
        foreach (var make in GetWarmupSteps(roomIdentity, users))
        {
            Guard(make, roomIdentity);
            if (FrameHelper.IsFrameTooHeavy())
                yield return 0f;
        }
    }

    /// <summary>Returns actions that each create one view in advance.</summary>
    protected virtual IEnumerable<Action> GetWarmupSteps(IRoomIdentity roomIdentity, IReadOnlyCollection<UserProfileProtectedEntry> users)
    {
        ArgumentNullException.ThrowIfNull(roomIdentity);
        return (BaseDataFacade.Instance.Location.GetLevelDef(roomIdentity.Id).Objects ?? [])
            .Where(static item => item.Type == LevelDef.ObjectType.Obstacle)
            .Select(static item => BaseDataFacade.Instance.ObstacleDefs[item.DefId])
            .Where(IsVisible)
            .SelectMany(def => WarmUp(ObstacleViewPool, 1, view => view.ObstacleDef = def));
    }

    /// <param name="pool">The pool that keeps the views.</param>
    /// <param name="count">The number of views.</param>
    /// <param name="initializer">Sets the graphics of a view.</param>
    protected static IEnumerable<Action> WarmUp<TView>(ModelPool<TView>? pool, int count, Action<TView>? initializer = null)
        where TView : View, IPoolable<TView>
    {
        for (; count > 0; count--)
            yield return () => pool!.GetOrCreate<TView>(static _ => false, initializer, warmUp: true);
    }

    /// <param name="counts">The number of views per pickup, by the names of their definitions.</param>
    protected IEnumerable<Action> WarmUpDrops(IReadOnlyDictionary<string, int> counts) => BaseDataFacade.Instance.PickupDefs.Values
        .SelectMany(drop => WarmUp(PickupViewPool, counts.GetValueOrDefault(drop.Name), view => view.PickupDef = drop));

    /// <summary>Creates a view for each new entity.</summary>
    protected void BindEntityView<TEntity, TView>(ListenerContext context)
        where TEntity : class, IEntity
        where TView : View<TEntity> =>
        Bind<TEntity>(context, entity => this.Create<TView>(view => view.Model = entity));

    /// <summary>Shows each new entity with a matching view from a pool, or with a new one.</summary>
    /// <param name="context">The context of <see cref="Rules"/>.</param>
    /// <param name="pool">The pool of the views.</param>
    /// <param name="getPredicate">Whether a pooled view has the right graphics for the entity.</param>
    /// <param name="initializer">Assigns the entity to the view.</param>
    protected void BindPoolableView<TEntity, TView>(
        ListenerContext context, ModelPool<TView> pool, Func<TEntity, TView, bool> getPredicate, Action<TEntity, TView> initializer)
        where TEntity : class, IEntity
        where TView : View, IPoolable<TView> =>
        Bind<TEntity>(context, entity => pool.GetOrCreate(view => getPredicate(entity, view), view => initializer(entity, view)));

    /// <summary>Shows each new entity. If that fails, the entity stays in the match, since it may block bullets or players.</summary>
    protected void Bind<TEntity>(ListenerContext context, Action<TEntity> show)
        where TEntity : class, IEntity =>
        context.For<TEntity>().When(LifetimeEventType.Created).Do(entity => Guard(() => show(entity), entity));

    private void Guard(Action show, object entity)
    {
        try
        {
            show();
        }
        catch (Exception error)
        {
            // Errors in the graphics must not end the match. Each is logged once.
            if (_failures.Add(error.Message))
                Log.Error($"Unable to show {entity}", error);
        }
    }

    private static bool IsVisible(ObstacleDef def) => !def.Name.Contains(InvisibleObstacle, StringComparison.OrdinalIgnoreCase);
}
