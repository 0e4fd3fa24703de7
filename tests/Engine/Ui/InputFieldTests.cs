using Engine.Input;
using Engine.Ui;

namespace Engine.Tests.Ui;

public class InputFieldTests
{
    /// <summary>Cmd does on a Mac what Ctrl does elsewhere, and leads to the ends of a line.</summary>
    [Theory]
    [InlineData(false, Key.LeftControl, Key.A, "!")]
    [InlineData(false, Key.LeftControl, Key.Left, "Soc!k")]
    [InlineData(false, Key.LeftSystem, Key.A, "Sock!")]
    [InlineData(true, Key.RightSystem, Key.A, "!")]
    [InlineData(true, Key.LeftSystem, Key.Left, "!Sock")]
    [InlineData(true, Key.LeftControl, Key.A, "Sock!")]
    public void EachSystemHasItsOwnKeyForCommands(bool isMac, Key command, Key key, string expected)
    {
        using var stage = new CanvasStage();
        var field = Controls.AddInputField(stage.Add<Image>(0, 0, 100, 30).SceneObject);
        (field.SelectsAllOnFocus, field.Text) = (false, "Sock");
        var usual = GameInput.IsMac;
        GameInput.IsMac = isMac;
        try
        {
            field.Activate();
            InputDevices.Press(command);
            // Other keyboards have that letter elsewhere.
            InputDevices.Press(key is Key.A ? KeyNames.With('A') : key);
            stage.Step();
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
}
