using Autofac;
using Autofac.Builder;
using Core.Client.Utilities;

namespace Client.App.Composition;

public static class ResettableExtensions
{
    /// <summary>
    /// Registers a service for <see cref="IService.Reset"/> from its first use on. It is reset when an error forces the player out of a room.
    /// </summary>
    public static IRegistrationBuilder<TService, TData, TStyle> AsResettable<TService, TData, TStyle>(
        this IRegistrationBuilder<TService, TData, TStyle> registration)
        where TService : IService =>
        registration
            .ExternallyOwned()
            .OnActivated(static activated =>
            {
                Registry.RegistryAdd<IService>(activated.Instance);
                // Not OnRelease: its closure would keep the first object that requested the service alive until the program ends.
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
