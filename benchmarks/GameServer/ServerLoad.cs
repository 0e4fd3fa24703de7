using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using ContentBuilder;
using Game.Common.Base;
using Game.Common.Definitions;
using Game.Common.Entities.Room;
using Game.Common.Fight.Generated;
using Game.Common.Fight.Input;
using Game.Common.Protocol;
using Protocol.Tests.Messages;

namespace Benchmarks.GameServer;

/// <summary>
/// Simulates many players in teams of four on one server, all on this machine: match after match, with visits to the lobby in between. The server
/// itself reports whether its ticks are on time, because the simulated players delay each other.
/// </summary>
internal static class ServerLoad
{
    private const int TeamSize = 4;
    private const int LateMs = 50;
    private const int MaxConcurrentSignIns = 32;
    private const int HostileConnections = 16;
    private const int PacketsPerConnection = 100;

    // Spreads the first requests of the players.
    private static readonly TimeSpan ArrivalTime = TimeSpan.FromSeconds(30);
    private static readonly TimeSpan WarmUpTime = TimeSpan.FromSeconds(10);
    private static readonly TimeSpan MatchTime = TimeSpan.FromMinutes(3);

    /// <summary>Prints whether the server's ticks are on time, its memory, and the response times.</summary>
    /// <param name="players">The number of players.</param>
    /// <param name="minutes">The duration to measure.</param>
    /// <param name="isFighting">Whether players run and shoot all the time. Otherwise they stand still, and enemies gather around them.</param>
    public static async Task RunAsync(int players, int minutes, bool isFighting)
    {
        var store = Directory.CreateTempSubdirectory("kroble-load").FullName;
        var content = ContentCompiler.Compile(ContentCompiler.FindFolder(Environment.CurrentDirectory));
        BaseDataFacade.Instance.InitFromDto(content.Definitions);
        RegularPlayers.Add(store, content.Host, Enumerable.Range(0, players).Select(GetToken));
        using var watch = new ServerWatch(Path.Combine(store, "watch"));
        using var server = await ServerProcess.StartAsync(store);
        LowerPriority();
        var seats = await TakeSeatsAsync(server, players);
        var (matches, times) = (0, new RequestTimes());
        using var end = new CancellationTokenSource();
        var playing = seats.Chunk(TeamSize).Select(team => Task.Run(async () =>
        {
            await Task.Delay(Random.Shared.NextDouble() * ArrivalTime);
            // Shorten the first match, so that later ones don't all begin and end at the same time.
            var left = Random.Shared.NextDouble() * MatchTime;
            while (!end.IsCancellationRequested)
            {
                await Task.WhenAll(team.Select(seat => seat.VisitLobbyAsync(times)));
                await Seat.FightAsync(team, isFighting);
                await Task.WhenAny(Task.WhenAll(team.Select(static seat => seat.Over)), Task.Delay(left, end.Token));
                left = Timeout.InfiniteTimeSpan;
                if (!end.IsCancellationRequested)
                    Interlocked.Increment(ref matches);
            }
        })).ToArray();
        await Task.Delay(ArrivalTime + WarmUpTime);
        watch.ReadMeasurements();
        times.Clear();
        var all = new List<float>();
        for (var minute = 1; minute <= minutes; minute++)
        {
            var (before, played) = (server.Measure(), matches);
            await Task.Delay(TimeSpan.FromMinutes(1));
            var (after, (late, pauses)) = (server.Measure(), watch.ReadMeasurements());
            all.AddRange(late);
            Console.WriteLine(
                $"minute {minute}: {Describe(late)}, {pauses.Count} pauses for memory (longest {pauses.DefaultIfEmpty().Max():0}, all {pauses.Sum():0} ms), "
                + $"{matches - played} matches ended, {(after.Time - before.Time).TotalMinutes:0.0} cores, {after.Bytes >> 20} MB");
        }
        Console.WriteLine($"{players} players: {Describe(all)}");
        times.Report();
        await end.CancelAsync();
        if (Array.Find(playing, static team => team.IsFaulted) is { } failed)
            Console.WriteLine(failed.Exception);
        foreach (var seat in seats)
            seat.Dispose();
        server.Stop();
        Directory.Delete(store, recursive: true);
    }

