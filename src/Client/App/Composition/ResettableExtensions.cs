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
            .OnActivated(static activated => Registry.RegistryAdd<IService>(activated.Instance))
            .OnRelease(static service =>
            {
                Registry.RegistryRemove<IService>(service);
                service.Dispose();
            });
}
