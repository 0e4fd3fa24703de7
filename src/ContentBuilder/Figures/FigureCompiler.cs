/*
 * Turns the drawings and clips of several figures into skeletons that share one texture page. The
 * work has two phases. Constructing a DrawnFigure parses, checks and rasterises its files,
 * independently of other figures. Its Build then adds the pictures to the common page and binds
 * the clips to the bones of each side. The page can only be packed after the last Build, because
 * until then pictures are still being added.
 */
using System.Numerics;
using ContentBuilder.Assets;
using Formats.Skeletons;

namespace ContentBuilder.Figures;

/// <summary>Compiles drawings and clips into figures that the game can load.</summary>
internal static class FigureCompiler
{
    /// <param name="figures">Figures that are loaded together, and share a texture page.</param>
    /// <param name="scale">Pixels per unit of a drawing.</param>
    /// <param name="cache">The cache for drawings.</param>
    /// <param name="hasBacks">Whether to compile the backs, too.</param>
    public static (CompiledFigure[] Figures, PackedPage Page) Compile(
        IReadOnlyList<FigureFiles> figures, float scale, BuildCache? cache = null, bool hasBacks = true)
    {
        // Figures are prepared in parallel, which works because their constructors don't touch the
        // page.
        var drawn = figures.SelectOnAllCores(files => new DrawnFigure(files, scale, cache, hasBacks));
        var page = new FigurePage();
        // Build runs on one thread, since FigurePage has no locks and numbers its pictures in the
        // order of the calls. ToArray forces all builds to happen before Pack.
        var compiled = drawn.Select(figure => figure.Build(page)).ToArray();
        return (compiled, page.Pack());
    }

    /// <summary>Checks that the bones and skins of clips exist in at least one of their drawings.</summary>
    private static void CheckNames(ClipFile clips, IEnumerable<string> drawings, Faults faults)
    {
        var (bones, skins) = Drawing.FindNames(drawings);
        foreach (var track in clips.Clips.SelectMany(static clip => clip.Tracks))
        {
            faults.Require(bones.Contains(track.Bone), track.FileAndLine, $"no drawing has a bone \"{track.Bone}\"");
            faults.Require(track.Skin is null || skins.Contains(track.Skin), track.FileAndLine, $"no drawing has a skin \"{track.Skin}\"");
        }
    }

    private sealed class DrawnFigure
    {
        private readonly FigureFiles _files;
        private readonly DrawnSide _front;
        private readonly DrawnSide? _back;

        public DrawnFigure(FigureFiles files, float scale, BuildCache? cache, bool hasBack)
        {
            _files = files;
            var faults = new Faults();
            ClipFile[] clips = [.. files.Clips.Select(path => ClipFile.Parse(Path.GetFileName(path), File.ReadAllText(path), faults))];
            var front = Drawing.Read(files.Front);
            var back = files.Back is null || !hasBack ? null : Drawing.Read(files.Back);
            // A figure's own clips may only name bones and skins of its own sides. Shared clips
            // may name those of any drawing in the folder, so a bone that only a neighbour has is
            // no fault.
            for (var i = 0; i < clips.Length; i++)
                CheckNames(clips[i], files.HasOwnClips && i == 0 ? files.Sides : files.Neighbours, faults);
            // Faults of all clips are gathered and reported together. This and the size checks
            // must precede DrawnSide, which rasterises as soon as it is constructed.
            faults.ThrowIfAny();
            front.CheckSize(scale);
            back?.CheckSize(scale);
            _front = new DrawnSide(front, clips, scale, cache);
            _back = back is null ? null : new DrawnSide(back, clips, scale, cache);
        }

        public CompiledFigure Build(FigurePage page) => new(_files, _front.Build(page), _back?.Build(page));
    }

    private sealed class DrawnSide(Drawing drawing, ClipFile[] files, float scale, BuildCache? cache)
    {
        /// <summary>
        /// Drawn while the object is constructed, so Build only has to place finished rasters.
        /// Pieces whose raster is null get no PieceData.
        /// </summary>
        private readonly (DrawnPiece Piece, PieceRaster? Raster)[] _pieces =
        [
            .. drawing.Pieces.SelectOnAllCores(piece =>
                (piece, PieceRaster.Draw(cache, drawing.Definitions, piece.Content.ToString(), drawing.Box, piece.Density * scale))),
        ];

        /// <summary>
        /// Of clips with the same name the first wins, so a figure's own clip replaces a shared one
        /// as long as its file comes first. Clips are grouped by the identity of their track list,
        /// not by its content. Sizes are converted from pixels back to units of the drawing: 200
        /// pixels at density 2 and scale 4 are 25 units.
        /// </summary>
        public SkeletonData Build(FigurePage page)
        {
            // Clips that are the same under several names share their tracks.
            var clips = files.SelectMany(static file => file.Clips)
                .DistinctBy(static clip => clip.Name)
                .GroupBy(static clip => clip.Tracks, (_, same) => Bind([.. same]), ReferenceEqualityComparer.Instance);
            return new SkeletonData
            {
                Bones = [.. drawing.Bones],
                Pieces =
                [
                    .. from drawn in _pieces
                       where drawn.Raster is not null
                       let piece = drawn.Piece
                       let raster = drawn.Raster
                       let size = new Vector2(raster.Width, raster.Height) / (piece.Density * scale)
                       select new PieceData(piece.Bone, piece.Picture, page.Add(raster), raster.Min, size, piece.Kind),
                ],
                Skins = [.. drawing.Skins],
                Aim = drawing.Aim,
                Clips = [.. clips],
            };
        }

        /// <summary>Connects a clip to the bones of the drawing. Tracks of missing bones are left out.</summary>
        private ClipData Bind(ClipSource[] same)
        {
            var clip = same[0];
            var tracks = new List<TrackData>();
            foreach (var track in clip.Tracks)
            {
                // One missing name drops the whole track, while an empty Choice passes.
                if (!track.Choice.All(name => drawing.Bones.Any(bone => bone.Name == name)))
                    continue;
                var curves = Curves.Create(track.Keys, track.Ease, track.Channel, clip.IsLoop);
                // A skin that this drawing lacks gives 0, which matches no bone below, so the
                // track vanishes from this side.
                var skins = track.Skin is null ? BoneData.AllSkins : drawing.GetSkin(track.Skin);
                for (var i = 0; i < drawing.Bones.Count; i++)
                {
                    // Several bones may share a name, for example one per skin, and each match
                    // gets its own track with the same curves. Skins 0b011 and 0b010 overlap,
                    // 0b011 and 0b100 don't. The track stores the position in drawing.Bones, so
                    // the skeleton must keep that order.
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
}

/// <param name="Files">The source files.</param>
/// <param name="Front">The front, or the only side.</param>
/// <param name="Back">The back, or null if there is none.</param>
internal sealed record CompiledFigure(FigureFiles Files, SkeletonData Front, SkeletonData? Back);
