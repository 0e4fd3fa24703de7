/*
 * Defines the perks as lists of components plus filters for the automatic aim. Each class passes
 * its components to the ServerPerk constructor and returns its filters from CreateAutoAimFilters.
 * The classes hold no behaviour of their own: the component and target types decide which
 * processors run and whom they reach. On the server, FightMatrix has to be set before OnStart,
 * because the filters are built there.
 */
using Game.Common.Definitions.Models;
using Game.Common.Fight.PerkSystem;
using Game.Server.Fight.Actors.Enemies;
using static Game.Common.Definitions.Models.StatusEffectType;
using static Game.Common.Fight.PerkSystem.PerkComponentTargetType;

namespace Game.Server.Fight.PerkSystem.Perks;

/// <summary>A perk, defined by its components and its automatic aim. Clients use the same classes, but only their values.</summary>
public abstract class ServerPerk(params IPerkComponent[] components) : BasePerk
{
    /// <summary>
    /// One instance shared by the perks that list it, so it must not carry state of a single perk.
    /// </summary>
    protected static readonly IPerkComponent Reagr = new ReagrToPlayersInPerkAreaPerkComponent();

    /// <summary>
    /// Keeps the components in the order in which the derived class lists them.
    /// </summary>
    public override IPerkComponent[] PerkComponents { get; set; } = components;

    public override IPerkAutoAimFilter[] PerkAutoAimFilters { get; set; } = [];

    /// <summary>The teams of the match. Null on clients.</summary>
    public IFightMatrix? FightMatrix { get; set; }

    public override void OnStart()
    {
        base.OnStart();
        // Without a FightMatrix, as on clients, the filter array stays empty. Setting the property
        // after OnStart doesn't build the filters.
        if (FightMatrix is { } fightMatrix)
            PerkAutoAimFilters = AutoAim.At(CreateAutoAimFilters(fightMatrix));
    }

    /// <summary>
    /// Short form for the component lists below: the target type says who is hit, the second
    /// argument which effect they get.
    /// </summary>
    protected static IPerkComponent Effect(PerkComponentTargetType targetType, StatusEffectType statusEffectType) =>
        new StatusEffectPerkComponent(targetType, statusEffectType);

    protected static IPerkComponent Trap(string trapDefName) => new ObjectTrapPerkComponent(trapDefName);

    /// <summary>
    /// Called from OnStart and only when the teams are known, so implementations can rely on a
    /// matrix that isn't null.
    /// </summary>
    protected abstract IPerkAutoAimFilter[] CreateAutoAimFilters(IFightMatrix fightMatrix);
}

[ServerSyncedEntity(EntityTypeCode.BaitPerk)]
[ClientSyncedEntity(EntityTypeCode.BaitPerk)]
public sealed partial class BaitPerk() : ServerPerk(new ReagrByBaitPerkComponent(), Effect(OnePlayer, Bait))
{
    /// <summary>
    /// The Bait effect uses OnePlayer, so it reaches at most one player and never a teammate of the
    /// owner.
    /// </summary>
    protected override IPerkAutoAimFilter[] CreateAutoAimFilters(IFightMatrix fightMatrix) => [AutoAim.Players(fightMatrix, 1f, -1f)];
}

[ServerSyncedEntity(EntityTypeCode.BaristaPerk)]
[ClientSyncedEntity(EntityTypeCode.BaristaPerk)]
public sealed partial class BaristaPerk() : ServerPerk(
    Reagr,
    new ResetAgroOnPlayerPerkComponent(),
    Trap("BaristaPerkPuddle"),
    Effect(Enemies, Boost),
    new AttributeBoosterPerkComponent(Enemies))
{
    /// <summary>
    /// The boost effect and the attribute booster both target Enemies, so they work on the same
    /// search result. The aim still looks for players, although these two components act on
    /// enemies.
    /// </summary>
    protected override IPerkAutoAimFilter[] CreateAutoAimFilters(IFightMatrix fightMatrix) => [AutoAim.Players(fightMatrix, 1f, 0f)];
}

