using Core.Client.Vellum.SoundSystem;
using Game.Client.Vellum.GameViewEvents;
using Screens.Events;
using Screens.Resources;

namespace Client.App;

/// <summary>Loads the sounds that are heard everywhere.</summary>
/// <param name="resourceManager">Has them.</param>
/// <param name="soundManager">None where nothing can be heard.</param>
[InitStepOrder(1, typeof(InitStepResourceSystem))]
public sealed class InitStepSoundSystem(IResourceManager resourceManager, ISoundManager? soundManager = null) : InitStepBase
{
    private static readonly string[] Banks = ["core_system_sounds_master", "core_common_sounds_menu", "core_common_sounds_buttons"];

    protected override void OnStart()
    {
        if (soundManager is null)
        {
            Done();
            return;
        }
        soundManager.Mapper.InitializeAsync(() => soundManager.Loader.LoadSounds(Banks, resourceManager.GetNotifier(CompositeDisposable)
            .OnSuccess(() => HandleLoaded(soundManager.Mapper))
            .OnFail(() => Fail(AppExceptionCode.Resources_SoundMasterBankFailToLoad))));
    }

    private void HandleLoaded(ISoundEventMapper mapper)
    {
        mapper.Mute(mapper.IsSoundMute);
        new GameViewEventMusicInMeta().Publish();
        Done();
    }
}
