/*
 * Starts the kroble-server executable in a temporary folder and checks what the game, its player
 * or the system sees of it: output lines, exit codes, ports, and whether clients can sign in. Most
 * tests get a server through ServerProcess; those about start-up errors start the process
 * themselves to read its error output. The store folder is the shared state: it holds players.db,
 * players.lock and the address that RunningServer saves, and tests prepare these before the start
 * to create a situation. A user id of 1 shows that the client is the first player of its store.
 */
using System.Diagnostics;
using System.Globalization;
using System.Net;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using System.Text;
using System.Text.RegularExpressions;
using ContentBuilder;
using Game.Common.Entities.Account;
using Game.Common.Entities.Room;
using Game.Common.Protocol;
using GameServer.Players;
using GameServer.Serving;

namespace GameServer.Tests;

/// <summary>Tests the server as a process, with clients that use the network.</summary>
public sealed class ServeTests : IDisposable
{
    /// <summary>
    /// The numbers that the signal function of the C library takes: the signal that Ctrl+C sends,
    /// the default action, and ignoring the signal.
    /// </summary>
    private const int Interrupt = 2;
    private const nint DefaultHandler = 0;
    private const nint NoHandler = 1;

    /// <summary>
    /// Each test case has its own instance and therefore its own folder, so a server that is still
    /// running for one case isn't found by another.
    /// </summary>
    private readonly string _store = Directory.CreateTempSubdirectory("kroble-server").FullName;

    [Fact]
    public async Task NewPlayersReachTheLobbyAndAreRecognizedTheNextDay()
    {
        string? name;
        long id;
        PlayerMessage.ClientIdentityC2F content;
        using (var server = await ServerProcess.StartAsync(_store, "--clock", "2027-02-10T12:00"))
        {
            using var client = await TestClient.SignInAsync(server, "device");
            id = client.UserId;
            // Kept until after the restart, where the versions of the content are compared.
            content = await server.DiscoverAsync();
            Assert.True((await client.RequestAsync(new PlayerMessage.InitialStateC2S())).BattlePassSeasonId > 0);
            var profile = (await client.RequestAsync(new PlayerMessage.GetProfileC2S())).Profile!;
            name = profile.Name;
            Assert.Equal(id, profile.Id);
            // The client asks for no specific room and must be put into the lobby.
            await client.JoinAsync<RoomExtendDescriptor.Meta>(RoomTypeCode.Null);
            await client.EnterAsync();
            // The client is still connected here. The server must end with code 0 anyway when its
            // input is closed, and must have stored the player by then, because the next server
            // reads the same folder.
            Assert.Equal(0, server.Stop());
        }

        using (var server = await ServerProcess.StartAsync(_store, "--clock", "2027-02-11T12:00"))
        {
            using var client = await TestClient.SignInAsync(server, "device");
            var profile = (await client.RequestAsync(new PlayerMessage.GetProfileC2S())).Profile!;
            // The clock of the second server is exactly one day later, which makes it the second
            // login day of the same player.
            Assert.Equal((id, name, 2), (client.UserId, profile.Name, profile.DailyLoginReward.TotalLoginDays));
            using var other = await TestClient.SignInAsync(server, "another device");
            Assert.NotEqual(id, other.UserId);
            // Clients don't download unchanged content again.
            var later = await server.DiscoverAsync();
            Assert.Equal(
                (content.DefinitionVersion, content.LocaleVersion, content.ResourceVersion),
                (later.DefinitionVersion, later.LocaleVersion, later.ResourceVersion));
        }
    }

