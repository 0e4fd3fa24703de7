using System.Buffers;
using System.IO.Pipelines;
using System.Net;
using System.Runtime.CompilerServices;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Account;
using Game.Common.Entities.Profile;
using Game.Common.Protocol;
using Game.Server.Definitions;
using GameServer.Connections;
using GameServer.Players;
using GameServer.Serving;
using Microsoft.AspNetCore.Connections;
using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace GameServer.Tests;

/// <summary>A player whose requests are handled without a network, at a time that the test sets.</summary>
internal sealed class LobbyPlayer : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("kroble-lobby").FullName;
    private readonly ServerThread _thread = new();
    private readonly PlayerStore _store;
    private readonly TestClock _clock = new();
    private Pipe _answers = null!;
    private PlayerMessageProtoFormatter _formatter = null!;
    private int _lastRequestId;

    /// <param name="now">When the player signs in for the first time. They have finished the onboarding.</param>
    /// <param name="prepare">Changes the data of the new player.</param>
    /// <param name="policy">The privacy policy of the server.</param>
    public LobbyPlayer(DateTime now, Action<PlayerSave>? prepare = null, PrivacyPolicyConfig? policy = null)
    {
        TestContent.Load();
        _store = PlayerStore.Open(_folder);
        _clock.Now = now;
        World = new GameWorld(_store, TestContent.Files, TestContent.Rules, _thread, ServeOptions.Parse([]))
        {
            Time = _clock,
            Random = new Random(1),
            Policy = policy ?? new(),
        };
        var save = NewPlayers.Create(now, new Random(1));
        prepare?.Invoke(save);
        _store.Add(AccountTypeCode.Device, "device", save);
        Player = new Player(save);
        SignIn();
        World.Refresh(Player);
    }

    public GameWorld World { get; }

    public Player Player { get; private set; }

    /// <summary>
    /// All messages to the player, except for replies. They are only read while <see cref="Ask(RpcPlayerMessage)"/> waits for a reply.
    /// </summary>
    public List<PlayerMessage> Heard { get; } = [];

    public UserProfileEntry Profile => Player.Profile;

    /// <summary>The time of the server. Setting it also refreshes the player, as a return to the lobby does.</summary>
    public DateTime Now
    {
        get => _clock.Now;
        set
        {
            _clock.Now = value;
            World.Refresh(Player);
        }
    }

    /// <summary>Advances the time while the player stays in the lobby.</summary>
    public void Pass(TimeSpan time) => _clock.Now += time;

    /// <summary>Changes the player's data directly.</summary>
    public void Change(Action<PlayerSave> change)
    {
        var profileChange = new ProfileChange(Player);
        change(profileChange.Save);
        World.Apply(profileChange);
    }

    public void Send(PlayerMessage message) => World.Receive(Player.Session!, message);

    public TReply Ask<TReply>(RpcRequestPlayerMessage<TReply> request)
        where TReply : RpcPlayerMessage => (TReply)Ask((RpcPlayerMessage)request);

    public RpcPlayerMessage Ask(RpcPlayerMessage request)
    {
        request.RequestId = ++_lastRequestId;
        Send(request);
        while (true)
        {
            var answer = _answers.Reader.ReadAsync().AsTask().Result;
            if (answer.Buffer.IsEmpty)
                throw new InvalidOperationException($"{request.GetType().Name} has closed the connection");
            var bytes = answer.Buffer.ToArray();
            _answers.Reader.AdvanceTo(answer.Buffer.End);
            foreach (var (_, message) in _formatter.ReadMessages(bytes))
            {
                if (message is RpcPlayerMessage reply && reply.RequestId == request.RequestId)
                    return reply;
                Heard.Add(message!);
            }
        }
    }

    /// <summary>
    /// Sends a request, and signs the player in again. Only the given number of changes can be stored, as if the server was killed after them.
    /// </summary>
    /// <returns>Whether the request was interrupted. Earlier messages are in <see cref="Heard"/>.</returns>
    public bool AskAndKill(RpcPlayerMessage request, int changes)
    {
        Ask(new PlayerMessage.UserInfoC2S());
        Heard.Clear();
        var store = GetConnection(_store).Handle;
        raw.sqlite3_commit_hook(store, _ => changes-- > 0 ? 0 : 1, null);
        try
        {
            Ask(request);
            return false;
        }
        catch (InvalidOperationException)
        {
            return true;
        }
        finally
        {
            raw.sqlite3_commit_hook(store, null, null);
            Player = new Player(_store.Find(Player.Id)!);
            SignIn();
        }
    }

    /// <summary>Buys a good. Returns null if the player can't have it.</summary>
    public StuffRewardDescription[]? Buy(int good) =>
        Ask(new PlayerMessage.InAppPurchaseInternalC2S { GoodId = good }) is { Status: StatusCode.Ok, Rewards: var rewards }
            ? rewards!.OfType<StuffRewardDescription>().ToArray()
            : null;

    public void Dispose()
    {
        Player.Session!.Connection.Close();
        _store.Dispose();
        _thread.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_connection")]
    private static extern ref SqliteConnection GetConnection(PlayerStore store);

    private void SignIn()
    {
        (_answers, _formatter) = (new(new PipeOptions(pauseWriterThreshold: 0)), new());
        var connection = new PlayerConnection(new DefaultConnectionContext
        {
            Transport = new DuplexPipe(new Pipe().Reader, _answers.Writer),
            RemoteEndPoint = new IPEndPoint(IPAddress.Parse("192.0.2.1"), 1),
        });
        _ = connection.RunAsync(static _ => ValueTask.CompletedTask);
        Player.Session = new Session(connection) { IsIdentified = true, Player = Player };
        Player.HasEntered = true;
    }

    private sealed record DuplexPipe(PipeReader Input, PipeWriter Output) : IDuplexPipe;
}
