/*
 * Turns effects into skeleton data with clips for playing, looping and ending. Compile finds the
 * pictures of an effect in their sheets, copies their bones below a root, places the drawn pieces
 * on a page and collects the tracks for the clips. Sheets and rasters are kept in two shared
 * dictionaries, which Prepare fills from several threads. Compile takes them from there and draws
 * whatever is still missing, so calling Prepare first only saves time.
 */
using System.Collections.Concurrent;
using System.Numerics;
using ContentBuilder.Assets;
using ContentBuilder.Figures;
using Engine.Effects;
using Formats.Skeletons;

namespace ContentBuilder.Effects;

/// <summary>Compiles effects into figures. Each picture is a bone that is only visible during its time.</summary>
/// <param name="folder">The folder with the sheets.</param>
/// <param name="scale">Pixels per unit of a drawing.</param>
/// <param name="cache">The cache for drawings.</param>
internal sealed class EffectCompiler(string folder, float scale, BuildCache cache)
{
    // The colour of the rims shows whose effect it is. In drawings, they have the colour of the player's own effects.
    private const string RimPrefix = "rim";
    private const string DangerPrefix = "danger";
    private const string Own = "own";
    private const string Others = "others";
    private const string OwnColor = "#5ED6FF";
    private const string OthersColor = "#FF9B4A";
    private const uint OwnSkin = 1;
    private const uint OthersSkin = 2;

    // In pixels. A lower resolution is enough for large pictures, because they are soft or have thick lines.
    private const float LargestSide = 400f;
    /// <summary>
    /// One pixel covers 20 units at this scale, which is enough to find bounds but not to show a
    /// picture.
    /// </summary>
    private const float Coarse = 0.05f;

    // The game rejects clips without a length.
    private const float MinClipLength = 0.01f;

    /// <summary>
    /// Threads that ask for the same key at once may each create a Lazy, but only the stored one is
    /// evaluated. Each sheet is thus read once and each picture drawn once.
    /// </summary>
    private readonly ConcurrentDictionary<string, Lazy<Drawing>> _sheets = [];
    private readonly ConcurrentDictionary<(Drawing Sheet, int Piece, bool IsOthers), Lazy<(PieceRaster? Raster, float Scale)>> _pictures = [];

    /// <summary>Draws everything that the effects need, in parallel.</summary>
    public void Prepare(IReadOnlyList<EffectSource> effects) => effects.SelectOnAllCores(effect =>
    {
        foreach (var (_, sheet, bone) in FindPictures(effect))
        {
            foreach (var piece in GetPieces(sheet, bone))
            {
                Draw(sheet, piece, false);
                if (IsRim(sheet, sheet.Pieces[piece].Bone))
                    Draw(sheet, piece, true);
            }
        }
        return effect;
    });

    /// <summary>
    /// Bone 0 is the root and carries the size of the effect. Below it, each picture gets a
    /// nameless bone that shows and hides it, followed by the copied bones. Tracks and pieces refer
    /// to bones by index, so bones may only be appended.
    /// </summary>
    public SkeletonData Compile(EffectSource effect, FigurePage page)
    {
        var bones = new List<BoneData> { new("root", -1, default, Matrix3x2.CreateScale(effect.Size), 1f, BoneData.AllSkins) };
        var pieces = new List<PieceData>();
        var play = new List<TrackData>();
        var loop = new List<TrackData>();
        var loopLength = 0f;
        foreach (var (picture, sheet, top) in FindPictures(effect))
        {
            // The picture is shown and hidden by a bone around it, because it may have a fade of its own.
            play.Add(Show(bones.Count, picture));
            // Moving by the negative joint puts the joint of the picture at the origin of the
            // effect.
            bones.Add(new BoneData("", 0, default, Matrix3x2.CreateTranslation(-sheet.Bones[top].Joint), 1f, BoneData.AllSkins));
            // Copy adds to the bones while it is enumerated. ToList completes that before the
            // pieces and tracks look bones up.
            var copies = Copy(sheet, top, bones).ToList();
            pieces.AddRange(PlacePieces(sheet, top, copies, bones, page));
            if (!picture.IsOptional && picture.Tracks.Find(tracks => !copies.Exists(copy => bones[copy.Bone].Name == tracks.Part)) is { } lost)
                throw new ContentException($"{lost.FileAndLine}: \"{picture.Name}\" has no part \"{lost.Part}\"");
            foreach (var copy in copies)
            {
                // A rim has two copies with the same name, and both get the tracks, so that the
                // colours move alike.
                foreach (var tracks in picture.Tracks.Where(tracks => tracks.Part == bones[copy.Bone].Name))
                {
                    (tracks.IsLoop ? loop : play).AddRange(Move(copy.Bone, tracks));
                    if (tracks.IsLoop)
                        loopLength = Math.Max(loopLength, tracks.Length);
                }
            }
        }
        return new SkeletonData
        {
            Bones = [.. bones],
            Pieces = [.. pieces],
            Skins = bones.Exists(static bone => bone.Skins != BoneData.AllSkins) ? [Own, Others] : [],
            Clips = [.. CreateClips(effect, play, loop, loopLength)],
        };
    }

