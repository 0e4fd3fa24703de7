/*
 * Opens the registered screens without a real window and looks for faults a player would notice:
 * texts that are tiny, covered or cut off, controls that the arrow keys miss, hints that don't
 * open, and content that drifts apart in wide windows. Most tests create a host and a stage for
 * each screen, open it, run about two seconds so that it settles, and collect faults as texts, so
 * that one run reports all of them. FindFaults does the geometry, with the helpers below it giving
 * the visible area, opacity and font size.
 */
using System.Numerics;
using Engine;
using Engine.Graphics;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Common.Helpers;
using Screens.Widgets.Tooltips;
using Visual;
using Visual.Examples;
using Visual.Figures;

namespace Screens.Tests;

/// <summary>Opens all screens in windows of different shapes.</summary>
public class WindowTests
{
    /// <summary>In pixels. Smaller fonts can't be read.</summary>
    private const float MinFontPixels = 10f;

    // In canvas units, two of which are about one pixel.
    private const float Tolerance = 3f;

    /// <summary>
    /// Panels lower than this, in canvas units, don't count as covering a text.
    /// </summary>
    private const float ThinLine = 10f;

    // Larger windows of the same shapes only scale the picture.
    private static readonly (int Width, int Height)[] Windows = [(1280, 720), (1024, 768), (2560, 1080)];

    /// <summary>
    /// Pairs of a scene name and a detail that the tests assign to the scene before opening it.
    /// Null stands for no detail.
    /// </summary>
    public static TheoryData<string, string?> Scenes
    {
        get
        {
            var scenes = new TheoryData<string, string?>();
            foreach (var (name, scene) in VisualScene.All)
            {
                // Figures and scenes with a world are left out, so a new scene of another kind is
                // tested without being listed here.
                if (scene is not FigureScene && scene.World is null)
                    scenes.Add(name, null);
            }
            foreach (var mode in new[] { "10", "11", "101", "102", "103" })
                scenes.Add("MainHUD", mode);
            scenes.Add("MainHUDHatred", "40");
            return scenes;
        }
    }

    /// <summary>
    /// Screens that use the whole width of the window: the lobby and its lessons, the match, lists that show more in wide windows, and the window for
    /// developers.
    /// </summary>
    private static readonly HashSet<string> FullWidthScreens =
    [
        "TitleScreen", "MetaTutorial", "MainHUD", "MainHUDHatred", "MainHUDToSplit", "TutorialHint", "BattlePass",
        "Quests", "Shop", "TrophyRoad", "DebugSettings",
    ];

    /// <summary>The languages in content/texts, except English.</summary>
    public static TheoryData<string> OtherLanguages => [.. WrittenTexts.Languages.Where(static language => language != WrittenTexts.English)];

