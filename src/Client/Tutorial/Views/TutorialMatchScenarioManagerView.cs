/*
 * Connects the tutorial script with the HUD and creates the views of its steps. Most rules only
 * record what the script wants, in _waitingParts, _waitingAttackStyle and _hasWeapon, and Update
 * applies it when its targets exist. Milestones from analytic steps take a separate path and are
 * published at once with their time.
 */
using Client.Hud.Main;
using Core.Client.Vellum.UI;
using Engine;
using Game.Client.Fight.Tutorial.Client;
using Game.Client.Fight.Tutorial.Client.ScenarioSteps;
using Game.Client.Fight.Tutorial.Client.ScenarioSteps.Animations;
using Game.Client.Fight.Tutorial.Client.ScenarioSteps.GuiElements;
using Game.Client.Fight.Tutorial.Client.ScenarioSteps.StatusEffects;
using Game.Client.Fight.Tutorial.Client.ScenarioSteps.StickTutorial;
using Game.Client.Vellum.Fight.Tutorial.MatchScenarios.TutorialAnimations;
using Game.Common.Entities;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Input;
using Game.Common.Fight.SignalParameters;
using Game.Common.Fight.Tutorial;
using KrobleView.MatchView;
using Screens.Events;
using HudParts = Client.Hud.Main.MainHUDViewModel.MainHudPartsEnum;

namespace Game.Client.Vellum.Fight.Tutorial.MatchScenarios;

/// <summary>
/// Shows and hides parts of the HUD for the script, and creates views for its steps. Changes that arrive before the HUD exists are applied later.
/// </summary>
public sealed partial class TutorialMatchScenarioManagerView : KrobleView.View<TutorialMatchScenarioManager>
{
    /// <summary>
    /// Holds the last wish for each part, so showing and then hiding a part between two updates
    /// only hides it.
    /// </summary>
    private readonly Dictionary<HudParts, bool> _waitingParts = [];
    private MainHUDViewModel? _mainHud;
    private TutorialBoolBoolParameters? _waitingAttackStyle;
    private float? _firstMilestone;
    private bool _hasWeapon;

    [Tracked, Authored(false)] public partial MatchStaticParameters? MatchStaticParameters { get; private set; }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For<HidePlayerKroblesCountStep>().On(step => step.OnStepStateChanged).Called(state =>
        {
            if (state == ScenarioStepState.Finished)
                HideAllPlayersKroblesCount();
        });
        context.For(this).On(view => view.Model!.SetWeaponAvailable).Called(() =>
        {
            _hasWeapon = true;
            Show(HudParts.AttackStick, true);
        });
        context.For(this).On(view => view.Model!.ShowMoveStick).Called(isShown => Show(HudParts.MovementStick, isShown));
        // Only the latest style is kept, until Update finds an input entity to give it to.
        context.For(this).On(view => view.Model!.AttackStyleMainWeaponSignal).Called(style => _waitingAttackStyle = style);
        context.For(this).On(view => view.Model!.RageVisibilityChanged).Called(isShown => Show(HudParts.RageMode, isShown));
        context.For(this).On(view => view.Model!.PerksVisibilitySignal).Called(perks =>
        {
            Show(HudParts.Perk1, perks.Item1);
            Show(HudParts.Perk2, perks.Item2);
        });
        context.For(this).On(view => view.Model!.PerksCooldownChangedSignal).Called(
            change => Model!.SetPerksCooldown(change.PerkCooldown, change.ResetCooldown));
        context.For(this).On(view => view.Model!.HideAllMainHudControls).Called(() =>
        {
            // Older requests are dropped, or they could show a part again after everything is
            // hidden.
            _waitingParts.Clear();
            Show(HudParts.All, false);
        });
        context.For<AnalyticScenarioStep>().On(step => step.AnalyticsSignal).Called(Report);
        Bind<TutorialIntroScenarioStep, TutorialIntroScenarioStepView>(context);
        Bind<HintScenarioStep, HintScenarioStepView>(context);
        Bind<SkeltaAnimationStep, SkeltaAnimationStepView>(context);
        Bind<PlayerDisabledScenarioStep, PlayerDisabledScenarioStepView>(context);
        Bind<FingerTooltipScenarioStep, FingerTooltipScenarioStepView>(context);
    }

    protected override void Update()
    {
        // Repeated in each frame and before the HUD check, so it needs no HUD and also reaches a
        // player view that is created later.
        this.GetAll<PlayerView>().Find(static player => player.IsCurrent)?.ChangeWeaponVisibility(_hasWeapon);
        // The search runs in each frame until it succeeds; until then the waiting changes stay
        // where they are.
        if (_mainHud is null && (_mainHud = FindMainHud()) is null)
            return;
        if (_waitingParts.Count > 0)
        {
            foreach (var (part, isShown) in _waitingParts)
                _mainHud.ChangeHUDPartsVisibility(part, isShown);
            _waitingParts.Clear();
        }
        // The style is kept for a later frame if there is no input entity yet. If there are
        // several, the first gets it.
        if (_waitingAttackStyle is { } style && this.GetAll<InputManagerTutorialEntity>() is [var input, ..])
        {
            input.SetAttackStyle(style.Item1, style.Item2);
            _waitingAttackStyle = null;
        }
    }

    /// <summary>
    /// Goes through the roots of all scenes and their children, and gives null if no HUD view is
    /// there. Callers keep what they find, as the search covers whole object trees.
    /// </summary>
    internal static MainHUDViewModel? FindMainHud() => SceneManager.Scenes.SelectMany(static scene => scene.Roots)
        .SelectMany(static root => root.SceneObject.GetComponentsInChildren<ViewBase<MainHUDViewModel>>())
        .FirstOrDefault()?.ViewModel;

    /// <summary>
    /// Creates a TView for each TStep when that step is created, and makes the step its model. A
    /// new kind of step with a view needs its own Bind call in Rules.
    /// </summary>
    private void Bind<TStep, TView>(ListenerContext context)
        where TStep : BaseScenarioStep
        where TView : KrobleView.View<TStep> =>
        context.For<TStep>().When(LifetimeEventType.Created).Do(step => this.Create<TView>(view => view.Model = step));

    private void Show(HudParts part, bool isShown) => _waitingParts[part] = isShown;

    /// <summary>Hides the krobles over the players, since the hints show how many are left to collect.</summary>
    private void HideAllPlayersKroblesCount()
    {
        foreach (var informer in this.GetAll<PlayerViewInformer>())
            informer.HidePlayerKroblesCount = true;
    }

    /// <summary>Reports a milestone, with the time since the first one in hundredths of a second.</summary>
    private void Report(GameViewEventTutorialSteps milestone)
    {
        // None isn't reported and doesn't start the clock either.
        if (milestone == GameViewEventTutorialSteps.None)
            return;
        // The first milestone sets the zero point and so reports 0; one that follows 2.5 s later
        // reports 250.
        _firstMilestone ??= Time.UnscaledNow;
        new global::Client.Events.Analytics.GameViewEventTutorialStepCompleted(
            (int)(MatchStaticParameters?.RoomType ?? 0),
            (int)(MatchStaticParameters?.GameMode ?? 0),
            MatchStaticParameters?.LocationId ?? 0,
            (int)milestone,
            (int)((Time.UnscaledNow - _firstMilestone.Value) * 100f)).Publish();
    }
}
