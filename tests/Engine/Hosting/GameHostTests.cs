/*
 * Checks how the host, the window state and the main thread's queue drive the components of a
 * game. Most tests need no real window: they change GameWindow directly or step the frame loop,
 * and compare what was recorded. Listener is the component that writes its notifications into a
 * shared list. Exceptions thrown on purpose must end up in the captured log without stopping the
 * work that follows.
 */
using Engine.Graphics;
using Engine.Hosting;
using Engine.Rendering;
using Engine.Running;
using Engine.Tests.Scenes;
using Engine.Tests.Window;

namespace Engine.Tests.Hosting;

public class GameHostTests(WindowFixture window)
{
    [Fact]
    public void ComponentsAreNotifiedOfFocusPauseResizeAndQuit()
    {
        var log = new List<string>();
        // This must be set before a Listener is created, because each one takes over the list in
        // its field initializer.
        Listener.Next = log;
        using (var host = new GameHost(new HostOptions { Window = WindowKind.None }))
        {
            new SceneObject().AddComponent<Listener>();
            // Nothing may arrive from the listener on the inactive object; otherwise entries would
            // appear twice in the expected text.
            var inactive = new SceneObject();
            inactive.SetActive(false);
            inactive.AddComponent<Listener>();
            GameWindow.Resized += Resized;
            GameWindow.Change(800, 600);
            // The size stays the same, so only the loss of focus is reported.
            GameWindow.Change(800, 600, hasFocus: false);
            // Minimizing must report a pause but no size of 0 x 0, and the return to 800 x 600 is
            // no resize either.
            GameWindow.Change(0, 0, hasFocus: false, isMinimized: true);
            GameWindow.Change(800, 600);
            GameWindow.Resized -= Resized;
            // Closing comes before Run, so that the loop ends by itself instead of blocking the
            // test.
            GameWindow.Close();
            host.Run();
        }
        Assert.Equal("800 x 600, focus False, pause True, focus True, pause False, quit, destroyed", string.Join(", ", log));
        Assert.Empty(SceneManager.Scenes);

        void Resized() => log.Add($"{GameWindow.Width} x {GameWindow.Height}");
    }

    [Fact]
    public void FailingResizeListenersDoNotStopOthers()
    {
        using var log = new CapturedLog();
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        var calls = 0;
        // The failing listener is added first, because a plain call of the event would stop there
        // and never reach Count.
        GameWindow.Resized += Fail;
        GameWindow.Resized += Count;
        GameWindow.Change(800, 600);
        GameWindow.Resized -= Fail;
        GameWindow.Resized -= Count;
        Assert.Equal(1, calls);
        Assert.Single(log.Lines);

        void Count() => calls++;

        static void Fail() => throw new InvalidOperationException("on purpose");
    }

    [Fact]
    public void TheWindowShowsThePictureOfTheCamera() => window.Run(() =>
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.Hidden });
        new SceneObject("Camera").AddComponent<Camera>().BackgroundColor = new Color(0f, 0.2f, 1f);
        host.Step(0.02f);
        Assert.Equal((WindowFixture.Width, WindowFixture.Height), (GameWindow.Width, GameWindow.Height));
        // The channels are scaled to bytes: 0.2 * 255 = 51 and 1 * 255 = 255.
        Assert.All(GraphicsDevice.ReadTarget(), pixel => Assert.Equal(new Color32(0, 51, 255), pixel));
    });

    [Fact]
    public void ActionsFromOtherThreadsRunInOrder()
    {
        using var log = new CapturedLog();
        using var world = new World();
        var main = Environment.CurrentManagedThreadId;
        var thread = new Thread(() =>
        {
            MainThread.Post(() => world.Log.Add($"1 {Environment.CurrentManagedThreadId == main}"));
            MainThread.Post(() => throw new InvalidOperationException("on purpose"));
            // An action that is posted while the queue is being worked off waits for the next
            // step, which is why "3" comes after "2".
            MainThread.Post(() => MainThread.Post(() => world.Log.Add("3")));
            MainThread.Post(() => world.Log.Add("2"));
        });
        thread.Start();
        // All four actions are queued before the first step, so the result doesn't depend on
        // timing.
        thread.Join();
        Assert.Equal("1 True 2", world.Step());
        Assert.Equal("3", world.Step());
        Assert.Single(log.Lines);
    }

    [Fact]
    public void FramesAllocateNothing()
    {
        using var world = new World();
        for (var i = 0; i < 1000; i++)
            new SceneObject().AddComponent<Listener>();
        // The first step is not measured, since one-time work may allocate there.
        FrameLoop.Step(0.02f);
        var before = GC.GetAllocatedBytesForCurrentThread();
        FrameLoop.Step(0.02f);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    private sealed class Listener : Component
    {
        /// <summary>
        /// Each instance keeps the list that was current at its creation, even if Next is replaced
        /// later.
        /// </summary>
        private readonly List<string> _log = Next;

        public static List<string> Next { get; set; } = [];

        protected internal override void OnApplicationFocus(bool hasFocus) => _log.Add($"focus {hasFocus}");

        protected internal override void OnApplicationPause(bool isPaused) => _log.Add($"pause {isPaused}");

        protected internal override void OnApplicationQuit() => _log.Add("quit");

        protected internal override void OnDestroy() => _log.Add("destroyed");
    }
}
