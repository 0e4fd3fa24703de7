using Game.Common.Definitions.Models.Loot;

namespace Game.Server.Fight.MatchLogic.Pickups;

/// <summary>Draws the contents of loot tables: one row from each group.</summary>
public sealed class PickupTableOpener(IEnumerable<PickupTableDef> tableDefs, Rnd rnd)
{
    private readonly Dictionary<int, Group[]> _tables = tableDefs.ToDictionary(
        static table => table.Id,
        static table => (table.Items ?? []).GroupBy(static item => item.Group).Select(static items => new Group(items)).ToArray());

    private static ILogger Log => field ??= LogManager.GetLogger<PickupTableOpener>();

    /// <summary>Draws from a table and adds to the counts by pickup definition. An unknown table counts as empty.</summary>
    public void GenerateItems(int tableId, Dictionary<int, int> counts)
    {
        ArgumentNullException.ThrowIfNull(counts);
        if (!_tables.TryGetValue(tableId, out var groups))
        {
            // Not an exception, because this also runs while an actor dies, and its death has to be completed.
            Log.Error($"Invalid Loot table def ID: {tableId}");
            _tables.Add(tableId, groups = []);
        }
        foreach (var group in groups)
        {
            if (group.Draw(rnd) is { Amount: > 0 } item)
                counts[item.PickupDefId] = counts.GetValueOrDefault(item.PickupDefId) + item.Amount;
        }
    }

    private sealed class Group(IEnumerable<PickupItemDef> items)
    {
        // Sorted by weight, highest first.
        private readonly PickupItemDef[] _items = [.. items.OrderByDescending(static item => item.Weight)];

        /// <summary>Returns a random row, or null if the sum of the weights is 0.</summary>
        public PickupItemDef? Draw(Rnd rnd)
        {
            var draw = rnd.GetNext(_items.Sum(static item => item.Weight));
            var sum = 0;
            return Array.Find(_items, item => (sum += item.Weight) > draw);
        }
    }
}

/// <summary>Arranges pickups around a point, in rings.</summary>
public static class DropPositionGenerator
{
    private const float MinRadius = 0.01f;

    public static void Generate(int count, Vector2 start, float dropRadius, List<Vector2> positions)
    {
        ArgumentNullException.ThrowIfNull(positions);
        if (count <= 0)
            return;
        positions.Clear();
        var isSpread = dropRadius > MinRadius;
        if (!isSpread)
            positions.Add(start);
        for (var ring = 1; positions.Count < count; ring++)
            AddRing(ring);
        if (isSpread)
            return;

        // Without a radius, the pickups are centred on the point.
        var mean = Vector2.zero;
        foreach (var position in positions)
            mean += position / count;
        for (var i = 0; i < positions.Count; i++)
            positions[i] += start - mean;

        void AddRing(int ring)
        {
            var step = 2f * dropRadius;
            var position = start + Vector2.left * (step * ring);
            var direction = Vector2.left.Rotate(120f);
            for (var i = 1; i <= 6 * ring && positions.Count < count; i++)
            {
                positions.Add(position);
                position += direction * step;
                if (i % ring == 0)
                    direction = direction.Rotate(60f);
            }
        }
    }
}
