using Game.Common.Definitions.Models;
using Game.Server.Definitions;

namespace ContentBuilder.Checks;

/// <summary>The definitions to check, and where each of them is written.</summary>
internal sealed record CheckedContent(
    DefinitionsDto Definitions, HostTable Rules, TextTable Texts, List<Mention> Mentions, Func<object, string> DescribeSource, Faults Faults)
{
    /// <summary>The names of the drawings for arena objects, or null if there are no drawings at all.</summary>
    public IReadOnlySet<string>? ObjectDrawings { get; init; }

    public HashSet<int> LootTables { get; } = [.. Definitions.PickupTableDefs.Select(static table => table.Id)];

    public void Require(bool isSound, object row, string fault) => Faults.Require(isSound, DescribeSource(row), fault);

    /// <summary>Requires rows that the game looks up by name.</summary>
    public void RequireNames(string table, IEnumerable<string?> present, params ReadOnlySpan<string> names)
    {
        var presentNames = present.ToHashSet();
        foreach (var name in names)
            Faults.Require(presentNames.Contains(name), $"design: {table}", $"\"{name}\" is missing");
    }
}

/// <summary>Finds mistakes that the game doesn't notice while it loads the definitions, but later in a match or on a screen.</summary>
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
        // The following checks use stuff ids, which are derived from the ids of items.
        content.Faults.ThrowIfAny();
        ReferenceChecks.Run(content);
        content.Faults.ThrowIfAny();
        ShopChecks.Run(content);
        CustomizationChecks.Run(content);
        TextChecks.Run(content);
    }
}
