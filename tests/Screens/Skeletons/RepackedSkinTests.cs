/*
 * Repacks a small handmade skeleton and checks which pieces remain, in which order, and that each
 * still has its own picture. CreateModel makes every picture as wide as its number and stores that
 * number as its red value, so the test can name a piece from the repacked texture alone. Names is
 * therefore in picture order, while the expected words follow the order of the pieces.
 */
using System.Numerics;
using Engine.Graphics;
using Engine.Skeletons;
using Formats.Skeletons;
using Screens.Skeletons;

namespace Screens.Tests.Skeletons;

public class RepackedSkinTests
{
    // Each piece has its own picture, 2 pixels high and as wide as its number.
    private static readonly string[] Names = ["body", "hat", "feather", "crown", "ink"];

    /// <summary>
    /// The crown's bone belongs to the second skin only, so it needs king. Excluding hat also takes
    /// ink, which is on the same bone, and feather, which is on a child bone. The pair hat:ink
    /// brings back ink alone.
    /// </summary>
    [Theory]
    [InlineData(null, "", "", "body hat ink feather")]
    [InlineData("king", "", "", "body hat ink feather crown")]
    [InlineData("king", "hat", "", "body crown")]
    [InlineData(null, "hat crown", "hat:ink", "body ink")]
    public void RepackedSkinKeepsOnlyItsOwnPieces(string? skin, string excluded, string kept, string expected)
    {
        SlotAttachmentPair[] changeable = [.. Split(kept).Select(static pair => new SlotAttachmentPair(pair.Split(':')[0], pair.Split(':')[1]))];
        var result = PlayerSkeltaPackHelper.RepackSkin(CreateModel(), skin, null, Split(excluded), changeable);
        Assert.Equal(("repacked", "repacked"), (result.Material.Name, Assert.Single(result.RepackedSkin.Data.Skins)));

        var (pixels, atlas) = (result.Texture.ReadPixels(), result.RepackedSkin.Atlas);
        Assert.Equal(Split(expected), result.RepackedSkin.Data.Pieces.Select(piece =>
        {
            var picture = atlas.Pictures[piece.Picture];
            // The last pixel of the second row shows whether the whole picture was copied: for the
            // crown it is red 4 at width 4, which gives Names[3].
            var corner = pixels[(picture.Y + 1) * atlas.Width + picture.X + picture.Width - 1];
            Assert.Equal(picture.Width, corner.R);
            return Names[picture.Width - 1];
        }));
        // Pictures of dropped pieces must not stay in the atlas.
        Assert.Equal(Split(expected).Length, atlas.Pictures.Length);
    }

    [Fact]
    public void RepackingWithAMissingAttachmentThrows()
    {
        // CreateModel has no piece called paint.
        var error = Assert.Throws<InvalidOperationException>(
            () => PlayerSkeltaPackHelper.RepackSkin(CreateModel(), null, "menu", [], [new("hat", "paint"), new("body", "")]));
        Assert.Equal("Cannot find attachment paint for slot hat (1)", error.Message);
    }

    private static string[] Split(string words) => words.Split(' ', StringSplitOptions.RemoveEmptyEntries);

    private static SkeletonModel CreateModel()
    {
        const int Side = 16;
        var pixels = new Color32[Side * Side];
        var places = new AtlasRect[Names.Length];
        for (var i = 0; i < places.Length; i++)
        {
            // Pictures are three rows apart and two high, so a free row separates them. The fifth
            // covers rows 12 and 13 of 16.
            places[i] = new AtlasRect(3, i * 3, i + 1, 2);
            // One counter covers both rows: at width 3, pixel 4 is in row 1, column 1.
            for (var pixel = 0; pixel < places[i].Width * 2; pixel++)
                pixels[(places[i].Y + pixel / places[i].Width) * Side + 3 + pixel % places[i].Width] = new Color32((byte)(i + 1), 0, 0);
        }
        var data = new SkeletonData
        {
            Skins = ["beggar", "king"],
            Bones = [Bone("body", -1), Bone("hat", 0), Bone("feather", 1), Bone("crown", 0) with { Skins = 0b10 }],
            Pieces = [Piece(0, "body", 0), Piece(1, "hat", 1), Piece(1, "ink", 4), Piece(2, "feather", 2), Piece(3, "crown", 3)],
            Clips = [],
        };
        return new SkeletonModel(data, new AtlasData(Side, Side, places), Texture2D.FromPremultiplied(Side, Side, pixels, false, "page"), 1f);
    }

    private static BoneData Bone(string name, int parent) => new(name, parent, default, Matrix3x2.Identity, 1f, BoneData.AllSkins);

    private static PieceData Piece(int bone, string name, int picture) => new(bone, name, picture, default, Vector2.One, PieceKind.Plain);
}
