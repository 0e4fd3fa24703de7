using Core.Rx;

namespace Client.Platform;

/// <summary>The online services of the platform that the game runs on.</summary>
public interface IVellumGamingServiceFacade
{
    bool IsInitialized { get; }

    /// <summary>Emits one value when the services are ready.</summary>
    IObservable<bool> InitializeAsync();
}

/// <summary>For platforms without online services: always ready.</summary>
public sealed class VellumGamingService : IVellumGamingServiceFacade
{
    public bool IsInitialized => true;

    public IObservable<bool> InitializeAsync() => RxExtensions.CreateSubject<bool>().StartWith(true);
}
