using Client.Platform;
using Client.Themes;
using ContentBuilder;
using Game.Common.Definitions;
using Game.Server.Definitions;

namespace Visual;

/// <summary>The content of the game. It is loaded again if necessary, because tests of matches load other content.</summary>
public static class GameData
{
    private static readonly Lazy<GameContent> Content = new(static () => ContentCompiler.Compile(ContentCompiler.FindFolder(AppContext.BaseDirectory)));

    public static ThemesModule Themes => new(Path.Combine(ContentCompiler.FindFolder(AppContext.BaseDirectory), "themes.json"));

    /// <summary>Returns a configuration in "settings.json".</summary>
    public static T GetSettings<T>() => ScriptableConfigHolder.Read(
        File.ReadAllBytes(Path.Combine(ContentCompiler.FindFolder(AppContext.BaseDirectory), "settings.json")))
        .InAssetBundleObjectConfigs!.OfType<T>().First();

    public static GameContent Load()
    {
        if (BaseDataFacade.Instance.Hash != Content.Value.Definitions.Hash)
            BaseDataFacade.Instance.InitFromDto(Content.Value.Definitions);
        return Content.Value;
    }
}
