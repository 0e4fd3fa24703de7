/*
 * Declares the client's counterparts of the entities of a tutorial match: its game modes, the
 * scenario manager, a door and the steps of the scenario. The attribute ties a class to its entity
 * type code, and the two names may differ, as with AutoMainWeaponAttackStickStep and
 * AutoAttackStickStep. Many steps are empty, because they differ only by type and inherit the
 * signal for their state from BaseScenarioStep. No step decides here when it begins or ends;
 * listeners react to the signals instead. Only the scenario manager has a method that changes
 * something itself: it sets the cooldown of the players' perks.
 */
using Game.Client.Fight.GameModes;
using Game.Client.Fight.GameModes.Logics;
using Game.Common.Fight.Actors;
using Game.Common.Fight.SignalParameters;
using Game.Common.Fight.Tutorial;

// The client's replicas of the parts of a tutorial match. Their main task is to pass the server's signals to the views.

namespace Game.Client.Fight.Tutorial.Client
{
    [ClientSyncedEntity(EntityTypeCode.TutorialGameModeIntro)]
    public sealed partial class TutorialGameModeIntro : GameModeBase<DefaultGameModeLogic>, ITutorialGameMode;

    [ClientSyncedEntity(EntityTypeCode.TutorialGameModeOutro)]
    public sealed partial class TutorialGameModeOutro : GameModeBase<DefaultGameModeLogic>, ITutorialGameMode;

    [ClientSyncedEntity(EntityTypeCode.TutorialMatchScenarioManager)]
    public sealed partial class TutorialMatchScenarioManager : Entity
    {
        /// <summary>
        /// Has no parameter: a call only tells that the moment has come, and a handler has to get
        /// whatever it shows from elsewhere.
        /// </summary>
        [Sync] public partial Signal InitMainHUDRequest { get; private set; }

        /// <summary>
        /// Carries no flag, unlike RageVisibilityChanged, so a handler can't learn from it which
        /// weapon is meant, nor that one has become unavailable.
        /// </summary>
        [Sync] public partial Signal SetWeaponAvailable { get; private set; }

        /// <summary>
        /// Has the same parameter type as PerksVisibilitySignal. The compiler won't notice when a
        /// handler is bound to the wrong one of the two.
        /// </summary>
        [Sync] public partial Signal<TutorialBoolBoolParameters> AttackStyleMainWeaponSignal { get; private set; }

        /// <summary>
        /// The flag is the new state itself, so one signal serves both directions. A handler should
        /// apply the value and not toggle, or a repeated call would turn the state around.
        /// </summary>
        [Sync] public partial Signal<bool> RageVisibilityChanged { get; private set; }

        /// <summary>
        /// Two flags travel in one call, so a handler gets both at the same time and never sees one
        /// changed without the other.
        /// </summary>
        [Sync] public partial Signal<TutorialBoolBoolParameters> PerksVisibilitySignal { get; private set; }

        /// <summary>
        /// Only brings the values. The perks on this side change when SetPerksCooldown is called,
        /// so a handler that merely updates the display leaves their cooldown as it was.
        /// </summary>
        [Sync] public partial Signal<PerksCooldownChangedParameters> PerksCooldownChangedSignal { get; private set; }

        /// <summary>
        /// Works in one direction only: without a parameter, no call of it can mean that the
        /// controls should be shown again.
        /// </summary>
        [Sync] public partial Signal HideAllMainHudControls { get; private set; }

        /// <summary>
        /// Unlike HideAllMainHudControls it concerns a single control and has a flag, so it can
        /// both show and hide it.
        /// </summary>
        [Sync] public partial Signal<bool> ShowMoveStick { get; private set; }

        /// <summary>Changes the cooldown of all perks like the server does, since attribute modifiers aren't replicated.</summary>
        public void SetPerksCooldown(int value, bool resetCooldown) =>
            TutorialPerks.SetCooldown(
                this.GetAll<Game.Client.Fight.Actors.Player>().SelectMany(static player => player.Profile?.Perks ?? []),
                value,
                makeReady: resetCooldown);
    }
}

namespace Game.Client.Fight.Tutorial.Client.Actors
{
    [ClientSyncedEntity(EntityTypeCode.TutorialDoor)]
    public sealed partial class TutorialDoor : Actor;
}

namespace Game.Client.Fight.Tutorial.Client.ScenarioSteps
{
    public abstract partial class BaseScenarioStep : Entity, IScenarioStep
    {
        /// <summary>
        /// Declared in the base class, so that even a step with an empty body reports its progress,
        /// and a listener can treat all steps alike. The new state comes as the parameter; no
        /// property here keeps it, so whoever needs it later has to remember it.
        /// </summary>
        [Sync] public partial Signal<ScenarioStepState> OnStepStateChanged { get; private set; }
    }

