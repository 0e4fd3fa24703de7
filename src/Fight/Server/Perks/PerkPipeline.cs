using Game.Common.Definitions.Models.Inventory;
using Game.Common.Fight.Actors;
using Game.Common.Fight.PerkSystem;
using Game.Server.Fight.Counters;
using Game.Server.Fight.PerkSystem.PerksGameNodes;

namespace Game.Server.Fight.PerkSystem;

/// <summary>Launches perks. The cooldown starts at once, and the perk takes effect after its animation.</summary>
public interface IPerksLaunchSystem
{
    /// <param name="perkOwner">The player whose perk is launched.</param>
    /// <param name="ownerCapabilities">The player's current capabilities.</param>
    /// <param name="launchTarget">A point, or a direction for perks with a sector.</param>
    void LaunchPerk(IPerkOwner perkOwner, ICapabilitiesHolder ownerCapabilities, Vector2 launchTarget);
}

public interface IPerksApplySystem
{
    void ApplyPerk(IPerkOwner owner, IPlayerPerkEntity perk, Vector2 launchTarget);
}

public interface IPerksAutoAimResolveSystem
{
    /// <summary>Launches the player's perk in the next tick, at an automatically chosen target.</summary>
    void RegisterPlayer(IPlayer player);
}

public interface IPerkTimeProvider
{
    int GameTickNow { get; }

    TimeSpan GameTimeNow { get; }
}

public sealed class PerkTimeProvider(LoopProvider loopProvider) : IPerkTimeProvider
{
    public int GameTickNow => loopProvider.FrameNumber;

    public TimeSpan GameTimeNow => loopProvider.GameNow;
}

public sealed class ServerPerksLaunchSystem(
    IGameNodeFactory gameNodeFactory, IPerkTimeProvider timeProvider, IPerksApplySystem applySystem) : IPerksLaunchSystem, ITickable
{
    private readonly PerkLaunchServerDescriptor _descriptor = new();
    private readonly List<PerkLaunchServerDTO> _active = [];

    public void LaunchPerk(IPerkOwner perkOwner, ICapabilitiesHolder ownerCapabilities, Vector2 launchTarget)
    {
        ArgumentNullException.ThrowIfNull(perkOwner);
        if (perkOwner.InLaunching
            || perkOwner is IActor { IsDead: true }
            || ownerCapabilities.IsBlocked(Capabilities.UsePerk)
            || perkOwner[0] is not { } perk
            || perk.IsReloading())
        {
            return;
        }
        perkOwner.InLaunching = true;
        perk.Reload();
        _descriptor.Owner = perkOwner;
        _descriptor.PerkEntity = perk;
        _descriptor.PerkApplyingTarget = launchTarget;
        _descriptor.PerkLaunchFinishedFrame = timeProvider.GameTickNow + perk.AnimationTicks;
        _active.Add(gameNodeFactory.Create<PerkLaunchServerDTO>(_descriptor)!);
        _descriptor.Owner = null;
        _descriptor.PerkEntity = null;
    }

    public void Tick()
    {
        for (var i = _active.Count - 1; i >= 0; i--)
        {
            var launch = _active[i];
            var (owner, perk) = (launch.Owner!, launch.Perk!);
            // A perk around its owner is cancelled if the owner dies or is disabled. Any other still takes effect.
            var isCancelled = perk.AimingType == AimingType.InOwnerActor && owner is IActor and not { IsDead: false, Enabled: true };
            if (!isCancelled && timeProvider.GameTickNow < launch.PerkLaunchFinishedFrame)
                continue;
            _active.RemoveAt(i);
            launch.InLaunching = false;
            owner.InLaunching = false;
            if (!isCancelled)
                applySystem.ApplyPerk(owner, perk, launch.Target);
            gameNodeFactory.Release(launch);
        }
    }
}

/// <summary>Applies perks: finds all targets first, and then applies the components.</summary>
public sealed class ServerPerksApplySystem(
    PerkTargets targets,
    PerkApplyProcessorFacade processors,
    ServerPerksLiveTimeTrackingSystem liveTimeSystem,
    IGameActivityCounter gameActivityCounter) : IPerksApplySystem, ITickable
{
    private readonly List<(IPerkOwner Owner, IPlayerPerkEntity Perk, Vector2 Target)> _pending = [];

    public void ApplyPerk(IPerkOwner owner, IPlayerPerkEntity perk, Vector2 launchTarget)
    {
        _pending.Add((owner, perk, launchTarget));
        gameActivityCounter.CountPerkUsed(owner);
    }

    public void Tick()
    {
        // Backwards, because the launch system adds the launches of a tick in reverse order.
        while (_pending.Count > 0)
        {
            var (owner, perk, target) = _pending[^1];
            _pending.RemoveAt(_pending.Count - 1);
            try
            {
                targets.Find(owner, perk, target);
                foreach (var component in processors.GetComponentsInExecutionOrder(perk.PerkComponents))
                {
                    var application = new PerkApplication(owner, perk, target, targets[component.TargetType]);
                    if (processors.TryProcessPerk(application, component, out var result) && result is not null)
                        liveTimeSystem.TrackPerk(owner.EntityId, perk, result);
                }
            }
            finally
            {
                targets.Clear();
            }
        }
    }
}
