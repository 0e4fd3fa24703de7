/*
 * Talks to a test server over TCP in the game's own message format. ConnectAsync starts a reading
 * loop that runs until the connection closes and puts messages into a queue, or hands them to
 * OnReceived if that is set. ReceiveAsync and Take search the queue, and messages that don't fit
 * move to a list that later calls search first. RequestAsync builds on this and finds its reply by
 * an id. Receiving calls mustn't overlap, since the list has no lock.
 */
using System.Net;
using System.Net.Sockets;
using System.Threading.Channels;
using Game.Common.Entities.Account;
using Game.Common.Entities.Room;
using Game.Common.Protocol;

namespace Helpers;

/// <summary>A minimal client that uses the protocol of the game.</summary>
public sealed class TestClient : IDisposable
{
    // Long enough for machines that run many tests at once. Each message restarts it.
    private static readonly TimeSpan Timeout = TimeSpan.FromMinutes(3);

    private readonly TcpClient _connection = new() { NoDelay = true };
    private readonly PlayerMessageProtoFormatter _formatter = new();
    private readonly Channel<PlayerMessage> _received = Channel.CreateUnbounded<PlayerMessage>();
    private readonly List<PlayerMessage> _skipped = [];
    private int _lastRequestId;

    /// <summary>
    /// Stays 0 until SignInAsync has succeeded.
    /// </summary>
    public long UserId { get; private set; }

    /// <summary>Receives each message at once, instead of the queue.</summary>
    public Action<PlayerMessage>? OnReceived { get; set; }

    public static async Task<TestClient> ConnectAsync(TestServer server)
    {
        var client = new TestClient();
        await client._connection.ConnectAsync(IPAddress.Parse(server.Http.Host), server.TcpPort);
        // Not awaited, because the loop ends only with the connection.
        _ = client.ReadAsync();
        return client;
    }

    /// <summary>Connects a client and signs it in, as the game does before it opens the lobby.</summary>
    public static async Task<TestClient> SignInAsync(TestServer server, string token)
    {
        var identity = await server.DiscoverAsync();
        var client = await ConnectAsync(server);
        // A refused identity ends the sign-in here, before the token is sent.
        if (await client.RequestAsync(identity) is { Status: not IdentityStatusCode.NoError and var status })
            throw new InvalidOperationException($"The server doesn't know this client: {status}");
        var signedIn = await client.RequestAsync(new PlayerMessage.AuthC2S { AuthType = AccountTypeCode.Device, Token = token });
        if (signedIn.Status != LoginResultTypeCode.Success)
            throw new InvalidOperationException($"The server doesn't let this player in: {signedIn.Status}");
        client.UserId = signedIn.UserId;
        return client;
    }

    public void Send(PlayerMessage message) => SendBytes(_formatter.Format(message));

    public void SendBytes(byte[] bytes) => _connection.GetStream().Write(bytes);

    public Task<TReply> RequestAsync<TReply>(RpcRequestPlayerMessage<TReply> request)
        where TReply : RpcPlayerMessage
    {
        // Ids start at 1 and grow, so the reply to an earlier request can't be taken for this one.
        request.RequestId = ++_lastRequestId;
        Send(request);
        return ReceiveAsync<TReply>(reply => reply.RequestId == request.RequestId);
    }

    /// <summary>Returns the next message of this type. Others are kept for later calls.</summary>
    public async Task<TMessage> ReceiveAsync<TMessage>(Predicate<TMessage>? isWanted = null)
        where TMessage : PlayerMessage
    {
        isWanted ??= static _ => true;
        // Without this look at what has already come, a message that arrived before the call would
        // be waited for in vain.
        if (Take(isWanted) is { } early)
            return early;
        using var timeout = new CancellationTokenSource(Timeout);
        try
        {
            while (true)
            {
                // Throws a ChannelClosedException once the connection has ended and the queue is
                // empty, so the wait then fails at once and not after the timeout.
                var message = await _received.Reader.ReadAsync(timeout.Token);
                if (message is TMessage wanted && isWanted(wanted))
                    return wanted;
                _skipped.Add(message);
                timeout.CancelAfter(Timeout);
            }
        }
        catch (OperationCanceledException)
        {
            throw new TimeoutException(
                $"No {typeof(TMessage).Name} has come, but {string.Join(", ", _skipped.Select(static message => message.GetType().Name))}");
        }
    }

    /// <summary>Returns a message that has already arrived, or null.</summary>
    public TMessage? Take<TMessage>(Predicate<TMessage> isWanted)
        where TMessage : PlayerMessage
    {
        // Moving the whole queue behind the skipped messages keeps the order of arrival, so the
        // search finds the oldest match.
        while (_received.Reader.TryRead(out var message))
            _skipped.Add(message);
        var index = _skipped.FindIndex(message => message is TMessage wanted && isWanted(wanted));
        if (index < 0)
            return null;
        var taken = (TMessage)_skipped[index];
        _skipped.RemoveAt(index);
        return taken;
    }

    public async Task<TRoom> JoinAsync<TRoom>(RoomTypeCode wanted)
        where TRoom : RoomExtendDescriptor
    {
        Send(new PlayerMessage.JoinRoomC2S { RequestedRoomType = wanted });
        // The cast fails if the server answers with a room of another type than TRoom.
        return (TRoom)(await ReceiveAsync<PlayerMessage.JoinRoomS2C>()).Descriptor!;
    }

    public Task EnterAsync()
    {
        Send(new PlayerMessage.EnterRoomC2S());
        return ReceiveAsync<PlayerMessage.EnterRoomS2C>();
    }

    /// <summary>
    /// Closing the connection also ends the loop in ReadAsync, which then completes the queue.
    /// </summary>
    public void Dispose() => _connection.Dispose();

    private async Task ReadAsync()
    {
        var buffer = new byte[0x10000];
        try
        {
            // A count of 0 means that the server has closed its side.
            while (await _connection.GetStream().ReadAsync(buffer) is > 0 and var count)
            {
                foreach (var (_, message) in _formatter.ReadMessages(buffer.AsSpan(0, count)))
                {
                    // Checked for each message, so a listener can be set or removed while the loop
                    // runs. It is called within the loop and holds up the next message until it
                    // returns.
                    if (OnReceived is { } listener)
                        listener(message!);
                    else
                        await _received.Writer.WriteAsync(message!);
                }
            }
        }
        catch (Exception exception) when (exception is IOException or ObjectDisposedException or InvalidOperationException)
        {
            // The connection was closed by either side. Completing the queue tells everyone who waits for a message.
        }
        _received.Writer.TryComplete();
    }
}
