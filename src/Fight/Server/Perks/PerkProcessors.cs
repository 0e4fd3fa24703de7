/*
 * Carries out perk components on the server, one processor for each component type it is given.
 * Each TryProcess receives a PerkApplication with the owner, the perk and the target point. It
 * takes the affected actors from FindTargets or a position from Place, then hands the work to the
 * status effect holder, the booster system, the aggression controller or the interactive object
 * facade. The result depends on the processor: some return false when nobody was reached, while
 * others return true even with no targets.
 */
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Fight.Actors;
using Game.Common.Fight.InteractiveObjects.Descriptors;
using Game.Common.Fight.PerkSystem;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.AttributeBoosters;
using Game.Server.Fight.InteractiveObjects;
using Game.Server.Fight.SpawnSystem.Enemies.EnemyControllers;
using Game.Server.Fight.StatusEffectsSystem;

namespace Game.Server.Fight.PerkSystem;

/// <summary>
/// Sector, owner-centred and unaimed perks fall through to the owner's position, so their target
/// point has no influence on where an object appears.
/// </summary>
internal static class PerkApplicationExtensions
{
    /// <summary>Returns the position for an object of the perk: the target point, or that of the owner.</summary>
    public static Vector2 Place(this in PerkApplication application) =>
        application.Perk.AimingType == AimingType.InPointRelease ? application.Target : application.Owner.Position;
}

public sealed class StatusEffectApplyProcessor() : PerkApplyProcessor<StatusEffectPerkComponent>(PerkComponentTypes.StatusEffect)
{
    /// <summary>
    /// The effect lasts as long as the perk and is credited to the owner through PlayerNetId.
    /// </summary>
    protected override bool TryProcess(in PerkApplication application, StatusEffectPerkComponent component)
    {
        // Turns true at the first target that accepts the effect: one usable holder among three
        // targets gives true, no targets at all gives false.
        var isApplied = false;
        foreach (var target in FindTargets<IStatusEffectsTarget>(application))
        {
            // Targets expose the base holder type, but the call below is made on
            // StatusEffectHolder. A target with any other holder is skipped and doesn't count
            // towards the result.
            if (target.StatusEffectHolderBase is not StatusEffectHolder holder)
                continue;
            holder.ApplyStatusEffect(application.Owner.PlayerNetId, component.StatusEffectType, application.Perk.Duration);
            isApplied = true;
        }
        return isApplied;
    }
}

public sealed class AttributeBoosterApplyProcessor(IAttributeBoosterSystem boosterSystem)
    : PerkApplyProcessor<AttributeBoosterPerkComponent>(PerkComponentTypes.AttributeBooster)
{
    protected override bool TryProcess(in PerkApplication application, AttributeBoosterPerkComponent component)
    {
        var perk = application.Perk;
        // Kept in a variable because the result below depends on the count as well as on the loop.
        var enemies = FindTargets<Enemy>(application);
        foreach (var enemy in enemies)
            boosterSystem.StartNewBoost(enemy, perk.PerkBoostId, perk.Level, perk.Duration);
        return enemies.Count > 0;
    }
}

/// <summary>Makes enemies stop following the owner.</summary>
public sealed class ResetAgroOnPlayerApplyProcessor()
    : PerkApplyProcessor<ResetAgroOnPlayerPerkComponent>(PerkComponentTypes.ResetAgroOnPlayer)
{
    protected override bool TryProcess(in PerkApplication application, ResetAgroOnPlayerPerkComponent component)
    {
        // The owner is compared with each enemy's AggrTarget, so it has to be an IAggrTarget
        // itself.
        if (application.Owner is not IAggrTarget owner)
        {
            Log.Error("Perk owner must be Player for that perk");
            return true;
        }
        foreach (var enemy in FindTargets<Enemy>(application))
        {
            // Enemies in the area that follow somebody else keep their target.
            if (enemy.AggrTarget == owner)
                enemy.LoseTarget();
        }
        // An area without enemies still counts as processed.
        return true;
    }
}

/// <summary>Makes the enemies around one player follow this player.</summary>
public sealed class ReagrByBaitApplyProcessor(ZaridoroEntityControllersHolder controllers)
    : PerkApplyProcessor<ReagrByBaitPerkComponent>(PerkComponentTypes.ReagrByBait)
{
    protected override bool TryProcess(in PerkApplication application, ReagrByBaitPerkComponent component)
    {
        var players = FindTargets<Player>(application);
        // Without a player there is no bait to gather around, so the component reports that it had
        // no effect.
        if (players.Count == 0)
            return false;
        if (players.Count > 1)
            Log.Error("There are was suggested more than one target for single target component");
        // If several players were found, the first one becomes the bait and the others are left
        // out.
        var bait = players[0];
        // The circle is centred on the bait's current server position, not on the perk's target
        // point, and uses ReagrRadius instead of the radius of the perk's area.
        controllers.AggressionController.ReaggrToPlayersInCircle([bait], bait.ServerPosition, application.Perk.ReagrRadius);
        return true;
    }
}

