using Game.Common.Definitions.Models.Stuff;

namespace Game.Common.Definitions.Derived;

/// <summary>
/// Finds the permanent contents of goods: characters, items, modes and passes, also those in sets. Nothing is computed in advance, because sets
/// can share other sets, and the full lists would be far larger than the file.
/// </summary>
internal sealed class StuffContents
{
    private readonly Dictionary<int, StuffSetDef> _stuffSets;
    private readonly IReadOnlyDictionary<int, StuffDef> _stuffDefs;
    private readonly ILookup<int, int> _holders;

    public StuffContents(StuffSetDef[] stuffSets, IReadOnlyDictionary<int, StuffDef> stuffDefs, IEnumerable<int> sold)
    {
        _stuffSets = stuffSets.ToDictionary(set => set.Id);
        _stuffDefs = stuffDefs;
        _holders = Reach(sold, PartsOf)
            .SelectMany(PartsOf, (holder, part) => (holder, part))
            .ToLookup(pair => pair.part, pair => pair.holder);
    }

    public IEnumerable<int> Of(int stuffId) => Reach([stuffId], PartsOf).Where(IsLasting);

    /// <summary>Returns everything that directly or indirectly contains one of these things, including the things themselves.</summary>
    public IEnumerable<int> FindGivers(IEnumerable<int> things) => Reach(things, thing => _holders[thing]);

    public bool IsLasting(int stuffId) => _stuffDefs.TryGetValue(stuffId, out var stuff) && stuff.TypeId switch
    {
        StuffTypeCode.Inventory or StuffTypeCode.Character => stuff.SlotId == SlotCode.InventorySelf,
        StuffTypeCode.GameMode or StuffTypeCode.BattlePassPremium => true,
        _ => false,
    };

    /// <summary>Returns each id once, even if an invalid file has sets that contain themselves.</summary>
    private static HashSet<int> Reach(IEnumerable<int> from, Func<int, IEnumerable<int>> next)
    {
        var reached = new HashSet<int>(from);
        var open = new Stack<int>(reached);
        while (open.TryPop(out var id))
        {
            foreach (var other in next(id))
            {
                if (reached.Add(other))
                    open.Push(other);
            }
        }
        return reached;
    }

    private IEnumerable<int> PartsOf(int stuffId) => _stuffDefs[stuffId] is { TypeId: StuffTypeCode.StuffSet } set
        ? _stuffSets[set.EntityId].Stuffs.Select(part => part.StuffId)
        : [];
}
