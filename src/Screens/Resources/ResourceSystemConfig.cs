namespace Screens.Resources;

/// <summary>Settings of everything that is loaded.</summary>
public sealed record ContentConfig
{
    /// <summary>The bundles that came with the game lie loose, as they do while people work on it, and not in packs.</summary>
    public bool IsLocal { get; init; }

    /// <summary>Where the bundles lie that came with the game; without it all are downloaded.</summary>
    public string? TestPacksDirPath { get; init; }

    /// <summary>Makes one of those anew, by its path. Without it a damaged one is downloaded.</summary>
    public Action<string>? RestoreBundle { get; init; }

    public ResourceSystemConfig ResourcesSystemConfig { get; init; } = new();

    public DownloadManagerConfig DownloadManagerConfig { get; init; } = new();
}

/// <summary>How bundles are loaded and let go.</summary>
public sealed record ResourceSystemConfig
{
    public int RetryCount { get; init; } = 5;

    public ushort MaxParallelBundleTasks { get; init; } = 3;

    public int BundlesInitCacheSize { get; init; } = 100;

    public int AssetsInitCacheSize { get; init; } = 1000;

    /// <summary>In seconds. A bundle stays twice as long, in case that it is wanted again.</summary>
    public long UnusedBundleLifeTime { get; init; } = 300;

    /// <summary>In seconds.</summary>
    public long CleanUpDelay { get; init; } = 100;

    /// <summary>Lets every bundle go at once that nobody needs.</summary>
    public bool ForceCleanup { get; init; }

    /// <summary>Downloads everything anew after each start.</summary>
    public bool ClearCacheOnStart { get; init; }

    /// <summary>Downloads everything anew each time.</summary>
    public bool IgnoreCache { get; init; }

    public bool LogQueueState { get; init; }

    public bool IsOverridePlatform { get; init; }

    public RuntimePlatform OverridenPlatform { get; init; } = ResourceResolver.CurrentPlatform;

    /// <summary>Seconds that every bundle takes longer, to see how the game waits.</summary>
    public float FakeDownloadDelay { get; init; } = -1f;

    /// <summary>Asks for bundles without a query.</summary>
    public bool LeaveRemoteUrlAsIs { get; init; }
}

/// <summary>How single files are downloaded.</summary>
public sealed record DownloadManagerConfig
{
    public int RetryCount { get; init; } = 5;

    /// <summary>In seconds.</summary>
    public int DefaultTimeout { get; init; } = 60;

    /// <summary>Asks for files without a query.</summary>
    public bool IgnoreParameters { get; init; }
}
