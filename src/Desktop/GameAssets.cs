using ContentBuilder.Assets;
using Core.Logging;
using Engine.Hosting;
using Game.Common.Definitions.Models;
using Screens.Resources;

namespace Desktop;

/// <summary>Everything that can be seen and heard, made of the files in "content". What is drawn while the game runs shows at once.</summary>
internal sealed class GameAssets : IDisposable
{
    private readonly AssetWatcher _watcher;
    private readonly InterfacePictures _pictures;

    /// <param name="contentFolder">The folder "content".</param>
    /// <param name="folder">What <see cref="Make"/> has made of it.</param>
    /// <param name="design">Tells what the game will ask for.</param>
    public GameAssets(string contentFolder, string folder, DefinitionsDto design)
    {
        Folder = folder;
        _pictures = new InterfacePictures(Folder);
        _watcher = new AssetWatcher(contentFolder, Folder, design, LogManager.GetLogger<GameAssets>());
    }

    /// <summary>With the catalogue and the bundles.</summary>
    public string Folder { get; }

    /// <summary>Draws and plays everything that has changed, which takes half a minute when all of it is new.</summary>
    /// <param name="contentFolder">The folder "content".</param>
    /// <param name="compiled">Gets everything.</param>
    /// <param name="design">Tells what the game will ask for.</param>
    /// <param name="onProgress">Told how much is done, on any thread.</param>
    /// <returns>Where it lies.</returns>
    public static string Make(string contentFolder, string compiled, DefinitionsDto design, Action<float> onProgress)
    {
        var folder = Path.Combine(compiled, AssetCompiler.Folder);
        if (AssetCompiler.CompileTo(contentFolder, folder, design, onProgress).NewBundles.Count > 0)
        {
            // Drawing takes a gigabyte, of which the game needs nothing.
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
