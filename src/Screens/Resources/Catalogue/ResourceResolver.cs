using System.Diagnostics.CodeAnalysis;
using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Screens.Resources;

/// <summary>Finds what belongs to this platform.</summary>
public interface IResourceResolver
{
    IResourceDataFacade DataFacade { get; }

    bool TryResolveFile(long fileId, [NotNullWhen(true)] out PhysicalFile? file);

    bool TryResolveResource(string resourceId, [NotNullWhen(true)] out Resource? resource);

    /// <summary>What has to be loaded before, the deepest level last; none when there is nothing.</summary>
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
        _platform = GetName(platform);
        log.Info($"ConfigurePlatform: {platform} => {_platform}");
    }

    /// <summary>The one that this runs on.</summary>
    public static RuntimePlatform CurrentPlatform =>
        OperatingSystem.IsWindows() ? RuntimePlatform.Windows : OperatingSystem.IsMacOS() ? RuntimePlatform.MacOS : RuntimePlatform.Linux;

    public IResourceDataFacade DataFacade { get; }

    /// <summary>As the catalogue calls it.</summary>
    public static string GetName(RuntimePlatform platform) => platform switch
    {
        RuntimePlatform.MacOS => "standaloneosx",
        RuntimePlatform.Windows => "standalonewindows",
        RuntimePlatform.Linux => "standalonelinux",
        _ => throw new ArgumentOutOfRangeException(nameof(platform), platform, "No bundles are made for it"),
    };

    public bool TryResolveFile(long fileId, [NotNullWhen(true)] out PhysicalFile? file) =>
        DataFacade.TryGetFile(_platform, TestDataFacade.DefaultLocale, fileId, out file);

    public bool TryResolveResource(string resourceId, [NotNullWhen(true)] out Resource? resource) =>
        DataFacade.TryGetResource(_platform, TestDataFacade.DefaultLocale, resourceId, out resource);

    public bool TryResolveDependencies(PhysicalFile physicalFile, out ResourceDependencyQueue<PhysicalFile>? dependencies)
    {
        dependencies = null;
        if (DataFacade.ResourceTree.GetDependencies(physicalFile.FileId) is not { } levels)
            return true;
        var queue = new ResourceDependencyQueue<PhysicalFile>();
        foreach (var level in levels)
        {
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

/// <summary>What the game can run on.</summary>
public enum RuntimePlatform
{
    Linux,
    Windows,
    MacOS,
}
