/*
 * Checks widgets that change how a graphic is drawn: its material, stencil state, mesh vertices or
 * colour. Each test builds a small view from text with WidgetStage, gets the widgets by name, sets
 * their properties and lets time pass with Step. Materials and meshes are mostly checked by
 * calling GetModifiedMaterial or ModifyMesh directly, so the result can be read without rendering
 * a picture.
 */
using System.Numerics;
using Engine.Graphics;
using Engine.Ui;
using Screens.Widgets.Highlights;
using Screens.Widgets.Masks;
using Screens.Widgets.MaterialEffects;
using Screens.Widgets.MeshEffects;

namespace Screens.Tests.Widgets;

public sealed class EffectWidgetTests
{
    private static readonly Sprite Picture = new("Picture", Texture2D.White, new Rect(0f, 0f, 1f, 1f), new Vector2(0.5f));

    [Fact]
    public void PerkFlashesOnceWhenItIsReady()
    {
        // Without this step, the first frame would last as long as the last one of another test.
        using (var before = new WidgetStage("view Test"))
            before.Step(0f);
        using var stage = new WidgetStage("""
            view Test
              image Icon size=100
                + MainHUDPerkEffect MaterialOverride=UI/PerkButton BlinkAnimationDuration=0.1 BlinkAnimationCurve="0:0 0.5:1 1:0.4"
            """);
        var icon = stage.Get<Image>("Icon");
        var effect = stage.Get<MainHUDPerkEffect>("Icon");
        icon.Sprite = Picture;
        // The ring flashes once when the icon appears.
        Assert.Equal((1f, 0f), Look());
        Steps(2);
        Assert.True(Look().Blink > 0.7f);
        // A full amount stops the running flash in the setter itself, as no step lies between this
        // line and the check.
        effect.FillAmount = 1f;
        Assert.Equal((1f, 0f), Look());
        // The flash must start although the amount isn't exactly zero, so 0.0005 already counts as
        // ready.
        effect.FillAmount = 0.0005f;
        Steps(2);
        Assert.True(Look().Blink > 0.7f);
        // Going from 0.0005 to 0 must not start a second flash. Ten steps outlast the 0.1 seconds
        // of the animation, and the blink rests at 0.4, the last key of the curve.
        effect.FillAmount = 0f;
        Steps(10);
        Assert.Equal(0.4f, Look().Blink, 3);
        effect.FillAmount = 0.9995f;
        Assert.Equal(0f, Look().Blink);

        // An icon that was ready before doesn't flash again.
        effect.FillAmount = 0f;
        effect.SceneObject.SetActive(false);
        effect.SceneObject.SetActive(true);
        Steps(2);
        Assert.Equal(0f, Look().Blink);

        var mesh = new UiMesh();
        mesh.AddQuad(Texture2D.White, new Rect(-50f, -50f, 100f, 100f), Picture.Uv, Color32.White);
        effect.ModifyMesh(mesh);
        // The quad's four vertices become eight. The first four form an enlarged copy, with
        // corners 100 from the centre instead of 70.71 (50 times the root of 2), marked by 2 in
        // Uv2. The original quad follows, so vertex 6 is its corner 2 at (50, 50), with zero in
        // Uv2.
        Assert.Equal(8, mesh.Count);
        Assert.Equal((100f, new Vector2(2f)), (MathF.Round(mesh.Vertices[0].Position.Length(), 2), mesh.Vertices[0].Uv2));
        Assert.Equal((new Vector3(50f, 50f, 0f), Vector2.One, Vector2.Zero), (mesh.Vertices[6].Position, mesh.Vertices[6].Uv1, mesh.Vertices[6].Uv2));

        (float Fill, float Blink) Look()
        {
            // Reads the values from the material that the effect returns for drawing, not from the
            // widget's own properties.
            var material = effect.GetModifiedMaterial(Material.Default)!;
            return (material.GetFloat("_FillAmount"), material.GetFloat("_BlinkToggle"));
        }

        void Steps(int count)
        {
            for (var i = 0; i < count; i++)
                stage.Step();
        }
    }

