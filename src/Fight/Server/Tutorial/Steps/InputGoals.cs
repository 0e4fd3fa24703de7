/*
 * Turns the player's input into the end of a tutorial step. Rules watch the input and set a flag,
 * Condition reads that flag, and the inherited Step calls Finish once Condition holds while the
 * step is in progress. The rules also run outside that time, so each Start clears the flag to keep
 * earlier input from counting. The goals that change the HUD or the perks do so through a
 * TutorialMatchScenarioManager, which SetData has to supply before Start.
 */
using Game.Client.Fight.Tutorial.Server.ScenarioSteps.GuiElements;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Fight.Input;
using Game.Common.Fight.SignalParameters;
using Game.Common.Fight.Tutorial;
using Game.Server.Fight.Actors;

namespace Game.Client.Fight.Tutorial.Server.ScenarioSteps.Goals
{
    /// <summary>Waits until the perk has hit a certain place. Until then it has nearly no cooldown, and afterwards a long one.</summary>
    [ServerSyncedEntity(EntityTypeCode.PerkStickUsageGoal)]
    public sealed partial class PerkStickUsageGoal : BaseScenarioGoal
    {
        private const int PracticeCooldown = 2;
        private const int CooldownAfterwards = 600;

        private TutorialMatchScenarioManager? _tutorialScenarioManager;
        private AnalyticScenarioStep? _analyticScenarioStep;
        private Vector2 _targetPosition;
        private bool _perkUsageIsFinished;
        private bool _perkFirstUsed;
        private bool _isNeedShowMissedMsg;
        private string? _perkMissedMessage;
        private TutorialHints _hintPosition;
        private int _afterCompleteDelayTicks;
        private int _perkAnimationTicks;

        /// <summary>
        /// After the hit, Step counts ticks until the animation length is reached. With 30
        /// animation ticks the step ends in the 30th Step after the hit; with 0 it ends in the
        /// first.
        /// </summary>
        public override bool Condition => _perkUsageIsFinished && _afterCompleteDelayTicks >= _perkAnimationTicks;

        public void SetData(TutorialMatchScenarioManager tutorialScenarioManager, Vector2 targetPosition)
        {
            (_tutorialScenarioManager, _targetPosition) = (tutorialScenarioManager, targetPosition);
            _analyticScenarioStep ??= this.GetAll<AnalyticScenarioStep>().FirstOrDefault();
        }

        public void SetShowHintOnMissed(string perkMissedMessage, TutorialHints hintPosition)
        {
            // Holds for one use of the step, since Reset clears it. Without this call a miss shows
            // nothing.
            _isNeedShowMissedMsg = true;
            _perkMissedMessage = perkMissedMessage;
            _hintPosition = hintPosition;
        }

        public override void Rules(ListenerContext context)
        {
            ArgumentNullException.ThrowIfNull(context);
            context.For<Player>().On(player => player.Profile!.Input!.PerkAxisState).BindToValueFrom(OnPerkStick);
        }

        public override void Start()
        {
            base.Start();
            _afterCompleteDelayTicks = 0;
            _perkUsageIsFinished = false;
            _perkFirstUsed = false;
            PreparePerksVisibility();
            PreparePerksCooldown(PracticeCooldown, true);
            // A missing player or perk gives 0, so the step then doesn't wait for an animation.
            _perkAnimationTicks = FirstPlayer?[0]?.AnimationTicks ?? 0;
        }

        public override void Step()
        {
            // Counted before the base checks Condition, so the current tick is included.
            if (_perkUsageIsFinished)
                _afterCompleteDelayTicks++;
            base.Step();
        }

        public override void Finish()
        {
            base.Finish();
            PreparePerksCooldown(CooldownAfterwards, false);
        }

