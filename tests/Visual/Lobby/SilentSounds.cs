/*
 * Stands in for the sound manager, its loader and its mapper with a single object whose methods
 * return at once, so that scenes run without playing anything.
 */
using Core.Client.Vellum.SoundSystem;
using Screens.Resources;

namespace Visual.Lobby;

/// <summary>Plays no sounds, but stores whether they are muted.</summary>
public sealed class SilentSounds : ISoundManager, ISoundEventMapper, ISoundLoader
{
    public ISoundLoader Loader => this;

    public ISoundEventMapper Mapper => this;

    public bool IsSoundMute { get; private set; }

    public void Mute(bool value) => IsSoundMute = value;

    /// <summary>
    /// Calls back before it returns, so the caller's next step runs inside this call.
    /// </summary>
    public void InitializeAsync(Action onDone) => onDone();

    public void StopAllSounds(string groupId)
    {
    }

    public void StopBackgroundMusic(bool immediate)
    {
    }

    public void PauseAllSounds(bool value)
    {
    }

    /// <summary>
    /// Leaves the notifier untouched, so nobody may wait for it here.
    /// </summary>
    public void LoadSounds(IEnumerable<string> resourceIds, IResourceNotifier notifier)
    {
    }

    public void LoadSounds(string resourceId, IResourceNotifier notifier)
    {
    }

    public void UnloadSounds(IEnumerable<string> resourceIds)
    {
    }

    public void UnloadSounds(string resourceId)
    {
    }

    public void Dispose()
    {
    }
}
