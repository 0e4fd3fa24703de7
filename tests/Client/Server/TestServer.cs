using System.Net;
using System.Net.Sockets;
using Client.Platform;
using Client.Server;
using Game.Common.Protocol;

namespace Client.Tests.Server;

/// <summary>A server on its own port. It also replaces the client's main thread, which runs while the test waits.</summary>
internal sealed class TestServer : IUIDispatcher, IDisposable
{
    private static readonly TimeSpan Timeout = TimeSpan.FromSeconds(10);

    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    private readonly PlayerMessageProtoFormatter _formatter = new();
    private readonly Queue<PlayerMessage> _received = [];
    private readonly Queue<Action> _posted = [];

    public TestServer() => _listener.Start();

    public ConfigHost Host => new() { Name = "test", Ip = "127.0.0.1", Port = ((IPEndPoint)_listener.LocalEndpoint).Port };

    public Socket? Client { get; private set; }

    /// <summary>Accepts the next connection.</summary>
    public void Accept() => Client = _listener.AcceptSocketAsync().WaitAsync(Timeout).GetAwaiter().GetResult();

    /// <summary>Connects a client without signing in.</summary>
    public void Connect(IGameStateMachine machine)
    {
        machine.State = GameState.WaitForConnect;
        Accept();
        WaitFor(() => machine.State == GameState.Connected);
    }

    public void Send(params PlayerMessage[] messages) => SendBytes([.. messages.SelectMany(_formatter.Format)]);

    public void SendBytes(byte[] bytes) => Client!.Send(bytes);

    public T Receive<T>()
        where T : PlayerMessage
    {
        var buffer = new byte[4096];
        Client!.ReceiveTimeout = (int)Timeout.TotalMilliseconds;
        while (_received.Count == 0)
        {
            foreach (var (_, message) in _formatter.ReadMessages(buffer.AsSpan(0, Client.Receive(buffer))))
                _received.Enqueue(message!);
        }
        return Assert.IsType<T>(_received.Dequeue());
    }

    public void Dispatch(Action action)
    {
        lock (_posted)
            _posted.Enqueue(action);
    }

    /// <summary>Runs the client's main thread until the condition is met.</summary>
    public void WaitFor(Func<bool> condition)
    {
        for (var end = DateTime.UtcNow + Timeout; !condition(); Thread.Sleep(1))
        {
            Assert.True(DateTime.UtcNow < end, "The condition wasn't met in time");
            RunPosted();
        }
    }

    public void Dispose()
    {
        Client?.Dispose();
        _listener.Dispose();
    }

    private void RunPosted()
    {
        while (true)
        {
            Action action;
            lock (_posted)
            {
                if (_posted.Count == 0)
                    return;
                action = _posted.Dequeue();
            }
            action();
        }
    }
}
