/*
 * Backs a mute button that players see during the tutorial. A click asks the sound manager's
 * mapper for the opposite of the current state, and IsSoundMute is then read back from the mapper,
 * so the button shows what the sound system reports.
 */
using Core.Client.UI;
using Core.Client.Vellum.SoundSystem;
using Core.Client.Vellum.UI;
using Game.Client.UI.Models.Tutorial;
using Microsoft.Extensions.Logging;

namespace Game.Client.UI.Models.Tutorial
{
    public sealed class TutorialHudModel(ILogger log) : ModelBase<TutorialHudModel>(log);
}

namespace Game.Client.Vellum.UI.ViewModels.Tutorial
{
    /// <summary>A button that mutes the sound, since new players haven't seen the settings yet.</summary>
    public sealed partial class TutorialHudViewModel(TutorialHudModel model, ILogger log, ISoundManager? soundManager = null)
        : ViewModelBase<TutorialHudModel, TutorialHudViewModel>(model, log)
    {
        [Observable] public partial bool IsSoundMute { get; private set; }

        public void SoundEnableClickHandler()
        {
            soundManager?.Mapper.Mute(!IsSoundMute);
            Synchronize();
        }

        protected override void OnInitialize()
        {
            base.OnInitialize();
            Synchronize();
        }

        /// <summary>
        /// Without a sound manager this gives true, so the button reads as muted and clicks leave
        /// it so.
        /// </summary>
        private void Synchronize() => IsSoundMute = soundManager?.Mapper.IsSoundMute ?? true;
    }
}
