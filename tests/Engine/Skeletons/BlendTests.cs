/*
 * Draws grey figures on a coloured ground and checks the colours in the resulting picture. This
 * covers the blending of the piece kinds in the world and on a canvas, the cut by a mask, and the
 * fading of a whole figure. The skeletons are built in code with a texture of a single pixel, so
 * the expected colours can be calculated by hand. The tests run through the shared window fixture.
 */
using System.Numerics;
using Engine.Graphics;
using Engine.Skeletons;
using Engine.Tests.Rendering;
using Engine.Tests.Ui;
using Engine.Tests.Window;
using Engine.Ui;
using Formats.Skeletons;

namespace Engine.Tests.Skeletons;

public class BlendTests(WindowFixture window)
{
    /// <summary>
    /// The channels are chosen to tell the kinds apart. With grey 128, Multiply gives 200 * 128 /
    /// 255 = 100, Screen gives 200 + 128 - 100 = 228, and Additive gives 328, which is limited to
    /// 255.
    /// </summary>
    private static readonly Color32 Ground = new(200, 100, 0);

    // Each piece is grey. Its kind determines the result on the ground.
    private static readonly (PieceKind Kind, Color32 Result)[] Pieces =
    [
        (PieceKind.Plain, new(128, 128, 128)),
        (PieceKind.Multiply, new(100, 50, 0)),
        (PieceKind.Screen, new(228, 178, 128)),
        (PieceKind.Additive, new(255, 228, 128)),
    ];

    [Fact]
    public void PiecesAreBlendedWithTheWorldAccordingToTheirKind() => window.Run(() =>
    {
        using var stage = new Stage();
        stage.Square(50, 50, 100, Ground);
        var figure = stage.Add<SkeletonAnimation>(new Vector2(10f));
        (figure.Skeleton, figure.SortingOrder) = (CreateSkeleton(scale: 1f), 1);
        Check(stage.Shoot());
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void PiecesAreBlendedWithACanvasAndCutByItsMasks(bool isMasked) => window.Run(() =>
    {
        using var stage = new CanvasStage(200, 200);
        stage.Add<Image>(0, 0, 200, 200).Color = Ground;
        // Without a mask, this is a clear image that leaves the ground as it is. With one, it is
        // white but not shown, so it only cuts what is below it.
        var around = stage.Add<Image>(0, 0, 200, isMasked ? 40 : 200);
        around.Color = Color.Clear;
        if (isMasked)
        {
            around.Color = Color.White;
            around.SceneObject.AddComponent<Mask>().ShowsGraphic = false;
        }
        // The origin of the skeleton is the centre of the rectangle.
        var figure = stage.Add<SkeletonGraphic>(0, 0, 40, 40, around.Transform);
        figure.Skeleton = CreateSkeleton(scale: 0.02f);
        var picture = stage.Shoot();
        Check(picture);
        // The Multiply piece is at x = 40. Check has found it at y = 15 in both rows, but at y =
        // 25 the mask has cut it off.
        picture.Shows(40, 25, isMasked ? Ground : Pieces[1].Result);
    });

    [Fact]
    public void FadingFiguresDoNotShowTheirHiddenPieces() => window.Run(() =>
    {
        using var stage = new Stage();
        stage.Square(50, 50, 100, Ground);
        // Two pieces at the same place, and a faint shadow, which is drawn below the feet of all figures.
        var figure = stage.Add<SkeletonAnimation>(new Vector2(10f));
        figure.Skeleton = CreateSkeleton(
            1f,
            new PieceData(0, "root", 0, default, new Vector2(20f), PieceKind.Plain),
            new PieceData(0, "root", 0, default, new Vector2(20f), PieceKind.Plain),
            new PieceData(1, "shadow", 0, new Vector2(20f, 0f), new Vector2(20f), PieceKind.Shadow));
        figure.SortingOrder = 2;
        var shadow = stage.Add<SkeletonShadow>(default);
        (shadow.Figure, shadow.SortingOrder) = (figure, 1);
        // Halfway between ground and grey: (200 + 128) / 2 = 164, (100 + 128) / 2 = 114 and 128 /
        // 2 = 64.
        var half = new Color32(164, 114, 64);
        // The shadow gets its half opacity from its bone, while the figure itself is still opaque.
        stage.Shoot().Shows(40, 15, half);
        figure.Color = Color.White.WithAlpha(0.5f);
        // If the two pieces were faded one by one, the lower would show through, and red would be
        // (164 + 128) / 2 = 146 instead of 164.
        stage.Shoot().Shows(20, 15, half);
    });

    private static void Check(Picture picture)
    {
        // A figure at 10 with squares of 20 units has their centres at x = 20, 40, 60 and 80.
        for (var i = 0; i < Pieces.Length; i++)
            picture.Shows(20 + i * 20, 15, Pieces[i].Result);
    }

    /// <summary>Creates a skeleton of adjacent squares of 20 units.</summary>
    private static Skeleton CreateSkeleton(float scale) => CreateSkeleton(
        scale, [.. Pieces.Select(static (piece, i) => new PieceData(0, "root", 0, new Vector2(i * 20f, 0f), new Vector2(20f), piece.Kind))]);

    /// <summary>
    /// The first number of a piece is the index of its bone, and the second value of a bone is the
    /// index of its parent, or -1 for the root.
    /// </summary>
    private static Skeleton CreateSkeleton(float scale, params PieceData[] pieces) => new(new SkeletonModel(
        new SkeletonData
        {
            Skins = [],
            Bones =
            [
                new("root", -1, default, Matrix3x2.Identity, 1f, BoneData.AllSkins),
                new("shadow", 0, default, Matrix3x2.Identity, 0.5f, BoneData.AllSkins),
            ],
            Pieces = pieces,
            Clips = [],
        },
        new AtlasData(1, 1, [new AtlasRect(0, 0, 1, 1)]),
        new Texture2D(1, 1, [new Color32(128, 128, 128)], hasMipmaps: false),
        scale));
}