    [Fact]
    public void MaterialEffectsRespectMasksAndEndWhenDisabled()
    {
        using var stage = new WidgetStage("""
            view Test
              image Icon
                + SpriteBlendOverlayEffect MaterialOverride=UI/BlendOverlay BlendColor=#FF0000
            """);
        var effect = stage.Get<SpriteBlendOverlayEffect>("Icon");
        var cut = new Material(Shader.Standard);
        // Imitates the material of a masked graphic. The effect puts its own material in place of
        // this one, so it has to take over the stencil state, or the graphic would be drawn
        // outside its mask.
        cut.SetInt("_StencilComp", (int)StencilCompare.Equal);
        cut.SetInt("_Stencil", 3);
        var material = effect.GetModifiedMaterial(cut)!;
        Assert.Equal((cut.Stencil, new Color(1f, 0f, 0f)), (material.Stencil, material.GetColor("_BlendColor")));
        // The same effect is now asked with an unmasked material. The reference 3 of the previous
        // call must not linger in the result.
        Assert.Equal(StencilState.Off, effect.GetModifiedMaterial(Material.Default)!.Stencil);
        effect.Enabled = false;
        Assert.Same(cut, effect.GetModifiedMaterial(cut));
        effect.Enabled = true;
        var icon = stage.Get<Image>("Icon");
        Assert.NotSame(Material.Default, icon.MaterialForDrawing());
        // Without an override the effect is still enabled but passes the incoming material
        // through, so the icon gets the default instance back.
        effect.MaterialOverride = null;
        Assert.Same(Material.Default, icon.MaterialForDrawing());
    }

    [Fact]
    public void HoleMasksChangeTheStencilState()
    {
        using var stage = new WidgetStage("""
            view Test
              image Hole
                + HoleMaskWidget
              image Veil
                + HoleMaskableWidget
              image Outside
                + InvertMask
            """);
        var hole = Stencil<HoleMaskWidget>("Hole");
        var veil = Stencil<HoleMaskableWidget>("Veil");
        var outside = Stencil<InvertMask>("Outside");
        // The hole writes 1 into the stencil buffer and, with a colour mask of 0, paints nothing.
        // The veil is drawn where the lowest bit equals 0, so it leaves out the pixels of the
        // hole, and its write mask of 0 keeps the buffer as it is.
        Assert.Equal((1, StencilOperation.Replace, 0), (hole.Reference, hole.Operation, hole.ColorMask));
        Assert.Equal((StencilCompare.Equal, 0, 1, 0), (veil.Compare, veil.Reference, veil.ReadMask, veil.WriteMask));
        Assert.Equal(StencilCompare.NotEqual, outside.Compare);

        // Each call starts from a new material, so no stencil value of one widget can reach the
        // next check.
        StencilState Stencil<T>(string name)
            where T : HoleMaskBase => stage.Get<T>(name).GetModifiedMaterial(new Material(Shader.Standard)).Stencil;
    }

    [Fact]
    public void RewardEffectAppliesToListedGraphicsOrTheFirstOne()
    {
        using var stage = new WidgetStage("""
            view Test
              node Owner
                + AttachRewardEffect MaterialOverride=UI/PulsingGlow Scale=3
                + AttachHighlightWidget
              node Plain
                image Icon
              node Named
                + EffectReceiversList ReceiversGraphics=B,C
                image A
                image B
                image C
              node Later
                image Icon
              node Empty
            """);
        var owner = stage.Get<AttachRewardEffect>("Owner");
        owner.SetEnable = true;
        owner.SetTarget = stage.Find("Plain");
        // Setting the same target twice must not add a second effect, which Assert.Single checks
        // below. The Scale of 3 shows that the owner hands its settings on to the effect.
        owner.SetTarget = stage.Find("Plain");
        var effects = stage.Find("Plain").GetComponentsInChildren<PulsatingHighlightEffect>();
        Assert.Equal(3f, Assert.Single(effects).Scale);
        // Switching off disables the effect that was already added to the target.
        owner.SetEnable = false;
        Assert.False(effects[0].Enabled);
        owner.SetEnable = true;
        owner.SetTarget = stage.Find("Named");
        // The list names B and C, so A gets no effect although it is the first image.
        Assert.Equal(["B", "C"], stage.Find("Named").GetComponentsInChildren<PulsatingHighlightEffect>().Select(static effect => effect.SceneObject.Name));

        // The target may still be inactive.
        stage.Find("Later").SetActive(false);
        owner.SetTarget = stage.Find("Later");
        Assert.Single(stage.Find("Later").GetComponentsInChildren<PulsatingHighlightEffect>(includeInactive: true));
        var highlight = stage.Get<AttachHighlightWidget>("Owner");
        highlight.HighlightedColor = new Color(1f, 0f, 0f);
        highlight.SetTarget = stage.Find("Later");
        highlight.SetHighlighted = true;
        Assert.Equal(new Color(1f, 0f, 0f), stage.Get<Image>("Later/Icon").Color);

        // Takes out the lines logged so far, so that Assert.Single counts just the message caused
        // by the target without a graphic.
        TestLog.Shared.Take();
        owner.SetTarget = stage.Find("Empty");
        Assert.Contains("Graphic", Assert.Single(TestLog.Shared.Take()), StringComparison.Ordinal);
    }

