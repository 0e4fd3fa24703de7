/*
 * Answers catalogue lookups for one platform, fixed at construction, and for the default language.
 * Lookups of bundles and resources add these two values to the caller's id and go to the data
 * facade, which holds the data. Dependencies take two steps: the facade's tree gives levels of
 * bundle ids, and each id is then resolved to its build. Nothing is cached here, so answers follow
 * a catalogue that is replaced later.
 */
using System.Diagnostics.CodeAnalysis;
using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Screens.Resources;

/// <summary>Finds the bundles and assets for the current platform.</summary>
public interface IResourceResolver
{
    IResourceDataFacade DataFacade { get; }

    bool TryResolveFile(long fileId, [NotNullWhen(true)] out PhysicalFile? file);

    bool TryResolveResource(string resourceId, [NotNullWhen(true)] out Resource? resource);

    /// <summary>Finds the bundles that must be loaded first, in levels from direct to indirect ones; null if there are none.</summary>
    bool TryResolveDependencies(PhysicalFile physicalFile, out ResourceDependencyQueue<PhysicalFile>? dependencies);

    bool TryGetAllResourceForFile(long fileId, [NotNullWhen(true)] out IReadOnlyList<string>? resourceIds);
}

/// <inheritdoc cref="IResourceResolver"/>
public sealed class ResourceResolver : IResourceResolver
{
    private readonly string _platform;

    public ResourceResolver(IResourceDataFacade dataFacade, ILogger log, RuntimePlatform platform)
    {
        DataFacade = dataFacade;
        // Throws for a platform without a catalogue name. InterfacePictures uses the same names as
        // folder names, so changing one affects the lookup of files on disk too.
        _platform = GetName(platform);
        log.Info($"ConfigurePlatform: {platform} => {_platform}");
    }

    /// <summary>
    /// Any system other than Windows and macOS counts as Linux.
    /// </summary>
    public static RuntimePlatform CurrentPlatform =>
        OperatingSystem.IsWindows() ? RuntimePlatform.Windows : OperatingSystem.IsMacOS() ? RuntimePlatform.MacOS : RuntimePlatform.Linux;

    public IResourceDataFacade DataFacade { get; }

    /// <summary>Returns the platform's name in the catalogue.</summary>
    public static string GetName(RuntimePlatform platform) => platform switch
    {
        RuntimePlatform.MacOS => "standaloneosx",
        RuntimePlatform.Windows => "standalonewindows",
        RuntimePlatform.Linux => "standalonelinux",
        _ => throw new ArgumentOutOfRangeException(nameof(platform), platform, "There are no bundles for this platform"),
    };

    public bool TryResolveFile(long fileId, [NotNullWhen(true)] out PhysicalFile? file) =>
        DataFacade.TryGetFile(_platform, TestDataFacade.DefaultLocale, fileId, out file);

    public bool TryResolveResource(string resourceId, [NotNullWhen(true)] out Resource? resource) =>
        DataFacade.TryGetResource(_platform, TestDataFacade.DefaultLocale, resourceId, out resource);

    /// <summary>
    /// True with a null queue means that nothing has to be loaded first; false means that a
    /// dependency has no build for this platform. The queue is assigned only when complete, so a
    /// failure never exposes part of it.
    /// </summary>
    public bool TryResolveDependencies(PhysicalFile physicalFile, out ResourceDependencyQueue<PhysicalFile>? dependencies)
    {
        dependencies = null;
        if (DataFacade.ResourceTree.GetDependencies(physicalFile.FileId) is not { } levels)
            return true;
        var queue = new ResourceDependencyQueue<PhysicalFile>();
        foreach (var level in levels)
        {
            // The tree yields the deepest level first, and each level added here goes on top,
            // which reverses the order. If A needs B and B needs C, the tree yields [C], [B] and
            // this queue yields [B], [C].
            var files = queue.AddLevel();
            foreach (var id in level)
            {
                if (!TryResolveFile(id, out var file))
                    return false;
                files.Add(file);
            }
        }
        dependencies = queue;
        return true;
    }

    public bool TryGetAllResourceForFile(long fileId, [NotNullWhen(true)] out IReadOnlyList<string>? resourceIds) =>
        DataFacade.TryGetAllResourceForFile(fileId, out resourceIds);
}

/// <summary>The platforms that the game runs on.</summary>
public enum RuntimePlatform
{
    Linux,
    Windows,
    MacOS,
}
