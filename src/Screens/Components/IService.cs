namespace Core.Client.Utilities;

/// <summary>
/// A service that can start over. <see cref="Reset"/> is called when an error ends a room, <c>Dispose</c> before the whole game restarts;
/// the service must be usable after both. The code that creates a service adds it to the <see cref="Registry"/>.
/// </summary>
public interface IService : IDisposable
{
    void Reset();
}