    [Fact]
    public void MeshEffectsRestoreTheVerticesWhenTheyEnd()
    {
        using var stage = new WidgetStage("""
            view Test
              image Icon size=100,50
                + UIMeshEffectVertexTransform Curve="0:0 0.1:1" EndPosition=10,0
                + UIMeshEffectVertexOffset TopRight=0,20 TopRightCurve="0:1 0.2:1"
                + UIMeshEffectVertexColor Mode=Replace UseTopLeftForAll=true TopLeftStart=#FF0000 TopLeftEnd=#0000FF TopLeftCurve="0:0 0.2:1"
                + UIMeshEffectVertexPosition Curves="0:5 0.2:5 | 0:0 0.2:0"
                + UIMeshEffectContainer HideGraphicOnEnd=true DisableOnEnd=true
            """);
        var container = stage.Get<UIMeshEffectContainer>("Icon");
        // At 0.05 seconds the transform curve is at 0.5, which moves the shape by 5 of its 10
        // units. The offset curve stays at 1 and lifts the top right corner by the full 20. The
        // colour curve is at 0.25, a quarter of the way from red to blue.
        stage.Step(0.05f);
        var mesh = Draw();
        // The first corner is pushed outwards, and the whole shape has moved half of its way to the right.
        Near(new Vector2(-50f, -25f) + Vector2.Normalize(new Vector2(-50f, -25f)) * 5f + new Vector2(5f, 0f), mesh[0]);
        // Corner 2 starts at (50, 25): 5 to the right and 20 up give (55, 45). Corner 3 gets the
        // movement to the right alone.
        Near(new Vector2(55f, 45f), mesh[2]);
        Near(new Vector2(55f, -25f), mesh[3]);
        Assert.Equal((Color32)new Color(0.75f, 0f, 0.25f), mesh[1].Color);

        // After 0.25 seconds all curves, the longest lasting 0.2, are over and the corner is back
        // in its place. The container itself is switched off one step later, together with the
        // image.
        stage.Step(0.2f);
        Near(new Vector2(50f, 25f), Draw()[2]);
        Assert.True(container.Enabled);
        stage.Step(0.02f);
        Assert.Equal((false, false), (container.Enabled, stage.Get<Image>("Icon").Enabled));
        // Enabling the container again restarts its effects from time zero, so 0.05 seconds give
        // the same corner as in the first run.
        container.Enabled = true;
        stage.Step(0.05f);
        Near(new Vector2(55f, 45f), Draw()[2]);

        UiVertex[] Draw()
        {
            // ModifyMesh changes the vertices in place, so every call needs a fresh quad;
            // otherwise the offsets would add up.
            var mesh = new UiMesh();
            mesh.AddQuad(Texture2D.White, new Rect(-50f, -25f, 100f, 50f), Picture.Uv, Color32.White);
            container.ModifyMesh(mesh);
            return mesh.Vertices.ToArray();
        }

        static void Near(Vector2 expected, in UiVertex vertex)
        {
            Assert.Equal(expected.X, vertex.Position.X, 2);
            Assert.Equal(expected.Y, vertex.Position.Y, 2);
        }
    }

    [Fact]
    public void HighlightsSwitchBetweenTheirTwoStates()
    {
        using var stage = new WidgetStage("""
            view Test
              node Stars
                + HighlightChildrenImageWidget
                image A Color=#FF0000
                  + HighlightImageWidget NormalColor=#111111
                image B
                  + HighlightImageWidget NormalColor=#111111
                image C
                  + HighlightImageWidget NormalColor=#111111
              text Word Font=Inter-Bold
                + HighlightTextWidget HighlightColor=#FF0000
            """);
        var stars = stage.Get<HighlightChildrenImageWidget>("Stars");
        // Counts outside the range are limited: 9 lights all three images and -1 none. Going from
        // 2 to 1 also checks that B is switched back to normal.
        foreach (var (count, expected) in new[] { (0, "---"), (2, "**-"), (1, "*--"), (9, "***"), (-1, "---") })
        {
            stars.HighlightedChildrenCount = count;
            // A star stands for an image that is exactly white. Image A starts red and must still
            // become white, so the highlight colour isn't taken from the image's first colour.
            Assert.Equal(expected, string.Concat("ABC".Select(name => stage.Get<Image>($"Stars/{name}").Color == Color.White ? '*' : '-')));
        }
        var word = stage.Get<Label>("Word");
        var (font, widget) = (word.Font, stage.Get<HighlightTextWidget>("Word"));
        widget.IsHighlighted = true;
        // The widget has a highlight colour but no highlight font, so the label must keep its
        // font.
        Assert.Equal((font, new Color(1f, 0f, 0f)), (word.Font, word.Color));
    }
}
