using System.Runtime.CompilerServices;
using Core.Coroutines;
using Core.Logging;
using Core.Rx;
using Engine.Hosting;
using Engine.Storage;
using Engine.Ui;
using Game.Common.Definitions;
using Screens.Events;
using Xunit.v3;

// Scenes, the registry and the event bus exist once in a process.
[assembly: Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]
[assembly: AssemblyFixture(typeof(Screens.Tests.FreshStart))]

namespace Screens.Tests;

internal static class Setup
{
    [ModuleInitializer]
    internal static void Install()
    {
        RxExtensions.Initialize(new RxFacade());
        LogManager.Initialize(TestLog.Shared);
    }
}

/// <summary>Every test finds what exists once in a process as a program does that has just started, whichever test came before.</summary>
public sealed class FreshStart : INotifyTestLifecycle, IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;
    private int _count;

    /// <summary>Comes before the constructor of the test's class.</summary>
    public void OnTestStarting(IXunitTest test)
    {
        // Ends scenes that are still open, and lets go of keys and mouse.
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
            // A thread of the last test still writes there, which is no fault of anything tested.
        }
    }
}
