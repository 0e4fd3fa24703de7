/*
 * Checks that the back key opens a question before a match is left, that a second press closes it,
 * and that the button for yes leaves. The constructor registers the view types before it loads the
 * library, then puts a MatchExit on a stage with real views. Input goes through the host, and
 * leaving is replaced by a counter.
 */
using Client.App;
using Client.Platform;
using Core.Client.Vellum.UI;
using Core.Rx;
using Engine;
using Engine.Hosting;
using Engine.Input;
using Engine.Views;
using Game.Client.Vellum.Fight.Room;

namespace Client.Tests.MatchView;

public sealed class MatchExitTests : IDisposable
{
    private const string Question = "EXIT_MATCH_CONFIRMATION_MESSAGE_TXT";

    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly ScreenStage _stage;
    private int _leaves;

    public MatchExitTests()
    {
        ViewTypes.Add(typeof(GameClient).Assembly);
        ViewTypes.Add(typeof(Visual.VisualStage).Assembly);
        ViewTypes.Add(typeof(global::Lobby.App.MetaRoom).Assembly);
        var views = ViewLibrary.Load(Path.Combine(AppContext.BaseDirectory, "views"));
        _stage = new ScreenStage("Game", new ScreenResources(views, new LocalizerStub(), new RxFacade()), ["Main", "StackDialogs"]);
        new SceneObject("Exit").AddComponent<MatchExit>().Initialize(_stage.Manager, () => _leaves++);
        // One frame lets the new component start before the first key is pressed.
        _host.Step(0.02f);
    }

    [Fact]
    public void BackKeyAsksBeforeLeavingTheMatch()
    {
        ScreenInput.Press(_host, Key.Escape);
        Assert.True(ScreenInput.IsShown(Question));

        ScreenInput.Press(_host, Key.Escape);
        // A second gives the dialog time to close before the test looks for it again.
        ScreenInput.Run(_host, 1f);
        Assert.False(ScreenInput.IsShown(Question));
        Assert.Equal(0, _leaves);

        ScreenInput.Press(_host, Key.Escape);
        ScreenInput.Run(_host, 1f);
        ScreenInput.Click(_host, "BUTTON_YES_TEXT");
        Assert.Equal(1, _leaves);
    }

    public void Dispose()
    {
        // Input state is static, so keys still held would reach the next test. The stage goes
        // before the host that it runs in.
        InputDevices.ReleaseAll();
        _stage.Dispose();
        _host.Dispose();
    }
}
