using Engine.Assets;
using Engine.Graphics;

namespace Screens.Resources;

/// <summary>The pictures that views name, from the bundles that came with the game. They can be found while this is there.</summary>
public sealed class InterfacePictures : IDisposable
{
    private const string Url = "atlases/newcommon";
    private const string Atlas = "interface";
    private readonly AssetBundle _bundle;
    private readonly SpriteAtlas _atlas;

    /// <param name="folder">Where the content builder has laid the bundles down.</param>
    public InterfacePictures(string folder)
    {
        var platform = ResourceResolver.GetName(ResourceResolver.CurrentPlatform);
        _bundle = AssetBundle.Open(Path.Combine(folder, platform, $"{Url}.{TestDataFacade.DefaultLocale}"), readsPicturesLater: true);
        _atlas = _bundle.Load<SpriteAtlas>(Atlas);
        SpriteLibrary.Add(_atlas);
    }

    public void Dispose()
    {
        SpriteLibrary.Remove(_atlas);
        _bundle.Dispose();
    }
}
