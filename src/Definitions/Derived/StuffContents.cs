using Game.Common.Definitions.Models.Stuff;

namespace Game.Common.Definitions.Derived;

/// <summary>Finds the lasting things that a stuff gives: characters, items, modes and passes, also those inside its sets.</summary>
internal sealed class StuffContents(StuffSetDef[] stuffSets, IReadOnlyDictionary<int, StuffDef> stuffDefs)
{
    private readonly Dictionary<int, StuffSetDef> _stuffSets = stuffSets.ToDictionary(set => set.Id);

    public HashSet<int> Of(int stuffId)
    {
        var content = new HashSet<int>();

        // Sets may hold sets, even, in a broken file, themselves.
        var seen = new HashSet<int> { stuffId };
        var open = new Stack<int>(seen);
        while (open.TryPop(out var id))
        {
            var stuff = stuffDefs[id];
            switch (stuff.TypeId)
            {
                case StuffTypeCode.Inventory or StuffTypeCode.Character when stuff.SlotId == SlotCode.InventorySelf:
                case StuffTypeCode.GameMode or StuffTypeCode.BattlePassPremium:
                    content.Add(id);
                    break;
                case StuffTypeCode.StuffSet:
                    foreach (var part in _stuffSets[stuff.EntityId].Stuffs)
                    {
                        if (seen.Add(part.StuffId))
                            open.Push(part.StuffId);
                    }
                    break;
            }
        }
        return content;
    }
}