    /// <summary>Images and texts ignore the mouse by default.</summary>
    [Theory]
    [InlineData("GroupByInvitation")]
    [InlineData("MatchResultPlayerInfo")]
    [InlineData("Matchmaking")]
    public void HintsOpenWhenTheMouseIsOverTheirObject(string name)
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        var scene = VisualScene.All[name];
        using var stage = new VisualStage(scene.Register, texts: new WrittenTexts());
        scene.Open(stage);
        ScreenInput.Run(host, 2f);
        var hints = stage.Canvas.SceneObject.GetComponentsInChildren<TooltipOnHover>();
        // Assert.All passes on an empty list, so without this line a screen that lost its hints
        // would pass.
        Assert.NotEmpty(hints);
        Assert.All(hints, hint =>
        {
            InputDevices.MoveMouse(ScreenInput.FindPlace(hint.Transform.Rect!));
            // Long enough for the delay before a tooltip opens.
            ScreenInput.Run(host, 0.7f);
            Assert.True(hint.Tooltip!.IsVisible, $"{hint.Transform.Parent?.SceneObject.Name}/{hint.SceneObject.Name}");
        });
    }

    [Fact]
    public void ArrowKeysReachEveryButton()
    {
        var faults = new List<string>();
        foreach (var (name, detail) in Scenes.Select(static row => row.Data))
        {
            using var host = new GameHost(new HostOptions { Window = WindowKind.None });
            var scene = VisualScene.All[name];
            scene.Detail = detail;
            using var stage = new VisualStage(scene.Register, texts: new WrittenTexts());
            scene.Open(stage);
            // The scene objects are shared through VisualScene.All, so a detail left here would
            // leak into the next test that opens the same scene.
            scene.Detail = null;
            ScreenInput.Run(host, 2f);
            // The Tab key reaches all controls.
            var all = new HashSet<SceneObject>();
            // Ends when nothing is selected or when Tab comes back to a control that is already in
            // the set.
            do
                ScreenInput.Press(host, Key.Tab);
            while (EventSystem.Current?.Selected is { } next && all.Add(next));
            // Searches breadth-first from the first control that Tab found. Each newly reached
            // control joins the queue once, so the search ends even though arrows lead in circles.
            // A screen without controls has an empty queue and no faults.
            var reached = all.Take(1).ToHashSet();
            var open = new Queue<SceneObject>(reached);
            while (open.TryDequeue(out var from))
            {
                foreach (var arrow in new[] { Key.Left, Key.Right, Key.Up, Key.Down })
                {
                    // The previous arrow may have moved the selection, so each arrow starts again
                    // from the same control.
                    EventSystem.Current!.Select(from);
                    // An input field is tried while it is being edited, the state in which it
                    // could keep the arrow keys for itself.
                    from.GetComponent<InputField>()?.Activate();
                    InputDevices.Press(arrow);
                    host.Step(0.02f);
                    InputDevices.Release(arrow);
                    if (EventSystem.Current.Selected is { } to && reached.Add(to))
                        open.Enqueue(to);
                }
            }
            // What Tab reaches but no chain of arrows does is a fault.
            faults.AddRange(all.Except(reached).Select(missed => $"{name} {detail}: {missed.Transform.Parent?.SceneObject.Name}/{missed.Name}"));
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>If the skip button were selected, pressing Enter would skip all lessons.</summary>
    [Fact]
    public void FirstArrowKeyInALessonDoesNotSelectTheSkipButton()
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        var scene = VisualScene.All["MetaTutorial"];
        using var stage = new VisualStage(scene.Register, texts: new WrittenTexts());
        scene.Open(stage);
        ScreenInput.Run(host, 2f);
        ScreenInput.Press(host, Key.Down);
        Assert.Equal("Open", EventSystem.Current!.Selected!.Name);
    }

    [Theory]
    [MemberData(nameof(Scenes))]
    public void AllTextsAreReadable(string name, string? detail)
    {
        var faults = new List<string>();
        foreach (var (width, height) in Windows)
        {
            using var host = new GameHost(new HostOptions { Window = WindowKind.None });
            // Changed before the stage exists, so that the screen opens at this size and isn't
            // resized afterwards.
            GameWindow.Change(width, height);
            var scene = VisualScene.All[name];
            scene.Detail = detail;
            using var stage = new VisualStage(scene.Register, texts: new WrittenTexts());
            scene.Open(stage);
            scene.Detail = null;
            for (var time = 0f; time < 2f; time += 0.05f)
                host.Step(0.05f);
            faults.AddRange(FindFaults(stage.Canvas, height).Select(fault => $"{width} x {height}: {fault}"));
        }
        Assert.Empty(faults);
    }

    /// <summary>One test per language: opening all screens and resizing the window while they are open takes only a few seconds.</summary>
    [Theory]
    [MemberData(nameof(OtherLanguages))]
    public void TextsFitInOtherLanguages(string language)
    {
        // Seconds per frame. Large steps keep the number of frames low, as this test opens all
        // screens for each language.
        const float Step = 0.2f;
        var faults = new List<string>();
        // The texts of offers are the longest in the purchase window.
        (string, string?)[] offers = [("ShopPurchasing", "92"), ("ShopPurchasing", "94")];
        // The language is static, so the finally block has to restore English even after a
        // failure, or later tests would see the wrong texts.
        WrittenTexts.Language = language;
        try
        {
            foreach (var (name, detail) in Scenes.Select(static row => row.Data).Concat(offers))
            {
                using var host = new GameHost(new HostOptions { Window = WindowKind.None });
                var scene = VisualScene.All[name];
                scene.Detail = detail;
                using var stage = new VisualStage(scene.Register, texts: new WrittenTexts());
                scene.Open(stage);
                scene.Detail = null;
                Run(2f);
                foreach (var (width, height) in Windows)
                {
                    GameWindow.Change(width, height);
                    // Two frames let the layout follow the new size.
                    Run(2f * Step);
                    // Prices with icons were fitted by hand.
                    var tooLong = stage.Canvas.SceneObject.GetComponentsInChildren<Label>()
                        .Where(static label => !label.Text.Contains("<sprite") && label.IsTooLong())
                        .Select(static label => $"{label.Text} is too long for {label.SceneObject.Name}");
                    var broken = stage.Canvas.SceneObject.GetComponentsInChildren<Label>()
                        .Where(static label => label.HasBrokenLine())
                        .Select(static label => $"{label.Text} breaks in {label.SceneObject.Name}");
                    // AddRange runs the queries above, which are lazy, while the window still has
                    // this size. Evaluating them after the loop would measure only the last size.
                    faults.AddRange(FindFaults(stage.Canvas, height).Concat(tooLong).Concat(broken)
                        .Select(fault => $"{name} {detail}, {width} x {height}: {fault}"));
                }

                void Run(float seconds)
                {
                    for (var time = 0f; time < seconds; time += Step)
                        host.Step(Step);
                }
            }
        }
        finally
        {
            WrittenTexts.Language = WrittenTexts.English;
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>Only the bar at the top and <see cref="FullWidthScreens"/> use the edges of wide windows.</summary>
    [Fact]
    public void ContentStaysInTheMiddleOfWideWindows()
    {
        // In canvas units. The edges of the wide window are 400 units farther from the middle.
        const float TopBar = 190f;
        // A part in the middle moves by about 0 units when the window widens, one tied to an edge
        // by 400, and one anchored halfway between by 200, so 100 separates the first from the
        // others.
        const float MaxDrift = 100f;
        var faults = new List<string>();
        foreach (var (name, detail) in Scenes.Select(static row => row.Data))
        {
            var scene = VisualScene.All[name];
            // Compared by namespace, so a scene added beside CardsScene is skipped as well.
            if (scene.GetType().Namespace == typeof(CardsScene).Namespace)
                continue;
            using var host = new GameHost(new HostOptions { Window = WindowKind.None });
            scene.Detail = detail;
            using var stage = new VisualStage(scene.Register, texts: new WrittenTexts());
            scene.Open(stage);
            scene.Detail = null;
            ScreenInput.Run(host, 2f);
            // Measured before the window widens, as the reference for the drift.
            var places = FindPlaces(stage.Canvas);
            GameWindow.Change(2560, 1080);
            ScreenInput.Run(host, 0.1f);
            // Parts are matched by object. Those that appear only after the resize have no earlier
            // place and are skipped.
            faults.AddRange(FindPlaces(stage.Canvas)
                .Where(part => places.TryGetValue(part.Key, out var place) && Math.Abs(part.Value - place) > MaxDrift)
                .Select(part => $"{name} {detail}: {part.Key.Transform.Parent?.SceneObject.Name}/{part.Key.SceneObject.Name} {(part.Key as Label)?.Text}"));
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));

        // The horizontal distances of texts and buttons from the middle of the window.
        static Dictionary<Graphic, float> FindPlaces(Canvas canvas)
        {
            var window = canvas.Transform.Rect!.WorldArea;
            // Y grows upward, so the centre has to lie below the top edge by more than the height
            // of the bar.
            return canvas.SceneObject.GetComponentsInChildren<Graphic>()
                .Where(static part => part is Label || part.SceneObject.GetComponent<Button>() is not null)
                .Where(part => part.RectTransform.WorldArea.Center.Y < window.YMax - TopBar && !FullWidthScreens.Contains(ScreenOf(part).SceneObject.Name))
                .ToDictionary(static part => part, part => part.RectTransform.WorldArea.Center.X - window.Center.X);
        }
    }

    [Fact]
    public void WidestPlayerNamesFit()
    {
        // W is among the widest letters, so a name of the maximum length made of it is a worst
        // case for the width.
        var name = new string('W', UserProfileName.NameMaximumLength);
        var faults = new List<string>();
        foreach (var (scene, detail) in Scenes.Select(static row => row.Data))
        {
            using var host = new GameHost(new HostOptions { Window = WindowKind.None });
            VisualScene.All[scene].Detail = detail;
            using var stage = new VisualStage(VisualScene.All[scene].Register, texts: new WrittenTexts());
            VisualScene.All[scene].Open(stage);
            VisualScene.All[scene].Detail = null;
            for (var time = 0f; time < 2f; time += 0.2f)
                host.Step(0.2f);
            // Labels for texts of players have no tags.
            foreach (var label in stage.Canvas.SceneObject.GetComponentsInChildren<Label>()
                .Where(static label => !label.HasTags && !label.Wraps && label.Text.Length > 0))
            {
                label.Text = name;
            }
            // One more frame lets the layout react to the new texts.
            host.Step(0.2f);
            // Keeps only faults that mention the long name, since the other texts have their own
            // tests.
            faults.AddRange(FindFaults(stage.Canvas, GameWindow.Height).Where(fault => fault.Contains(name)).Select(fault => $"{scene} {detail}: {fault}"));
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>
    /// Walks the visible graphics in drawing order and keeps a list of the texts seen so far with
    /// their areas. A label is checked for its size, the window edges and overlaps with earlier
    /// texts, then joins the list. An opaque panel takes the texts it covers off the list. The
    /// order matters: sorted otherwise, a text behind a popup would count as lying on the popup's
    /// own texts.
    /// </summary>
    private static IEnumerable<string> FindFaults(Canvas canvas, int height)
    {
        var window = canvas.Transform.Rect!.WorldArea;
        // In drawing order, so earlier texts are below later graphics.
        var texts = new List<(Label Label, Rect Area)>();
        foreach (var graphic in canvas.SceneObject.GetComponentsInChildren<Graphic>())
        {
            var area = FindSeen(graphic);
            // Disabled graphics and those wholly clipped by masks can't be seen, so they neither
            // cover nor collide.
            if (!graphic.Enabled || area.Width <= 0f || area.Height <= 0f)
                continue;
            var opacity = FindOpacity(graphic);
            if (graphic is not Label label)
            {
                // Images have holes, and thin lines only strike a text through.
                if (graphic is not Panel || opacity <= 0.8f || area.Height < ThinLine)
                    continue;
                // Loops over a copy, because covered texts are removed from the list on the way.
                foreach (var (below, other) in texts.ToArray())
                {
                    var covered = other.Intersect(area);
                    if (covered.Width <= Tolerance || covered.Height <= Tolerance)
                        continue;
                    // Removed even if only partly covered, so that texts on the panel aren't also
                    // reported as lying on it.
                    texts.Remove((below, other));
                    // A text that is covered completely is fine, as with a popup over it. With a
                    // text of 100 x 20 units, a cover of 40 x 20 is a fault because 40 < 100 - 3,
                    // but one of 98 x 20 isn't. Texts on other screens and in scrolling lists may
                    // be cut.
                    if (ScreenOf(below) == ScreenOf(graphic) && !IsInList(below)
                        && (covered.Width < other.Width - Tolerance || covered.Height < other.Height - Tolerance))
                    {
                        yield return $"{below.Text} is half hidden by {graphic.SceneObject.Name}";
                    }
                }
                continue;
            }
            // Texts that are nearly transparent, such as those fading out, are ignored.
            if (opacity < 0.1f)
                continue;
            var font = FindFontSize(label);
            // The area of a text is larger than its letters.
            var edge = new Vector2(font / 6f);
            // A font size of 30 takes 5 units off each side, so that labels whose empty margins
            // touch don't count as overlapping.
            area = Rect.FromMinMax(area.Min + edge, area.Max - edge);
            // Converts canvas units to pixels. If the canvas is 1440 units high in a window of 720
            // pixels, a size of 18 gives 9 pixels and is reported, while 20 gives 10 and passes.
            if (font * height / window.Height is var pixels and < MinFontPixels)
                yield return $"{label.Text} has {pixels:0.0} pixels";
            // The area is already clipped by masks, so a list item scrolled past the edge isn't
            // reported here.
            if (area.Intersect(window) is var inside && (inside.Width < area.Width - Tolerance || inside.Height < area.Height - Tolerance))
                yield return $"{label.Text} leaves the window";
            foreach (var (below, other) in texts)
            {
                if (area.Intersect(other) is { Width: > Tolerance, Height: > Tolerance })
                    yield return $"{label.Text} lies on {below.Text}";
            }
            // Added after the loop, so a text isn't compared with itself and each pair is reported
            // once.
            texts.Add((label, area));
        }
    }

    /// <summary>
    /// A mask above the label means that scrolling may cut it, so a half-hidden text is normal
    /// there.
    /// </summary>
    private static bool IsInList(Label label) => label.SceneObject.GetComponentInParent<RectMask>() is not null;

    /// <summary>
    /// Climbs until at most two ancestors remain. For root/layer/screen/row/label, the label leads
    /// to the screen. A graphic that is already that high returns its own transform.
    /// </summary>
    private static Transform ScreenOf(Graphic graphic)
    {
        var screen = graphic.Transform;
        while (screen.Parent?.Parent?.Parent is not null)
            screen = screen.Parent;
        return screen;
    }

    /// <summary>
    /// Gives the size in canvas units at which the text is drawn. A label with size 40, minimum 20
    /// and width 200 whose text needs 250 shrinks to 40 * 200 / 250 = 32. A text that needs 500
    /// would get 16 and stays at the minimum of 20. Math.Min keeps short texts from growing.
    /// </summary>
    private static float FindFontSize(Label label)
    {
        var size = label.FontSize;
        // The label shrinks texts that don't fit in the same way.
        if (label.MinFontSize > 0f && !label.Wraps)
            size = Math.Min(size, Math.Max(label.MinFontSize, size * label.RectTransform.Rect.Width / label.GetPreferredSize(label.Text).X));
        // M22 holds the vertical scale, which is negative for mirrored labels, so its absolute
        // value is taken.
        return size * Math.Abs(label.Transform.ToPlane().M22);
    }

    /// <summary>
    /// Multiplies the alpha of the colour by the opacity of each group from the graphic itself up
    /// to the root: 0.5 in a group of 0.5 gives 0.25. Objects without a group count as 1.
    /// </summary>
    private static float FindOpacity(Graphic graphic)
    {
        var opacity = graphic.Color.A;
        for (var ancestor = graphic.Transform; ancestor is not null; ancestor = ancestor.Parent)
            opacity *= ancestor.SceneObject.GetComponent<CanvasGroup>()?.Opacity ?? 1f;
        return opacity;
    }

    /// <summary>
    /// Starts at the parent, so a mask on the graphic's own object doesn't clip it. Nested masks
    /// each shrink the area further, and a graphic scrolled out of view ends up without width or
    /// height.
    /// </summary>
    private static Rect FindSeen(Graphic graphic)
    {
        var area = graphic.Measure(graphic.Transform.ToPlane());
        for (var ancestor = graphic.Transform.Parent; ancestor is not null; ancestor = ancestor.Parent)
        {
            if (ancestor.SceneObject.GetComponent<RectMask>() is { } mask)
                area = area.Intersect(mask.Area);
        }
        return area;
    }
}
