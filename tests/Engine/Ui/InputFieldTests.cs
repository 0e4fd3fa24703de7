/*
 * Tests how input fields deal with keys, typed characters, the clipboard and the focus. Keys and
 * characters are queued separately, as a real keyboard delivers both, and take effect with the
 * next step of a CanvasStage. Several tests depend on whether a focused field selects its whole
 * text, since typing then replaces it.
 */
using Engine.Input;
using Engine.Tests.Window;
using Engine.Ui;
using Raylib = Raylib_cs.Raylib;

namespace Engine.Tests.Ui;

public class InputFieldTests(WindowFixture window)
{
    [Fact]
    public void PastedTextIsTrimmed() => window.Run(() =>
    {
        using var stage = new CanvasStage();
        var field = Controls.AddInputField(stage.Add<Image>(0, 0, 100, 30).SceneObject);
        // The pasted text has 11 characters with its blanks. Cutting it to 8 before trimming would
        // leave only "AB12C".
        field.CharacterLimit = 8;
        field.Activate();
        Raylib.SetClipboardText("   AB12CD \n");
        InputDevices.Press(GameInput.IsMac ? Key.LeftSystem : Key.LeftControl);
        InputDevices.Press(KeyNames.With('V'));
        stage.Step();
        Assert.Equal("AB12CD", field.Text);
    });

    /// <summary>On macOS, Cmd is used instead of Ctrl. Together with the arrow keys, it moves the caret to the ends of the line.</summary>
    [Theory]
    [InlineData(false, Key.LeftControl, Key.A, "!")]
    [InlineData(false, Key.LeftControl, Key.Left, "Soc!k")]
    [InlineData(false, Key.LeftSystem, Key.A, "Sock!")]
    [InlineData(true, Key.RightSystem, Key.A, "!")]
    [InlineData(true, Key.LeftSystem, Key.Left, "!Sock")]
    [InlineData(true, Key.LeftControl, Key.A, "Sock!")]
    public void ShortcutsUseTheCommandKeyOfTheSystem(bool isMac, Key command, Key key, string expected)
    {
        using var stage = new CanvasStage();
        var field = Controls.AddInputField(stage.Add<Image>(0, 0, 100, 30).SceneObject);
        (field.SelectsAllOnFocus, field.Text) = (false, "Sock");
        var usual = GameInput.IsMac;
        // The setting is static and would reach other tests, so it is put back even if the
        // assertion fails.
        GameInput.IsMac = isMac;
        try
        {
            field.Activate();
            InputDevices.Press(command);
            // Letters have different positions on different keyboards.
            InputDevices.Press(key is Key.A ? KeyNames.With('A') : key);
            stage.Step();
            // The keys are let go a frame earlier, so that "!" isn't typed while the command key
            // is down.
            InputDevices.ReleaseAll();
            stage.Step();
            InputDevices.Type("!");
            stage.Step();
            Assert.Equal(expected, field.Text);
        }
        finally
        {
            GameInput.IsMac = usual;
        }
    }

    /// <summary>A wrong code fills its field, so that nothing could be added to it.</summary>
    [Theory]
    [InlineData(Key.Right)]
    [InlineData(Key.Left)]
    public void TypingReplacesTheTextOfAFieldThatAnArrowKeyHasFocused(Key arrow)
    {
        using var stage = new CanvasStage();
        var field = Controls.AddInputField(stage.Add<Image>(0, 0, 100, 30).SceneObject);
        (field.CharacterLimit, field.Text) = (4, "Sock");
        InputDevices.Press(arrow);
        stage.Step();
        InputDevices.Release(arrow);
        stage.Step();
        InputDevices.Type("Hat");
        stage.Step();
        Assert.Equal("Hat", field.Text);
    }

    /// <summary>A key that is held types its letter again and again.</summary>
    [Fact]
    public void SpaceThatOpensAFieldIsNotTypedIntoItUntilItIsPressedAgain()
    {
        using var stage = new CanvasStage();
        var field = Controls.AddInputField(stage.Add<Image>(0, 0, 100, 30).SceneObject);
        field.Text = "Sock";
        var opener = stage.Add<Image>(0, 50, 100, 30).SceneObject.AddComponent<Button>();
        opener.Click.AddListener(field.Activate);
        EventSystem.Current!.Select(opener.SceneObject);
        InputDevices.Press(Key.Space);
        // In this frame the held key clicks the button, which focuses the field, and its blank
        // arrives as well. It must be dropped.
        Type("Sock");
        Assert.True(field.IsFocused);
        Type("Sock");
        InputDevices.Release(Key.Space);
        // A blank that arrives in the frame of the release still belongs to the old key press.
        Type("Sock");
        InputDevices.Press(Key.Space);
        // The new press counts. The blank replaces "Sock", which was selected when the field got
        // the focus.
        Type(" ");

        void Type(string expected)
        {
            InputDevices.Type(" ");
            stage.Step();
            Assert.Equal(expected, field.Text);
        }
    }

    [Fact]
    public void FailingFocusListenersDoNotKeepTheFocus()
    {
        using var log = new CapturedLog();
        using var stage = new CanvasStage();
        var first = Controls.AddInputField(stage.Add<Image>(0, 50, 100, 30).SceneObject);
        var second = Controls.AddInputField(stage.Add<Image>(0, 0, 100, 30).SceneObject);
        first.Activate();
        // Added after the activation, so it first fails when the field loses the focus.
        first.FocusChanged.AddListener(static () => throw new InvalidOperationException("on purpose"));
        InputDevices.Press(Key.Tab);
        stage.Step();
        Assert.Equal((false, true), (first.IsFocused, second.IsFocused));

        // When the focus returns, the listener fails again, and the game continues.
        InputDevices.Release(Key.Tab);
        stage.Step();
        InputDevices.Press(Key.Tab);
        stage.Step();
        // The two lines come from losing the focus and getting it back.
        Assert.Equal((true, 2), (first.IsFocused, log.Lines.Count));
    }
}
