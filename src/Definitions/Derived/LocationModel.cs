/*
 * Looks up the level, map animations, enemies and interactive objects of a location. Enemies and
 * objects are stored by the full location id, levels and animations by the static id decoded from
 * it. The constructor builds the lookups, and later calls only read them. A missing level, enemy
 * or object definition throws, whereas missing map animations are reported by a return value of
 * false.
 */
using System.Diagnostics.CodeAnalysis;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.InteractiveObjects;
using Game.Common.Definitions.Models.Level;
using Game.Common.Helpers;

namespace Game.Common.Definitions.Derived;

/// <summary>
/// The definitions of locations. Those with the same static id share their level and its animations, but not their enemies and objects.
/// </summary>
public sealed class LocationModel
{
    private readonly Dictionary<int, LevelDef> _levelDefs;
    private readonly Dictionary<int, MapAnimationsDef> _mapAnimationsDefs;
    private readonly Dictionary<int, EnemySettingsDerived> _enemySettings;
    private readonly Dictionary<int, InteractiveObjectSettings> _interactiveObjectSettings;

    public LocationModel(DefinitionsDto dto, IReadOnlyDictionary<int, EnemyViewDef> enemyViewDefs)
    {
        _levelDefs = dto.LevelDefs.ToDictionary(def => def.Id);
        _mapAnimationsDefs = dto.MapAnimationSettings.ToDictionary(def => def.Id);
        // The views of all enemies are resolved here, so an unknown view id or a second entry for
        // a location fails on creation and not when a location is requested.
        _enemySettings = dto.EnemySettings.ToDictionary(def => def.LocationId, def => new EnemySettingsDerived(def, enemyViewDefs));
        _interactiveObjectSettings = dto.InteractiveObjectSettings.ToDictionary(def => def.LocationId);
    }

    /// <summary>
    /// The exception names the static id, which can differ from the id that was passed in.
    /// </summary>
    public LevelDef GetLevelDef(int locationId)
    {
        var staticId = StaticId(locationId);
        return _levelDefs.TryGetValue(staticId, out var def) ? def : throw new ArgumentException($"No LevelDef with ID = {staticId}");
    }

    public bool TryGetMapAnimationsDef(int locationId, [NotNullWhen(true)] out MapAnimationsDef? mapAnimationsDef) =>
        _mapAnimationsDefs.TryGetValue(StaticId(locationId), out mapAnimationsDef);

    public EnemySettingsDerived GetEnemySettings(int locationId) =>
        _enemySettings.TryGetValue(locationId, out var settings)
            ? settings
            : throw new InvalidOperationException($"No EnemySettings for location {locationId}");

    public InteractiveObjectSettings GetInteractiveObjectSettings(int locationId) =>
        _interactiveObjectSettings.TryGetValue(locationId, out var settings)
            ? settings
            : throw new InvalidOperationException($"No InteractiveObjectSettings for location {locationId}");

    /// <summary>
    /// Enemy settings alone decide whether a location exists. Its level and objects aren't checked,
    /// so their getters can still throw.
    /// </summary>
    public bool LocationExists(int locationId) => _enemySettings.ContainsKey(locationId);

    /// <summary>Whether any arena has a variant with this number.</summary>
    public bool HasIndex(int dynamicId) => _enemySettings.Keys.Any(id => LocationIdHelper.DecodeLocationId(id).DynamicId == dynamicId);

    /// <summary>Whether there is a level for a static location id.</summary>
    public bool LocationStaticExists(int locationId) => _levelDefs.ContainsKey(locationId);

    /// <summary>
    /// Drops the dynamic part of the id, so all variants of a location find the same level and
    /// animations.
    /// </summary>
    private static int StaticId(int locationId) => LocationIdHelper.DecodeLocationId(locationId).StaticId;
}
