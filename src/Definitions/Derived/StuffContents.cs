using Game.Common.Definitions.Models.Stuff;

namespace Game.Common.Definitions.Derived;

/// <summary>
/// The lasting things that what is sold gives: characters, items, modes and passes, also those inside sets. Walked when asked,
/// because sets that share other sets hold far more together than the file does.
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

    /// <summary>Everything that gives one of these things in the end, themselves among them.</summary>
    public IEnumerable<int> FindGivers(IEnumerable<int> things) => Reach(things, thing => _holders[thing]);

    public bool IsLasting(int stuffId) => _stuffDefs.TryGetValue(stuffId, out var stuff) && stuff.TypeId switch
    {
        StuffTypeCode.Inventory or StuffTypeCode.Character => stuff.SlotId == SlotCode.InventorySelf,
        StuffTypeCode.GameMode or StuffTypeCode.BattlePassPremium => true,
        _ => false,
    };

    /// <summary>Each id once, even if a broken file has sets that hold themselves.</summary>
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
