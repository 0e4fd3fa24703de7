/*
 * Compiles the real content and checks rules that a compiler run alone would not show: texts,
 * names, season dates, playable modes, reachable arenas, weapon looks and drawing order. Tests
 * that only read share one lazily compiled result, which also fills the global BaseDataFacade.
 * Tests that need different content edit a ContentFolder and compile that copy themselves, mostly
 * through ReadTexts, so the shared result stays unchanged.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.RegularExpressions;
using Game.Common.Base;
using Game.Common.Definitions;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.BattlePass;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.InteractiveObjects;
using Game.Common.Definitions.Models.Level;
using Game.Common.Fight.PhysicSystem;
using Game.Server.Definitions;
using Game.Server.Fight.PathFinding;
using GameServer;
using GameServer.Matches;

namespace ContentBuilder.Tests;

/// <summary>Tests the content of the game.</summary>
public class ContentTests
{
    /// <summary>
    /// Compiled once, on first use. The same step fills BaseDataFacade.Instance, so a test must
    /// touch Content.Value before it reads the facade, or the facade may still lack these
    /// definitions.
    /// </summary>
    private static readonly Lazy<GameContent> Content = new(static () =>
    {
        var content = ContentCompiler.Compile(ContentFolder.Original);
        BaseDataFacade.Instance.InitFromDto(content.Definitions);
        return content;
    });

    /// <summary>
    /// Several host modes can share one code, hence Distinct. Each remaining code becomes one run
    /// of the bot test.
    /// </summary>
    public static TheoryData<GameModeCode> Modes =>
    [
        .. Content.Value.Host.Modes.Select(static mode => mode.Mode).Distinct().Where(static mode => !mode.IsTutorial() && mode != GameModeCode.DevMode),
    ];

    public static TheoryData<int> Locations => [.. Content.Value.Definitions.InteractiveObjectSettings.Select(static settings => settings.LocationId)];

    [Fact]
    public void CompiledContentIsLoadedUnchangedAndWrittenOnlyOnce()
    {
        // Serves only as a temporary place that is deleted afterwards. The output goes to a
        // subfolder, apart from the copied sources.
        using var output = new ContentFolder();
        var folder = Path.Combine(output.Path, "out");
        var written = ContentCompiler.CompileTo(ContentFolder.Original, folder);
        // The times are taken between the two runs. A second run that rewrote a file with equal
        // content would still change its time and fail the last check.
        var files = Directory.GetFiles(folder).ToDictionary(static file => file, File.GetLastWriteTimeUtc);
        var formatter = new DefinitionsProtoFormatter();
        Assert.Equal(formatter.Format(ContentCompiler.Compile(ContentFolder.Original).Definitions), formatter.Format(written.Definitions));

        ContentCompiler.CompileTo(ContentFolder.Original, folder);
        Assert.All(files, static file => Assert.Equal(file.Value, File.GetLastWriteTimeUtc(file.Key)));
    }

    [Fact]
    public void FrenchPunctuationStaysOnTheLineOfItsWord()
    {
        // The expected texts contain no-break spaces (U+00A0) before the exclamation mark and
        // inside the guillemets. An ordinary space there would let the line break between word and
        // mark.
        var texts = ReadTexts(ContentFolder.Original)["French"];
        Assert.Equal(("Merci\u00A0!", "Mot «\u00A0Tape-moi\u00A0»"), (texts["RATE_US_HEADER_LABEL_POSITIVE"], texts["PERK_HIT_ME_NOTE_1005"]));
    }

    /// <summary>Without one of its own, a weapon has the description of the first weapon with the same name.</summary>
    [Fact]
    public void WeaponsWithTheirOwnDescriptionGetNoTranslationOfAnother()
    {
        const string Key = "WEAPON_BUBBLE_STORM_401_DESCRIPTION";
        using var content = new ContentFolder();
        // Proves that German has an inherited description at first. Otherwise the last check would
        // pass even if the new English text had no effect.
        Assert.Contains(Key, ReadTexts(content.Path)["German"]);
        // Inserts the key as the first entry of the English texts. The doubled brace stands for a
        // single one in an interpolated string.
        content.Replace("texts/en.json", "\"English\": {", $"\"English\": {{ \"{Key}\": \"Own\",");
        var texts = ReadTexts(content.Path);
        Assert.Equal("Own", texts["English"][Key]);
        Assert.DoesNotContain(Key, texts["German"]);
    }

    /// <summary>Players must not mistake one thing for another when they pay for it.</summary>
    [Fact]
    public void GoodsHaveUniqueNames() => Assert.All(ReadTexts(ContentFolder.Original), static language =>
    {
        // Characters, customizing items, chests and multipliers are compared together, so a chest
        // may not share its name with a character either. Uniqueness is needed only within a
        // language, and case is ignored.
        var names = language.Value
            .Where(static text => Regex.IsMatch(text.Key, @"^(CHARACTER_\d+|CUSTOMIZE_ITEM_\d+|\w+_CHEST)_NAME$|^MULTIPLIERS_\w+_NAME_LABEL$"))
            .ToArray();
        // Guards against a renamed key scheme: if the pattern matched nothing, the search for
        // duplicates would pass without checking anything.
        Assert.NotEmpty(names);
        Assert.Empty(names.GroupBy(static text => text.Value, StringComparer.OrdinalIgnoreCase)
            .Where(static same => same.Count() > 1)
            .Select(static same => same.Key));
    });

    /// <summary>
    /// With starts on 14 August, 16 October and 18 December, no reminder is due on 15 October, as
    /// two seasons are still ahead. On 17 October only the last one is, so the reminder appears.
    /// Once that has started, the wording changes from "begins" to "began".
    /// </summary>
    [Theory]
    [InlineData("2028-10-15", null)]
    [InlineData("2028-10-17", "the last season begins on 2028-12-18")]
    [InlineData("2030-01-01", "the last season began on 2028-12-18")]
    public void AuthorsAreRemindedOfTheNextSeasonInTime(string day, string? expected)
    {
        var seasons = new[] { "2028-08-14", "2028-10-16", "2028-12-18" }.Select(static start => new BattlePassSeasonDef { StartedAt = Parse(start) });
        // SingleOrDefault also fails the test if there is more than one reminder.
        var reminder = ContentCalendar
            .GetReminders(new DefinitionsDto { BattlePassDef = new BattlePassDef { Seasons = [.. seasons] } }, Parse(day))
            .SingleOrDefault();
        Assert.Equal(expected is null, reminder is null);
        Assert.Contains(expected ?? "", reminder ?? "");

        static DateTime Parse(string day) => DateTime.Parse(day, CultureInfo.InvariantCulture);
    }

    [Theory]
    [MemberData(nameof(Modes))]
    public void BotsPlayEveryModeToItsEnd(GameModeCode mode)
    {
        // Must come before the simulation, so that errors logged during the match are collected.
        var errors = MatchLog.CollectErrors();
        var hostMode = Content.Value.Host.FindMode(GameModeIdent.DefaultFor(mode))!;
        var report = Simulation.Run(new MatchFactory(Content.Value.Host), new SimulationOptions(hostMode, hostMode.PlayerCount, 1));
        Assert.True(errors.IsEmpty, string.Join('\n', errors.Take(3)));
        Assert.True(report.Finished);
        Assert.Equal(hostMode.PlayerCount, report.Results.Count);
        Assert.Contains(report.Results, static result => result.Krobles > 0);
    }

    /// <summary>
    /// Fills the walkable tiles from one position and expects to find all others among them. Steps
    /// work in both directions, so one start is enough to show that the places are connected with
    /// each other.
    /// </summary>
    [Theory]
    [MemberData(nameof(Locations))]
    public void EveryPlaceOfAnArenaCanBeReached(int locationId)
    {
        // The integer division drops the last two digits of the location: 80101 belongs to level
        // 801.
        var level = Content.Value.Definitions.LevelDefs.Single(level => level.Id == locationId / 100);
        var world = new PathWorld(level.Rect);
        foreach (var placed in level.Objects.Where(static placed => placed.Type == LevelDef.ObjectType.Obstacle))
            world.RegisterObstacle(ArenaOutlines.Obstacle(placed.DefId, placed.Scale, placed.Rotation), placed.Position);
        // The first position is the start of the fill, so a location without any position fails
        // here with an exception.
        var positions = GetPositions(BaseDataFacade.Instance.Location.GetInteractiveObjectSettings(locationId)).ToList();
        var reached = Flood(world, positions[0]);
        Assert.All(positions, position => Assert.True(reached.Contains(world.WorldToGridNotBlocked(position)), $"there is no way to {position}"));
    }

    /// <summary>The lobby's lesson leads to this tier and blocks everything else, so there must not be a second one.</summary>
    [Fact]
    public void PlayersReachExactlyOnePassTierDuringTheOnboarding()
    {
        // The points of all newbie matches must reach the first tier but stay below the second.
        // With tiers at 100 and 250 points, a total from 100 to 249 passes, as InRange includes
        // both ends.
        var pay = Content.Value.Host.MatchPay;
        var matches = GameModeExtension.NewbieModes.Count;
        Assert.All(BaseDataFacade.Instance.BattlePassDef.SeasonsByIds.Values, season =>
            Assert.InRange(matches * pay.NewcomerBattlePoints, season.Tiers[0].BattlePoints, season.Tiers[1].BattlePoints - 1));
    }

    /// <summary>For weapons that no character starts with, the content defines at most one look. The content builder adds the rest.</summary>
    [Fact]
    public void WeaponsHaveALookForEverySkin()
    {
        // The order in the tuple matters: Content.Value comes first because it fills the facade
        // that the second part reads.
        var (definitions, looks) = (Content.Value.Definitions, BaseDataFacade.Instance.WeaponSkinIdOverrides);
        var costumes = definitions.CharacterSkinDefs.ToLookup(static skin => skin.CharacterId, static skin => skin.Id);
        var firsts = definitions.CharacterDefs.SelectMany(static character => new[] { character.DefaultItems.MainWeapon, character.DefaultItems.RageWeapon });
        // Both sides are sorted, so only the set of skin ids counts: a missing look fails as much
        // as one for a skin of another character.
        Assert.All(
            definitions.WeaponDefs.ExceptBy(firsts, static weapon => weapon.Id),
            weapon => Assert.Equal(costumes[weapon.CharacterId].Order(), looks[weapon.Id].Keys.Order()));
    }

    [Fact]
    public void EveryDecorationHasADrawing()
    {
        // Reads the original folder, since a ContentFolder has no drawings.
        var drawings = Path.Combine(ContentCompiler.FindFolder(AppContext.BaseDirectory), "pictures", "arenas", "obstacles");
        var names = Content.Value.Definitions.LevelDefs.SelectMany(static level => level.Objects)
            .Where(static placed => placed.Type == LevelDef.ObjectType.Decor)
            .Select(static placed => placed.DefName);
        // A drawing belongs to a decoration through its file name without extension. Names left
        // over have no drawing and are listed when the test fails; unused drawings are accepted.
        Assert.Empty(names.Except(Directory.GetFiles(drawings, "*.svg").Select(Path.GetFileNameWithoutExtension)));
    }

    /// <summary>
    /// The kite stands at height 8. With its line at 2 it is above and gets -9999, behind others.
    /// With the line at 9.5 it is below and gets 9999. A line at exactly 8 counts as not above.
    /// </summary>
    [Theory]
    [InlineData("2", -9999)]
    [InlineData("8", 9999)]
    [InlineData("9.5", 9999)]
    public void ObjectsAboveTheirCenterLineAreDrawnBehindOthers(string line, int order)
    {
        using var content = new ContentFolder();
        // Changes each kite of the level that is written this way; the check below picks one by
        // its exact position.
        content.Replace("design/levels/crossing.json", "\"kite\", ", $"\"kite\", \"$center\": [0, {line}], ");
        var placed = ContentCompiler.Compile(content.Path).Definitions.LevelDefs.Single(static level => level.Id == 801).Objects;
        Assert.Equal(order, placed.Single(static placedObject => placedObject is { DefName: "kite", Position: { x: 5.6f, y: 8f } }).OrderInLayer);
    }

    /// <summary>
    /// Compiles the folder and reads the texts back from the written file, so tests see what is
    /// really delivered. The outer key is the language, the inner one the text key.
    /// </summary>
    private static Dictionary<string, Dictionary<string, string>> ReadTexts(string contentFolder)
    {
        using var output = new ContentFolder();
        var folder = Path.Combine(output.Path, "out");
        ContentCompiler.CompileTo(contentFolder, folder);
        return JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, string>>>(File.ReadAllText(Path.Combine(folder, GameContent.TextsFile)))!;
    }

    /// <summary>
    /// Collects the places that must be connected. Player and enemy zones are required, while the
    /// other lists may be null and then add nothing. Pushed collectors contribute each point of
    /// their path, not just its start.
    /// </summary>
    private static IEnumerable<Vector2> GetPositions(InteractiveObjectSettings settings) =>
    [
        .. settings.PlayerSpawnZones.Select(static zone => zone.SpawnArea.center),
        .. settings.EnemySpawnZones.Select(static zone => zone.SpawnArea.center),
        .. (settings.PickupSpawnZones ?? []).Select(static zone => zone.SpawnArea.center),
        .. (settings.CollectorSpawnZones ?? []).Select(static zone => zone.SpawnArea.center),
        .. (settings.HotSpotCollectors ?? []).Select(static spot => spot.Position),
        .. (settings.ActivatableObjects ?? []).Select(static arenaObject => arenaObject.Position),
        .. (settings.PulledCollectorGoalZones ?? []).Select(static zone => zone.Position),
        .. (settings.PushedCollectors ?? []).SelectMany(static train => train.Path),
    ];

    /// <summary>
    /// Returns the valid tiles connected with the start, using a stack instead of recursion so that
    /// large arenas cannot exhaust the call stack. Diagonal steps are left out: a gap where two
    /// obstacles touch only at their corners is no way through.
    /// </summary>
    private static HashSet<Vector2Int> Flood(PathWorld world, Vector2 start)
    {
        var reached = new HashSet<Vector2Int>();
        var open = new Stack<Vector2Int>([world.WorldToGridNotBlocked(start)]);
        while (open.TryPop(out var tile))
        {
            // A tile can be pushed by several neighbors. Add returns false from the second time
            // on, which ends the loop, and invalid tiles are dropped before they get into the
            // result.
            if (!world.GridController.IsValidTilePosition(tile) || !reached.Add(tile))
                continue;
            open.Push(new Vector2Int(tile.x + 1, tile.y));
            open.Push(new Vector2Int(tile.x - 1, tile.y));
            open.Push(new Vector2Int(tile.x, tile.y + 1));
            open.Push(new Vector2Int(tile.x, tile.y - 1));
        }
        return reached;
    }
}
