/*
 * Loads the content's settings and indexes them by the interfaces they implement. Initialize is a
 * coroutine that starts Load and then waits, while the callbacks of the resource manager register
 * the result and clear _isInitializing to end the wait. GetConfig answers from the finished index,
 * and Dispose abandons both the load and the index.
 */
using Core.Coroutines;
using Core.Logging;
using Core.Rx;
using Core.Rx.IoC;
using Microsoft.Extensions.Logging;
using Screens.Resources;

namespace Client.Platform;

/// <inheritdoc cref="IScriptableConfigFactory"/>
public sealed class ScriptableConfigCustomFactory(IResourceManager resourceManager, ILogger log) : IScriptableConfigFactory
{
    private ICompositeDisposable? _compositeDisposable;
    private Dictionary<Type, BaseScriptableConfig>? _configs;
    private bool _isInitializing;

    public IEnumerator<YieldData> Initialize()
    {
        // Stands outside the try, so that a rejected call doesn't run the finally block and clear
        // the flag of the load in progress.
        if (_isInitializing)
        {
            log.Error("New initialization call before previous was resolved");
            yield break;
        }
        _compositeDisposable?.Dispose();
        _compositeDisposable = RxExtensions.CreateCompositeDisposable();
        // Set before Load, because a callback or an error may clear it during that call. Set
        // afterwards, it would stay true and the loop would never end.
        _isInitializing = true;
        Load(_compositeDisposable);
        try
        {
            while (_isInitializing)
                yield return 0f;
        }
        finally
        {
            // An error in the lobby drops the load without a callback. The next visit has to start it again.
            _isInitializing = false;
        }
    }

    public TConfig? GetConfig<TConfig>()
        where TConfig : class, IBaseScriptableConfig
    {
        // Only interfaces are keys, so asking for a concrete class finds nothing.
        if (_configs?.GetValueOrDefault(typeof(TConfig)) is { } config)
            return config as TConfig;
        log.Error($"Config type {typeof(TConfig).Name} {(_configs is null ? "was requested but config factory not initialized" : "wasn't registered")}");
        return null;
    }

    public void Dispose()
    {
        _isInitializing = false;
        _compositeDisposable?.Dispose();
        _compositeDisposable = null;
        _configs = null;
    }

    private void Load(ICompositeDisposable owner)
    {
        try
        {
            resourceManager.LoadAsync<ScriptableConfigHolder>(SettingsAssets.ResourceId, resourceManager.GetNotifier(owner)
                .OnSuccess<ScriptableConfigHolder>(holder =>
                {
                    Register(holder);
                    // The registered configs stay in memory without the resource.
                    resourceManager.Unload(SettingsAssets.ResourceId);
                    // Cleared last, so that the coroutine doesn't end before Register has run.
                    _isInitializing = false;
                })
                .OnFail(() =>
                {
                    log.Error("Unable to load config holder for ScriptableConfigHolder");
                    _isInitializing = false;
                }));
        }
        catch (Exception exception)
        {
            // The caller would otherwise wait forever.
            log.Error("Scriptable object holder wasn't load", exception);
            _isInitializing = false;
        }
    }

    private void Register(ScriptableConfigHolder? holder)
    {
        if (holder?.InAssetBundleObjectConfigs is not { } all)
        {
            // Settings from an earlier load, if there are any, stay in use.
            log.Error("Config holder ScriptableConfigHolder wasn't setup correctly or loaded with errors");
            return;
        }
        var configs = new Dictionary<Type, BaseScriptableConfig>();
        // Leaves out the null entries that ScriptableConfigHolder.Read puts in place of invalid
        // settings.
        foreach (var config in all.OfType<BaseScriptableConfig>())
        {
            config.Init();
            foreach (var type in config.GetType().GetInterfaces())
            {
                // The shared base interface would fit every config, so it isn't a key. If two
                // configs have another interface in common, the first one wins.
                if (type != typeof(IBaseScriptableConfig) && type.IsAssignableTo(typeof(IBaseScriptableConfig)))
                    configs.TryAdd(type, config);
            }
        }
        _configs = configs;
    }
}
