using Core.Rx;

namespace Client.Platform;

/// <summary>The online services of the platform that the game runs on.</summary>
public interface IVellumGamingServiceFacade
{
    bool IsInitialized { get; }

    /// <summary>Gives one answer.</summary>
    IObservable<bool> InitializeAsync();
}

/// <summary>For machines without any: nobody needs to wait.</summary>
public sealed class VellumGamingService : IVellumGamingServiceFacade
{
    public bool IsInitialized => true;

    public IObservable<bool> InitializeAsync() => RxExtensions.CreateSubject<bool>().StartWith(true);
}
