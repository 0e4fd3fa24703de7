using ContentBuilder.Assets;
using ContentBuilder.Figures;
using Engine.Assets;
using Game.Common.Definitions.Models;
using Screens.Resources;

namespace ContentBuilder.Pictures;

/// <summary>Compiles drawings that don't move: the interface, arenas, and the objects in them.</summary>
internal sealed class PictureSource(DefinitionsDto design) : IAssetSource
{
    /// <summary>Drawing units per world unit.</summary>
    public const float WorldUnit = 303f;

    /// <summary>Pixels per drawing unit of the world: sharp at a screen height of 1440 pixels.</summary>
    public const float WorldScale = 0.7214f;

    /// <summary>Drawing units per world unit, for the grounds of arenas.</summary>
    private const float GroundUnit = 100f;

    private const string Ending = "*.svg";
    private const string NamesFile = "names.txt";
    private const string FirstFile = "first.txt";
    private const string StandIn = "missing";

    // At a screen height of 1440 pixels, a unit of the interface is about one pixel, and some drawings are enlarged.
    private const float InterfaceScale = 1.5f;

    // Small pages are decompressed in parallel, and only visible ones are uploaded to the graphics card.
    private const int InterfacePage = 2048;

    // Canvases show pictures with 100 pixels per unit at their original size.
    private const float InterfaceUnit = 100f;

    // All ids by which the game requests pictures of its interface. They share the same pages, so that a screen needs few draw calls.
    private static readonly string[] InterfaceAtlases =
    [
        "atlases_newcommon", "atlases_commonmeta", "atlases_commonpvp", "atlases_titlescreen", "atlases_settingsscreen",
        "atlases_battlepassscreen", "atlases_arsenalscreen", "atlases_matchesscreen", "atlases_customizescreen",
        "atlases_rewardseriesscreen", "atlases_backgrounds", "atlases_masks", "core_common_atlases_krobleloader", "atlases_seasonunique",
        "atlases_treasurescreenatlas", "atlases_gamemodesscreen", "atlases_vippassscreen", "atlases_profilescreen",
        "atlases_specifics_avatars", "atlases_specifics_minimapavatars", "atlases_specifics_stickers", "atlases_specifics_pedestals",
        "atlases_specifics_graves", "atlases_specifics_characters", "atlases_specifics_aimtype", "atlases_specifics_gamemodes",
        "atlases_specifics_perkspreview", "atlases_rateandsharescreen", "atlases_dailyrewardscreen", "atlases_offers",
        "atlases_specifics_perks", "atlases_specifics_skins", "atlases_specifics_chests", "atlases_specifics_resources",
        "atlases_specifics_rewards", "atlases_specifics_quests", "atlases_championshipscreen", "atlases_specifics_leagues",
        "atlases_specifics_minimaps", "atlases_tutorialcompleted",
    ];

    public IEnumerable<BundleDraft> Find(string contentFolder)
    {
        var root = Path.Combine(contentFolder, "pictures");
        if (!Directory.Exists(root))
            yield break;
        var drawings = GetFiles(Path.Combine(root, "interface"));
        yield return FindInterface(Path.Combine(root, "interface"), drawings);
        yield return FindLoadingScreen(drawings);
        foreach (var draft in FindArenas(Path.Combine(root, "arenas")))
            yield return draft;
        yield return FindWorldAtlas(Path.Combine(root, "doors"), "atlases/effects/wallperk", ["atlases_effects_wallperk"], []);
    }

    /// <summary>Returns the names of the drawings for arena objects, or null if there are no drawings at all.</summary>
    public static IReadOnlySet<string>? FindObjectDrawings(string contentFolder)
    {
        var folder = Path.Combine(contentFolder, "pictures", "arenas", "obstacles");
        return Directory.Exists(folder)
            ? GetFiles(folder).Select(static path => Path.GetFileNameWithoutExtension(path)).ToHashSet(StringComparer.OrdinalIgnoreCase)
            : null;
    }

    private static string[] GetFiles(string folder) => [.. SourceFiles.Enumerate(folder, Ending)];

