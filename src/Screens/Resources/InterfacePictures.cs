using Engine.Assets;
using Engine.Graphics;

namespace Screens.Resources;

/// <summary>The sprites for view files, from one of the bundles that came with the game. Views find them until this is disposed.</summary>
public sealed class InterfacePictures : IDisposable
{
    public const string Everything = "atlases/newcommon";

    /// <summary>The bundle with the pictures of the loading screen. It is built first when all drawings are rebuilt.</summary>
    public const string LoadingScreen = "atlases/preloader/loading";

    private const string Atlas = "interface";
    private readonly AssetBundle _bundle;
    private readonly SpriteAtlasAsset _atlas;

    /// <param name="folder">The folder that the content builder has written.</param>
    /// <param name="bundle">The name of the bundle.</param>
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
