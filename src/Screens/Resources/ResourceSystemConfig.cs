namespace Screens.Resources;

/// <summary>Settings for loading content.</summary>
public sealed record ContentConfig
{
    /// <summary>Whether the bundles that came with the game are single files instead of packs.</summary>
    public bool IsLocal { get; init; }

    /// <summary>The folder with the bundles that came with the game. If null, all bundles are downloaded.</summary>
    public string? TestPacksDirPath { get; init; }

    /// <summary>Rebuilds one of these bundles if it is damaged, given its path. If null, a damaged one is downloaded.</summary>
    public Action<string>? RestoreBundle { get; init; }

    public ResourceSystemConfig ResourcesSystemConfig { get; init; } = new();

    public DownloadManagerConfig DownloadManagerConfig { get; init; } = new();
}

/// <summary>Settings for loading and unloading bundles.</summary>
public sealed record ResourceSystemConfig
{
    public int RetryCount { get; init; } = 5;

    public ushort MaxParallelBundleTasks { get; init; } = 3;

    public int BundlesInitCacheSize { get; init; } = 100;

    public int AssetsInitCacheSize { get; init; } = 1000;

    /// <summary>In seconds. Unused bundles are kept for twice this time, in case they are needed again.</summary>
    public long UnusedBundleLifeTime { get; init; } = 300;

    /// <summary>The interval between two clean-ups, in seconds.</summary>
    public long CleanUpDelay { get; init; } = 100;

    /// <summary>Whether to unload bundles as soon as they are unused.</summary>
    public bool ForceCleanup { get; init; }

    /// <summary>Whether to delete the cached bundles on each start.</summary>
    public bool ClearCacheOnStart { get; init; }

    /// <summary>Whether to download bundles even if they are cached.</summary>
    public bool IgnoreCache { get; init; }

    public bool LogQueueState { get; init; }

    public bool IsOverridePlatform { get; init; }

    public RuntimePlatform OverridenPlatform { get; init; } = ResourceResolver.CurrentPlatform;

    /// <summary>An artificial delay before each bundle, in seconds, to see how the game waits.</summary>
    public float FakeDownloadDelay { get; init; } = -1f;

    /// <summary>Whether to request bundles without a query string in <see cref="ResourceSystemMode.Remote"/> mode.</summary>
    public bool LeaveRemoteUrlAsIs { get; init; }
}

/// <summary>Settings for downloading single files.</summary>
public sealed record DownloadManagerConfig
{
    public int RetryCount { get; init; } = 5;

    /// <summary>In seconds.</summary>
    public int DefaultTimeout { get; init; } = 60;

    /// <summary>Whether to request files without a query string.</summary>
    public bool IgnoreParameters { get; init; }
}
