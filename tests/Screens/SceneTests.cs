using Core.Client.Vellum.UI.Extensions;
using Core.Client.Vellum.UI.Views.MessageBox;
using Engine.Hosting;
using Engine.Input;
using Engine.Ui;
using Visual;
using Visual.Examples;

namespace Screens.Tests;

public class SceneTests
{
    public static TheoryData<string> Scenes => [.. VisualScene.All.Keys];

    [Fact]
    public void AllViewFilesCanBeBuilt()
    {
        using var stage = new VisualStage();
        Assert.Empty(stage.Views.Check());
    }

    [Theory]
    [MemberData(nameof(Scenes))]
    public void EveryScreenOpensAndLeavesNothingBehind(string name)
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        var scene = VisualScene.All[name];
        using var stage = new VisualStage(scene.Screens);
        TestLog.Shared.Take();
        scene.Open(stage);
        host.Step(0.02f);
        var screen = Assert.Single(stage.Canvas.Transform.Find("Stack")!.Children);
        Assert.True(screen.SceneObject.IsActive);

        stage.Manager.CloseLastView();
        host.Step(0.02f);
        Assert.Empty(stage.Canvas.Transform.Find("Stack")!.Children);
        Assert.Empty(TestLog.Shared.Take());
    }

    [Fact]
    public void PlayersChooseInAMessageBox()
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        using var stage = new VisualStage((typeof(MessageBoxViewModel), "MessageBox"));
        var chosen = "";
        stage.Manager.SystemMessage("Title", "Message")
            .WithButton("No", () => chosen += "no", isHighlighted: false)
            .WithButton("Yes", () => chosen += "yes", isHighlighted: true);
        host.Step(0.02f);
        ScreenInput.Click(host, "Yes");
        host.Step(0.02f);
        Assert.Equal("yes", chosen);
        Assert.Empty(stage.Canvas.Transform.Find("Stack")!.Children);
    }

    [Fact]
    public void FormsWaitUntilTheyAreFilledIn()
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        using var stage = new VisualStage(VisualScene.All["Form"].Screens);
        var model = stage.Manager.ShowView<FormViewModel, FormModel>()!;
        host.Step(0.02f);
        ScreenInput.Click(host, "Save");
        Assert.True(model.IsInitialized);

        ScreenInput.Click(host, stage.Canvas.SceneObject.GetComponentInChildren<InputField>()!.RectTransform);
        InputDevices.Type("Zoé");
        host.Step(0.02f);
        Assert.Equal("Zoé", model.Name);
        ScreenInput.Click(host, "Save");
        Assert.False(model.IsInitialized);
    }
}
