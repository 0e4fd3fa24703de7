using Core.Coroutines;

namespace Client.Platform;

/// <summary>Settings that come with the content. Each kind has an interface of its own, by which it is asked for.</summary>
public interface IBaseScriptableConfig;

/// <summary>Settings as somebody has written them.</summary>
public abstract class BaseScriptableConfig : IBaseScriptableConfig
{
    /// <summary>Prepares them for those who ask. Of several entries with the same key the first one counts.</summary>
    public virtual void Init()
    {
    }
}

/// <summary>Gives the settings that come with the content.</summary>
public interface IScriptableConfigFactory : IDisposable
{
    /// <summary>Loads them, and ends when that is over.</summary>
    IEnumerator<YieldData> Initialize();

    /// <summary>None when there are no such settings, or not yet.</summary>
    TConfig? GetConfig<TConfig>()
        where TConfig : class, IBaseScriptableConfig;
}

/// <summary>Answers questions from one kind of settings.</summary>
public abstract class BaseSettingsAdapter<TConfig>(IScriptableConfigFactory configFactory)
    where TConfig : class, IBaseScriptableConfig
{
    /// <summary>Asked for until it is there.</summary>
    protected TConfig? ConfigHolder => field ??= configFactory.GetConfig<TConfig>();
}
