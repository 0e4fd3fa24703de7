/*
 * Opens real screens on a stage without a window and checks that they are complete, react to input
 * and close without a trace. A test creates a host and a stage, opens a scene or view, and steps
 * the host so that frames run before it looks at the result. The catalogue of scenes supplies the
 * screens, and the lesson tests also resolve the system that maps node ids to paths in the scene
 * tree. The last helper finds what is still open, for the checks after closing.
 */
using Autofac;
using Client.Rewards;
using Client.Widgets;
using Client.Widgets.Paths;
using Core.Client.Vellum.UI.Extensions;
using Engine;
using Engine.Hosting;
using Engine.Input;
using Engine.Ui;
using Lobby.Lessons;
using Visual;
using Visual.Examples;
using Visual.Figures;
using Visual.Lobby;

namespace Screens.Tests;

public class SceneTests
{
    // Figure scenes show drawings instead of a screen.
    public static TheoryData<string> Scenes => [.. VisualScene.All.Where(static scene => scene.Value is not FigureScene).Select(static scene => scene.Key)];

    [Fact]
    public void AllViewFilesAreValidAndHaveAScene()
    {
        using var stage = new VisualStage();
        Assert.Empty(stage.Views.Check());
        // Lists the views that lack a scene of the same name, so a new screen without one fails
        // here and can't escape the test below.
        Assert.Empty(stage.Views.GetScreens(stage.Views.Layers).Select(static screen => screen.View).Except(VisualScene.All.Keys));
    }

    [Theory]
    [MemberData(nameof(Scenes))]
    public void EveryScreenOpensAndClosesCompletely(string name)
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        var scene = VisualScene.All[name];
        // Declared after the host, so the stage is disposed before it.
        using var stage = new VisualStage(scene.Register);
        // Drops what was logged while the stage was set up; the check at the end then covers
        // opening and closing alone.
        TestLog.Shared.Take();
        scene.Open(stage);
        host.Step(0.02f);
        // Some scenes also open a bar above the screen, and those with a world show objects in it instead of a screen.
        if (scene.World is null)
            Assert.Contains(OpenIn(stage), static screen => screen.SceneObject.IsActive);
        // A button that can be pressed but has no listener would do nothing when clicked. Waiting
        // buttons are left out.
        Assert.DoesNotContain(
            stage.Canvas.SceneObject.GetComponentsInChildren<Button>(),
            static button => button is { IsInteractable: true, IsWaiting: false, Click.HasListeners: false });