    private static IEnumerable<TrackData> Move(int bone, PartTracks tracks) =>
        tracks.Channels.Select(track => new TrackData(bone, track.Channel, Curves.Create(track.Keys, tracks.Ease, track.Channel, tracks.IsLoop)));

    private static IEnumerable<ClipData> CreateClips(EffectSource effect, List<TrackData> play, List<TrackData> loop, float loopLength)
    {
        // The clip lasts until the last picture appears or ends, or until the last key if that is
        // later. A picture from 0 to 0.4 with a track of 0.6 gives 0.6.
        var length = Math.Max(effect.Pictures.Select(static picture => picture.End ?? picture.Begin).DefaultIfEmpty().Max(), LastKey(effect));
        yield return new ClipData { Names = [Effect.PlayClip], Length = Math.Max(length, MinClipLength), Tracks = [.. play] };
        // Effects without a lasting picture end by themselves.
        if (effect.Pictures.Exists(static picture => picture.End is null))
        {
            var end = Math.Max(effect.End, MinClipLength);
            // Fading bone 0, the root, fades all pictures together.
            yield return new ClipData { Names = [Effect.EndClip], Length = end, Tracks = [Fade(0, (0f, 1f), (end, 0f))] };
        }
        if (loop.Count > 0)
            yield return new ClipData { Names = [Effect.LoopClip], Length = loopLength, IsLoop = true, Tracks = [.. loop] };
    }

    /// <summary>
    /// Looped tracks are left out, because they run in a clip of their own and mustn't lengthen the
    /// play clip.
    /// </summary>
    private static float LastKey(EffectSource effect) => effect.Pictures
        .SelectMany(static picture => picture.Tracks)
        .Where(static tracks => !tracks.IsLoop)
        .Select(static tracks => tracks.Length)
        .DefaultIfEmpty()
        .Max();

    private static TrackData Show(int bone, ShownPicture picture)
    {
        // With a Begin of 0.2 and an End of 0.5 the keys are 0 at 0, 1 at 0.2 and 0 at 0.5, and
        // Ease.Step jumps between them. With a Begin of 0 the first key is already 1, which avoids
        // two keys at the same time.
        var keys = new List<(float, float)> { (0f, picture.Begin > 0f ? 0f : 1f) };
        if (picture.Begin > 0f)
            keys.Add((picture.Begin, 1f));
        if (picture.End is { } end)
            keys.Add((end, 0f));
        return new TrackData(bone, TrackChannel.Fade, Curves.Create([.. keys.Select(Key)], Ease.Step, TrackChannel.Fade, false));
    }

    private static TrackData Fade(int bone, params (float, float)[] keys) =>
        new(bone, TrackChannel.Fade, Curves.Create([.. keys.Select(Key)], Ease.Linear, TrackChannel.Fade, false));

    private static Key Key((float Time, float Value) key) => new(key.Time, new Vector2(key.Value));

    private static bool IsRim(Drawing sheet, int bone) => sheet.Bones[bone].Name.StartsWith(RimPrefix, StringComparison.Ordinal);

    /// <summary>
    /// Climbs from a bone towards the root. This relies on parents standing before their children:
    /// with 4 as the top, a bone 7 whose parent is 4 is inside, while a bone 6 whose parent is 2
    /// stops at 2 and is outside.
    /// </summary>
    private static bool IsInside(Drawing sheet, int bone, int top)
    {
        while (bone > top)
            bone = sheet.Bones[bone].Parent;
        return bone == top;
    }

    private static IEnumerable<int> GetPieces(Drawing sheet, int bone) =>
        Enumerable.Range(0, sheet.Pieces.Count).Where(piece => IsInside(sheet, sheet.Pieces[piece].Bone, bone));

    /// <summary>Copies a picture with its parts from the sheet, and attaches it to the last bone.</summary>
    private static IEnumerable<(int Source, int Bone, bool IsOthers)> Copy(Drawing sheet, int top, List<BoneData> bones)
    {
        // The bone around the picture must be the last one when the enumeration starts.
        var around = bones.Count - 1;
        var newIndexes = new Dictionary<int, int>();
        for (var i = top; i < sheet.Bones.Count; i++)
        {
            if (!IsInside(sheet, i, top))
                continue;
            var bone = sheet.Bones[i];
            // The top loses its stance from the sheet, since the bone around it places the
            // picture. Other bones keep theirs and only get the new index of their parent, which
            // has been copied before them.
            bone = i == top ? bone with { Parent = around, Stance = Matrix3x2.Identity } : bone with { Parent = newIndexes[bone.Parent] };
            newIndexes[i] = bones.Count;
            // Players aren't warned of their own effects.
            if (sheet.Bones[i].Name.StartsWith(DangerPrefix, StringComparison.Ordinal))
                bone = bone with { Skins = OthersSkin };
            if (!IsRim(sheet, i))
            {
                bones.Add(bone);
                yield return (i, bones.Count - 1, false);
                continue;
            }
            bones.Add(bone with { Skins = OwnSkin });
            yield return (i, bones.Count - 1, false);
            bones.Add(bone with { Skins = OthersSkin });
            yield return (i, bones.Count - 1, true);
        }
    }

