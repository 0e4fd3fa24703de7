namespace Core.Client.Utilities;

/// <summary>Starts afresh when the player leaves a room, and is disposed before the whole game starts anew: it must be usable again after both. Whoever creates one announces it in the <see cref="Registry"/>.</summary>
public interface IService : IDisposable
{
    void Reset();
}
