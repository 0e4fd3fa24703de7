/*
 * Describes every visual scene as lines of text and compares them with a stored file. A
 * description has two parts: the labels and partly filled bars of the open scene, then the effect
 * of pressing each button. Every press gets a newly opened scene, so one press can't influence the
 * next. Changing values such as clocks are masked, or the stored texts would differ from run to
 * run.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Engine.Hosting;
using Engine.Ui;
using Visual;

namespace Screens.Tests.Pinned;

/// <summary>Detects unintended changes of screens. After intended ones, .ci/pin updates the stored texts.</summary>
public sealed partial class PinnedTests
{
    /// <summary>
    /// The file is named after the scene and its detail. Without a detail the trailing space is
    /// trimmed, so a scene called Shop is stored in "Shop.txt".
    /// </summary>
    [Theory]
    [MemberData(nameof(WindowTests.Scenes), MemberType = typeof(WindowTests))]
    public void TextsBarsAndButtonTargetsMatchTheStoredOnes(string name, string? detail) =>
        PinnedText.Check(Path.Combine("Screens", $"{name} {detail}".TrimEnd() + ".txt"), Describe(name, detail));

    private static List<string> Describe(string name, string? detail)
    {
        var lines = new List<string>();
        int buttons;
        using (var open = new OpenScene(name, detail))
        {
            // Some scenes only have a world once they are open.
            if (VisualScene.All[name].World is not null)
                return [];
            // Graphics that yield null, such as empty labels and full bars, are dropped by OfType.
            lines.AddRange(open.Stage.Canvas.SceneObject.GetComponentsInChildren<Graphic>().Select(Describe).OfType<string>());
            buttons = open.Buttons.Length;
        }
        // Runs after the first scene is closed, and needs only its number of buttons. Buttons with
        // the same name, text and effect collapse into one line.
        lines.AddRange(Enumerable.Range(0, buttons).Select(index => Press(name, detail, index)).OfType<string>().Distinct());
        return lines;
    }

    /// <summary>
    /// Bars are written with the invariant culture, so a half-filled one reads 0.50 on any machine.
    /// </summary>
    private static string? Describe(Graphic graphic) => graphic switch
    {
        Label { Text.Length: > 0 } label => $"{label.SceneObject.Name}: {Mask(label.Text)}",
        Panel { FillAmount: < 1f } panel => string.Create(
            CultureInfo.InvariantCulture, $"{panel.Transform.Parent?.SceneObject.Name}/{panel.SceneObject.Name}: {panel.FillAmount:0.00}"),
        _ => null,
    };

    /// <summary>Presses a button on a new instance of the screen. Returns null if nothing changes.</summary>
    private static string? Press(string name, string? detail, int index)
    {
        using var open = new OpenScene(name, detail);
        // The new instance may show fewer buttons than the one that was counted.
        if (open.Buttons.ElementAtOrDefault(index) is not { } button)
            return null;
        // The property returns a new array on each read, so this remains the state before the
        // press.
        var before = open.Screens;
        var what = Mask($"{button.SceneObject.Name} {button.SceneObject.GetComponentInChildren<Label>()?.Text}".Trim());
        try
        {
            button.OnPointerClick(new PointerEvent { IsClick = true });
            ScreenInput.Run(open.Host, 0.3f);
        }
        catch (Exception error)
        {
            // For example, the error names the request that the server would have received.
            return $"{what} -> {error.Message.Split('\n')[0]}";
        }
        // Compares names as sets, with opened screens first, as in "+Shop -Lobby". A second screen
        // with a name that was already there doesn't show.
        var changes = open.Screens.Except(before).Select(static screen => $"+{screen}")
            .Concat(before.Except(open.Screens).Select(static screen => $"-{screen}"));
        return string.Join(' ', changes) is { Length: > 0 } changeList ? $"{what} -> {changeList}" : null;
    }

    /// <summary>Replaces times: clocks go on, and on their last day they change from "1d 5h" to "5:12:40".</summary>
    private static string Mask(string text) => Clock().Replace(ScreenInput.Read(text).Replace("\n", "\\n"), "#");

    /// <summary>
    /// The word boundary keeps ordinary words intact: "3 m" is masked, but "3 medals" is not.
    /// </summary>
    [GeneratedRegex(@"\d+(:\d\d)+|\d+ ?(d|h|m|s)( \d+(h|m))?\b|\d\d? \w{3} \d{4}")]
    private static partial Regex Clock();

    private sealed class OpenScene : IDisposable
    {
        public OpenScene(string name, string? detail)
        {
            Host = new GameHost(new HostOptions { Window = WindowKind.None });
            var scene = VisualScene.All[name];
            // Scenes come from a shared table, so the detail is set just for opening and cleared
            // afterwards. Otherwise it would carry over to the next use of the same scene.
            scene.Detail = detail;
            Stage = new VisualStage(scene.Register, texts: new WrittenTexts());
            scene.Open(Stage);
            scene.Detail = null;
            ScreenInput.Run(Host, 2f);
        }

        public GameHost Host { get; }

        public VisualStage Stage { get; }

        /// <summary>
        /// Looked up again on each read, without buttons that can't react to a press.
        /// </summary>
        public Button[] Buttons => [.. Stage.Canvas.SceneObject.GetComponentsInChildren<Button>()
            .Where(static button => button is { IsInteractable: true, Click.HasListeners: true })];

        /// <summary>
        /// Screens are the active children of the canvas layers. Views with an Afterimage are left
        /// out.
        /// </summary>
        public string[] Screens =>
        [
            .. Stage.Canvas.Transform.Children.SelectMany(static layer => layer.Children)
                .Where(static view => view.SceneObject.IsActive && view.SceneObject.GetComponent<Afterimage>() is null)
                .Select(static view => view.SceneObject.Name),
        ];

        public void Dispose()
        {
            // The stage goes first, since it was created while the host was running.
            Stage.Dispose();
            Host.Dispose();
        }
    }
}
