namespace Core.Client.Utilities;

/// <summary>Starts afresh when the player leaves a room. Whoever creates one announces it in the <see cref="Registry"/>.</summary>
public interface IService
{
    void Reset();
}
