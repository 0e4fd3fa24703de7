using System.Numerics;
using Engine.Graphics;
using Formats.Skeletons;

namespace ContentBuilder.Figures;

/// <summary>Makes what the game loads of drawings and clips.</summary>
internal static class FigureCompiler
{
    /// <param name="files">What it is made of.</param>
    /// <param name="scale">Pixels for each unit of the drawing.</param>
    public static CompiledFigure Compile(FigureFiles files, float scale)
    {
        var faults = new Faults();
        ClipFile[] clips = [.. files.Clips.Select(path => ClipFile.Parse(Path.GetFileName(path), File.ReadAllText(path), faults))];
        var front = Drawing.Read(files.Front);
        var back = files.Back is null ? null : Drawing.Read(files.Back);
        if (clips.Length > 0 && Path.GetFileNameWithoutExtension(files.Clips[0]) == Path.GetFileName(files.Name))
            CheckBones(clips[0], [front, .. back is null ? default(ReadOnlySpan<Drawing>) : [back]], faults);
        faults.ThrowIfAny();

        var page = new FigurePage();
        var sides = (Build(front, clips, page, scale), back is null ? null : Build(back, clips, page, scale));
        var (atlas, pixels) = page.Pack();
        return new CompiledFigure(sides.Item1, sides.Item2, atlas, pixels);
    }

    /// <summary>What a clip moves must be there in one of the drawings that it is for.</summary>
    public static void CheckBones(ClipFile clips, IReadOnlyCollection<Drawing> drawings, Faults faults)
    {
        var bones = drawings.SelectMany(static drawing => drawing.Bones).Select(static bone => bone.Name).ToHashSet();
        var skins = drawings.SelectMany(static drawing => drawing.Skins).ToHashSet();
        foreach (var track in clips.Clips.SelectMany(static clip => clip.Tracks))
        {
            faults.Require(bones.Contains(track.Bone), track.Place, $"no drawing has a bone \"{track.Bone}\"");
            faults.Require(track.Skin is null || skins.Contains(track.Skin), track.Place, $"no drawing has a skin \"{track.Skin}\"");
        }
    }

    private static SkeletonData Build(Drawing drawing, ClipFile[] files, FigurePage page, float scale)
    {
        var pieces = new List<PieceData>();
        foreach (var piece in drawing.Pieces)
        {
            var density = scale * piece.Density;
            if (PieceRaster.Draw(drawing.Definitions, piece.Content.ToString(), drawing.Box, density) is not { } raster)
                continue;
            var size = new Vector2(raster.Width, raster.Height) / density;
            pieces.Add(new PieceData(piece.Bone, piece.Picture, page.Add(raster), raster.Min, size, piece.Kind));
        }
        // Those of several names share their tracks.
        var clips = files.SelectMany(static file => file.Clips)
            .DistinctBy(static clip => clip.Name)
            .GroupBy(static clip => clip.Tracks, (_, same) => Bind([.. same], drawing), ReferenceEqualityComparer.Instance);
        return new SkeletonData
        {
            Bones = [.. drawing.Bones],
            Pieces = [.. pieces],
            Skins = [.. drawing.Skins],
            Aim = drawing.Aim,
            Clips = [.. clips],
        };
    }

    /// <summary>Bones that the drawing lacks are left out.</summary>
    private static ClipData Bind(ClipSource[] same, Drawing drawing)
    {
        var clip = same[0];
        var tracks = new List<TrackData>();
        foreach (var track in clip.Tracks)
        {
            var curves = Curves.Create(track.Keys, track.Ease, track.Channel, clip.IsLoop);
            var skins = track.Skin is null ? BoneData.AllSkins : drawing.GetSkin(track.Skin);
            for (var i = 0; i < drawing.Bones.Count; i++)
            {
                if (drawing.Bones[i].Name == track.Bone && (drawing.Bones[i].Skins & skins) != 0)
                    tracks.Add(new TrackData(i, track.Channel, curves));
            }
        }
        return new ClipData
        {
            Names = [.. same.Select(static clip => clip.Name)],
            Length = clip.Length,
            IsLoop = clip.IsLoop,
            Mix = clip.Mix,
            IsAiming = clip.IsAiming,
            HasSteps = clip.HasSteps,
            Tracks = [.. tracks],
        };
    }
}

/// <param name="Front">Or its only side.</param>
/// <param name="Back">Its other side, if it has one.</param>
/// <param name="Atlas">Where the pictures of both lie.</param>
/// <param name="Pixels">Bottom row first, colours multiplied by their opacity.</param>
internal sealed record CompiledFigure(SkeletonData Front, SkeletonData? Back, AtlasData Atlas, Color32[] Pixels);