    private static LooseSprite ReadInterface(string path) =>
        new(Path.GetFileNameWithoutExtension(path), SvgDrawing.Read(path), InterfaceScale, InterfaceUnit * InterfaceScale);

    /// <summary>
    /// Finds the drawings of the loading screen. They get an extra bundle, which is compiled first: players see it at the first start.
    /// </summary>
    private static BundleDraft FindLoadingScreen(string[] drawings)
    {
        string[] shown =
        [
            .. from path in drawings
               let name = Path.GetFileNameWithoutExtension(path)
               where name is "logo" or "kroble" || name.StartsWith("loading", StringComparison.Ordinal)
               select path,
        ];
        return new BundleDraft(InterfacePictures.LoadingScreen, Drawing.FindFiles(shown), cache =>
        {
            var (pages, sprites) = AtlasPacker.Pack(cache, [shown.SelectOnAllCores(ReadInterface)], hasMipmaps: true, InterfacePage);
            var atlas = new AtlasFile([.. pages.Select(static page => page.Name)], sprites, []);
            return [.. pages, new AssetDraft(null, "interface", AssetKinds.Atlas, atlas.Write())];
        })
        {
            IsUrgent = true,
        };
    }

    private BundleDraft FindInterface(string folder, string[] drawings)
    {
        var names = Path.Combine(folder, NamesFile);
        var first = Path.Combine(folder, FirstFile);
        var rows = NameTable.GetRows(design);
        return new BundleDraft(InterfacePictures.Everything, [.. Drawing.FindFiles(drawings), names, first], Compile)
        {
            Settings = string.Join(' ', rows.SelectMany(static pair => pair.Value)),
        };

        IEnumerable<AssetDraft> Compile(BuildCache cache)
        {
            var table = NameTable.Read(names, rows);
            var loose = drawings.SelectOnAllCores(ReadInterface);
            var drawnNames = loose.Select(static sprite => sprite.Name).ToHashSet(StringComparer.OrdinalIgnoreCase);
            var seenFirst = File.ReadLines(first).Select(static line => line.Split("//")[0].Trim()).Where(static name => name.Length > 0).ToHashSet();
            foreach (var name in seenFirst.Except(drawnNames))
                throw new ContentException($"{FirstFile}: there is no {name}.svg");
            var groups = loose.ToLookup(sprite => seenFirst.Contains(sprite.Name));
            var (pages, sprites) = AtlasPacker.Pack(cache, [groups[true], groups[false]], hasMipmaps: true, InterfacePage);
            if (!drawnNames.Contains(StandIn))
                throw new ContentException($"there is no {StandIn}.svg, which replaces missing drawings");
            var special = table.Atlases.ToArray();
            foreach (var page in pages)
                yield return page;
            yield return Write("interface", "", InterfaceAtlases.Except(special));
            foreach (var atlas in special)
                yield return Write(atlas, atlas, [atlas]);

            AssetDraft Write(string name, string atlas, IEnumerable<string> ids)
            {
                var shown = new Dictionary<string, string>();
                var missing = new List<string>();
                foreach (var (other, drawing) in table.GetNames(atlas))
                {
                    var isDrawn = drawnNames.Contains(drawing);
                    shown.Add(other, isDrawn ? drawing : StandIn);
                    if (!isDrawn && table.IsOwn(atlas, other))
                        missing.Add($"{drawing}.svg");
                }
                var file = new AtlasFile([.. pages.Select(static page => page.Name)], sprites, shown);
                return new AssetDraft(null, name, AssetKinds.Atlas, file.Write()) { OtherIds = [.. ids], Missing = missing };
            }
        }
    }

