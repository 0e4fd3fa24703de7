using System.Net;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using ContentBuilder;
using ContentBuilder.Assets;
using Engine.Hosting;
using Game.Common.Definitions;
using Game.Server.Definitions;
using GameServer.Players;
using Microsoft.Data.Sqlite;
using Microsoft.Win32.SafeHandles;

namespace GameServer.Serving;

/// <summary>Serves players until it is told to end or its input closes, as it does when the program that has started it ends, however that comes.</summary>
internal static class ServeCommand
{
    private const string LockFile = "players.lock";

    // As Linux and Macs call it.
    private const int ReadOnlyDisk = 30;

    private static readonly TimeSpan PatienceWithOthers = TimeSpan.FromMilliseconds(200);

    public static async Task<int> RunAsync(ServeOptions options)
    {
        using var end = new CancellationTokenSource();
        WaitForEndOfInput(end);
        using var interrupt = EndOn(PosixSignal.SIGINT, end);
        using var termination = EndOn(PosixSignal.SIGTERM, end);
        using var ownership = await TakeStoreAsync(options, end.Token);
        if (ownership is null)
            return 0;

        var settings = ServerSettings.Read(ContentCompiler.FindFolder(AppContext.BaseDirectory));
        var folder = Path.Combine(AppContext.BaseDirectory, "content");
        var opening = UseStoreAsync(options.Store, () => Task.Run(() => PlayerStore.Open(options.Store)));
        var content = await CompileAsync(folder);
        BaseDataFacade.Instance.InitFromDto(content.Definitions);
        using var store = await opening;
        using var upkeep = new StoreUpkeep(options.Store);
        using var thread = new ServerThread();
        MemoryUpkeep.Start();
        var world = new GameWorld(store, new ServedFiles(folder), content.Host, thread, options) { Policy = settings.PrivacyPolicy };
        await using var face = await OpenAsync(options, world);
        var address = options.Address.Address;
        var line = new RunningServer($"{new IPEndPoint(address, face.HttpPort)}", $"{new IPEndPoint(address, face.TcpPort)}", options.Store);
        line.Save();
        Console.WriteLine(line);
        _ = Task.Run(world.WarmUp);
        await Task.Delay(Timeout.Infinite, end.Token).ContinueWith(static _ => { }, TaskScheduler.Default);
        thread.Post(world.Stop);
        return 0;
    }

    /// <summary>What the system and SQLite tell of a failure hardly ever names the folder.</summary>
    private static async Task<T> UseStoreAsync<T>(string folder, Func<Task<T>> use)
    {
        try
        {
            return await use();
        }
        catch (Exception exception) when (exception is IOException or InvalidOperationException or UnauthorizedAccessException or SqliteException)
        {
            // The game shows its player the last line, and he has no such option.
            ConsoleLogging.Tell("The server needs a folder where it can keep its players: --store FOLDER names another one");
            throw new IOException($"Players cannot be kept in {folder}: {exception.Message}", exception);
        }
    }

    private static async Task<GameContent> CompileAsync(string folder)
    {
        using (await CompilerTurn.TakeAsync(folder))
        {
            var source = ContentCompiler.FindFolder(AppContext.BaseDirectory);
            var content = ContentCompiler.CompileTo(source, folder);
            // Drawing takes more than a gigabyte, of which a server needs nothing.
            if (AssetCompiler.CompileTo(source, Path.Combine(folder, AssetCompiler.Folder), content.Definitions).NewBundles.Count > 0)
                FreedMemory.GiveBack();
            return content;
        }
    }

    /// <summary>Null while another process has it. The system lets it go with the process, however that ends.</summary>
    private static FileStream? TryLock(string folder)
    {
        var path = Path.Combine(Directory.CreateDirectory(folder).FullName, LockFile);
        try
        {
            return new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException exception) when (File.Exists(path) && exception.HResult != ReadOnlyDisk)
        {
            return null;
        }
    }

    /// <summary>
    /// Only one server may own the players. A game plays on the one that runs; should that end, we take its place, and its
    /// clients find us where it was.
    /// </summary>
    private static async Task<FileStream?> TakeStoreAsync(ServeOptions options, CancellationToken end)
    {
        var hasTold = false;
        while (!end.IsCancellationRequested)
        {
            if (await UseStoreAsync(options.Store, () => Task.FromResult(TryLock(options.Store))) is { } ownership)
                return ownership;
            if (!hasTold && RunningServer.Find(options.Store) is { } running && await running.IsThereAsync())
            {
                // Somebody has updated the game while it was open.
                if (options.Address.Port == 0 && !await running.AcceptsUsAsync())
                    throw new IOException("Another version of the game is still open. Close it first.");
                // Whoever has named a port would send his friends there in vain.
                if (options.Address.Port == 0)
                    Console.WriteLine(running);
                else
                    ConsoleLogging.Tell($"A game or a server at {running.Http} has the players in {options.Store}. End it, or keep others with --store FOLDER.");
                hasTold = true;
            }
            await Task.Delay(PatienceWithOthers, end).ContinueWith(static _ => { }, TaskScheduler.Default);
        }
        return null;
    }

    private static async Task<NetworkFace> OpenAsync(ServeOptions options, GameWorld world)
    {
        var address = options.Address;
        if (address.Port != 0)
            return await NetworkFace.OpenAsync(address.Address, address.Port, address.Port + 1, world);
        try
        {
            return RunningServer.Find(options.Store) is { HttpPort: > 0, TcpPort: > 0 } former
                ? await NetworkFace.OpenAsync(address.Address, former.HttpPort, former.TcpPort, world)
                : await NetworkFace.OpenAsync(address.Address, 0, 0, world);
        }
        catch (Exception exception) when (exception is IOException or SocketException)
        {
            // Somebody else has taken them meanwhile, or the system keeps them for itself, as Windows does with others after each start.
            return await NetworkFace.OpenAsync(address.Address, 0, 0, world);
        }
    }

    /// <summary>The web server takes these signals as well, but then only it would end.</summary>
    private static PosixSignalRegistration EndOn(PosixSignal signal, CancellationTokenSource end) => PosixSignalRegistration.Create(signal, context =>
    {
        context.Cancel = true;
        end.Cancel();
    });

    private static void WaitForEndOfInput(CancellationTokenSource end)
    {
        if (!IsInputHeld())
            return;
        var thread = new Thread(() =>
        {
            using var input = Console.OpenStandardInput();
            var unread = new byte[256];
            while (input.Read(unread) > 0)
            {
            }
            end.Cancel();
        })
        {
            IsBackground = true,
            Name = "Input",
        };
        thread.Start();
    }

    /// <summary>
    /// By another program. A service has an empty file there, which would end it at once, and a terminal stops whoever reads it in the background.
    /// </summary>
    private static bool IsInputHeld()
    {
        if (OperatingSystem.IsWindows())
            return true;
        using var input = new FileStream(new SafeFileHandle(0, ownsHandle: false), FileAccess.Read, bufferSize: 0);
        return Console.IsInputRedirected && !input.CanSeek;
    }
}
