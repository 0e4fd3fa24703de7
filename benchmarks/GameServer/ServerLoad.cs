using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using ContentBuilder;
using Game.Common.Definitions;
using Game.Common.Entities.Room;
using Game.Common.Protocol;
using GameServer.Tests;
using Protocol.Tests.Messages;

namespace Benchmarks.GameServer;

/// <summary>
/// Many players in matches of four against one server, all on this machine. A tick counts from when it reaches its player; the
/// earliest one of each player sets his clock. Meanwhile, if wanted, others send damaged packets to the same port.
/// </summary>
internal static class ServerLoad
{
    private const int TeamSize = 4;
    private const int TickMs = 100;
    private const int LateMs = 50;
    private const int SigningInAtOnce = 32;
    private const int HostileLines = 16;
    private const int PacketsALine = 100;

    private static readonly TimeSpan SettlingTime = TimeSpan.FromSeconds(10);

    // Else all of them would ask at the same moment, now and after each match.
    private static readonly TimeSpan ArrivalTime = TimeSpan.FromSeconds(30);

    public static async Task RunAsync(int players, int hostilePackets, TimeSpan time)
    {
        var store = Directory.CreateTempSubdirectory("kroble-load").FullName;
        using var server = await ServerProcess.StartAsync(store);
        var seats = await TakeSeatsAsync(server, players);
        await Parallel.ForEachAsync(seats.Chunk(TeamSize), new ParallelOptions { MaxDegreeOfParallelism = SigningInAtOnce }, async (team, _) =>
            await Seat.FightAsync(team));

        await Task.Delay(SettlingTime);
        var before = server.Measure();
        var watch = Stopwatch.StartNew();
        foreach (var seat in seats)
            seat.TakeLateness();
        var sent = hostilePackets > 0 ? AttackAsync(server, hostilePackets) : Task.CompletedTask;
        await Task.Delay(time);
        await sent;
        var after = server.Measure();
        var elapsed = watch.Elapsed;
        var late = seats.SelectMany(static seat => seat.TakeLateness()).Order().ToArray();
        var changed = 0;
        foreach (var seat in seats)
            changed += await seat.HasChangedAsync() ? 1 : 0;
        Console.WriteLine(
            $"{seats.Length} players in {seats.Length / TeamSize} matches, {elapsed.TotalSeconds:0} s: "
            + $"{GetPunctual(late):0.000} % of {late.Length} ticks less than {LateMs} ms late "
            + $"(median {late[late.Length / 2]:0.0}, 99.9 % {late[(int)(late.Length * 0.999)]:0}, worst {late[^1]:0} ms), "
            + $"{(after.Time - before.Time) / elapsed:0.0} cores, {before.Bytes >> 20} MB at first and {after.Bytes >> 20} MB at the end"
            + (hostilePackets > 0 ? $"; {hostilePackets} hostile packets, {changed} profiles changed" : ""));
        foreach (var seat in seats)
            seat.Dispose();
        server.Stop();
        Directory.Delete(store, recursive: true);
    }

    /// <summary>Match after match, with all that players do in between: what the server holds, whether it stays in time, and how long it takes to answer.</summary>
    public static async Task RunLongAsync(int players, int minutes)
    {
        var store = Directory.CreateTempSubdirectory("kroble-load").FullName;
        var content = ContentCompiler.Compile(ContentCompiler.FindFolder(Environment.CurrentDirectory));
        BaseDataFacade.Instance.InitFromDto(content.Definitions);
        RegularPlayers.Add(store, content.Host, Enumerable.Range(0, players).Select(GetToken));
        using var server = await ServerProcess.StartAsync(store);
        var seats = await TakeSeatsAsync(server, players);
        var (matches, times) = (0, new RequestTimes());
        using var end = new CancellationTokenSource();
        var playing = seats.Chunk(TeamSize).Select(team => Task.Run(async () =>
        {
            await Task.Delay(Random.Shared.NextDouble() * ArrivalTime);
            while (!end.IsCancellationRequested)
            {
                await Task.WhenAll(team.Select(seat => seat.VisitLobbyAsync(times)));
                await Seat.FightAsync(team);
                await Task.WhenAny(Task.WhenAll(team.Select(static seat => seat.Over)), Task.Delay(Timeout.Infinite, end.Token));
                if (!end.IsCancellationRequested)
                    Interlocked.Increment(ref matches);
            }
        })).ToArray();
        var all = new List<double>();
        for (var minute = 1; minute <= minutes; minute++)
        {
            await Task.Delay(TimeSpan.FromMinutes(1));
            var late = seats.SelectMany(static seat => seat.TakeLateness()).ToArray();
            all.AddRange(late);
            Console.WriteLine(
                $"minute {minute}: {server.Measure().Bytes >> 20} MB, {matches} matches played, "
                + $"{GetPunctual(late):0.000} % of the ticks less than {LateMs} ms late");
        }
        Console.WriteLine($"{GetPunctual(all):0.000} % of {all.Count} ticks less than {LateMs} ms late");
        times.Tell();
        await end.CancelAsync();
        if (Array.Find(playing, static team => team.IsFaulted) is { } failed)
            Console.WriteLine(failed.Exception);
        foreach (var seat in seats)
            seat.Dispose();
        server.Stop();
        Directory.Delete(store, recursive: true);
    }

