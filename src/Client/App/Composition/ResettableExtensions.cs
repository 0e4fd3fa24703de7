using Autofac;
using Autofac.Builder;
using Core.Client.Utilities;

namespace Client.App.Composition;

public static class ResettableExtensions
{
    /// <summary>Lets the service start afresh when the player leaves a room, from the moment on when somebody uses it.</summary>
    public static IRegistrationBuilder<TService, TData, TStyle> AsResettable<TService, TData, TStyle>(
        this IRegistrationBuilder<TService, TData, TStyle> registration)
        where TService : IService =>
        registration
            .ExternallyOwned()
            .OnActivated(static activated =>
            {
                Registry.RegistryAdd<IService>(activated.Instance);
                // Release actions would keep whoever asked first, with all that he holds, until the end.
                activated.Context.Resolve<ILifetimeScope>().Disposer.AddInstanceForDisposal(new Release(activated.Instance));
            });

    private sealed class Release(IService service) : IDisposable
    {
        public void Dispose()
        {
            Registry.RegistryRemove<IService>(service);
            service.Dispose();
        }
    }
}