    [Fact]
    public async Task ASecondGameUsesTheServerOfTheFirstAndReplacesItWhenItEnds()
    {
        // An address that no other test uses, so that the ports stay free while the server changes.
        string[] place = OperatingSystem.IsLinux() ? ["--listen", "127.0.0.2"] : [];
        using var first = await ServerProcess.StartAsync(_store, place);
        // Gets the same folder while the first server runs. It must report the addresses of the
        // first one instead of opening ports of its own.
        using var second = await ServerProcess.StartAsync(_store, place);
        Assert.Equal((first.Http, first.TcpPort), (second.Http, second.TcpPort));
        using (var client = await TestClient.SignInAsync(second, "device"))
            Assert.Equal(1, client.UserId);
        // Kill gives the first server no chance to hand over. The second one must notice this and
        // open the store on the same ports; the id 1 proves that it found the player who signed in
        // before.
        first.Kill();
        Assert.Equal(1, await SignInAgainAsync(second));
    }

    /// <summary>The older server would tell the newer game to update.</summary>
    [Fact]
    public async Task PlayersAreToldToCloseAnOlderGameAfterAnUpdate()
    {
        // Holding the lock file without sharing makes this test the owner of the store, as an
        // older game would be. The new server can't open the store and has to talk to the saved
        // address.
        await using var ownership = new FileStream(Path.Combine(_store, "players.lock"), FileMode.Create, FileAccess.ReadWrite, FileShare.None);
        // Port 0 lets the system choose a free port. The listener plays the older server, and its
        // address is saved below, where a new server looks for a running one.
        using var older = new TcpListener(IPAddress.Loopback, 0);
        older.Start();
        new RunningServer($"{older.LocalEndpoint}", $"{older.LocalEndpoint}", _store).Save();
        using var server = Process.Start(new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "kroble-server"), ["serve", "--store", _store])
        {
            RedirectStandardInput = true,
            RedirectStandardError = true,
            // A proxy, as in companies, must not be used for the local server.
            Environment = { ["http_proxy"] = $"http://{older.LocalEndpoint}" },
        })!;
        // The first connection only checks whether a server is running.
        (await older.AcceptTcpClientAsync(TestContext.Current.CancellationToken)).Dispose();
        using (var connection = await older.AcceptTcpClientAsync(TestContext.Current.CancellationToken))
        {
            // "GET /server" has exactly 11 characters, so reading at least 11 bytes is enough for
            // the comparison, even if the request arrives in pieces.
            var question = new byte[1024];
            await connection.GetStream().ReadAtLeastAsync(question, 11, cancellationToken: TestContext.Current.CancellationToken);
            // A request through a proxy would contain the full URL.
            Assert.StartsWith("GET /server", Encoding.ASCII.GetString(question), StringComparison.Ordinal);
            // Content-Length must equal the length of the body, which is 15 bytes. Whoever changes
            // the body has to change the number too.
            await connection.GetStream().WriteAsync(
                "HTTP/1.1 200 OK\r\nContent-Length: 15\r\n\r\n{\"ErrorCode\":2}"u8.ToArray(),
                TestContext.Current.CancellationToken);
        }
        // The game shows this line to its player.
        Assert.EndsWith(
            "Z Another version of the game is still open. Close it first.",
            (await server.StandardError.ReadToEndAsync(TestContext.Current.CancellationToken)).Trim(),
            StringComparison.Ordinal);
    }

    /// <summary>Without the report, friends would try to connect to a server that isn't running.</summary>
    [Fact]
    public async Task ASecondServerReportsThatTheStoreIsInUse()
    {
        using var game = await ServerProcess.StartAsync(_store);
        var start = new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "kroble-server"), ["serve", "--store", _store, "--listen", "127.0.0.1:7000"])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        using var server = Process.Start(start)!;
        // Read before the input is closed, because closing it ends the server and the report must
        // come without that.
        var message = await server.StandardError.ReadLineAsync(TestContext.Current.CancellationToken);
        server.StandardInput.Close();
        Assert.Contains(game.Http.Authority, message, StringComparison.Ordinal);
        // Empty output means that no addresses were announced. The input has to be closed first,
        // or reading to the end could wait for a server that keeps running.
        Assert.Equal("", await server.StandardOutput.ReadToEndAsync(TestContext.Current.CancellationToken));
    }

    /// <summary>SQLite's message doesn't contain the folder. The game shows the last line to its player, without the time.</summary>
    [Fact]
    public async Task StoresThatCannotBeOpenedAreReportedWithTheirFolderAndASolution()
    {
        // A folder with the name of the database makes it impossible for SQLite to open the file.
        Directory.CreateDirectory(Path.Combine(_store, "players.db"));
        using var server = Process.Start(new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "kroble-server"), ["serve", "--store", _store])
        {
            RedirectStandardInput = true,
            RedirectStandardError = true,
        })!;
        // The output is read before waiting for the exit, because a process can block on a full
        // pipe that nobody reads. The input stays open, so the server must end by itself.
        var errors = await server.StandardError.ReadToEndAsync(TestContext.Current.CancellationToken);
        await server.WaitForExitAsync(TestContext.Current.CancellationToken);
        Assert.Equal(1, server.ExitCode);
        const string Time = @"\d{4}-\d\d-\d\d \d\d:\d\d:\d\dZ";
        // Expects exactly two lines: first the solution with the option, then the folder with
        // SQLite's message. The path is escaped because it may contain characters with a meaning
        // in regular expressions, such as backslashes on Windows.
        Assert.Matches($@"^{Time} .*--store FOLDER.*\n{Time} .*{Regex.Escape(_store)}: SQLite.*\n$", errors);
    }

    /// <summary>Windows reserves different ports after each start.</summary>
    [Fact]
    public async Task TheServerUsesOtherPortsIfThePreviousOnesAreUnavailable()
    {
        // Looks like the record of an earlier server. The new one must not insist on these ports;
        // the client uses the addresses that it prints.
        new RunningServer("127.0.0.1:1", "127.0.0.1:2", _store).Save();
        using var server = await ServerProcess.StartAsync(_store);
        using var client = await TestClient.SignInAsync(server, "device");
        Assert.Equal(1, client.UserId);
    }

    [Theory]
    [InlineData("0.0.0.0:7000", "127.0.0.1:7000")]
    [InlineData("[::]:7000", "[::1]:7000")]
    [InlineData("192.0.2.1:7000", "192.0.2.1:7000")]
    public void ServersThatListenOnAllAddressesAreFoundLocally(string tcp, string reachable)
    {
        // An address for all interfaces can't serve as a destination, so Find replaces it with the
        // loopback address of the same family and keeps the port. A specific address is returned
        // unchanged.
        new RunningServer(tcp, tcp, _store).Save();
        Assert.Equal(reachable, RunningServer.Find(_store)?.Tcp);
    }

    [Theory]
    [InlineData("TERM")]
    [InlineData("INT")]
    public async Task TheServerExitsOnASignal(string signal)
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "There are no signals");
        // Background processes ignore Ctrl+C, and so do the processes that they start.
        var isIgnored = IsInterruptIgnored();
        // A child process inherits ignored signals, so the default action has to be set before the
        // start. It is changed for the whole test process, and therefore set back as soon as the
        // server runs.
        if (isIgnored)
            SetSignalHandler(Interrupt, DefaultHandler);
        using var server = await ServerProcess.StartAsync(_store);
        if (isIgnored)
            SetSignalHandler(Interrupt, NoHandler);
        Assert.Equal(0, await server.RequestEndAsync(signal));
    }

    [Fact]
    public async Task ServicesRunUntilTheyGetASignal()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "There are no signals");
        using var server = await ServerProcess.StartServiceAsync(_store);
        using (var client = await TestClient.SignInAsync(server, "device"))
            Assert.Equal(1, client.UserId);
        Assert.Equal(0, await server.RequestEndAsync("TERM"));
    }

    /// <summary>Compiling takes minutes at the first start.</summary>
    [Fact]
    public async Task TheServerExitsWithoutWaitingForItsContent()
    {
        // Holding the lock of the compiler keeps the server waiting for its content, as a long
        // compilation would.
        using var compilerLock = await CompilerLock.TakeAsync(Path.Combine(AppContext.BaseDirectory, "content"));
        using var server = Process.Start(
            new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "kroble-server"), ["serve", "--store", _store]) { RedirectStandardInput = true })!;
        // The server opens its store while it waits for the content.
        Assert.True(SpinWait.SpinUntil(() => File.Exists(Path.Combine(_store, "players.db")), TimeSpan.FromMinutes(1)));
        server.StandardInput.Close();
        // If the server waited for the content, it would never end while this test holds the lock.
        // The limit turns that into a failure after a minute.
        await server.WaitForExitAsync(TestContext.Current.CancellationToken).WaitAsync(TimeSpan.FromMinutes(1), TestContext.Current.CancellationToken);
        Assert.Equal(0, server.ExitCode);
    }

    [Fact]
    public async Task DamagedStoresAreRenamedAndReplacedByTheirBackup()
    {
        var path = Path.Combine(_store, "players.db");
        // Needed here because this test creates a player in its own process. Most others leave the
        // content to the server.
        TestContent.Load();
        var save = NewPlayers.Create(DateTime.UtcNow, new Random(1));
        save.Profile.Name = "Muddy Sock";
        using (var store = PlayerStore.Open(_store))
        {
            store.Add(AccountTypeCode.Device, "device", save);
            // Creating and disposing the upkeep leaves the backup that the server uses later. It
            // has to happen after the player was added and before the file is overwritten.
            new StoreUpkeep(_store).Dispose();
        }
        // Random bytes replace the whole file, so the name can only come from the backup.
        var damaged = new byte[10000];
        Random.Shared.NextBytes(damaged);
        await File.WriteAllBytesAsync(path, damaged, TestContext.Current.CancellationToken);
        using var server = await ServerProcess.StartAsync(_store);
        using var client = await TestClient.SignInAsync(server, "device");
        Assert.Equal("Muddy Sock", (await client.RequestAsync(new PlayerMessage.GetProfileC2S())).Profile!.Name);
        // Single also fails if the server made more than one copy. The bytes must be unchanged, so
        // that the damaged store could still be examined.
        var renamedStore = Assert.Single(Directory.GetFiles(_store, "players.db.damaged-*"));
        Assert.Equal(damaged, await File.ReadAllBytesAsync(renamedStore, TestContext.Current.CancellationToken));
    }

    public void Dispose() => Directory.Delete(_store, recursive: true);

    /// <summary>
    /// Reads the mask of ignored signals that Linux reports in hexadecimal. Signal n has bit n - 1,
    /// so the interrupt has the value 1 &lt;&lt; 1 = 2: a mask of 1006 contains it, and 1000
    /// doesn't. The shift binds more strongly than the &amp;. Systems without this file count as
    /// not ignoring it.
    /// </summary>
    private static bool IsInterruptIgnored()
    {
        const string Status = "/proc/self/status";
        const string Ignored = "SigIgn:";
        return File.Exists(Status)
            && File.ReadLines(Status).First(static line => line.StartsWith(Ignored, StringComparison.Ordinal)) is var line
            && (ulong.Parse(line.AsSpan(Ignored.Length).Trim(), NumberStyles.HexNumber, CultureInfo.InvariantCulture) & 1UL << (Interrupt - 1)) != 0;
    }

    /// <summary>
    /// Changes the action for the whole process, not just for one thread. It returns the previous
    /// handler, which the callers don't use.
    /// </summary>
    [DllImport("libc", EntryPoint = "signal")]
    private static extern nint SetSignalHandler(int signal, nint handler);

    /// <summary>
    /// Tries again while the server takes over from the killed one, since connections fail until it
    /// listens. After two minutes the filter no longer matches, and the last HttpRequestException
    /// reaches the test. Other exceptions end the test at once.
    /// </summary>
    private static async Task<long> SignInAgainAsync(ServerProcess server)
    {
        for (var waited = Stopwatch.StartNew(); ;)
        {
            try
            {
                using var client = await TestClient.SignInAsync(server, "device");
                return client.UserId;
            }
            catch (HttpRequestException) when (waited.Elapsed < TimeSpan.FromMinutes(2))
            {
                await Task.Delay(100);
            }
        }
    }
}
