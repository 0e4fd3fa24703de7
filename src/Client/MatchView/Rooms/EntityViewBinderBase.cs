using System.Diagnostics.CodeAnalysis;
using Core.Coroutines;
using Core.Logging;
using Game.Client.Fight.Actors;
using Game.Client.Fight.Actors.Enemies;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Common.Definitions;
using Game.Common.Entities;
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

    [Tracked] public partial ModelPool<PickupView>? PickupViewPool { get; private set; }

    [Tracked] public partial ModelPool<EnemyView>? EnemyViewPool { get; private set; }

    public virtual void OnStart()
    {
        ZaridoroEffectViewProvider = this.Create<ZaridoroEffectViewProvider>();
        ZaridoroEffectViewProvider.Init();
        EnemyViewPool = this.Create<ModelPool<EnemyView>>();
        ObstacleViewPool = this.Create<ModelPool<ObstacleView>>();
        PickupViewPool = this.Create<ModelPool<PickupView>>();
    }

    public virtual void OnFinish() => ZaridoroEffectViewProvider?.Cleanup();

    public virtual void Rules(ListenerContext context)
    {
        Bind<Obstacle>(context, obstacle =>
        {
            var def = BaseDataFacade.Instance.ObstacleDefs[obstacle.ObstacleDefId];
            if (!def.Name.Contains(InvisibleObstacle, StringComparison.OrdinalIgnoreCase))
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
    }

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
    [SuppressMessage("Design", "CA1031", Justification = "Whatever is wrong with a picture, the match goes on.")]
    protected void Bind<TEntity>(ListenerContext context, Action<TEntity> show)
        where TEntity : class, IEntity =>
        context.For<TEntity>().When(LifetimeEventType.Created).Do(entity =>
        {
            try
            {
                show(entity);
            }
            catch (Exception error)
            {
                if (_failures.Add($"{typeof(TEntity).Name} {error.Message}"))
                    Log.Error($"Unable to show {entity}", error);
            }
        });
}
