using System.Text.Json;
using ContentBuilder.Assets;
using ContentBuilder.Pictures;
using Engine.Assets;
using Engine.Graphics;
using Engine.Skeletons;
using Formats.Skeletons;
using Game.Common.Definitions.Models;
using Screens.Skeletons;

namespace ContentBuilder.Figures;

/// <summary>Compiles figures into bundles: one for each large figure, such as a character, and one for each folder of smaller things.</summary>
/// <param name="player">The names of the slots that the game fills on characters, and of those that menus never show.</param>
internal sealed class FigureSource(PlayerDef? player = null) : IAssetSource
{
    private const string Players = "characters";

    // Menus show characters larger than matches do.
    private const float LargeScale = 1.5f;
    private const string LargeEnding = "_large";
    private const string Page = "page";

    // The bone that aims, the pictures of both weapons, and the muzzle.
    private static readonly string[] BonesOfPlayers = ["gun_bone", "gun", "gun_rage", "target_gun"];

    private static readonly string[] FoldersOfSingles = [Players, "enemies", "interactive", "ui"];

    private readonly string[] _slots = player?.SlotNames is { } names ? [.. names.Values] : [];
    private readonly string[] _hiddenInMenus = [.. player?.ExcludedSkeltaSlotsForUi ?? []];

    public IEnumerable<BundleDraft> Find(string contentFolder) => FigureFiles.Find(contentFolder).GroupBy(GetUrl).Select(group =>
    {
        FigureFiles[] figures = [.. group];
        string[] files = [.. figures.SelectMany(static files => files.All).Distinct()];
        // Shared clips may move a bone that only one figure has. When this figure is deleted, the others must be checked again.
        var neighbours = string.Join(' ', figures[0].Neighbours.Select(Path.GetFileName));
        return figures[0].Name.StartsWith($"{Players}/", StringComparison.Ordinal)
            ? new BundleDraft(group.Key, files, cache => CompilePlayer(figures[0], cache))
            {
                Settings = $"{string.Join(' ', _slots)}, {string.Join(' ', _hiddenInMenus)}, {neighbours}",
            }
            : new BundleDraft(group.Key, files, cache => Compile(figures, cache)) { Settings = neighbours };
    });

    private static string GetUrl(FigureFiles files)
    {
        var folder = files.Name.Split('/')[0];
        if (folder == files.Name)
            return "core/missing/skeltas";
        return FoldersOfSingles.Contains(folder) ? $"skeltas/{files.Name}" : $"skeltas/{folder}/all";
    }

    private static IEnumerable<AssetDraft> Compile(FigureFiles[] figures, BuildCache cache)
    {
        var (compiled, page) = FigureCompiler.Compile(figures, PictureSource.WorldScale, cache);
        yield return new AssetDraft(null, Page, page.Picture);
        var atlas = SkeletonFile.Write(page.Atlas);
        foreach (var figure in compiled)
        {
            var back = figure.Back is null ? null : new FigureSide(Page, SkeletonFile.Write(figure.Back), null);
            yield return Draft(figure.Files, "", new FigureFile(new FigureSide(Page, SkeletonFile.Write(figure.Front), atlas), back));
        }
    }

    private static AssetDraft Draft(FigureFiles files, string ending, FigureFile figure) =>
        new(ending.Length == 0 ? files.ResourceId : null, GetAssetName(files) + ending, AssetKinds.Figure, figure.Write());

    private static string GetAssetName(FigureFiles files) => files.Name.Replace('/', '_');

    private static Dictionary<string, string[]> FindSlots(SkeletonData data) => data.Pieces
        .GroupBy(piece => data.Bones[piece.Bone].Name, static piece => piece.Name)
        .ToDictionary(static slot => slot.Key, static slot => slot.Distinct().ToArray());

    private IEnumerable<AssetDraft> CompilePlayer(FigureFiles files, BuildCache cache)
    {
        var (compiled, page) = FigureCompiler.Compile([files], PictureSource.WorldScale, cache);
        var atlas = SkeletonFile.Write(page.Atlas);
        var front = MakeSide(compiled[0].Front);
        var back = compiled[0].Back is { } data ? MakeSide(data) : null;
        CheckParts(files, compiled[0]);
        yield return new AssetDraft(null, Page, page.Picture);
        yield return Draft(files, "", new FigureFile(front, back, GetAssetName(files) + LargeEnding));

        // Menus only show the front. The back is that of matches, in case a menu ever needs it.
        var large = DrawForMenus(files, cache);
        yield return new AssetDraft(null, large.Material.Name, new Picture(large.Texture.Width, large.Texture.Height, large.Texture.ReadPixels()));
        yield return Draft(files, LargeEnding, new FigureFile(
            new FigureSide(large.Material.Name, SkeletonFile.Write(large.RepackedSkin.Data), SkeletonFile.Write(large.RepackedSkin.Atlas), front.Slots), back));

        FigureSide MakeSide(SkeletonData side) => new(Page, SkeletonFile.Write(side), atlas, JsonSerializer.SerializeToUtf8Bytes(FindSlots(side)));
    }

    private SkinRepackResult DrawForMenus(FigureFiles files, BuildCache cache)
    {
        var (compiled, page) = FigureCompiler.Compile([files], LargeScale, cache, hasBacks: false);
        var texture = Texture2D.FromPremultiplied(page.Picture.Width, page.Picture.Height, page.Picture.Pixels, hasMipmaps: false, Page);
        var whole = new SkeletonModel(compiled[0].Front, page.Atlas, texture, 1f);
        return PlayerSkeltaPackHelper.RepackSkin(whole, null, Page + LargeEnding, _hiddenInMenus, []);
    }

    /// <summary>Checks that a character has the parts for ink and for aiming, without which a running match would fail.</summary>
    private void CheckParts(FigureFiles files, CompiledFigure figure)
    {
        if (player is null)
            return;
        var faults = new Faults();
        var slots = FindSlots(figure.Front);
        foreach (var name in _slots)
            faults.Require(slots.ContainsKey(name), Path.GetFileName(files.Front), $"it has no \"{name}\" for ink: use \"../parts/ink.svg\"");
        faults.Require(files.Back is not null, Path.GetFileName(files.Front), "a character needs its back as well");
        foreach (var (file, side) in files.Sides.Zip([figure.Front, figure.Back!]))
        {
            foreach (var name in BonesOfPlayers)
                faults.Require(Array.Exists(side.Bones, bone => bone.Name == name), Path.GetFileName(file), $"it has no \"{name}\", which all characters need");
        }
        faults.ThrowIfAny();
    }
}
