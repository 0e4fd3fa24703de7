/*
 * Checks that a service registered with AsResettable can be found through the static Registry
 * after it is resolved, and that disposing its container removes it from there and disposes it
 * once.
 */
using Autofac;
using Client.App.Composition;
using Core.Client.Utilities;

namespace Client.Tests.App;

public class ResettableTests
{
    [Fact]
    public void AResettableServiceIsRegisteredUntilItsContainerIsDisposed()
    {
        var builder = new ContainerBuilder();
        builder.RegisterType<Service>().SingleInstance().AsResettable();
        var container = builder.Build();
        var service = container.Resolve<Service>();
        Assert.Same(service, container.Resolve<Service>());
        Assert.Contains(service, Registry.GetAllRegisteredObjects<IService>());
        container.Dispose();
        // Counting calls instead of setting a flag also catches a second disposal.
        Assert.Equal(1, service.Ends);
        Assert.DoesNotContain(service, Registry.GetAllRegisteredObjects<IService>());
    }

    private sealed class Service : IService
    {
        public int Ends { get; private set; }

        public void Reset()
        {
        }

        public void Dispose() => Ends++;
    }
}