    /// <summary>Sends damaged packets to the server while players are in matches. This must not affect them.</summary>
    public static async Task RunAttackAsync(int players, int packets)
    {
        var store = Directory.CreateTempSubdirectory("kroble-load").FullName;
        using var watch = new ServerWatch(Path.Combine(store, "watch"));
        using var server = await ServerProcess.StartAsync(store);
        var seats = await TakeSeatsAsync(server, players);
        foreach (var team in seats.Chunk(TeamSize))
            await Seat.FightAsync(team, isFighting: false);
        await Task.Delay(WarmUpTime);
        watch.ReadMeasurements();
        var sent = await AttackAsync(server, packets);
        var (late, _) = watch.ReadMeasurements();
        var changed = 0;
        foreach (var seat in seats)
            changed += await seat.HasChangedAsync() ? 1 : 0;
        Console.WriteLine($"{players} players: {Describe(late)}; {sent} hostile packets sent, {changed} profiles changed");
        foreach (var seat in seats)
            seat.Dispose();
        server.Stop();
        Directory.Delete(store, recursive: true);
    }

    /// <summary>Lowers the priority of this process, because real players don't take CPU time from the server.</summary>
    private static void LowerPriority()
    {
        // On Linux each thread has its own priority, which new threads inherit.
        if (!OperatingSystem.IsLinux())
            return;
        var threads = Directory.GetDirectories("/proc/self/task").Select(static thread => Path.GetFileName(thread));
        using var renice = Process.Start(new ProcessStartInfo("renice", ["-n", "10", .. threads]) { RedirectStandardOutput = true })!;
        renice.StandardOutput.ReadToEnd();
    }

    private static string Describe(IReadOnlyCollection<float> late)
    {
        var sorted = late.Order().ToArray();
        return $"{100.0 * sorted.Count(static ms => ms < LateMs) / sorted.Length:0.000} % of {sorted.Length} ticks done within {LateMs} ms "
            + $"(median {sorted[sorted.Length / 2]:0.0}, 99.9 % {sorted[(int)(sorted.Length * 0.999)]:0}, worst {sorted[^1]:0} ms)";
    }

    private static async Task<Seat[]> TakeSeatsAsync(ServerProcess server, int players)
    {
        var seats = new Seat[players / TeamSize * TeamSize];
        await Parallel.ForAsync(0, seats.Length, new ParallelOptions { MaxDegreeOfParallelism = MaxConcurrentSignIns }, async (i, _) =>
            seats[i] = await Seat.TakeAsync(server, GetToken(i)));
        return seats;
    }

    private static string GetToken(int player) => $"player {player}";

    /// <summary>
    /// Sends damaged packets, up to 100 on each connection, and returns how many were sent. The server closes most connections at their first
    /// packet. The rest is skipped then.
    /// </summary>
    private static async Task<int> AttackAsync(ServerProcess server, int count)
    {
        var packets = new HostileInput(count).MakePackets(10000);
        var sent = 0;
        await Parallel.ForAsync(0, count / PacketsPerConnection, new ParallelOptions { MaxDegreeOfParallelism = HostileConnections }, async (i, end) =>
        {
            using var connection = new TcpClient();
            try
            {
                await connection.ConnectAsync(IPAddress.Loopback, server.TcpPort, end);
                for (var packet = 0; packet < PacketsPerConnection; packet++)
                {
                    await connection.GetStream().WriteAsync(packets[(i * PacketsPerConnection + packet) % packets.Count], end);
                    Interlocked.Increment(ref sent);
                }
            }
            catch (Exception exception) when (exception is IOException or SocketException)
            {
                // The server has closed the connection, as expected.
            }
        });
        return sent;
    }

    private sealed class Seat(TestClient client, byte[] profile) : IDisposable
    {
        // The message that the game sends for each tick. Formatting it each time would be most of the work of this program.
        private static readonly byte[] Ready = new PlayerMessageProtoFormatter().Format(new PlayerMessage.ReadyMsg { NetControllersEventDtos = [] });

