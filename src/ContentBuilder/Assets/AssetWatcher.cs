using Core.Logging;
using Engine.Assets;
using Game.Common.Definitions.Models;
using Microsoft.Extensions.Logging;

namespace ContentBuilder.Assets;

/// <summary>Compiles what is drawn as soon as it is saved, and shows it in the running game.</summary>
public sealed class AssetWatcher : IDisposable
{
    // Editors write in several steps.
    private static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(50);

    private readonly FileSystemWatcher _watcher;
    private readonly Timer _timer;
    private readonly Lock _work = new();
    private readonly Action _compile;

    /// <param name="contentFolder">The folder "content".</param>
    /// <param name="output">Where the bundles of the running game lie.</param>
    /// <param name="design">Tells what the game asks for.</param>
    /// <param name="log">Told what an author has to mend.</param>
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
            // Other programs watch as much as the system allows. Whoever only plays needs none of it.
            log.Warn($"What is drawn now shows with the next start: {error.Message}");
        }
    }

    /// <summary>Makes a bundle anew that was damaged. Whoever needs it waits as long.</summary>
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
                // Each shows as soon as it is there: a figure needn't wait for its portrait among all other icons.
                AssetCompiler.CompileTo(contentFolder, output, design, static _ => AssetBundle.RenewChanged());
            }
            catch (Exception error)
            {
                // The game goes on with what it has. An editor may just have moved the file away; then it comes back in a moment.
                log.Error(error.Message);
            }
        }
    }
}
