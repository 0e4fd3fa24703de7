/*
 * Registers what a match needs on the client: the physics world, the weapon states, the
 * definitions and the bullet system, and creates the entities that work with them. Each service is
 * built once and captured by its resolver, so each lookup gets the same instance. The physics
 * adapter and the bullet system are registered before the entities that use them are created. The
 * physics, the bullet processors and the bullet system also go into Disposables.
 */
using Core.Coroutines;
using Game.Common.Definitions.Models;
using Game.Common.Fight.PhysicSystem;
using Game.Common.Fight.WeaponSystem;
using Game.Common.Fight.WeaponSystem.BulletSystem;
using Game.Common.Fight.WeaponSystem.BulletSystem.ClientBullets;

namespace Game.Client.Fight;

/// <summary>Adds the services of the client's side to a match. Requires an <see cref="ICoroutineManager"/> in the container.</summary>
public sealed class ClientZaridoroInstaller : BaseZaridoroDI
{
    public override void InjectIntoZariDoro(Container container, ILogger logger)
    {
        ArgumentNullException.ThrowIfNull(container);
        var physics = new PelmarWorldAdapter(GlobalConfiguration.Shared.TickSeconds);
        Disposables.Add(physics);
        container.AddResolver<IPhysicWorldAdapter>(_ => physics);
        container.Create<PhysicWorldStepProviderEntity>();

        var states = new WeaponServerStatesInitializer();
        container.AddResolver<IWeaponServerStatesInitializer>(_ => states);
        InstallBullets(container);
        container.Create<ServerAndClientPerkTickProvider>();
    }

    private void InstallBullets(Container container)
    {
        var bulletDefs = new ZaridoroBulletDefHolder();
        var weaponDefs = new ZaridoroWeaponDefHolder();
        container.AddResolver<IBulletDefHolder>(_ => bulletDefs);
        container.AddResolver<IWeaponDefHolder>(_ => weaponDefs);

        var processors = new ClientBulletProcessorsProvider();
        processors
            .RegisterProcessorsProvider(new ClientStraightforwardBulletProcessor())
            .RegisterProcessorsProvider(new ClientCumulativeBulletProcessor())
            .RegisterProcessorsProvider(new ClientBallisticBulletProcessor());
        Disposables.Add(processors);
        container.AddResolver<IClientBulletProcessorsProvider>(_ => processors);

        // The coroutine manager is looked up right here and not inside the resolver, so it has to
        // be registered before this installer runs.
        var bullets = new ClientBulletSystem(processors, container.GetSingleton<ICoroutineManager>());
        Disposables.Add(bullets);
        container.AddResolver<IClientBulletSystem>(_ => bullets);
        container.Create<ServerAndClientWeaponTickProvider>().Init(bullets);
    }
}
