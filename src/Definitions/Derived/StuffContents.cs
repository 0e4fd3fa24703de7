using Game.Common.Definitions.Models.Stuff;

namespace Game.Common.Definitions.Derived;

/// <summary>Finds the lasting things that a stuff gives: characters, items, modes and passes, also those inside its sets.</summary>
internal sealed class StuffContents(StuffSetDef[] stuffSets, IReadOnlyDictionary<int, StuffDef> stuffDefs)
{
    private readonly Dictionary<int, StuffSetDef> _stuffSets = stuffSets.ToDictionary(set => set.Id);

    public int[] Of(int stuffId)
    {
        var stuff = stuffDefs[stuffId];
        if (stuff.TypeId != StuffTypeCode.StuffSet)
            return IsLasting(stuff) ? [stuffId] : [];

        // Sets may hold sets, even, in a broken file, themselves.
        var seen = new HashSet<int> { stuffId };
        var open = new Stack<StuffDef>([stuff]);
        while (open.TryPop(out var set))
        {
            foreach (var part in _stuffSets[set.EntityId].Stuffs)
            {
                if (seen.Add(part.StuffId) && stuffDefs[part.StuffId] is { TypeId: StuffTypeCode.StuffSet } inner)
                    open.Push(inner);
            }
        }
        return [.. seen.Where(id => IsLasting(stuffDefs[id]))];
    }

    private static bool IsLasting(StuffDef stuff) => stuff.TypeId switch
    {
        StuffTypeCode.Inventory or StuffTypeCode.Character => stuff.SlotId == SlotCode.InventorySelf,
        StuffTypeCode.GameMode or StuffTypeCode.BattlePassPremium => true,
        _ => false,
    };
}
