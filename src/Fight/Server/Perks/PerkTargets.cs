/*
 * Collects the actors that one use of a perk affects, grouped by target type so that components
 * with the same type share one search. Find goes through the distinct target types of the perk and
 * fills a list for each, and the indexer then hands these lists out. The lists are reused between
 * uses, and a filled list is not searched again, so Clear has to run before the next Find or old
 * targets remain. The shape of the searched area comes from the perk's AimingType.
 */
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.PerkSystem;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.StatusEffectsSystem;
using static Game.Common.Fight.PerkSystem.PerkComponentTargetType;

namespace Game.Server.Fight.PerkSystem;

/// <summary>The targets of one use of a perk, by the target types of its components.</summary>
public sealed class PerkTargets(
    ITargetQueryResolver resolver, IFightMatrix fightMatrix, Domain domain, IStatusEffectSettings statusEffectSettings)
{
    /// <summary>
    /// Holds a list for each enum value from the start, so a lookup by a defined type finds a list,
    /// empty or not.
    /// </summary>
    private readonly Dictionary<PerkComponentTargetType, List<ITargetableEntity>> _targetsByType =
        Enum.GetValues<PerkComponentTargetType>().ToDictionary(static type => type, static _ => new List<ITargetableEntity>());

    /// <summary>
    /// Hands out the list itself, not a copy, so its content disappears with Clear.
    /// </summary>
    public IReadOnlyList<ITargetableEntity> this[PerkComponentTargetType type] => _targetsByType[type];

    public void Find(IPerkOwner owner, IPlayerPerkEntity perk, Vector2 target)
    {
        foreach (var type in perk.PerkComponents.Select(static component => component.TargetType).Distinct())
            Find(type, owner, perk, target);
    }

    public void Clear()
    {
        foreach (var targets in _targetsByType.Values)
            targets.Clear();
    }

    private void Find(PerkComponentTargetType type, IPerkOwner owner, IPlayerPerkEntity perk, Vector2 target)
    {
        var targets = _targetsByType[type];
        // A filled list was already searched in this use. If EnemiesAndPlayers came first, it has
        // filled Players too, and a later Players component reuses that. A search that found
        // nobody is repeated.
        if (targets.Count > 0)
            return;
        switch (type)
        {
            // Nothing is searched for these types and their lists stay empty.
            case NoTarget or CustomTargetSearch:
                break;
            case Self:
                targets.AddRange(domain.All<Player>().Where(player => player.EntityId == owner.EntityId));
                break;
            case Enemies:
                targets.AddRange(FindInArea<Enemy>(owner, perk, target));
                break;
            case Players:
                // The owner's teammates and shielded players are left out, so this type means
                // opponents.
                targets.AddRange(FindInArea<Player>(owner, perk, target, ignored: GetProtectedPlayers(player => IsOwnTeam(owner, player))));
                break;
            case EnemiesAndPlayers:
                // Filling the two single lists first lets other components reuse them. Two players
                // and three enemies give five entries here, players first.
                Find(Players, owner, perk, target);
                Find(Enemies, owner, perk, target);
                targets.AddRange([.. _targetsByType[Players], .. _targetsByType[Enemies]]);
                break;
            case OneEnemy:
                targets.AddRange(FindInArea<Enemy>(owner, perk, target, 1));
                break;
            case OnePlayer:
                targets.AddRange(FindInArea<Player>(owner, perk, target, 1, GetProtectedPlayers(player => IsOwnTeam(owner, player))));
                break;
            case OnePlayerIncludeTeamMates:
                // Unlike OnePlayer, this excludes the owner alone and not the whole team. Shielded
                // teammates are still left out.
                targets.AddRange(FindInArea<Player>(owner, perk, target, 1, GetProtectedPlayers(player => player.EntityId == owner.EntityId)));
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(IPerkComponent.TargetType), type, "Unknown target type");
        }
    }

    private bool IsOwnTeam(IPerkOwner owner, Player player) => fightMatrix.IsTeammates(owner.PlayerNetId, player.PlayerNetId);

    /// <summary>
    /// Gathers the entity ids that a search must skip: players matched by the predicate, plus
    /// anyone with an active effect from ShieldFromAllNegativeEffects.
    /// </summary>
    private HashSet<int> GetProtectedPlayers(Predicate<Player> isIgnored) =>
    [
        .. domain.All<Player>()
            .Where(player => isIgnored(player) || player.StatusEffectHolder.IsActiveOneOf(statusEffectSettings.ShieldFromAllNegativeEffects))
            .Select(static player => player.EntityId),
    ];

    /// <summary>
    /// The target point has a different role in each shape: it is the centre for InPointRelease, it
    /// is passed along with the owner's position for a sector, and it is unused for InOwnerActor,
    /// where the circle surrounds the owner. A perk without aiming finds nobody.
    /// </summary>
    private IEnumerable<T> FindInArea<T>(
        IPerkOwner owner, IPlayerPerkEntity perk, Vector2 target, int? maxCount = null, HashSet<int>? ignored = null)
        where T : TargetableActor => perk.AimingType switch
        {
            AimingType.None => [],
            AimingType.InPointRelease => resolver.QueryAvailableTargetsInCircle<T>(target, perk.Radius, maxCount, ignored),
            AimingType.InSectorRelease =>
                resolver.QueryAvailableTargetsInSector<T>(owner.Position, target, perk.Radius, perk.AimingAngle, maxCount, ignored),
            AimingType.InOwnerActor => resolver.QueryAvailableTargetsInCircle<T>(owner.Position, perk.Radius, maxCount, ignored),
            _ => throw new ArgumentOutOfRangeException(nameof(IPlayerPerkEntity.AimingType), perk.AimingType, "Unknown perk aiming type"),
        };
}
