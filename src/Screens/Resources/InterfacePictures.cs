using Engine.Assets;
using Engine.Graphics;

namespace Screens.Resources;

/// <summary>The pictures that views name, from the bundles that came with the game. They can be found while this is there.</summary>
public sealed class InterfacePictures : IDisposable
{
    public const string Everything = "atlases/newcommon";

    /// <summary>The first that is there when everything is drawn anew.</summary>
    public const string LoadingScreen = "atlases/preloader/loading";

    private const string Atlas = "interface";
    private readonly AssetBundle _bundle;
    private readonly SpriteAtlasAsset _atlas;

    /// <param name="folder">Where the content builder has laid the bundles down.</param>
    /// <param name="bundle">Which of them.</param>
    public InterfacePictures(string folder, string bundle = Everything)
    {
        _bundle = AssetBundle.Open(GetPath(folder, bundle), readsPicturesLater: true);
        _atlas = _bundle.Load<SpriteAtlasAsset>(Atlas);
        SpriteLibrary.Add(_atlas);
    }

    public static bool Exist(string folder, string bundle) => File.Exists(GetPath(folder, bundle));

    public void Dispose()
    {
        SpriteLibrary.Remove(_atlas);
        _bundle.Dispose();
    }

    private static string GetPath(string folder, string bundle) =>
        Path.Combine(folder, ResourceResolver.GetName(ResourceResolver.CurrentPlatform), $"{bundle}.{TestDataFacade.DefaultLocale}");
}