    /// <summary>
    /// Finds the arenas, and the border and obstacles that they share. Each arena has a folder that starts with its number: "801_crossing" with
    /// "ground.svg" and "minimap.svg".
    /// </summary>
    private IEnumerable<BundleDraft> FindArenas(string root)
    {
        var arenas = Directory.EnumerateDirectories(root)
            .GroupBy(static folder => Path.GetFileName(folder).Split('_')[0])
            .Where(static same => int.TryParse(same.Key, out _))
            .OrderBy(static same => same.Key, StringComparer.Ordinal)
            .ToDictionary(static same => same.Key, static same => same.Count() == 1
                ? same.First()
                : throw new ContentException($"{string.Join(" and ", same.Select(Path.GetFileName).Order())} have the same number"));
        foreach (var (id, folder) in arenas)
        {
            var files = GetFiles(folder);
            // The game requests a minimap for each level, and everything else for the level whose graphics it uses.
            string[] maps =
            [
                .. design.LevelDefs.Where(level => $"{level.Id}" != id && $"{ResourcesLocator.GetGraphicalLocationId(level.Id)}" == id)
                    .Select(static level => $"textures_scenes_{level.Id}_base_minimap"),
            ];
            yield return new BundleDraft($"textures/scenes/{id}/base", Drawing.FindFiles(files), cache => files.SelectOnAllCores(file =>
            {
                var name = Path.GetFileNameWithoutExtension(file);
                var picture = SvgDrawing.Read(file).Draw(cache, 1f);
                return new AssetDraft($"textures_scenes_{id}_base_{(name == "ground" ? "hugeback" : name)}", name, picture)
                {
                    OtherIds = name == "minimap" ? maps : [],
                };
            }))
            {
                Settings = string.Join(' ', maps),
            };
        }
        var border = Path.Combine(root, "border.svg");
        if (File.Exists(border))
        {
            yield return new BundleDraft("prefabs/scenes/common/borderfog", Drawing.FindFiles([border]), cache =>
            {
                var drawing = SvgDrawing.Read(border);
                var (width, height) = drawing.GetSize(1f);
                var sprite = new AtlasSprite("border", 0, 0, 0, width, height, 0.5f, 0.5f, GroundUnit);
                return
                [
                    new AssetDraft($"{AssetCompiler.StandInPrefix}textures", "page", drawing.Draw(cache, 1f)),
                    new AssetDraft("prefabs_scenes_common_borderfog", "border", AssetKinds.Tile, new AtlasFile(["page"], [sprite], []).Write()),
                ];
            });
        }
        yield return FindWorldAtlas(
            Path.Combine(root, "obstacles"),
            "atlases/scenes/obstacles",
            // Levels without a folder of their own have obstacles, too.
            [
                .. design.LevelDefs.Select(static level => $"{ResourcesLocator.GetGraphicalLocationId(level.Id)}").Union(arenas.Keys).Order()
                    .Select(static id => $"atlases_scenes_{id}_obstacles"),
            ],
            [
                .. design.LevelDefs.SelectMany(static level => level.Objects).Select(static arenaObject => arenaObject.DefName).OfType<string>()
                    .Concat(design.ObstacleDefs.Select(static obstacle => obstacle.Name)).Distinct(),
            ]);
    }

    /// <summary>Finds a folder of objects in the world, which are placed by the origin of their drawing.</summary>
    /// <param name="folder">The folder with the drawings.</param>
    /// <param name="url">The URL of the bundle.</param>
    /// <param name="ids">The ids by which the game requests the atlas.</param>
    /// <param name="asked">The names that the definitions use.</param>
    private static BundleDraft FindWorldAtlas(string folder, string url, string[] ids, string[] asked)
    {
        var files = GetFiles(folder);
        return new BundleDraft(url, Drawing.FindFiles(files), Compile) { Settings = $"{string.Join(' ', ids)}, {string.Join(' ', asked)}" };

        IEnumerable<AssetDraft> Compile(BuildCache cache)
        {
            var loose = files.SelectOnAllCores(static file => new LooseSprite(
                Path.GetFileNameWithoutExtension(file), SvgDrawing.Read(file).Center(), WorldScale, WorldUnit * WorldScale));
            var (pages, sprites) = AtlasPacker.Pack(cache, [loose], hasMipmaps: false);
            var atlas = new AtlasFile([.. pages.Select(static page => page.Name)], sprites, []);
            return [.. pages, new AssetDraft(null, "atlas", AssetKinds.Atlas, atlas.Write())
            {
                OtherIds = ids,
                Missing =
                [
                    .. asked.Except(loose.Select(static sprite => sprite.Name), StringComparer.OrdinalIgnoreCase)
                        .Select(name => $"{url.Replace('/', '_')}/{name}"),
                ],
            }];
        }
    }
}
