using Game.Common.Definitions.Models.Stuff;

namespace Game.Common.Definitions.Derived;

/// <summary>
/// Finds the permanent contents of goods: characters, items, modes and passes, also those in sets. Only direct contents are indexed in advance,
/// because sets can share other sets, and the full lists would be far larger than the file.
/// </summary>
internal sealed class StuffContents
{
    private readonly Dictionary<int, StuffSetDef> _stuffSets;
    private readonly IReadOnlyDictionary<int, StuffDef> _stuffDefs;
    private readonly ILookup<int, int> _containersByContent;

    public StuffContents(StuffSetDef[] stuffSets, IReadOnlyDictionary<int, StuffDef> stuffDefs, IEnumerable<int> sold)
    {
        _stuffSets = stuffSets.ToDictionary(set => set.Id);
        _stuffDefs = stuffDefs;
        _containersByContent = FindReachable(sold, GetContents)
            .SelectMany(GetContents, (container, content) => (container, content))
            .ToLookup(pair => pair.content, pair => pair.container);
    }

    public IEnumerable<int> GetPermanentContents(int stuffId) => FindReachable([stuffId], GetContents).Where(IsPermanent);

    /// <summary>Returns everything that directly or indirectly contains one of these items, including the items themselves.</summary>
    public IEnumerable<int> FindContainers(IEnumerable<int> stuffIds) => FindReachable(stuffIds, stuffId => _containersByContent[stuffId]);

    public bool IsPermanent(int stuffId) => _stuffDefs.TryGetValue(stuffId, out var stuff) && stuff.TypeId switch
    {
        StuffTypeCode.Inventory or StuffTypeCode.Character => stuff.SlotId == SlotCode.InventorySelf,
        StuffTypeCode.GameMode or StuffTypeCode.BattlePassPremium => true,
        _ => false,
    };

    /// <summary>Returns each id once, even if an invalid file has sets that contain themselves.</summary>
    private static HashSet<int> FindReachable(IEnumerable<int> startIds, Func<int, IEnumerable<int>> getNext)
    {
        var reached = new HashSet<int>(startIds);
        var pending = new Stack<int>(reached);
        while (pending.TryPop(out var id))
        {
            foreach (var nextId in getNext(id))
            {
                if (reached.Add(nextId))
                    pending.Push(nextId);
            }
        }
        return reached;
    }

    private IEnumerable<int> GetContents(int stuffId) => _stuffDefs[stuffId] is { TypeId: StuffTypeCode.StuffSet } set
        ? _stuffSets[set.EntityId].Stuffs.Select(content => content.StuffId)
        : [];
}