[ServerSyncedEntity(EntityTypeCode.BedwetterPerk)]
[ClientSyncedEntity(EntityTypeCode.BedwetterPerk)]
public sealed partial class BedwetterPerk() : ServerPerk(Reagr, Trap("BedwetterPuddle"), Effect(Players, Sleep))
{
    /// <summary>
    /// Sleep uses Players, so the owner's teammates in the area are spared.
    /// </summary>
    protected override IPerkAutoAimFilter[] CreateAutoAimFilters(IFightMatrix fightMatrix) => [AutoAim.Players(fightMatrix, -1f, -1f)];
}

[ServerSyncedEntity(EntityTypeCode.CrafterPerk)]
[ClientSyncedEntity(EntityTypeCode.CrafterPerk)]
public sealed partial class CrafterPerk() : ServerPerk(Reagr, new EnemySpawnPerkComponent(EnemyBehaviorTypes.Creeper, CreepersQuantity))
{
    /// <summary>
    /// With a single creeper, the position offset and the spawn delay in EnemySpawnApplyProcessor
    /// are both 0.
    /// </summary>
    private const int CreepersQuantity = 1;

    protected override IPerkAutoAimFilter[] CreateAutoAimFilters(IFightMatrix fightMatrix) => [AutoAim.Players(fightMatrix, 1f, -1f)];
}

[ServerSyncedEntity(EntityTypeCode.FreezePerk)]
[ClientSyncedEntity(EntityTypeCode.FreezePerk)]
public sealed partial class FreezePerk() : ServerPerk(Reagr, Trap("FreezePuddle"), Effect(EnemiesAndPlayers, Freeze))
{
    /// <summary>
    /// Freeze hits EnemiesAndPlayers, which is why the aim has a filter for each of the two groups.
    /// </summary>
    protected override IPerkAutoAimFilter[] CreateAutoAimFilters(IFightMatrix fightMatrix) =>
        [AutoAim.Players(fightMatrix, -1f, -1f), AutoAim.Enemies(-1f, -1f)];
}

[ServerSyncedEntity(EntityTypeCode.InkPerk)]
[ClientSyncedEntity(EntityTypeCode.InkPerk)]
public sealed partial class InkPerk() : ServerPerk(Reagr, Effect(Players, Ink))
{
    /// <summary>
    /// Leaves no object behind: besides drawing enemies, the perk just applies Ink to opponents in
    /// the area.
    /// </summary>
    protected override IPerkAutoAimFilter[] CreateAutoAimFilters(IFightMatrix fightMatrix) => [AutoAim.Players(fightMatrix, 1f, -1f)];
}

[ServerSyncedEntity(EntityTypeCode.LollipopPerk)]
[ClientSyncedEntity(EntityTypeCode.LollipopPerk)]
public sealed partial class LollipopPerk()
    : ServerPerk(Reagr, new EnemySpawnPerkComponent(EnemyBehaviorTypes.Beetle, BeetleQuantity), Trap("LolipopTrapPuddle"))
{
    /// <summary>
    /// The beetles set out from the owner's position, one after another, since only creepers start
    /// at the target.
    /// </summary>
    private const int BeetleQuantity = 3;

    protected override IPerkAutoAimFilter[] CreateAutoAimFilters(IFightMatrix fightMatrix) => [AutoAim.Players(fightMatrix, 1f, -1f)];
}

[ServerSyncedEntity(EntityTypeCode.MagnetPerk)]
[ClientSyncedEntity(EntityTypeCode.MagnetPerk)]
public sealed partial class MagnetPerk() : ServerPerk(new ObjectPerkComponent(PerkComponentTypes.ObjectMagnet))
{
    /// <summary>
    /// Graves and pickups are what this perk aims at, so the team matrix isn't needed. It has no
    /// component that acts on players or enemies directly.
    /// </summary>
    protected override IPerkAutoAimFilter[] CreateAutoAimFilters(IFightMatrix fightMatrix) =>
        [AutoAim.FarthestGrave(), AutoAim.FarthestPickup()];
}