        public override void Reset()
        {
            base.Reset();
            // _hintPosition may keep its value, as it is read only when this flag is set. The
            // manager is kept too, because Finish uses it after base.Finish, in which the script
            // calls Reset.
            _isNeedShowMissedMsg = false;
            _perkUsageIsFinished = false;
            _perkFirstUsed = false;
            _perkMissedMessage = null;
        }

        public void PreparePerksVisibility() => _tutorialScenarioManager?.SetPerksVisibility(false, true);

        public void PreparePerksCooldown(int perkCooldown, bool resetCooldown)
        {
            // Without a manager neither the cooldown nor the signal is set, so the perks stay as
            // they are.
            if (_tutorialScenarioManager is not { } manager)
                return;
            manager.SetPerksCooldown(perkCooldown, resetCooldown);
            manager.PerksCooldownChangedSignal.Call(new PerksCooldownChangedParameters { PerkCooldown = perkCooldown, ResetCooldown = resetCooldown });
        }

        public void OnPerkApplied(Vector2 perkUsagePosition, float radius)
        {
            if (!IsInProgress)
                return;
            // A miss counts as the first use as well. The flag limits the report to one per Start.
            if (!_perkFirstUsed)
            {
                _perkFirstUsed = true;
                _analyticScenarioStep?.AnalyticsSignal.Call(GameViewEventTutorialSteps.PerkFirstUsed);
            }
            // Squared lengths spare the square root. With radius 3 the limit is 9: an offset of
            // (2, 2) gives 8 and hits, (3, 1) gives 10 and misses. The edge itself counts as a
            // hit.
            if ((_targetPosition - perkUsagePosition).SqrMagnitude() <= radius * radius)
                _perkUsageIsFinished = true;
            else if (_isNeedShowMissedMsg)
                this.GetAll<HintScenarioStep>()[0].ForceSetHint(_perkMissedMessage, _hintPosition);
        }

        private void OnPerkStick(Player player, InputAxisState state)
        {
            // Only the two shoot states count as a use. After a hit further uses are ignored, so
            // they can't bring up the missed message while the animation ends.
            if (state is not (InputAxisState.ManualShoot or InputAxisState.AutoShoot) || !IsInProgress || _perkUsageIsFinished || player[0] is not { } perk)
                return;
            // A perk that was aimed automatically always counts as a hit. So does one without a target point: if it only works around the player, it
            // could never reach the place.
            var position = state != InputAxisState.AutoShoot && perk.AimingType == AimingType.InPointRelease
                ? player.Position + player.Profile!.Input!.PerkAxis * perk.Distance
                : _targetPosition;
            // An aimed perk lands at the player's position plus axis times distance: from (10, 5)
            // with axis (0.5, 0) and distance 8 that is (14, 5). In the other cases the target
            // itself is passed, which gives an offset of 0 and so a hit.
            OnPerkApplied(position, perk.Radius);
        }
    }

    [ServerSyncedEntity(EntityTypeCode.ActivateRageStepGoal)]
    public sealed partial class ActivateRageStepGoal : BaseScenarioGoal
    {
        private TutorialMatchScenarioManager? _tutorialScenarioManager;
        private bool _isRageUsed;

        public override bool Condition => _isRageUsed;

        public void SetData(TutorialMatchScenarioManager tutorialScenarioManager) => _tutorialScenarioManager = tutorialScenarioManager;

        public override void Rules(ListenerContext context)
        {
            ArgumentNullException.ThrowIfNull(context);
            // The |= keeps the flag once it is set, so a later value without a shot can't undo it
            // before Step reads it.
            context.For<InputDTO>().On(input => input.ShootWasMade).BindToValueFrom((input, isShot) =>
                _isRageUsed |= isShot && IsInProgress && input.AttackAxisCurrentType == ActiveAttackAxis.Rage);
        }

        public override void Start()
        {
            base.Start();
            _isRageUsed = false;
            _tutorialScenarioManager!.SetRageVisibility(true);
        }
    }

