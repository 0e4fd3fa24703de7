using Core.Coroutines;
using Core.Logging;
using Core.Rx;
using Engine.Hosting;
using Engine.Storage;
using Engine.Ui;
using Game.Common.Definitions;
using Screens.Events;
using Xunit.v3;

namespace Helpers;

/// <summary>Resets the static state of scenes and screens before each test. Test programs that open screens use it as an assembly fixture.</summary>
public sealed class FreshStart : INotifyTestLifecycle, IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;
    private int _count;

    public FreshStart()
    {
        RxExtensions.Initialize(new RxFacade());
        LogManager.Initialize(TestLog.Shared);
    }

    /// <summary>Runs before the constructor of the test class.</summary>
    public void OnTestStarting(IXunitTest test)
    {
        // Destroys scenes that are still open, and releases keys and mouse buttons.
        new GameHost(new HostOptions { Window = WindowKind.None }).Dispose();
        BaseDataFacade.Instance.Clear();
        Label.Translate = static key => key;
        GameEventSystemExtensions.Initialize(static () => new GameEventBus(new CoroutineManagerBase(1, 1, TestLog.Shared)));
        UserFolder.Path = Path.Combine(_folder, $"{++_count}");
        TestLog.Shared.Take();
    }

    public void OnTestFinished(IXunitTest test)
    {
    }

    public void Dispose()
    {
        try
        {
            Directory.Delete(_folder, recursive: true);
        }
        catch (IOException)
        {
            // A thread of the last test may still write there.
        }
    }
}
