/*
 * Compiles a single bundle from the content folder into a folder of its own beside the program,
 * then opens it.
 */
using ContentBuilder;
using ContentBuilder.Assets;
using Engine.Assets;
using Game.Common.Definitions.Models;

namespace Visual.Pictures;

/// <summary>Builds bundles from the current drawings.</summary>
internal static class DrawnBundles
{
    private static readonly string Content = ContentCompiler.FindFolder(AppContext.BaseDirectory);
    /// <summary>
    /// Compiled on the first use and shared by all later bundles.
    /// </summary>
    private static readonly Lazy<DefinitionsDto> Design = new(static () => ContentCompiler.Compile(Content).Definitions);

    /// <param name="getSource">Returns the source of the bundle. Nothing else is built.</param>
    public static AssetBundle Open(string url, Func<DefinitionsDto, IAssetSource> getSource) =>
        AssetBundle.Open(Path.Combine(Compile(url, getSource), AssetCompiler.Platform, $"{url}.{AssetCompiler.Locale}"));

    private static string Compile(string url, Func<DefinitionsDto, IAssetSource> getSource)
    {
        // Slashes become underscores, so "atlases/newcommon" is built in "drawn/atlases_newcommon"
        // and bundles do not mix.
        var folder = Path.Combine(AppContext.BaseDirectory, "drawn", url.Replace('/', '_'));
        AssetCompiler.CompileTo(Content, folder, [getSource(Design.Value)], []);
        return folder;
    }
}