    /// <summary>Waits for any shot.</summary>
    [ServerSyncedEntity(EntityTypeCode.AttackUseGoal)]
    public sealed partial class AttackUseGoal : BaseScenarioGoal
    {
        private bool _shotHappened;

        public override bool Condition => _shotHappened;

        public override void Rules(ListenerContext context)
        {
            ArgumentNullException.ThrowIfNull(context);
            // Shots outside the step set the flag too. This doesn't end the step, because the
            // inherited Step checks IsInProgress and Start clears the flag.
            context.For<InputDTO>().On(input => input.ShootWasMade).BindToValueFrom((_, isShot) => _shotHappened |= isShot);
        }

        public override void Start()
        {
            base.Start();
            _shotHappened = false;
        }
    }
}

namespace Game.Client.Fight.Tutorial.Server.ScenarioSteps.StickTutorial
{
    /// <summary>Waits until the player walks to the right, where the path continues, or upwards.</summary>
    [ServerSyncedEntity(EntityTypeCode.MovementStickStep)]
    public sealed partial class MovementStickStep : BaseScenarioGoal
    {
        private TutorialMatchScenarioManager? _tutorialMatchScenarioManager;
        private bool _movementStickIsUsed;

        public override bool Condition => _movementStickIsUsed;

        public void SetData(TutorialMatchScenarioManager tutorialMatchScenarioManager) =>
            _tutorialMatchScenarioManager = tutorialMatchScenarioManager;

        public override void Rules(ListenerContext context)
        {
            ArgumentNullException.ThrowIfNull(context);
            context.For<InputDTO>().On(input => input.WalkAxis).BindToValueFrom((_, axis) =>
            {
                // One positive component is enough: (-0.8, 0.1) counts as upwards, while (-1, 0)
                // is ignored. Once set, the flag blocks further HUD requests until the next Start
                // clears it.
                if (_movementStickIsUsed || axis is { x: <= 0f, y: <= 0f })
                    return;
                _movementStickIsUsed = true;
                // The manager can still be null, as the rule may run before SetData.
                _tutorialMatchScenarioManager?.InitMainHUDRequest.Call();
            });
        }

        public override void Start()
        {
            base.Start();
            _tutorialMatchScenarioManager!.ShowMoveStick.Call(true);
            _movementStickIsUsed = false;
        }
    }

    /// <summary>Waits for a shot of the main weapon with one of the given stick states.</summary>
    public abstract partial class MainWeaponStickStep(params InputAxisState[] states) : BaseScenarioGoal
    {
        private bool _isStickUsed;

        public override bool Condition => _isStickUsed;

        /// <summary>
        /// Without a shot of the main weapon the value is None, which neither subclass lists, so
        /// the flag stays as it is. The automatic variant also accepts manual shots, while the
        /// manual one ignores AutoShoot and AutoShootHold.
        /// </summary>
        public override void Rules(ListenerContext context)
        {
            ArgumentNullException.ThrowIfNull(context);
            // A single rule for all three values, so that their order of arrival doesn't matter.
            context.For<InputDTO>()
                .On(input => input.ShootWasMade && input.AttackAxisCurrentType == ActiveAttackAxis.Main ? input.AttackAxisState : InputAxisState.None)
                .BindToValueFrom((_, state) => _isStickUsed |= states.Contains(state));
        }

        public override void Start()
        {
            base.Start();
            _isStickUsed = false;
        }
    }

    [ServerSyncedEntity(EntityTypeCode.AutoAttackStickStep)]
    public sealed partial class AutoMainWeaponAttackStickStep() : MainWeaponStickStep(
        InputAxisState.AutoShoot, InputAxisState.AutoShootHold, InputAxisState.ManualShoot, InputAxisState.ManualShootHold);

    [ServerSyncedEntity(EntityTypeCode.ManualAttackStickStep)]
    public sealed partial class ManualAttackStickStep() : MainWeaponStickStep(InputAxisState.ManualShoot, InputAxisState.ManualShootHold);
}
