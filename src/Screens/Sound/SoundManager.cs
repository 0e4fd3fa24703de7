/*
 * Declares the sound services and SoundManager, which bundles a loader and an event mapper, and
 * owns both: disposing it disposes them.
 */
using Screens.Resources;

namespace Core.Client.Vellum.SoundSystem;

/// <summary>Plays sounds for game events.</summary>
public interface ISoundEventMapper : IDisposable
{
    bool IsSoundMute { get; }

    void InitializeAsync(Action onDone);

    void StopAllSounds(string groupId);

    void StopBackgroundMusic(bool immediate);

    void Mute(bool value);

    void PauseAllSounds(bool value);
}

/// <summary>Loads sounds before they are played.</summary>
public interface ISoundLoader : IDisposable
{
    void LoadSounds(IEnumerable<string> resourceIds, IResourceNotifier notifier);

    void LoadSounds(string resourceId, IResourceNotifier notifier);

    void UnloadSounds(IEnumerable<string> resourceIds);

    /// <summary>
    /// In AURELSoundLoader this gives back one request of LoadSounds. Two loads of an id therefore
    /// need two calls before its banks are unloaded.
    /// </summary>
    void UnloadSounds(string resourceId);
}

public interface ISoundManager : IDisposable
{
    ISoundLoader Loader { get; }

    ISoundEventMapper Mapper { get; }
}

public sealed class SoundManager(ISoundEventMapper mapper, ISoundLoader loader) : ISoundManager
{
    public ISoundLoader Loader { get; } = loader;

    public ISoundEventMapper Mapper { get; } = mapper;

    /// <summary>
    /// Neither service may be used elsewhere after this call, since the manager does not create
    /// them but still ends them.
    /// </summary>
    public void Dispose()
    {
        Loader.Dispose();
        Mapper.Dispose();
    }
}
