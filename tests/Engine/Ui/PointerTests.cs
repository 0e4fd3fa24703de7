using System.Numerics;
using Engine.Input;
using Engine.Ui;

namespace Engine.Tests.Ui;

public class PointerTests
{
    [Fact]
    public void TheTopmostPartThatListensIsClicked()
    {
        using var stage = new CanvasStage();
        var log = new List<string>();
        var below = AddButton("below", 0, 0, 100, 100);
        var above = AddButton("above", 50, 50, 50, 50);
        // What lies on a button belongs to it.
        stage.Add<Image>(0, 0, 20, 20, above.Transform);

        stage.Click(60, 60);
        stage.Click(20, 20);
        above.IsInteractable = false;
        stage.Click(60, 60);
        above.SceneObject.AddComponent<CanvasGroup>().CatchesPointers = false;
        stage.Click(60, 60);
        Assert.Equal("above below below", string.Join(' ', log));

        log.Clear();
        below.Click.AddOneShotListener(() => log.Add("once"));
        stage.Click(20, 20);
        EventSystem.Current!.SceneObject.SetActive(false);
        stage.Click(20, 20);
        Assert.Equal("below once", string.Join(' ', log));

        Button AddButton(string name, float x, float y, float width, float height)
        {
            var button = stage.Add<Image>(x, y, width, height, name: name).SceneObject.AddComponent<Button>();
            button.Click.AddListener(() => log.Add(name));
            return button;
        }
    }

    [Fact]
    public void DragsStayWithWhatWasPressedAndTakeTheClickAway()
    {
        using var stage = new CanvasStage();
        var scroll = stage.Add<RectTransform>(0, 0, 100, 100).SceneObject;
        var content = Controls.AddScrollView(scroll).AddChild("Content").Transform.Rect!;
        var view = scroll.GetComponent<ScrollView>()!;
        Controls.SetContent(view, content);
        content.SetSize(1, 300);
        var clicks = 0;
        var button = stage.Add<Image>(0, 200, 100, 100, content.Transform).SceneObject.AddComponent<Button>();
        button.Click.AddListener(() => clicks++);
        stage.Step();
        Assert.Equal(1, view.VerticalNormalizedPosition);

        InputDevices.MoveMouse(new Vector2(50, 20));
        InputDevices.Press(Key.MouseLeft);
        stage.Step();
        InputDevices.MoveMouse(new Vector2(50, 70));
        stage.Step();
        // Far outside it still follows.
        InputDevices.MoveMouse(new Vector2(500, 120));
        stage.Step();
        Assert.Equal(0.5f, view.VerticalNormalizedPosition, 0.01f);
        InputDevices.Release(Key.MouseLeft);
        stage.Step();
        Assert.Equal(0, clicks);

        view.Enabled = false;
        view.VerticalNormalizedPosition = float.NaN;
        view.VerticalNormalizedPosition = 0;
        Assert.Equal(0, view.VerticalNormalizedPosition);
        content.SetSize(1, 50);
        Assert.Equal(1, view.VerticalNormalizedPosition);
    }

    [Fact]
    public void PlayersWriteIntoFields()
    {
        using var stage = new CanvasStage(400, 100);
        var target = stage.Add<Image>(0, 0, 400, 50).SceneObject;
        var field = Controls.AddInputField(target);
        field.Text = "old";
        field.CharacterLimit = 6;
        stage.Step();

        stage.Click(200, 25);
        Assert.True(field.IsFocused);
        // All of it was selected.
        Type("Zoé\n");
        Assert.Equal("Zoé", field.Text);
        Tap(Key.Left);
        Type("12345");
        Assert.Equal("Zo123é", field.Text);
        Tap(Key.Backspace);
        Tap(Key.Delete);
        Assert.Equal("Zo12", field.Text);
        InputDevices.Press(Key.Backspace);
        for (var i = 0; i < 60; i++)
            stage.Step();
        InputDevices.Release(Key.Backspace);
        Assert.Equal("", field.Text);

        var submitted = 0;
        field.Submitted.AddListener(() => submitted++);
        Tap(Key.Enter);
        Type("nothing");
        Assert.Equal((1, false, ""), (submitted, field.IsFocused, field.Text));

        void Type(string text)
        {
            InputDevices.Type(text);
            stage.Step();
        }

        void Tap(Key key)
        {
            InputDevices.Press(key);
            stage.Step();
            InputDevices.Release(key);
            stage.Step();
        }
    }
}