        stage.Manager.ResetLayers();
        host.Step(0.02f);
        Assert.Empty(OpenIn(stage));
        Assert.Empty(TestLog.Shared.Take());
    }

    [Theory]
    [InlineData("TitleScreen", null, UIPathNodeId.TitleScreen_BattleButton)]
    [InlineData("TitleScreen", null, UIPathNodeId.TitleScreen_CharacterSkelta)]
    [InlineData("TitleScreen", null, UIPathNodeId.TitleScreen_TrophyRoadButton)]
    [InlineData("TitleScreen", null, UIPathNodeId.TitleScreen_ShopButton)]
    [InlineData("ZoviModeSelect", null, UIPathNodeId.BackButton)]
    [InlineData("RewardSeries", null, UIPathNodeId.RewardsScreen_NextReward)]
    [InlineData("RewardSeries", "all", UIPathNodeId.RewardsScreen_ListOfRewards)]
    public void LessonsFindTheControlsThatTheyPointAt(string name, string? detail, UIPathNodeId id)
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        using var stage = OpenWithLessons(name, detail, out var paths);
        host.Step(0.02f);
        Assert.True(paths.GetPath(id, out var path));
        // A path that isn't found gives null, which fails the check just like an inactive object.
        Assert.True(stage.Canvas.Transform.Find(path)?.SceneObject.IsActive);
    }

    [Fact]
    public void LessonsAreHiddenWhileTheScreenIsBlocked()
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        using var stage = OpenWithLessons("RewardSeries", null, out var paths);
        host.Step(0.02f);
        Assert.True(paths.GetPath(UIPathNodeId.RewardsScreen_NextReward, out var path));
        // Points the lesson at the control for the next reward, so its visibility can be compared
        // with whether that control can be used.
        stage.Manager.ShowView<MetaTutorialViewModel, MetaTutorialModel>()!.TargetUIPath = path;
        var story = new List<(bool CanBePressed, bool IsShown)>();
        // Covers 120 steps of 0.05 seconds, so 6 seconds in total. The reward is requested at
        // frame 20, after one second.
        for (var frame = 0; frame < 120; frame++)
        {
            if (frame == 20)
                Find<RewardSeriesView>().ViewModel!.NextReward();
            host.Step(0.05f);
            var now = (!Find<RewardSeriesView>().ViewModel!.IsClickButtonBlocked, Find<MetaTutorialView>().ViewModel!.IsActive);
            // Records a state only if it differs from the last one, or if there is none yet, so
            // the list shows changes rather than frames.
            if (story is not [.., var last] || last != now)
                story.Add(now);
        }
        // A closed chest, its opening, and the reward.
        Assert.Equal([(true, true), (false, false), (true, true)], story);

        // Searches again on each call instead of keeping a view from an earlier frame.
        TView Find<TView>()
            where TView : class => stage.Canvas.SceneObject.GetComponentInChildren<TView>()!;
    }

    [Fact]
    public void ClickedMessageBoxButtonRunsItsActionAndClosesTheBox()
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        using var stage = new VisualStage();
        var chosen = "";
        stage.Manager.SystemMessage("Title", "Message")
            .WithButton("No", () => chosen += "no", isHighlighted: false)
            .WithButton("Yes", () => chosen += "yes", isHighlighted: true);
        ScreenInput.Run(host, 0.3f);
        ScreenInput.Click(host, "Yes");
        host.Step(0.02f);
        // The exact text shows that the chosen action ran once and the other one didn't run.
        Assert.Equal("yes", chosen);
        Assert.Empty(OpenIn(stage));
    }

    [Fact]
    public void FormClosesOnlyWhenItIsFilledIn()
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        using var stage = new VisualStage();
        var model = stage.Manager.ShowView<FormViewModel, FormModel>()!;
        host.Step(0.02f);
        // The name is still empty, so saving must leave the form open, which shows in the model
        // staying initialized.
        ScreenInput.Click(host, "Save");
        Assert.True(model.IsInitialized);

        // The field needs the focus before text is typed, or the text would not reach it.
        ScreenInput.Click(host, stage.Canvas.SceneObject.GetComponentInChildren<InputField>()!.RectTransform);
        InputDevices.Type("Zoé");
        host.Step(0.02f);
        Assert.Equal("Zoé", model.Name);
        ScreenInput.Click(host, "Save");
        Assert.False(model.IsInitialized);
    }

    /// <summary>
    /// Opens a lobby scene with lessons enabled and returns the stage, which the caller must
    /// dispose, together with the path system from its container. The scene object is shared
    /// through the catalogue, so its settings are put back after opening, or they would carry over
    /// to other tests.
    /// </summary>
    private static VisualStage OpenWithLessons(string name, string? detail, out IUIPathNodeSystem paths)
    {
        var scene = (LobbyScene)VisualScene.All[name];
        // Set before the stage is created, because the scene's registration runs during that step.
        scene.HasLessons = true;
        IContainer? services = null;
        var stage = new VisualStage(builder =>
        {
            scene.Register(builder);
            // The container is captured when it is built, as the path system is resolved from it
            // below.
            builder.RegisterBuildCallback(container => services = (IContainer)container);
        });
        scene.Detail = detail;
        scene.Open(stage);
        (scene.Detail, scene.HasLessons) = (null, false);
        paths = services!.Resolve<IUIPathNodeSystem>();
        return stage;
    }

    /// <summary>Returns the open screens, without fly-outs and the afterimages of closed windows.</summary>
    private static IEnumerable<Transform> OpenIn(VisualStage stage) => stage.Canvas.Transform.Children
        .Where(static layer => layer.SceneObject.Name != WidgetsModule.Layer)
        .SelectMany(static layer => layer.Children)
        .Where(static view => view.SceneObject.GetComponent<Afterimage>() is null);
}
