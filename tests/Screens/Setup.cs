using System.Runtime.CompilerServices;
using Core.Logging;
using Core.Rx;

// Scenes, the registry and the event bus exist once in a process.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]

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