[ServerSyncedEntity(EntityTypeCode.NemoPerk)]
[ClientSyncedEntity(EntityTypeCode.NemoPerk)]
public sealed partial class NemoPerk() : ServerPerk(Reagr, Trap("NetTrapPuddle"), Effect(Players, NetTrap))
{
    /// <summary>
    /// The trap and the NetTrap effect are separate components: opponents in the area get the
    /// effect at once, without touching the trap.
    /// </summary>
    protected override IPerkAutoAimFilter[] CreateAutoAimFilters(IFightMatrix fightMatrix) => [AutoAim.Players(fightMatrix, -1f, -1f)];
}

[ServerSyncedEntity(EntityTypeCode.PonyPerk)]
[ClientSyncedEntity(EntityTypeCode.PonyPerk)]
public sealed partial class PonyPerk() : ServerPerk(new ObjectPerkComponent(PerkComponentTypes.ObjectStealCloud))
{
    /// <summary>
    /// The aim looks for the richest player. The cloud itself is placed by Place, so it appears at
    /// the target point only with InPointRelease.
    /// </summary>
    protected override IPerkAutoAimFilter[] CreateAutoAimFilters(IFightMatrix fightMatrix) => [AutoAim.RichestPlayer(fightMatrix)];
}

[ServerSyncedEntity(EntityTypeCode.SodapopPerk)]
[ClientSyncedEntity(EntityTypeCode.SodapopPerk)]
public sealed partial class SodapopPerk()
    : ServerPerk(Reagr, Trap("SodapopTrapPuddle"), Effect(Self, Vigour), Effect(Players, Weaknesses))
{
    /// <summary>
    /// Self and Players fill separate target lists: Vigour goes to the owner, Weaknesses to
    /// opponents in the area.
    /// </summary>
    protected override IPerkAutoAimFilter[] CreateAutoAimFilters(IFightMatrix fightMatrix) => [AutoAim.Players(fightMatrix, -1f, -1f)];
}

[ServerSyncedEntity(EntityTypeCode.StealZonePerk)]
[ClientSyncedEntity(EntityTypeCode.StealZonePerk)]
public sealed partial class StealZonePerk() : ServerPerk(new ObjectPerkComponent(PerkComponentTypes.ObjectStealZone))
{
    /// <summary>
    /// The descriptor of this zone receives the owner but no position, unlike those of the wall,
    /// the magnet and the cloud, so the aim isn't passed on to it.
    /// </summary>
    protected override IPerkAutoAimFilter[] CreateAutoAimFilters(IFightMatrix fightMatrix) => [AutoAim.Players(fightMatrix, -1f, -1f)];
}

[ServerSyncedEntity(EntityTypeCode.TeleportPerk)]
[ClientSyncedEntity(EntityTypeCode.TeleportPerk)]
public sealed partial class TeleportPerk() : ServerPerk(new TeleportPerkComponent(EnemyBehaviorTypes.InstantDeathBomb))
{
    /// <summary>
    /// InstantDeathBomb matters only if the swap partner is an opponent, because
    /// TeleportApplyProcessor leaves no bomb for a teammate.
    /// </summary>
    protected override IPerkAutoAimFilter[] CreateAutoAimFilters(IFightMatrix fightMatrix) => [AutoAim.Players(fightMatrix, 1f, 0f)];
}

[ServerSyncedEntity(EntityTypeCode.WallPerk)]
[ClientSyncedEntity(EntityTypeCode.WallPerk)]
public sealed partial class WallPerk() : ServerPerk(
    new ReagrInPerkAreaOnlyPerkComponent(), Effect(Players, Wall), new ObjectPerkComponent(PerkComponentTypes.ObjectWall))
{
    /// <summary>
    /// Enemies can attract the aim too, although the Wall effect is applied to players alone.
    /// </summary>
    protected override IPerkAutoAimFilter[] CreateAutoAimFilters(IFightMatrix fightMatrix) =>
        [AutoAim.Players(fightMatrix, 1f, -1f), AutoAim.Enemies(1f, -1f)];
}
