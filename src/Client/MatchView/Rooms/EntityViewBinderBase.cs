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

/// <summary>Decides which view shows which entity of a match. Views that have been used wait in pools for the next entity of their look.</summary>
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

    /// <summary>Makes what the match will soon ask for, while the player still sees the loading screen.</summary>
    /// <param name="roomIdentity">Says where the match takes place.</param>
    /// <param name="users">Who plays.</param>
    /// <param name="resources">What has been loaded for it.</param>
    public IEnumerator<YieldData> WarmupCoroutine(
        IRoomIdentity roomIdentity, IReadOnlyCollection<UserProfileProtectedEntry> users, HashSet<string> resources)
    {
        yield return 0f;
        yield return YieldData.Join(ZaridoroEffectViewProvider!.Warmup(resources));
        foreach (var make in GetSpares(roomIdentity, users))
        {
            Guard(make, roomIdentity);
            if (FrameHelper.IsFrameTooHeavy())
                yield return 0f;
        }
    }

    /// <summary>Views that wait for their first entities: each step makes one.</summary>
    protected virtual IEnumerable<Action> GetSpares(IRoomIdentity roomIdentity, IReadOnlyCollection<UserProfileProtectedEntry> users)
    {
        ArgumentNullException.ThrowIfNull(roomIdentity);
        return (BaseDataFacade.Instance.Location.GetLevelDef(roomIdentity.Id).Objects ?? [])
            .Where(static item => item.Type == LevelDef.ObjectType.Obstacle)
            .Select(static item => BaseDataFacade.Instance.ObstacleDefs[item.DefId])
            .Where(IsVisible)
            .SelectMany(def => Spare(ObstacleViewPool, 1, view => view.ObstacleDef = def));
    }

    /// <param name="pool">Where they wait.</param>
    /// <param name="count">None if it isn't above 0.</param>
    /// <param name="initializer">Says what they look like.</param>
    protected static IEnumerable<Action> Spare<TView>(ModelPool<TView>? pool, int count, Action<TView>? initializer = null)
        where TView : View, IPoolable<TView>
    {
        for (; count > 0; count--)
            yield return () => pool!.GetOrCreate<TView>(static _ => false, initializer, warmUp: true);
    }

    /// <param name="counts">How many of each, by the names of their definitions.</param>
    protected IEnumerable<Action> SpareDrops(IReadOnlyDictionary<string, int> counts) => BaseDataFacade.Instance.PickupDefs.Values
        .SelectMany(drop => Spare(PickupViewPool, counts.GetValueOrDefault(drop.Name), view => view.PickupDef = drop));

    /// <summary>Shows each new entity with a view of its own.</summary>
    protected void BindEntityView<TEntity, TView>(ListenerContext context)
        where TEntity : class, IEntity
        where TView : View<TEntity> =>
        Bind<TEntity>(context, entity => this.Create<TView>(view => view.Model = entity));

    /// <summary>Shows each new entity with a parked view that fits, or with a new one.</summary>
    /// <param name="context">That of the binder's rules.</param>
    /// <param name="pool">Where the views wait.</param>
    /// <param name="getPredicate">Whether a parked view looks as the entity should.</param>
    /// <param name="initializer">Gives the entity to the view.</param>
    protected void BindPoolableView<TEntity, TView>(
        ListenerContext context, ModelPool<TView> pool, Func<TEntity, TView, bool> getPredicate, Action<TEntity, TView> initializer)
        where TEntity : class, IEntity
        where TView : View, IPoolable<TView> =>
        Bind<TEntity>(context, entity => pool.GetOrCreate(view => getPredicate(entity, view), view => initializer(entity, view)));

    /// <summary>An entity that can't be shown stays in the match: it may stop bullets, or be what a player stands on.</summary>
    protected void Bind<TEntity>(ListenerContext context, Action<TEntity> show)
        where TEntity : class, IEntity =>
        context.For<TEntity>().When(LifetimeEventType.Created).Do(entity => Guard(() => show(entity), entity));

    private void Guard(Action show, object thing)
    {
        try
        {
            show();
        }
        catch (Exception error)
        {
            // Whatever is wrong with a picture, the match goes on.
            if (_failures.Add(error.Message))
                Log.Error($"Unable to show {thing}", error);
        }
    }

    private static bool IsVisible(ObstacleDef def) => !def.Name.Contains(InvisibleObstacle, StringComparison.OrdinalIgnoreCase);
}