    /// <summary>Creates the pieces in the order of the sheet. Rims have one in each colour, and the skin decides which is visible.</summary>
    private IEnumerable<PieceData> PlacePieces(
        Drawing sheet, int top, List<(int Source, int Bone, bool IsOthers)> copies, List<BoneData> bones, FigurePage page)
    {
        foreach (var piece in GetPieces(sheet, top))
        {
            foreach (var copy in copies.Where(copy => copy.Source == sheet.Pieces[piece].Bone))
            {
                var (raster, density) = Draw(sheet, piece, copy.IsOthers);
                // Pieces that leave no raster are skipped.
                if (raster is null)
                    continue;
                // Dividing by the density turns pixels back into units, so the size on screen
                // doesn't depend on the resolution: 100 pixels at 0.5 are 200 units.
                var size = new Vector2(raster.Width, raster.Height) / density;
                yield return new PieceData(copy.Bone, bones[copy.Bone].Name, page.Add(raster), raster.Min, size, sheet.Pieces[piece].Kind);
            }
        }
    }

    /// <summary>
    /// A name such as "smoke/puff" means the bone "puff" in the sheet "smoke", and a name without a
    /// slash is looked up in the sheet of the effect. Missing optional pictures are dropped, but at
    /// least one picture must remain unless the effect lists none at all.
    /// </summary>
    private List<(ShownPicture Picture, Drawing Sheet, int Bone)> FindPictures(EffectSource effect)
    {
        var pictures = new List<(ShownPicture, Drawing, int)>();
        foreach (var picture in effect.Pictures)
        {
            var slash = picture.Name.IndexOf('/');
            var sheet = GetSheet(slash < 0 ? effect.Sheet : picture.Name[..slash], effect.FileAndLine);
            // Without a slash the index is -1, so the range starts at 0 and takes the whole name.
            var bone = sheet.Bones.ToList().FindIndex(bone => bone.Name == picture.Name[(slash + 1)..]);
            if (bone >= 0)
                pictures.Add((picture, sheet, bone));
            else if (!picture.IsOptional)
                throw new ContentException($"{picture.FileAndLine}: the sheet has no \"{picture.Name}\"");
        }
        return pictures.Count > 0 || effect.Pictures.Count == 0 ? pictures : throw new ContentException($"{effect.FileAndLine}: the effect shows nothing");
    }

    /// <summary>
    /// A failure is kept by the Lazy as well, so the message names the effect that asked for the
    /// missing sheet first.
    /// </summary>
    private Drawing GetSheet(string name, string fileAndLine) => _sheets.GetOrAdd(name, key => new Lazy<Drawing>(() =>
    {
        var path = Path.Combine(folder, $"{key}.svg");
        return File.Exists(path) ? Drawing.Read(path) : throw new ContentException($"{fileAndLine}: there is no sheet \"{key}\"");
    })).Value;

    private (PieceRaster? Raster, float Scale) Draw(Drawing sheet, int index, bool isOthers) =>
        _pictures.GetOrAdd((sheet, index, isOthers), _ => new Lazy<(PieceRaster?, float)>(() =>
        {
            var piece = sheet.Pieces[index];
            var content = piece.Content.ToString();
            if (isOthers)
                content = content.Replace(OwnColor, OthersColor, StringComparison.OrdinalIgnoreCase);
            sheet.CheckSize(Coarse);
            // The sheet is much larger than any of its pictures, so the bounds are found in a coarse drawing first.
            if (PieceRaster.Draw(cache, sheet.Definitions, content, sheet.Box, Coarse) is not { } rough)
                return (null, 1f);
            var size = new Vector2(rough.Width, rough.Height) / Coarse;
            // A rough raster of 10 by 6 pixels means 200 by 120 units, drawn at a scale of 0.5.
            // With 50 pixels, or 1000 units, the limit of 400 pixels lowers the density to 0.4.
            var density = Math.Min(scale, LargestSide / Math.Max(size.X, size.Y));
            // The vertical axis of rasters is opposite to that of the box, so the upper edge is
            // negated: a Min.Y of 20 and a height of 120 give -140.
            var box = new Vector4(rough.Min.X, -(rough.Min.Y + size.Y), size.X, size.Y);
            return (PieceRaster.Draw(cache, sheet.Definitions, content, box, density), density);
        })).Value;
}