/// <summary>Makes the enemies around the players in the area follow them.</summary>
public sealed class ReagrToPlayersInPerkAreaApplyProcessor(ZaridoroEntityControllersHolder controllers)
    : PerkApplyProcessor<ReagrToPlayersInPerkAreaPerkComponent>(PerkComponentTypes.ReagrToPlayersInPerkArea)
{
    protected override bool TryProcess(in PerkApplication application, ReagrToPlayersInPerkAreaPerkComponent component)
    {
        // No centre is passed here, just the players and ReagrRadius. An empty player list is
        // handed over too, and the result is still true.
        controllers.AggressionController.ReaggrToPlayers(FindTargets<Player>(application), application.Perk.ReagrRadius);
        return true;
    }
}

/// <summary>Makes only the enemies inside the area follow the players there.</summary>
public sealed class ReagrInPerkAreaOnlyApplyProcessor(ZaridoroEntityControllersHolder controllers)
    : PerkApplyProcessor<ReagrInPerkAreaOnlyPerkComponent>(PerkComponentTypes.ReagrInPerkAreaOnly)
{
    protected override bool TryProcess(in PerkApplication application, ReagrInPerkAreaOnlyPerkComponent component)
    {
        // Uses the same centre and Radius as the perk's own area, where the two processors above
        // use ReagrRadius.
        controllers.AggressionController.ReaggrToPlayersInCircle(
            FindTargets<Player>(application), application.Place(), application.Perk.Radius);
        return true;
    }
}

/// <summary>Places an object in the arena.</summary>
public sealed class ObjectApplyProcessor(
    PerkComponentTypes componentType, IInteractiveObjectFacade facade, Func<PerkApplication, Player, IInteractiveObjectDescriptor> describe)
    : PerkApplyProcessor<ObjectPerkComponent>(componentType)
{
    /// <summary>Creates the processors for all types of objects except traps, in the order in which they take effect.</summary>
    public static IEnumerable<ObjectApplyProcessor> CreateAll(IInteractiveObjectFacade facade) =>
    [
        new(PerkComponentTypes.ObjectWall, facade, static (application, owner) =>
            new WallDescriptor(application.Place(), application.Perk.Radius, owner.PlayerNetId, application.Perk.Duration)),
        new(PerkComponentTypes.ObjectMagnet, facade, static (application, owner) =>
            new MagnetDescriptor(application.Place(), owner, application.Perk.Radius, application.Perk.Duration)),
        new(PerkComponentTypes.ObjectStealZone, facade, static (application, owner) =>
            new StealZoneDescriptor(owner, application.Perk.PerkDefId, application.Perk.Duration)),
        new(PerkComponentTypes.ObjectStealCloud, facade, static (application, owner) =>
            new StealCloudDescriptor(application.Place(), owner, application.Perk.PerkDefId, application.Perk.Duration)),
    ];

    /// <summary>
    /// One class serves several component types: the constructor receives the type to answer for
    /// and a delegate that builds the matching descriptor. A new kind of object therefore needs an
    /// entry in CreateAll, not a new class.
    /// </summary>
    protected override bool TryProcess(in PerkApplication application, ObjectPerkComponent component)
    {
        // The descriptors need a Player as owner, so this check must come before the delegate is
        // called. Another kind of owner creates nothing and gives false.
        if (application.Owner is not Player owner)
        {
            Log.Error($"Owner has wrong type {application.Owner.GetType()} cannot cast to {nameof(Player)}");
            return false;
        }
        facade.Create(describe(application, owner));
        return true;
    }
}

/// <summary>
/// Traps have a processor of their own because their component carries a TrapDefName, which goes to
/// LeaveTrap directly instead of through a descriptor.
/// </summary>
public sealed class ObjectTrapApplyProcessor(IInteractiveObjectFacade facade)
    : PerkApplyProcessor<ObjectTrapPerkComponent>(PerkComponentTypes.ObjectTrap)
{
    protected override bool TryProcess(in PerkApplication application, ObjectTrapPerkComponent component)
    {
        // PlayerNetId is enough here, so unlike the other objects a trap doesn't need its owner to
        // be a Player.
        facade.LeaveTrap(component.TrapDefName, application.Place(), application.Owner.PlayerNetId, application.Perk.Duration);
        return true;
    }
}
