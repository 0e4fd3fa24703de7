/*
 * Turns a loot table id into pickups around a point, in two steps that callers can also run apart:
 * GeneratePickupsTable draws counts by pickup definition, and CreatePickupsInPoint creates that
 * many pickups. OpenPickupTableInPoint runs both in one go, while PickupGenerationSystem keeps the
 * drawn counts until its zone may spawn.
 */
using Game.Common.Fight.Actors;
using Game.Common.Fight.InteractiveObjects.Descriptors;
using Game.Server.Fight.InteractiveObjects;

namespace Game.Server.Fight.MatchLogic.Pickups;

/// <summary>Creates the pickups of loot tables around a point.</summary>
public interface IPickupSpawnManager
{
    /// <param name="dropRadius">Half of the distance between two pickups.</param>
    /// <param name="spawnedObjects">Cleared, and then filled with the created pickups.</param>
    void OpenPickupTableInPoint(int tableId, Vector2 position, float dropRadius, List<IInteractiveObject>? spawnedObjects = null);

    /// <summary>Draws the contents of a table, without creating them.</summary>
    void GeneratePickupsTable(int tableId, Dictionary<int, int> pickupsCountsByIds);

    void CreatePickupsInPoint(
        Dictionary<int, int> pickupsCountsByIds, Vector2 startPosition, float dropRadius, List<IInteractiveObject>? spawnedObjects = null);
}

public sealed class PickupSpawnManager(IInteractiveObjectFacade facade, Rnd rnd) : IPickupSpawnManager
{
    private readonly PickupTableOpener _opener = new(BaseDataFacade.Instance.PickupTableDefs.Values, rnd);
    /// <summary>
    /// A scratch buffer like _positions: the next call overwrites it, so nothing may rely on its
    /// contents between calls.
    /// </summary>
    private readonly Dictionary<int, int> _counts = [];
    private readonly List<Vector2> _positions = [];

    public void OpenPickupTableInPoint(int tableId, Vector2 position, float dropRadius, List<IInteractiveObject>? spawnedObjects = null)
    {
        GeneratePickupsTable(tableId, _counts);
        CreatePickupsInPoint(_counts, position, dropRadius, spawnedObjects);
    }

    public void GeneratePickupsTable(int tableId, Dictionary<int, int> pickupsCountsByIds)
    {
        ArgumentNullException.ThrowIfNull(pickupsCountsByIds);
        // The opener adds to existing counts, so without this the previous draw would be included.
        pickupsCountsByIds.Clear();
        _opener.GenerateItems(tableId, pickupsCountsByIds);
    }

    public void CreatePickupsInPoint(
        Dictionary<int, int> pickupsCountsByIds, Vector2 startPosition, float dropRadius, List<IInteractiveObject>? spawnedObjects = null)
    {
        ArgumentNullException.ThrowIfNull(pickupsCountsByIds);
        spawnedObjects?.Clear();
        _positions.Clear();
        DropPositionGenerator.Generate(pickupsCountsByIds.Values.Sum(), startPosition, dropRadius, _positions);
        // Runs on across the definitions, so that each pickup takes its own entry: counts of 2 and
        // 1 use positions 0 and 1, then 2.
        var next = 0;
        foreach (var (pickupDefId, count) in pickupsCountsByIds)
        {
            for (var i = 0; i < count; i++)
            {
                // If nothing is created, the position stays unused and the list ends up shorter
                // than the sum of the counts.
                if (facade.Create(new PickupDescriptor(_positions[next++], pickupDefId, true)) is { } pickup)
                    spawnedObjects?.Add(pickup);
            }
        }
    }
}
