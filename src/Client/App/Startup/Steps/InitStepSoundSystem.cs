using Core.Client.Vellum.SoundSystem;
using Core.Logging;
using Game.Client.Vellum.GameViewEvents;
using Microsoft.Extensions.Logging;
using Screens.Events;
using Screens.Resources;

namespace Client.App;

/// <summary>Loads the sounds that are heard everywhere.</summary>
[InitStepOrder(1, typeof(InitStepResourceSystem))]
public sealed class InitStepSoundSystem(ISoundManager soundManager, ResourceManager resourceManager, ILogger log) : InitStepBase
{
    private static readonly string[] Banks = ["core_system_sounds_master", "core_common_sounds_menu", "core_common_sounds_buttons"];

    protected override void OnStart()
    {
        // A server without any sounds is one to play on all the same; one that can't deliver them is not.
        if (!Array.Exists(Banks, bank => resourceManager.Resolver.TryResolveResource(bank, out _)))
        {
            log.Info("The server has no sounds");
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
