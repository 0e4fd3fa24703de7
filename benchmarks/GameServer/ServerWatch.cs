using System.Collections.Concurrent;
using System.Diagnostics.Metrics;

namespace Benchmarks.GameServer;

/// <summary>
/// Collects measurements from within servers that are started while it exists. The runtime loads <see cref="StartupHook"/> into them, which
/// writes the measurements to a file.
/// </summary>
internal sealed class ServerWatch : IDisposable
{
    private const string FileVariable = "KROBLE_WATCH";
    private const string HookVariable = "DOTNET_STARTUP_HOOKS";
    private const int RecordSize = sizeof(bool) + sizeof(float);

    private static readonly TimeSpan Period = TimeSpan.FromMilliseconds(10);

    private readonly FileStream _file;

    public ServerWatch(string path)
    {
        _file = new FileStream(path, FileMode.Create, FileAccess.ReadWrite, FileShare.ReadWrite);
        Environment.SetEnvironmentVariable(FileVariable, path);
        Environment.SetEnvironmentVariable(HookVariable, typeof(ServerWatch).Assembly.Location);
    }

    /// <summary>
    /// Returns the measurements since the last call, in milliseconds: how late each tick of a match was finished, and the pauses of all matches for
    /// garbage collection.
    /// </summary>
    public (List<float> Late, List<float> Pauses) ReadMeasurements()
    {
        var (late, pauses) = (new List<float>(), new List<float>());
        var reader = new BinaryReader(_file);
        for (var left = (_file.Length - _file.Position) / RecordSize; left > 0; left--)
            (reader.ReadBoolean() ? pauses : late).Add(reader.ReadSingle());
        return (late, pauses);
    }

    public void Dispose()
    {
        Environment.SetEnvironmentVariable(HookVariable, null);
        _file.Dispose();
    }

    /// <summary>Starts the measurements. This runs within the server.</summary>
    public static void Begin()
    {
        var path = Environment.GetEnvironmentVariable(FileVariable)!;
        var writer = new BinaryWriter(new FileStream(path, FileMode.Open, FileAccess.Write, FileShare.ReadWrite));
        // A queue, because matches that wait for each other or for the disk would be late only because of the measurements.
        var late = new ConcurrentQueue<float>();
        var listener = new MeterListener
        {
            InstrumentPublished = static (instrument, listener) =>
            {
                if (instrument.Name == "kroble.tick.lateness")
                    listener.EnableMeasurementEvents(instrument);
            },
        };
        listener.SetMeasurementEventCallback<double>((_, ms, _, _) => late.Enqueue((float)ms));
        listener.Start();
        new Thread(Run) { IsBackground = true, Name = "Watch" }.Start();

        void Run()
        {
            for (var previous = TimeSpan.Zero; ; Thread.Sleep(Period))
            {
                var total = GC.GetTotalPauseDuration();
                if (total > previous)
                    Write(isPause: true, (float)(total - previous).TotalMilliseconds);
                previous = total;
                while (late.TryDequeue(out var ms))
                    Write(isPause: false, ms);
                writer.Flush();
            }
        }

        void Write(bool isPause, float ms)
        {
            writer.Write(isPause);
            writer.Write(ms);
        }
    }
}
