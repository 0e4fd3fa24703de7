/*
 * Builds the short list of what a chest may contain, each line with an icon, a range of amounts
 * and a localized name. GetInside finds the chest by the StuffId value that StuffExtractorService
 * puts into the item's data, then groups the chest's items and turns each group into a kind with a
 * range. Groups of the same kind are merged, so a kind appears on one line at most.
 */
using System.Globalization;
using Core.Client.UI;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Chests;
using Screens.Formatting;

namespace Client.Rewards;

public enum InsideKind
{
    Krobles,
    GoldKrobles,
    Cards,

    /// <summary>Any other item, or one of several kinds.</summary>
    Surprise,
}

/// <summary>A line about the contents of a chest, such as 7 to 11 cards.</summary>
public sealed class InsideLine(InsideKind kind, int min, int max, ILocalizer localizer) : ReactiveObject
{
    public InsideKind Kind => kind;

    public int Min => min;

    public int Max => max;

    public string Icon => kind switch
    {
        InsideKind.Krobles => "kroble",
        InsideKind.GoldKrobles => "gold_kroble",
        InsideKind.Cards => "cards",
        _ => "gift",
    };

    public string Amount => min == max ? max.ToStringInvariant() : $"{min.ToStringInvariant()}-{max.ToStringInvariant()}";

    /// <summary>
    /// Krobles use the key INSIDE_KROBLES_LABEL, for example. The upper amount is the format
    /// argument, so that the text can depend on it.
    /// </summary>
    public string Name => string.Format(CultureInfo.InvariantCulture, localizer.Localize($"INSIDE_{kind.ToString().ToUpperInvariant()}_LABEL"), max);
}

public static class ChestContentsExtensions
{
    /// <summary>Returns the possible contents of a chest, or an empty list for anything else.</summary>
    public static IReadOnlyList<InsideLine> GetInside(this StuffData? item, ILocalizer localizer) =>
        item is { Type: ClientStuffType.Chest or ClientStuffType.ChestCustomize } && item.Data.GetValueOrDefault("StuffId") is int stuffId
            ? GetInside(BaseDataFacade.Instance.StuffDefs[stuffId], item.Amount, localizer)
            : [];

    private static List<InsideLine> GetInside(StuffDef stuff, int amount, ILocalizer localizer)
    {
        // The next chest of a sequence stays a surprise.
        if (stuff.TypeId != StuffTypeCode.Chest || !BaseDataFacade.Instance.ChestDefs.TryGetValue(stuff.EntityId, out var chest))
            return [];
        var lines = new List<InsideLine>();
        // Items without weight are left out. A group of one known kind spans its lowest minimum to
        // its highest maximum: intervals 3-5 and 4-8 with an amount of 2 give 6-16. A mixed group
        // becomes one surprise per chest.
        foreach (var group in chest.Items.Where(static item => item.Weight > 0).GroupBy(static item => item.Group))
        {
            var kind = GetKind(group.First());
            if (kind != InsideKind.Surprise && group.All(item => GetKind(item) == kind))
                Add(kind, group.Min(static item => item.AmountInterval.Min) * amount, group.Max(static item => item.AmountInterval.Max) * amount);
            else
                Add(InsideKind.Surprise, amount, amount);
        }
        return lines;

        // Adds the bounds to an existing line of the kind, which is replaced because a line can't
        // be changed: cards 2-5 and then 5-6 become 7-11.
        void Add(InsideKind kind, int min, int max)
        {
            var index = lines.FindIndex(line => line.Kind == kind);
            if (index < 0)
                lines.Add(new(kind, min, max, localizer));
            else
                lines[index] = new(kind, lines[index].Min + min, lines[index].Max + max, localizer);
        }
    }

    /// <summary>
    /// The slot decides about cards, whatever they are for. An item that is missing from StuffDefs
    /// throws.
    /// </summary>
    private static InsideKind GetKind(ChestItem item) => BaseDataFacade.Instance.StuffDefs[item.StuffId] switch
    {
        { TypeId: StuffTypeCode.Resources, EntityId: (int)ResourceType.Krobles } => InsideKind.Krobles,
        { TypeId: StuffTypeCode.Resources, EntityId: (int)ResourceType.GoldKrobles } => InsideKind.GoldKrobles,
        { SlotId: SlotCode.InventoryCard } => InsideKind.Cards,
        _ => InsideKind.Surprise,
    };
}
