/*
 * Installs the facade on module load, because stream operators throw until then.
 */
using System.Runtime.CompilerServices;
using Core.Rx;

namespace Core.Tests.Reactive;

internal static class InstalledStreams
{
    [ModuleInitializer]
    public static void Install() => RxExtensions.Initialize(new RxFacade());
}
