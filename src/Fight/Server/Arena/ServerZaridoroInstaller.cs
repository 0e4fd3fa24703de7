/*
 * Registers the server's services in the container of one match and wires them together.
 * InjectIntoZariDoro stores the container and the domain, which the other methods share, and then
 * runs the install steps. Each step registers services through Add, and later steps fetch them
 * with GetSingleton, so a step can't move ahead of one that it reads from. Services that need
 * disposal also go through Own. Systems that work tick by tick are passed to a tick provider
 * through Init.
 */
using Game.Common.Definitions.Models;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.PhysicSystem;
using Game.Common.Fight.StatsTracker;
using Game.Common.Fight.WeaponSystem;
using Game.Common.Fight.WeaponSystem.AttackDescriptors;
using Game.Common.Fight.WeaponSystem.BulletSystem;
using Game.Common.Fight.WeaponSystem.BulletSystem.ServerBullets;
using Game.Server.Fight.AttributeBoosters;
using Game.Server.Fight.Bot;
using Game.Server.Fight.Bot.SequenceFactories;
using Game.Server.Fight.Counters;
using Game.Server.Fight.InteractiveObjects;
using Game.Server.Fight.MatchLogic.BattleEvents;
using Game.Server.Fight.MatchLogic.Pickups;
using Game.Server.Fight.MatchLogic.SpawnZones.EventZone;
using Game.Server.Fight.PathFinding;
using Game.Server.Fight.PerkSystem;
using Game.Server.Fight.PhysicSystem;
using Game.Server.Fight.Providers;
using Game.Server.Fight.SpawnSystem;
using Game.Server.Fight.SpawnSystem.Enemies.EnemyControllers;
using Game.Server.Fight.StatsTracker;
using Game.Server.Fight.StatusEffectsSystem;
using Game.Server.Fight.WeaponSystem;

namespace Game.Server.Fight;

/// <summary>Adds the services of the server's side to a match. The order matters, because later services use earlier ones.</summary>
public sealed class ServerZaridoroInstaller : BaseZaridoroDI
{
    private Container _container = null!;
    private Domain _domain = null!;

    /// <summary>
    /// The container must already hold the Domain, the LoopProvider and the fight matrix, node
    /// factory and activity counter, because the steps below fetch them and don't register them.
    /// </summary>
    public override void InjectIntoZariDoro(Container container, ILogger logger)
    {
        _container = container;
        _domain = container.GetSingleton<Domain>();
        Own(Add<IProviderContainerEntity>(new ProviderContainer(
            new PathAgentProvider(container), new StatusEffectHolderProvider(container), new EnemyWeaponProvider(container))));
        InstallPhysics();
        InstallCommon();
        InstallBoosters();
        InstallWeapons();
        InstallPerks();
        InstallBattleEvents();
    }

    /// <summary>
    /// The resolver returns this one instance on each request. T decides the type that the service
    /// is registered under, so callers name an interface to hide the class. Without a type
    /// argument, the service is registered under its own class.
    /// </summary>
    private T Add<T>(T service)
    {
        _container.AddResolver(_ => service);
        return service;
    }

    /// <summary>
    /// Registers the entity under its concrete class. Entities that are requested by an interface
    /// are created separately and passed to Add instead.
    /// </summary>
    private T AddEntity<T>()
        where T : Entity => Add(_container.Create<T>());

    private T Own<T>(T service)
        where T : IDisposable
    {
        Disposables.Add(service);
        return service;
    }

    /// <summary>
    /// The physics world gets the fixed length of a tick in seconds, so its steps match the ticks
    /// of the match.
    /// </summary>
    private void InstallPhysics()
    {
        var tickSeconds = GlobalConfiguration.Shared.TickSeconds;
        var physics = Own(Add<IPhysicWorldAdapter>(new PelmarWorldAdapter(tickSeconds)));
        Add<IPhysicTriggersFactory>(new PhysicTriggersFactory(physics));
        AddEntity<PhysicWorldStepProviderEntity>();
    }

    private void InstallCommon()
    {
        Add<ITargetQueryResolver>(new ZaridoroTargetQueryResolver(_domain));
        Add<IPerkTimeProvider>(new PerkTimeProvider(_container.GetSingleton<LoopProvider>()));
        // Comes before the pickup manager below, which takes it directly, and before the weapons
        // and perks, which fetch it from the container.
        var facade = Own(Add<IInteractiveObjectFacade>(new InteractiveObjectFacade(_container, _domain)));
        // The seed comes from the domain, so the same seed gives the same random sequence. The
        // unchecked cast wraps a seed that doesn't fit in an int instead of throwing: 4294967295
        // becomes -1.
        Add<IPickupSpawnManager>(new PickupSpawnManager(facade, new Rnd(unchecked((int)_domain.RndSeed))));
        Add<IGameEntityStatsTracker>(_container.Create<GameEntityStatsTracker>());
        Add<IPickupManager>(new PickupManager(_container.GetSingleton<IGameActivityCounter>()));
        AddEntity<ZaridoroEntityControllersHolder>();
        Add<IBehaviourSequenceFactory>(_container.Create<RootBehaviourSequenceFactory>());
        Add<IStatusEffectSettings>(new StatusEffectSettings());
    }

    private void InstallBoosters()
    {
        // The same instance is registered for the perks, whose booster processor fetches it, and
        // handed to the tick provider. A second instance would receive boosters without being
        // ticked.
        var boosters = new AttributeBoosterSystem();
        Add<IAttributeBoosterSystem>(boosters);
        _container.Create<BoostSystemTickProvider>().Init(boosters);
    }

