/*
 * Turns the steps of a tutorial script into something visible. Each view listens in Rules to the
 * signals of its step model and passes them on: to a hint or finger model opened through the UI
 * manager, to player views and the HUD's input, or to the figures of the map. The hint and finger
 * views own the UI model they opened and dispose it when they are destroyed.
 */
using Client.Hud.Main;
using Core.Client.UI;
using Core.Logging;
using Engine;
using Game.Client.Fight.Tutorial.Client.ScenarioSteps.Animations;
using Game.Client.Fight.Tutorial.Client.ScenarioSteps.GuiElements;
using Game.Client.Fight.Tutorial.Client.ScenarioSteps.StatusEffects;
using Game.Client.UI.Models.Tutorial;
using Game.Client.Vellum.UI.ViewModels.Tutorial;
using Game.Common.Entities;
using Game.Common.Fight.Tutorial;
using KrobleView;
using KrobleView.MatchView;

// Views for the steps of a script.

namespace Game.Client.Vellum.Fight.Tutorial.MatchScenarios
{
    public sealed partial class HintScenarioStepView : View<HintScenarioStep>
    {
        private TutorialHintModel? _hintModel;

        [Authored(false)]
        public IUIManager UIManager { get; private set; } = null!;

        public override void OnStart()
        {
            base.OnStart();
            _hintModel = UIManager.ShowView<TutorialHintViewModel, TutorialHintModel>();
        }

        public override void Rules(ListenerContext context)
        {
            base.Rules(context);
            // A hint that arrives before OnStart has opened the view is dropped, as the model is
            // still null.
            context.For(this).On(view => view.Model!.UpdateHintModel).Called(hint => _hintModel?.Show(hint));
        }

        protected override void OnDestroy()
        {
            base.OnDestroy();
            // The pattern also rejects null, for a step that ends before OnStart. A model that is
            // not initialized is left alone.
            if (_hintModel is { IsInitialized: true })
                _hintModel.Dispose();
        }
    }

    /// <summary>Removes the player from the screen for the rest of the match.</summary>
    public sealed partial class PlayerDisabledScenarioStepView : View<PlayerDisabledScenarioStep>
    {
        private MainHUDViewModel? _mainHud;

        public override void Rules(ListenerContext context)
        {
            base.Rules(context);
            context.For(this).On(view => view.Model!.IsDead).Called(id => TriggerViewVisibility(id, false));
            context.For(this).On(view => view.Model!.IsAlive).Called(id => TriggerViewVisibility(id, true));
        }

        /// <summary>
        /// Handles both signals, and either one switches the HUD's input off. The player is looked
        /// up by net id; if no view has that id, only the input changes.
        /// </summary>
        private void TriggerViewVisibility(int playerId, bool isVisible)
        {
            if (this.GetAll<PlayerView>().Find(view => view.Model?.NetPlayerOwnerNetId == playerId) is { } player)
            {
                player.SceneObject.SetActive(isVisible);
                player.DestroySelf();
            }
            // The HUD is searched for until it is found and then kept. While there is none, the
            // input setting is left out for that call.
            _mainHud ??= TutorialMatchScenarioManagerView.FindMainHud();
            if (_mainHud is not null)
                _mainHud.IsEnableInput = false;
        }
    }
}

namespace Game.Client.Vellum.Fight.Tutorial.MatchScenarios.TutorialAnimations
{
    public sealed partial class FingerTooltipScenarioStepView : View<FingerTooltipScenarioStep>
    {
        private TutorialFingerModel? _fingerModel;

        [Authored(false)]
        public IUIManager UIManager { get; private set; } = null!;

        public override void Rules(ListenerContext context)
        {
            base.Rules(context);
            context.For(this).On(view => view.Model!.SetupFingerTooltip).Called(tooltip =>
            {
                // Opened with the first tooltip and reused for later ones, so a step without
                // tooltips shows no finger view.
                _fingerModel ??= UIManager.ShowView<TutorialFingerViewModel, TutorialFingerModel>();
                if (_fingerModel is not null)
                    _fingerModel.ActiveTooltip = tooltip;
            });
        }

        protected override void OnDestroy()
        {
            base.OnDestroy();
            if (_fingerModel is { IsInitialized: true })
                _fingerModel.Dispose();
        }
    }

    /// <summary>Plays the animations of the location's figures that the script asks for.</summary>
    public sealed partial class SkeltaAnimationStepView : View<SkeltaAnimationStep>
    {
        [Tracked, Authored(false)] public partial SkeltaAnimationObjectManager SkeltaAnimationObjectManager { get; private set; }

        public override void Rules(ListenerContext context)
        {
            base.Rules(context);
            context.For(this).On(view => view.Model!.PlayAnimations).Called(PlayAnimation);
            context.For(this).On(view => view.Model!.HideAnimations).Called(HideAnimations);
        }

        /// <summary>
        /// Plays the tracks one after the other, and only the last may loop. With tracks walk, wave
        /// and idle, a forced start and an idle ending, walk replaces the current animation at
        /// once, wave and idle are queued, and idle loops. An empty or missing list changes
        /// nothing.
        /// </summary>
        private static void PlayAnimationList(SkeltaMapAnimationView animation, SkeltaAnimationStepSettings settings)
        {
            if (settings.TrackNamesList is not { Length: > 0 } tracks)
                return;
            var isLooping = settings.IsLastAnimationIdle;
            for (var i = 0; i < tracks.Length; i++)
            {
                var isLast = i == tracks.Length - 1;
                // If the forced switch returns null, the first track is queued like the others. A
                // single track is both first and last, so it can loop right away.
                if (i == 0 && settings.IsForceStart && animation.ForceSwitchAnimation(tracks[0]!, settings.FirstTrackMixDuration) is { } entry)
                    entry.IsLoop = isLast && isLooping;
                else
                    animation.QueueAnimation(tracks[i]!, isLast && isLooping, i == 0 ? settings.FirstTrackMixDuration : 0f);
            }
        }

        private void PlayAnimation(SeveralSettingsContainer container)
        {
            foreach (var settings in container.AnimationStepSettings ?? [])
            {
                if (!SkeltaAnimationObjectManager.InteractiveAnimations.TryGetValue(settings!.AnimationName!, out var animation))
                {
                    Log.Error($"There no interactive animation in animation level def for current map => {settings.AnimationName}");
                    // An unknown name ends the whole call: figures earlier in the list keep
                    // playing, later ones aren't reached.
                    return;
                }
                // HideAnimations may have switched the object off before.
                animation.SceneObject.SetActive(true);
                PlayAnimationList(animation, settings);
            }
        }

        private void HideAnimations(SeveralAnimationToHide container)
        {
            foreach (var name in container.AnimationToHide ?? [])
            {
                if (!SkeltaAnimationObjectManager.InteractiveAnimations.TryGetValue(name!, out var animation))
                {
                    Log.Error("There no interactive animation in animation level def for current map");
                    return;
                }
                animation.SceneObject.SetActive(false);
            }
        }
    }
}