    private static double GetPunctual(IReadOnlyCollection<double> late) => 100.0 * late.Count(static ms => ms < LateMs) / late.Count;

    private static async Task<Seat[]> TakeSeatsAsync(ServerProcess server, int players)
    {
        var seats = new Seat[players / TeamSize * TeamSize];
        await Parallel.ForAsync(0, seats.Length, new ParallelOptions { MaxDegreeOfParallelism = SigningInAtOnce }, async (i, _) =>
            seats[i] = await Seat.TakeAsync(server, GetToken(i)));
        return seats;
    }

    private static string GetToken(int player) => $"player {player}";

    /// <summary>Most lines are cut at their first packets, and then a new one is opened.</summary>
    private static async Task AttackAsync(ServerProcess server, int count)
    {
        var packets = new HostileInput(count).MakePackets(10000);
        await Parallel.ForAsync(0, count / PacketsALine, new ParallelOptions { MaxDegreeOfParallelism = HostileLines }, async (i, end) =>
        {
            using var line = new TcpClient();
            try
            {
                await line.ConnectAsync(IPAddress.Loopback, server.TcpPort, end);
                for (var packet = 0; packet < PacketsALine; packet++)
                    await line.GetStream().WriteAsync(packets[(i * PacketsALine + packet) % packets.Count], end);
            }
            catch (Exception exception) when (exception is IOException or SocketException)
            {
                // As it should be.
            }
        });
    }

    private sealed class Seat(TestClient client, byte[] profile) : IDisposable
    {
        private readonly List<long> _ticks = [];
        private List<double> _late = [];
        private TaskCompletionSource _over = new();

        public static async Task<Seat> TakeAsync(ServerProcess server, string token)
        {
            var client = await TestClient.SignInAsync(server, token);
            await client.JoinAsync<RoomExtendDescriptor.Meta>(RoomTypeCode.Null);
            await client.EnterAsync();
            return new Seat(client, await GetProfileAsync(client));
        }

        public static async Task FightAsync(Seat[] team)
        {
            string? token = null;
            foreach (var seat in team)
                token = (await seat.Client.RequestAsync(new PlayerMessage.TeamInviteCreateOrJoinC2S { TeamInviteToken = token })).TeamInviteToken;
            foreach (var seat in team)
                await seat.Client.RequestAsync(new PlayerMessage.TeamInviteSetStatusC2S { Status = TeamInviteMemberStatus.OnTeamScreenReady });
            foreach (var seat in team)
            {
                await seat.Client.JoinAsync<RoomExtendDescriptor.PVP>(RoomTypeCode.Battle);
                seat.Profile = await GetProfileAsync(seat.Client);
                seat.Client.Send(new PlayerMessage.ReadyMsg { NetControllersEventDtos = [], IsReadyForState = true });
                await seat.Client.EnterAsync();
                seat.Client.OnReceived = seat.Receive;
            }
        }

        public async Task VisitLobbyAsync(RequestTimes times)
        {
            if (_over.Task.IsCompleted)
                await GoHomeAsync();
            await new LobbyVisit(Client, times).RunAsync();
        }

        /// <summary>The results have come.</summary>
        public Task Over => _over.Task;

        private TestClient Client { get; } = client;

        private byte[] Profile { get; set; } = profile;

        /// <summary>Of all ticks since it was last asked.</summary>
        public List<double> TakeLateness()
        {
            lock (_ticks)
            {
                EndMatch();
                var late = _late;
                _late = [];
                return late;
            }
        }

        public async Task<bool> HasChangedAsync()
        {
            Client.OnReceived = null;
            var now = await GetProfileAsync(Client);
            return !Profile.AsSpan().SequenceEqual(now);
        }

        public void Dispose() => Client.Dispose();

        private static async Task<byte[]> GetProfileAsync(TestClient client) =>
            Proto.ToBytes((await client.RequestAsync(new PlayerMessage.GetProfileC2S())).Profile!);

        private async Task GoHomeAsync()
        {
            Client.OnReceived = null;
            lock (_ticks)
                EndMatch();
            _over = new();
            await Client.JoinAsync<RoomExtendDescriptor.Meta>(RoomTypeCode.Meta);
            await Client.EnterAsync();
        }

        private void EndMatch()
        {
            var times = _ticks.Select(static (time, i) => time * 1000.0 / Stopwatch.Frequency - i * TickMs).ToArray();
            var clock = times.DefaultIfEmpty().Min();
            _late.AddRange(times.Select(time => time - clock));
            _ticks.Clear();
        }

        private void Receive(PlayerMessage message)
        {
            if (message is PlayerMessage.MatchResultsS2C)
                _over.TrySetResult();
            if (message is not PlayerMessage.EventsMsg)
                return;
            lock (_ticks)
                _ticks.Add(Stopwatch.GetTimestamp());
            // As often as the game speaks.
            Client.Send(new PlayerMessage.ReadyMsg { NetControllersEventDtos = [] });
        }
    }
}
