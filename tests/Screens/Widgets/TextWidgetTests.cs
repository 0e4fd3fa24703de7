/*
 * Checks the helpers that change or produce the text of labels: translation of keys, line breaks,
 * the events of the text field and the counting animation. The tests share a host without a window
 * and a canvas, and run frames only where a result needs time. Brackets stands in for the
 * translations and makes a translated key visible as "<key>".
 */
using Core.Client.UI;
using Engine;
using Engine.Coroutines;
using Engine.Hosting;
using Engine.Ui;
using Screens.Widgets;
using Screens.Widgets.Texts;

namespace Screens.Tests.Widgets;

public sealed class TextWidgetTests : IDisposable
{
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly Canvas _canvas = Canvas.Create("Texts");

    public void Dispose() => _host.Dispose();

    /// <summary>
    /// Blanks inside the braces are dropped, so "{ A }" asks for the key "A". The three characters
    /// "{A}", a text without a closing brace and plain text stay as they are.
    /// </summary>
    [Theory]
    [InlineData("{MENU_PLAY}", "<MENU_PLAY>")]
    [InlineData("{ A }", "<A>")]
    [InlineData("{A}", "{A}")]
    [InlineData("{MENU_PLAY", "{MENU_PLAY")]
    [InlineData("Play", "Play")]
    public void KeysInBracesAreTranslated(string written, string shown)
    {
        var parent = _canvas.SceneObject.AddChild("Part");
        // The part stays inactive until the localizer has received its translations through
        // Constructor; activating it then starts the work.
        parent.SetActive(false);
        var label = parent.AddChild("Label").AddComponent<Label>();
        label.Text = written;
        // The label itself remains inactive, which shows that hidden labels are translated too.
        label.SceneObject.SetActive(false);
        parent.AddComponent<StaticLocalizer>().Constructor(new Brackets());
        parent.SetActive(true);
        _host.Step(0.02f);
        Assert.Equal(shown, label.Text);
    }

    [Fact]
    public void OnlyTextsThatAreTooWideGetLineBreaks()
    {
        var label = _canvas.SceneObject.AddChild("Label").AddComponent<Label>();
        var breaker = label.SceneObject.AddComponent<CharTextPreprocessor>();
        (breaker.OldCharCode, breaker.NewCharCode) = (' ', '\n');
        label.RectTransform.SizeDelta = new(5000f, 100f);
        Assert.Equal("Two words", label.Preprocessor!.PreprocessText("Two words"));
        label.RectTransform.SizeDelta = new(20f, 100f);
        Assert.Equal("Two\nwords", label.Preprocessor.PreprocessText("Two words"));
        // Disabling the component takes its preprocessor off the label, so later texts stay
        // unchanged.
        breaker.Enabled = false;
        Assert.Null(label.Preprocessor);
    }

    [Fact]
    public void TextFieldReportsWhenItOpensAndCloses()
    {
        var field = _canvas.SceneObject.AddChild("Field").AddComponent<TextInputField>();
        var changes = 0;
        field.KeyboardVisibilityChanged.AddListener(() => changes++);
        field.SetKeyboardVisibility(true);
        // A repeated request changes nothing and must not raise the event again, so the count
        // stays at 1.
        field.SetKeyboardVisibility(true);
        Assert.Equal((true, 1), (field.IsFocused, changes));
        field.Deactivate();
        Assert.Equal((false, 2), (field.IsKeyboardVisible, changes));
    }

    /// <summary>
    /// Numbers follow at a fixed interval, not in each frame: 70 numbers in 0.07 seconds with
    /// frames of 0.01 seconds show only every 30th, and then the end. Equal ends show one number,
    /// and a duration of zero shows just both ends.
    /// </summary>
    [Theory]
    [InlineData(0, 3, 0.3f, new[] { "0", "1", "2", "3" })]
    [InlineData(0, 70, 0.07f, new[] { "0", "30", "60", "70" })]
    [InlineData(5, 5, 1f, new[] { "5" })]
    [InlineData(5, 9, 0f, new[] { "5", "9" })]
    public void CounterShowsNumbersAtRegularIntervals(int from, int to, float duration, string[] expected)
    {
        using var routines = new VellumCoroutineManager(new SceneObject("Coroutines").Transform, 4, 4, new TestLog());
        var shown = new List<string>();
        using var counter = new NumberCounterAnimator(routines, shown.Add);
        // Counting down is refused with an exception, and nothing is shown, as the list compared
        // below has no trace of it.
        Assert.Throws<ArgumentException>(() => counter.Start(6, 5, 1f));
        counter.Start(from, to, duration);
        // One second of frames covers the longest duration in the data.
        for (var i = 0; i < 100; i++)
            _host.Step(0.01f);
        Assert.Equal(expected, shown);
    }

    private sealed class Brackets : ILocalizer
    {
        public string Localize(string? key) => $"<{key}>";
    }
}
