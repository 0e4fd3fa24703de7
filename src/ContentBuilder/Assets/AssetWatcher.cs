using Core.Logging;
using Engine.Assets;
using Game.Common.Definitions.Models;
using Microsoft.Extensions.Logging;

namespace ContentBuilder.Assets;

/// <summary>Compiles drawings and sounds when their files are saved, and updates the drawings in the running game.</summary>
public sealed class AssetWatcher : IDisposable
{
    // Editors write a file in several steps.
    private static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(50);

    private readonly FileSystemWatcher _watcher;
    private readonly Timer _timer;
    private readonly Lock _work = new();
    private readonly Action _compile;

    /// <param name="contentFolder">The folder "content".</param>
    /// <param name="output">The folder with the bundles of the running game.</param>
    /// <param name="design">The definitions, from which the required assets follow.</param>
    /// <param name="log">The log for mistakes in the content.</param>
    public AssetWatcher(string contentFolder, string output, DefinitionsDto design, ILogger log)
    {
        _compile = () => Compile(contentFolder, output, design, log);
        _timer = new Timer(_ => _compile());
        _watcher = new FileSystemWatcher(contentFolder) { IncludeSubdirectories = true, InternalBufferSize = 1 << 16 };
        _watcher.Changed += (_, _) => Plan();
        _watcher.Created += (_, _) => Plan();
        _watcher.Deleted += (_, _) => Plan();
        _watcher.Renamed += (_, _) => Plan();
        try
        {
            _watcher.EnableRaisingEvents = true;
        }
        catch (IOException error)
        {
            // The system limits how many files can be watched, and other programs may have reached the limit. Players don't need this feature.
            log.Warn($"Changed drawings will only appear after a restart: {error.Message}");
        }
    }

    /// <summary>Compiles a damaged bundle again, and waits until it is done.</summary>
    public void Restore(string path)
    {
        lock (_work)
        {
            File.Delete(path);
            _compile();
        }
    }

    public void Dispose()
    {
        _watcher.Dispose();
        _timer.Dispose();
    }

    private void Plan() => _timer.Change(Pause, Timeout.InfiniteTimeSpan);

    private void Compile(string contentFolder, string output, DefinitionsDto design, ILogger log)
    {
        lock (_work)
        {
            try
            {
                // Each bundle is updated as soon as it is compiled, without waiting for the others.
                AssetCompiler.CompileTo(contentFolder, output, design, static _ => AssetBundle.RenewChanged());
            }
            catch (Exception error)
            {
                // The game continues with its current assets. The editor may also have moved the file for a moment.
                log.Error(error.Message);
            }
        }
    }
}
