using Game.Common.Definitions.Models;
using Game.Server.Definitions;

namespace ContentBuilder.Checks;

/// <summary>A design that has been read, with the way back to its source.</summary>
internal sealed record CheckedContent(
    DefinitionsDto Definitions, HostTable Host, TextTable Texts, List<Mention> Mentions, Func<object, string> PlaceOf, Faults Faults)
{
    /// <summary>Drawings of what stands or lies in arenas; none when there are no drawings at all.</summary>
    public IReadOnlySet<string>? ThingsInArenas { get; init; }

    public HashSet<int> LootTables { get; } = [.. Definitions.PickupTableDefs.Select(static table => table.Id)];

    public void Require(bool isSound, object row, string fault) => Faults.Require(isSound, PlaceOf(row), fault);

    /// <summary>For what is looked up by a name that the game knows.</summary>
    public void RequireNames(string table, IEnumerable<string?> present, params ReadOnlySpan<string> names)
    {
        var known = present.ToHashSet();
        foreach (var name in names)
            Faults.Require(known.Contains(name), $"design: {table}", $"\"{name}\" is missing");
    }
}

/// <summary>What loading alone would not notice, and a match or a screen would.</summary>
internal static class ContentChecks
{
    public static void Run(CheckedContent content)
    {
        LootChecks.Run(content);
        ItemChecks.Run(content);
        EnemyChecks.Run(content);
        LevelChecks.Run(content);
        ObjectChecks.Run(content);
        ModeChecks.Run(content);
        TutorialChecks.Run(content);
        ProgressChecks.Run(content);
        RuleChecks.Run(content);
        // The rest goes by ids of things, which are made of the ids of items.
        content.Faults.ThrowIfAny();
        ReferenceChecks.Run(content);
        content.Faults.ThrowIfAny();
        ShopChecks.Run(content);
        LookChecks.Run(content);
        TextChecks.Run(content);
    }
}