    private void InstallWeapons()
    {
        Add<IWeaponServerStatesInitializer>(new WeaponServerStatesInitializer());
        Add<IAttackDescriptorFactory>(new AttackDescriptorFactory());
        // One resolver serves all the bullet processors. It needs the facade from InstallCommon.
        var resolver = new AttackDescriptorResolver(_container.GetSingleton<IInteractiveObjectFacade>(), _domain);
        var tickMs = GlobalConfiguration.Shared.TickDurationMs;
        // Only the ballistic and the delayed processor take the length of a tick, in milliseconds
        // here, while the physics world uses seconds.
        var processors = Own(Add<IBulletProcessorsProvider>(new BulletProcessorsProvider()
            .RegisterProcessorsProvider(new ServerStraightforwardBulletProcessor(resolver))
            .RegisterProcessorsProvider(new ServerStraightFlyThrowBulletProcessor(resolver))
            .RegisterProcessorsProvider(new ServerStraightCumulativeBulletProcessor(resolver))
            .RegisterProcessorsProvider(new ServerBallisticBulletProcessor(resolver, tickMs))
            .RegisterProcessorsProvider(new ServerDelayedEffectBulletProcessor(resolver, tickMs))));
        var bullets = Own(Add<IServerBulletSystem>(new ServerBulletSystem(processors)));
        _container.Create<ServerAndClientWeaponTickProvider>().Init(bullets);
    }

    /// <summary>
    /// Builds the chain of perk systems from its end, because each constructor takes the next
    /// stage: release, live time, apply, launch and then auto aim. A player's manual shot enters at
    /// the launch system, and an automatic one at the auto aim system, which holds the launch
    /// system.
    /// </summary>
    private void InstallPerks()
    {
        var facade = _container.GetSingleton<IInteractiveObjectFacade>();
        var controllers = _container.GetSingleton<ZaridoroEntityControllersHolder>();
        var fightMatrix = _container.GetSingleton<IFightMatrix>();
        // Also fetched by InstallBattleEvents as ISpawnSystem, so the perks must be installed
        // before the battle events.
        var spawnSystem = Add<ISpawnSystem>(_container.Create<SpawnServerEnemySystemEntity>());
        // Still empty here. The arena sets the path world when it starts, so a service that takes
        // the proxy must not read it during installation.
        var pathWorldProxy = Add<IPathWorldProxy>(new PathWorldProxy());

        var gameNodeFactory = _container.GetSingleton<IGameNodeFactory>();
        var releaseSystem = new ServerPerksReleaseSystem(Add(new PerkReleaseProcessorFacade()));
        var liveTimeSystem = new ServerPerksLiveTimeTrackingSystem(
            gameNodeFactory, Add(new PerkLiveTimeTrackerProvider(gameNodeFactory)), releaseSystem);

        // The components of a perk take effect in this order.
        var processors = Add(new PerkApplyProcessorFacade())
            .RegisterPerkProcessor(new StatusEffectApplyProcessor())
            .RegisterPerkProcessor(new AttributeBoosterApplyProcessor(_container.GetSingleton<IAttributeBoosterSystem>()))
            .RegisterPerkProcessor(new TeleportApplyProcessor(controllers, spawnSystem, _domain, fightMatrix))
            .RegisterPerkProcessor(new ResetAgroOnPlayerApplyProcessor())
            .RegisterPerkProcessor(new ReagrByBaitApplyProcessor(controllers))
            .RegisterPerkProcessor(new ReagrToPlayersInPerkAreaApplyProcessor(controllers))
            .RegisterPerkProcessor(new ReagrInPerkAreaOnlyApplyProcessor(controllers));
        // The position of this loop is part of the order: these processors act after the ones for
        // aggro and before traps and enemy spawns.
        foreach (var processor in ObjectApplyProcessor.CreateAll(facade))
            processors.RegisterPerkProcessor(processor);
        processors
            .RegisterPerkProcessor(new ObjectTrapApplyProcessor(facade))
            .RegisterPerkProcessor(new EnemySpawnApplyProcessor(spawnSystem, _domain, pathWorldProxy));

        var targets = new PerkTargets(
            _container.GetSingleton<ITargetQueryResolver>(), fightMatrix, _domain, _container.GetSingleton<IStatusEffectSettings>());
        var applySystem = new ServerPerksApplySystem(
            targets, processors, liveTimeSystem, _container.GetSingleton<IGameActivityCounter>());
        Add<IPerksApplySystem>(applySystem);
        var launchSystem = new ServerPerksLaunchSystem(gameNodeFactory, _container.GetSingleton<IPerkTimeProvider>(), applySystem);
        Add<IPerksLaunchSystem>(launchSystem);
        var autoAimSystem = new PerksAutoAimResolveSystem(launchSystem);
        Add<IPerksAutoAimResolveSystem>(autoAimSystem);
        // The arguments follow the path of a perk from aiming to release, the reverse of the order
        // in which the systems were built.
        _container.Create<ServerAndClientPerkTickProvider>().Init(autoAimSystem, launchSystem, applySystem, liveTimeSystem, releaseSystem);
    }

    private void InstallBattleEvents()
    {
        var events = Own(Add<IBattleEventSystem>(new BattleEventSystem(_domain)));
        // The match parameters must be in the domain by now, because the result is used without a
        // null check.
        var zones = Add(new EnemyEventSpawnZoneManager(
            _domain, _container.GetSingleton<ISpawnSystem>(), _domain.Get<MatchStaticParameters>()!));
        _container.Create<BattleEventSystemTickProvider>().Init(events, zones);
    }
}
