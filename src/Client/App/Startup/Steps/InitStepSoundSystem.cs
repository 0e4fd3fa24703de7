/*
 * Prepares the sound mapper, loads the shared sound banks and then starts the menu music. The
 * calls are chained by callbacks: loading begins when the mapper is ready, and HandleLoaded
 * completes the step when the banks are loaded.
 */
using Core.Client.Vellum.SoundSystem;
using Game.Client.Vellum.GameViewEvents;
using Screens.Events;
using Screens.Resources;

namespace Client.App;

/// <summary>Loads the sounds that are used everywhere.</summary>
[InitStepOrder(1, typeof(InitStepResourceSystem))]
public sealed class InitStepSoundSystem(ISoundManager soundManager, IResourceManager resourceManager) : InitStepBase
{
    private static readonly string[] Banks = ["core_system_sounds_master", "core_common_sounds_menu", "core_common_sounds_buttons"];

    protected override void OnStart() => soundManager.Mapper.InitializeAsync(() => soundManager.Loader.LoadSounds(
        Banks,
        resourceManager.GetNotifier(CompositeDisposable)
            .OnSuccess(() => HandleLoaded(soundManager.Mapper))
            .OnFail(() => Fail(AppExceptionCode.Resources_SoundMasterBankFailToLoad))));

    private void HandleLoaded(ISoundEventMapper mapper)
    {
        // Applies the mapper's own mute flag again now that the banks are loaded, and before the
        // music event goes out.
        mapper.Mute(mapper.IsSoundMute);
        new GameViewEventMusicInMeta().Publish();
        Done();
    }
}
