using ContentBuilder.Assets;
using Core.Logging;
using Engine.Hosting;
using Game.Common.Definitions.Models;
using Screens.Resources;

namespace Desktop;

/// <summary>
/// The pictures and sounds of the game, compiled from the files in "content". Drawings that change while the game is running are updated at once.
/// </summary>
internal sealed class GameAssets : IDisposable
{
    private readonly AssetWatcher _watcher;
    private readonly InterfacePictures _pictures;

    /// <param name="contentFolder">The folder "content".</param>
    /// <param name="folder">The result of <see cref="Make"/>.</param>
    /// <param name="design">The definitions, from which the required assets follow.</param>
    public GameAssets(string contentFolder, string folder, DefinitionsDto design)
    {
        Folder = folder;
        _pictures = new InterfacePictures(Folder);
        _watcher = new AssetWatcher(contentFolder, Folder, design, LogManager.GetLogger<GameAssets>());
    }

    /// <summary>The folder with the catalogue and the bundles.</summary>
    public string Folder { get; }

    /// <summary>Compiles everything that has changed. If nothing was compiled before, this takes half a minute.</summary>
    /// <param name="contentFolder">The folder "content".</param>
    /// <param name="compiled">The folder for the compiled content.</param>
    /// <param name="design">The definitions, from which the required assets follow.</param>
    /// <param name="onProgress">Called with the progress from 0 to 1, on any thread.</param>
    /// <returns>The folder with the catalogue and the bundles.</returns>
    public static string Make(string contentFolder, string compiled, DefinitionsDto design, Action<float> onProgress)
    {
        var folder = Path.Combine(compiled, AssetCompiler.Folder);
        if (AssetCompiler.CompileTo(contentFolder, folder, design, onProgress).NewBundles.Count > 0)
        {
            // Drawing takes a gigabyte of memory, which the game doesn't need any more.
            FreedMemory.GiveBack();
        }
        return folder;
    }

    /// <inheritdoc cref="AssetWatcher.Restore"/>
    public void Restore(string path) => _watcher.Restore(path);

    public void Dispose()
    {
        _watcher.Dispose();
        _pictures.Dispose();
    }
}
