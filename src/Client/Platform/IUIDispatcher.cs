using Engine.Hosting;

namespace Client.Platform;

/// <summary>Runs actions from any thread on the main thread, in the order in which they were dispatched.</summary>
public interface IUIDispatcher
{
    void Dispatch(Action action);
}

public sealed class VellumUIDispatcherAdapter : IUIDispatcher
{
    public void Dispatch(Action action) => MainThread.Post(action);
}
