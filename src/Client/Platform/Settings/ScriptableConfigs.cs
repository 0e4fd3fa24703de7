using Core.Coroutines;

namespace Client.Platform;

/// <summary>Settings that come with the content. Each kind has its own interface, by which it is requested.</summary>
public interface IBaseScriptableConfig;

/// <summary>The base class of settings that are read from a file.</summary>
public abstract class BaseScriptableConfig : IBaseScriptableConfig
{
    /// <summary>Prepares the settings after loading.</summary>
    public virtual void Init()
    {
    }
}

/// <summary>Loads and provides the settings that come with the content.</summary>
public interface IScriptableConfigFactory : IDisposable
{
    /// <summary>Loads the settings, and ends when they are available or loading has failed. Must be disposed if it is stopped earlier.</summary>
    IEnumerator<YieldData> Initialize();

    /// <summary>Returns null if the settings don't exist or aren't loaded yet.</summary>
    TConfig? GetConfig<TConfig>()
        where TConfig : class, IBaseScriptableConfig;
}

/// <summary>The base class of services that read one kind of settings.</summary>
public abstract class BaseSettingsAdapter<TConfig>(IScriptableConfigFactory configFactory)
    where TConfig : class, IBaseScriptableConfig
{
    /// <summary>Null until the settings are loaded.</summary>
    protected TConfig? ConfigHolder => field ??= configFactory.GetConfig<TConfig>();
}