        // Players run in one direction for this many ticks, and shoot backwards at their pursuers.
        private const int TicksPerDirection = 25;
        private const int DirectionCount = 8;

        private readonly byte[][] _moves = new byte[DirectionCount][];
        private TaskCompletionSource _over = new();
        private int _netPlayerId;
        private int _ticks;

        public static async Task<Seat> TakeAsync(ServerProcess server, string token)
        {
            var client = await TestClient.SignInAsync(server, token);
            await client.JoinAsync<RoomExtendDescriptor.Meta>(RoomTypeCode.Null);
            await client.EnterAsync();
            return new Seat(client, await GetProfileAsync(client));
        }

        public static async Task FightAsync(Seat[] team, bool isFighting)
        {
            string? token = null;
            foreach (var seat in team)
                token = (await seat.Client.RequestAsync(new PlayerMessage.TeamInviteCreateOrJoinC2S { TeamInviteToken = token })).TeamInviteToken;
            foreach (var seat in team)
                await seat.Client.RequestAsync(new PlayerMessage.TeamInviteSetStatusC2S { Status = TeamInviteMemberStatus.OnTeamScreenReady });
            foreach (var seat in team)
            {
                var match = await seat.Client.JoinAsync<RoomExtendDescriptor.PVP>(RoomTypeCode.Battle);
                seat._netPlayerId = isFighting ? match.Players!.Single(player => player!.Id == seat.Client.UserId)!.NetPlayerId : -1;
                Array.Clear(seat._moves);
                seat.Profile = await GetProfileAsync(seat.Client);
                seat.Client.Send(new PlayerMessage.ReadyMsg { NetControllersEventDtos = [], IsReadyForState = true });
                await seat.Client.EnterAsync();
                seat.Client.OnReceived = seat.Receive;
            }
        }

        public async Task VisitLobbyAsync(RequestTimes times)
        {
            if (Client.OnReceived is not null)
                await GoHomeAsync();
            await new LobbyVisit(Client, times).RunAsync();
        }

        /// <summary>Completes when the results of the match have arrived.</summary>
        public Task Over => _over.Task;

        private TestClient Client { get; } = client;

        private byte[] Profile { get; set; } = profile;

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
            _over = new();
            await Client.JoinAsync<RoomExtendDescriptor.Meta>(RoomTypeCode.Meta);
            await Client.EnterAsync();
        }

        private void Receive(PlayerMessage message)
        {
            if (message is PlayerMessage.MatchResultsS2C)
                _over.TrySetResult();
            if (message is PlayerMessage.StateMsg state
                && state.EntityDtos!.OfType<InputDto>().FirstOrDefault(input => input.OwnerId == _netPlayerId) is { } ownInput)
            {
                for (var direction = 0; direction < DirectionCount; direction++)
                    _moves[direction] = Move(ownInput.NodeId, direction * MathF.Tau / DirectionCount);
            }
            if (message is not PlayerMessage.EventsMsg events)
                return;
            events.GiveBack();
            Client.SendBytes(_moves[(int)(((_ticks++ / TicksPerDirection * 3) + Client.UserId) % DirectionCount)] ?? Ready);
        }

        private static byte[] Move(int inputId, float angle)
        {
            var direction = new Vector2(MathF.Cos(angle), MathF.Sin(angle));
            MemberNetEventDto[] changes =
            [
                new FcVector2Dto { PropertyId = 3, NewValue = direction },
                new FcVector2Dto { PropertyId = 5, NewValue = -direction },
                new FcInputAxisStateDto { PropertyId = 7, NewValue = InputAxisState.ManualShootHold },
                new FcBooleanDto { PropertyId = 9, NewValue = true },
            ];
            foreach (var change in changes)
                (change.SenderNodeId, change.PropertyTypeId) = (inputId, EntityTypeCode.Input);
            return new PlayerMessageProtoFormatter().Format(new PlayerMessage.ReadyMsg { NetControllersEventDtos = changes });
        }
    }
}