    [ClientSyncedEntity(EntityTypeCode.AnalyticsScenarioStep)]
    public sealed partial class AnalyticScenarioStep : BaseScenarioStep
    {
        /// <summary>
        /// Comes in addition to the inherited state signal, since a ScenarioStepState can't tell
        /// which tutorial event is to be reported.
        /// </summary>
        [Sync] public partial Signal<GameViewEventTutorialSteps> AnalyticsSignal { get; private set; }
    }

    [ClientSyncedEntity(EntityTypeCode.DoorRemoveStep)]
    public sealed partial class DoorRemoveStep : BaseScenarioStep;

    [ClientSyncedEntity(EntityTypeCode.KillAliveEnemiesStep)]
    public sealed partial class KillAliveEnemiesStep : BaseScenarioStep;
}

namespace Game.Client.Fight.Tutorial.Client.ScenarioSteps.StickTutorial
{
    [ClientSyncedEntity(EntityTypeCode.AutoAttackStickStep)]
    public sealed partial class AutoMainWeaponAttackStickStep : BaseScenarioStep;

    [ClientSyncedEntity(EntityTypeCode.ManualAttackStickStep)]
    public sealed partial class ManualAttackStickStep : BaseScenarioStep;

    [ClientSyncedEntity(EntityTypeCode.MovementStickStep)]
    public sealed partial class MovementStickStep : BaseScenarioStep;

    [ClientSyncedEntity(EntityTypeCode.HidePlayerKroblesCountStep)]
    public sealed partial class HidePlayerKroblesCountStep : BaseScenarioStep;

    [ClientSyncedEntity(EntityTypeCode.WeaponAvailabilityStep)]
    public sealed partial class WeaponAvailabilityStep : BaseScenarioStep;

    [ClientSyncedEntity(EntityTypeCode.RageAvailabilityStep)]
    public sealed partial class RageAvailabilityStep : BaseScenarioStep;

    [ClientSyncedEntity(EntityTypeCode.MoveAvailabilityStep)]
    public sealed partial class MoveAvailabilityStep : BaseScenarioStep;
}

namespace Game.Client.Fight.Tutorial.Client.ScenarioSteps.Goals
{
    [ClientSyncedEntity(EntityTypeCode.AttackUseGoal)]
    public sealed partial class AttackUseGoal : BaseScenarioStep;

    [ClientSyncedEntity(EntityTypeCode.GraveCollectGoal)]
    public sealed partial class GraveCollectGoal : BaseScenarioStep;

    [ClientSyncedEntity(EntityTypeCode.KroblesCollectedScenarioGoal)]
    public sealed partial class KroblesCollectedScenarioGoal : BaseScenarioStep;

    [ClientSyncedEntity(EntityTypeCode.KroblesPickedUpScenarioGoal)]
    public sealed partial class KroblesPickedUpScenarioGoal : BaseScenarioStep;

    [ClientSyncedEntity(EntityTypeCode.EnemyAgredScenarioGoal)]
    public sealed partial class EnemyAgrredScenarioGoal : BaseScenarioStep;

    [ClientSyncedEntity(EntityTypeCode.EnemyKilledScenarioGoal)]
    public sealed partial class EnemyKilledScenarioGoal : BaseScenarioStep;

    [ClientSyncedEntity(EntityTypeCode.PerkStickUsageGoal)]
    public sealed partial class PerkStickUsageGoal : BaseScenarioStep;

    [ClientSyncedEntity(EntityTypeCode.PlayerAtPositionScenarioGoal)]
    public sealed partial class PlayerAtPositionScenarioGoal : BaseScenarioStep;

    [ClientSyncedEntity(EntityTypeCode.ActivateRageStepGoal)]
    public sealed partial class ActivateRageStepGoal : BaseScenarioStep;

    [ClientSyncedEntity(EntityTypeCode.ZombiesQuantityGoalStep)]
    public sealed partial class ZombiesQuantityGoalStep : BaseScenarioStep;

    [ClientSyncedEntity(EntityTypeCode.CollectorAtDistanceScenarioGoal)]
    public sealed partial class CollectorAtDistanceScenarioGoal : BaseScenarioStep;

    [ClientSyncedEntity(EntityTypeCode.UnlimitedRageStep)]
    public sealed partial class UnlimitedRageStep : BaseScenarioStep;
}

namespace Game.Client.Fight.Tutorial.Client.ScenarioSteps.TimeEvents
{
    [ClientSyncedEntity(EntityTypeCode.DelayScenarioStep)]
    public sealed partial class DelayScenarioStep : BaseScenarioStep;
}

namespace Game.Client.Fight.Tutorial.Client.ScenarioSteps.StatusEffects
{
    [ClientSyncedEntity(EntityTypeCode.PlayerInterruptInputScenarioStep)]
    public sealed partial class PlayerInterruptInputScenarioStep : BaseScenarioStep;

