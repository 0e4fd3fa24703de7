using Engine.Hosting;

namespace Client.Platform;

/// <summary>Brings work from any thread to the main one, in the order in which it is given.</summary>
public interface IUIDispatcher
{
    void Dispatch(Action action);
}

public sealed class VellumUIDispatcherAdapter : IUIDispatcher
{
    public void Dispatch(Action action) => MainThread.Post(action);
}
