/*
 * Runs test code on one background thread that opens a hidden Raylib window. The first call of Run
 * starts this thread and waits until there is either a window or a reason to skip. Each action
 * then goes through a queue, and its caller blocks until it has finished. Dispose completes the
 * queue, after which the thread closes the window and the virtual screen.
 */
using System.Collections.Concurrent;
using System.Runtime.ExceptionServices;
using Raylib_cs;

[assembly: AssemblyFixture(typeof(Engine.Tests.Window.WindowFixture))]

namespace Engine.Tests.Window;

/// <summary>
/// The hidden window of a test run and the thread that owns it: a process has one drawing context, bound to one thread. Test classes get it in
/// their constructor, and do everything that needs the window inside <see cref="Run(Action)"/>.
/// </summary>
public sealed class WindowFixture : IDisposable
{
    public const int Width = 640;
    public const int Height = 360;

    private readonly BlockingCollection<Action> _work = [];
    private readonly Lock _startLock = new();
    private Thread? _thread;
    /// <summary>
    /// Written by the window thread before it signals its start, and read by callers after that.
    /// Null means that the window is open.
    /// </summary>
    private string? _skipReason;

    /// <summary>
    /// Mustn't be called from within an action, as the window thread would then wait for itself.
    /// </summary>
    public void Run(Action action)
    {
        Start();
        Assert.SkipWhen(_skipReason is not null, _skipReason ?? "");
        ExceptionDispatchInfo? error = null;
        using var done = new ManualResetEventSlim();
        _work.Add(() =>
        {
            try
            {
                action();
            }
            catch (Exception e)
            {
                error = ExceptionDispatchInfo.Capture(e);
            }
            finally
            {
                done.Set();
            }
        });
        done.Wait();
        // Throws on the caller's thread but keeps the stack trace of the window thread, so a
        // failed assertion points at its own line.
        error?.Throw();
    }

    public T Run<T>(Func<T> function)
    {
        var result = default(T)!;
        Run(() => { result = function(); });
        return result;
    }

    public void Dispose()
    {
        _work.CompleteAdding();
        _thread?.Join();
        _work.Dispose();
    }

    private void Start()
    {
        lock (_startLock)
        {
            if (_thread is not null)
                return;
            using var started = new ManualResetEventSlim();
            _thread = new Thread(() => OwnWindow(started)) { IsBackground = true, Name = "Window" };
            _thread.Start();
            started.Wait();
        }
    }

    private void OwnWindow(ManualResetEventSlim started)
    {
        VirtualScreen? screen = null;
        try
        {
            _skipReason = VirtualScreen.TryStart(out screen);
            if (_skipReason is null)
            {
                Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
                Raylib.SetConfigFlags(ConfigFlags.HiddenWindow);
                Raylib.InitWindow(Width, Height, "Tests");
                if (!Raylib.IsWindowReady())
                    _skipReason = "No window can be opened on this screen.";
            }
        }
        catch (Exception e)
        {
            _skipReason = e.Message;
        }

        // Signalled after a failure too, since Start waits without a timeout.
        started.Set();
        foreach (var action in _work.GetConsumingEnumerable())
            action();
        if (_skipReason is null)
            Raylib.CloseWindow();
        screen?.Dispose();
    }
}