    /// <summary>Hides players on the client. The signals carry their net player ids.</summary>
    [ClientSyncedEntity(EntityTypeCode.PlayerDisabledScenarioStep)]
    public sealed partial class PlayerDisabledScenarioStep : BaseScenarioStep, ISingleton
    {
        /// <summary>
        /// A signal and not a flag, in spite of its name: it can't be asked whether a player is
        /// dead. A call with 3 concerns only the player whose net id is 3, so a handler has to
        /// compare the id first.
        /// </summary>
        [Sync] public partial Signal<int> IsDead { get; private set; }

        /// <summary>
        /// The counterpart of IsDead, again for one id. After IsDead with 1 and with 2, a call with
        /// 1 says nothing about player 2.
        /// </summary>
        [Sync] public partial Signal<int> IsAlive { get; private set; }
    }
}

namespace Game.Client.Fight.Tutorial.Client.ScenarioSteps.Spawn
{
    [ClientSyncedEntity(EntityTypeCode.SpawnPlayerAtPositionStep)]
    public sealed partial class SpawnPlayerAtPositionStep : BaseScenarioStep;

    [ClientSyncedEntity(EntityTypeCode.DoorSpawnStep)]
    public sealed partial class DoorSpawnStep : BaseScenarioStep;

    [ClientSyncedEntity(EntityTypeCode.SpawnCollectorStep)]
    public sealed partial class SpawnCollectorStep : BaseScenarioStep;

    [ClientSyncedEntity(EntityTypeCode.SpawnKroblesStep)]
    public sealed partial class SpawnKroblesStep : BaseScenarioStep;

    [ClientSyncedEntity(EntityTypeCode.SpawnGraveStep)]
    public sealed partial class SpawnGraveStep : BaseScenarioStep;

    [ClientSyncedEntity(EntityTypeCode.SpawnTutorialItemsStep)]
    public sealed partial class SpawnTutorialItemsStep : BaseScenarioStep;

    [ClientSyncedEntity(EntityTypeCode.SpawnEnemiesStep)]
    public sealed partial class TutorialSpawnEnemiesStep : BaseScenarioStep;

    [ClientSyncedEntity(EntityTypeCode.PickupTutorialItemScenarioStep)]
    public sealed partial class PickupTutorialItemScenarioStep : BaseScenarioStep
    {
        /// <summary>
        /// Carries a PickupType but no entity or id, so a handler can't tell from it which one of
        /// several equal items was taken.
        /// </summary>
        [Sync] public partial Signal<PickupType> PickedUpItem { get; private set; }
    }
}

namespace Game.Client.Fight.Tutorial.Client.ScenarioSteps.GuiElements
{
    [ClientSyncedEntity(EntityTypeCode.HintScenarioStep)]
    public sealed partial class HintScenarioStep : BaseScenarioStep, ISingleton
    {
        /// <summary>
        /// The content of the hint comes with the call, while the inherited signal only tells the
        /// state of the step. A view that shows hints needs to listen to this one.
        /// </summary>
        [Sync] public partial Signal<HintShowContainer> UpdateHintModel { get; private set; }
    }

    [ClientSyncedEntity(EntityTypeCode.FingerTooltipScenarioStep)]
    public sealed partial class FingerTooltipScenarioStep : BaseScenarioStep, ISingleton
    {
        /// <summary>
        /// Like the hint, the tooltip is described by the parameter and not by properties of the
        /// step, so a view has to keep what it still needs after the call.
        /// </summary>
        [Sync] public partial Signal<FingersTooltips> SetupFingerTooltip { get; private set; }
    }

    [ClientSyncedEntity(EntityTypeCode.KillAssistRewardStep)]
    public sealed partial class KillAssistRewardStep : BaseScenarioStep;
}

namespace Game.Client.Fight.Tutorial.Client.ScenarioSteps.Animations
{
    [ClientSyncedEntity(EntityTypeCode.SkeltaAnimationStep)]
    public sealed partial class SkeltaAnimationStep : BaseScenarioStep
    {
        /// <summary>
        /// One call can cover several animations, so a handler has to go through the whole
        /// container and not expect a single entry.
        /// </summary>
        [Sync] public partial Signal<SeveralSettingsContainer> PlayAnimations { get; private set; }

        /// <summary>
        /// Has a parameter type of its own, so a handler for PlayAnimations can't be reused here.
        /// </summary>
        [Sync] public partial Signal<SeveralAnimationToHide> HideAnimations { get; private set; }
    }

    [ClientSyncedEntity(EntityTypeCode.TutorialIntroScenarioStep)]
    public sealed partial class TutorialIntroScenarioStep : BaseScenarioStep
    {
        /// <summary>
        /// Marks only the moment of the start. How long the end is delayed isn't part of the call;
        /// that is what FinishDelayTimer is for.
        /// </summary>
        [Sync] public partial Signal StartSignal { get; private set; }

        /// <summary>
        /// A value and not a signal: it can still be read after it has changed, so a view that
        /// comes later can use it too. Its setter is public, while those of the signals are
        /// private.
        /// </summary>
        [Sync] public partial Timer FinishDelayTimer { get; set; }
    }
}
