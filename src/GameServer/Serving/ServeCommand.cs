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

/// <summary>
/// Runs the server until it gets a signal or its input is closed. The latter happens when the program that has started it exits or crashes.
/// </summary>
internal static class ServeCommand
{
    private const string LockFile = "players.lock";

    // The error code of Linux and macOS.
    private const int ReadOnlyDisk = 30;

    // STD_INPUT_HANDLE and FILE_TYPE_PIPE.
    private const int WindowsStandardInput = -10;
    private const int WindowsPipe = 3;

    private static readonly TimeSpan LockRetryPeriod = TimeSpan.FromMilliseconds(200);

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
        // Compiling takes minutes at the first start. If the server is stopped meanwhile, the next start compiles the rest.
        var compiling = Task.Run(() => CompileAsync(folder));
        using var store = await opening;
        await Task.WhenAny(compiling, Task.Delay(Timeout.Infinite, end.Token));
        if (end.IsCancellationRequested)
            return 0;
        var content = await compiling;
        BaseDataFacade.Instance.InitFromDto(content.Definitions);
        using var upkeep = new StoreUpkeep(options.Store);
        using var thread = new ServerThread();
        MemoryUpkeep.Start();
        var world = new GameWorld(store, new ServedFiles(folder), content.Host, thread, options) { Policy = settings.PrivacyPolicy };
        await using var listener = await OpenAsync(options, world);
        var address = options.Address.Address;
        var line = new RunningServer($"{new IPEndPoint(address, listener.HttpPort)}", $"{new IPEndPoint(address, listener.TcpPort)}", options.Store);
        line.Save();
        Console.WriteLine(line);
        _ = Task.Run(world.WarmUp);
        await Task.Delay(Timeout.Infinite, end.Token).ContinueWith(static _ => { }, TaskScheduler.Default);
        thread.Post(world.Stop);
        return 0;
    }

    /// <summary>Runs an action on the store. Adds the folder to the message of errors, because the system and SQLite rarely mention it.</summary>
    private static async Task<T> UseStoreAsync<T>(string folder, Func<Task<T>> use)
    {
        try
        {
            return await use();
        }
        catch (Exception exception) when (exception is IOException or InvalidOperationException or UnauthorizedAccessException or SqliteException)
        {
            // This goes first, because the game shows its player the last line, and the player has no such option.
            ConsoleLogging.WriteMessage("Use --store FOLDER to keep the players in another folder");
            throw new IOException($"Cannot open the player store in {folder}: {exception.Message}", exception);
        }
    }

    private static async Task<GameContent> CompileAsync(string folder)
    {
        using (await CompilerLock.TakeAsync(folder))
        {
            var source = ContentCompiler.FindFolder(AppContext.BaseDirectory);
            var content = ContentCompiler.CompileTo(source, folder);
            // Compiling drawings takes more than a gigabyte of memory, which the server doesn't need afterwards.
            if (AssetCompiler.CompileTo(source, Path.Combine(folder, AssetCompiler.Folder), content.Definitions).NewBundles.Count > 0)
                FreedMemory.GiveBack();
            return content;
        }
    }

    /// <summary>
    /// Locks the folder, or returns null if another process has locked it. The system releases the lock when the process exits or crashes.
    /// </summary>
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
    /// Waits until no other server uses the store. Unless the options specify a port, the game plays on the running server meanwhile. When that one
    /// ends, this server takes over its ports, so that its clients can reconnect. Returns null if this server is stopped before.
    /// </summary>
    private static async Task<FileStream?> TakeStoreAsync(ServeOptions options, CancellationToken end)
    {
        var hasReported = false;
        while (!end.IsCancellationRequested)
        {
            if (await UseStoreAsync(options.Store, () => Task.FromResult(TryLock(options.Store))) is { } ownership)
                return ownership;
            if (!hasReported && RunningServer.Find(options.Store) is { } running && await running.IsRunningAsync())
            {
                // The game was updated while it was running.
                if (options.Address.Port == 0 && !await running.AcceptsUsAsync())
                    throw new IOException("Another version of the game is still open. Close it first.");
                // A user who has specified a port expects others to reach this server there, not the running one.
                if (options.Address.Port == 0)
                {
                    Console.WriteLine(running);
                }
                else
                {
                    ConsoleLogging.WriteMessage(
                        $"Waiting for the game or server at {running.Http} to release {options.Store}; --store FOLDER uses another folder");
                }
                hasReported = true;
            }
            await Task.Delay(LockRetryPeriod, end).ContinueWith(static _ => { }, TaskScheduler.Default);
        }
        return null;
    }

    private static async Task<NetworkListener> OpenAsync(ServeOptions options, GameWorld world)
    {
        var address = options.Address;
        if (address.Port != 0)
            return await OpenAsync(address, world);
        try
        {
            return RunningServer.Find(options.Store) is { HttpPort: > 0, TcpPort: > 0 } previous
                ? await NetworkListener.OpenAsync(address.Address, previous.HttpPort, previous.TcpPort, world)
                : await NetworkListener.OpenAsync(address.Address, 0, 0, world);
        }
        catch (Exception exception) when (exception is IOException or SocketException)
        {
            // Another program uses the ports now, or the system has reserved them. Windows reserves different ones after each start.
            return await NetworkListener.OpenAsync(address.Address, 0, 0, world);
        }
    }

    /// <summary>Adds the address to the message of errors, because the system doesn't mention it.</summary>
    private static async Task<NetworkListener> OpenAsync(IPEndPoint address, GameWorld world)
    {
        try
        {
            return await NetworkListener.OpenAsync(address.Address, address.Port, address.Port + 1, world);
        }
        catch (SocketException exception)
        {
            throw new IOException($"Cannot listen on {address} and the next port: {exception.Message}", exception);
        }
    }

    /// <summary>Ends the server on a signal. By default, only the web server would end.</summary>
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
    /// Whether another program holds the input. Services have an empty input, whose end would stop them at once, and terminals suspend background
    /// processes that read from them.
    /// </summary>
    private static bool IsInputHeld()
    {
        if (OperatingSystem.IsWindows())
            return GetFileType(GetStdHandle(WindowsStandardInput)) == WindowsPipe;
        using var input = new FileStream(new SafeFileHandle(0, ownsHandle: false), FileAccess.Read, bufferSize: 0);
        return Console.IsInputRedirected && !input.CanSeek;
    }

    [DllImport("kernel32.dll")]
    private static extern nint GetStdHandle(int kind);

    [DllImport("kernel32.dll")]
    private static extern int GetFileType(nint handle);
}
