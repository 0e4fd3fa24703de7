/*
 * Applies settings to the running tutorial match. Setup methods store what a step needs, Start
 * applies it through a TutorialMatchScenarioManager or directly to the players, and Finish hands
 * control back to the script. The call to Finish comes last in Start and Step, because the script
 * resets the instance and starts the next step before that call returns. MoveAvailabilityStep and
 * DelayScenarioStep can stay in progress over several ticks and then end from Step.
 */
using Game.Server.Fight.Actors;

// Steps that change what the player can do or see, and one that only waits.

namespace Game.Client.Fight.Tutorial.Server.ScenarioSteps.StickTutorial
{
    /// <summary>Shows or hides the movement stick. Can also move the player by a small offset, so that the character turns.</summary>
    [ServerSyncedEntity(EntityTypeCode.MoveAvailabilityStep)]
    public sealed partial class MoveAvailabilityStep : BaseScenarioStep, ISteppable
    {
        /// <summary>
        /// Compared with a squared length, so offsets shorter than 0.01 count as none: (0.005, 0)
        /// gives 0.000025 and is skipped.
        /// </summary>
        private const float MinSqrOffset = 0.0001f;

        private TutorialMatchScenarioManager? _tutorialMatchScenarioManager;
        private bool _isShouldBeAvailable;
        private int _ticks;
        private Player? _player;
        private Vector2 _additionalForceChangePositionForFlip;
        private int _waitUntilFlipTicks;

        public void SetData(
            TutorialMatchScenarioManager tutorialMatchScenarioManager,
            bool isShouldBeAvailable,
            Vector2 additionalChangePosition = default,
            int waitUntilFlipTicks = 0)
        {
            // Each call replaces all four settings, so an offset from an earlier use can't remain.
            // With the defaults the player isn't moved.
            _tutorialMatchScenarioManager = tutorialMatchScenarioManager;
            _isShouldBeAvailable = isShouldBeAvailable;
            _additionalForceChangePositionForFlip = additionalChangePosition;
            _waitUntilFlipTicks = waitUntilFlipTicks;
        }

        public override void Start()
        {
            base.Start();
            _ticks = 0;
            // Reset drops the manager, so each use of the step needs its own SetData.
            _tutorialMatchScenarioManager!.ShowMoveStick.Call(_isShouldBeAvailable);
            _player = FirstPlayer;
            // Without a player, a wait or a real offset there is nothing left to do in Step. A
            // wait of 0 ends the step here even if an offset is given.
            if (_player is null || _waitUntilFlipTicks == 0 || _additionalForceChangePositionForFlip.SqrMagnitude() < MinSqrOffset)
                Finish();
        }

        public void Step()
        {
            // The counter rises only while the step is in progress, as the checks before it stop
            // the evaluation. With a wait of 3, three calls return and the fourth moves the
            // player.
            if (_player is not { } player || !IsInProgress || ++_ticks <= _waitUntilFlipTicks)
                return;
            var body = player.GetPhysicBody(false)!;
            var position = body.Position + _additionalForceChangePositionForFlip;
            body.ForceSetPosition(position);
            // The body and the server state hold separate positions, so both get the same new
            // value.
            player.ServerState!.Position = position;
            Finish();
        }

        public override void Reset()
        {
            base.Reset();
            (_isShouldBeAvailable, _tutorialMatchScenarioManager) = (false, null);
        }
    }

    [ServerSyncedEntity(EntityTypeCode.RageAvailabilityStep)]
    public sealed partial class RageAvailabilityStep : BaseScenarioStep
    {
        private TutorialMatchScenarioManager? _tutorialMatchScenarioManager;
        private bool _isRageShouldBeAvailable;

        public void SetData(TutorialMatchScenarioManager tutorialMatchScenarioManager, bool isRageShouldBeAvailable) =>
            (_tutorialMatchScenarioManager, _isRageShouldBeAvailable) = (tutorialMatchScenarioManager, isRageShouldBeAvailable);

        public override void Start()
        {
            base.Start();
            // SetData has to come first. Its values stay after the step, so a later use without
            // SetData would repeat them.
            _tutorialMatchScenarioManager!.SetRageVisibility(_isRageShouldBeAvailable);
            Finish();
        }
    }

    [ServerSyncedEntity(EntityTypeCode.WeaponAvailabilityStep)]
    public sealed partial class WeaponAvailabilityStep : BaseScenarioStep
    {
        private TutorialMatchScenarioManager? _tutorialMatchScenarioManager;
        private bool _autoAim;
        private bool _manualAim;

        public void SetData(TutorialMatchScenarioManager tutorialMatchScenarioManager, bool autoAim, bool manualAim)
        {
            _tutorialMatchScenarioManager = tutorialMatchScenarioManager;
            _autoAim = autoAim;
            _manualAim = manualAim;
        }

        public override void Start()
        {
            base.Start();
            _tutorialMatchScenarioManager!.SetAttackStyle(_autoAim, _manualAim);
            Finish();
        }
    }

    /// <summary>Clients hide the number of krobles when they receive the end of this step.</summary>
    [ServerSyncedEntity(EntityTypeCode.HidePlayerKroblesCountStep)]
    public sealed partial class HidePlayerKroblesCountStep : BaseScenarioStep
    {
        public override void Start()
        {
            // The state changes made by Start and Finish are the whole effect of this step.
            base.Start();
            Finish();
        }
    }
}

namespace Game.Client.Fight.Tutorial.Server.ScenarioSteps.Goals
{
    [ServerSyncedEntity(EntityTypeCode.UnlimitedRageStep)]
    public sealed partial class UnlimitedRageStep : BaseScenarioStep
    {
        private TutorialMatchScenarioManager? _tutorialScenarioManager;
        /// <summary>
        /// Null means that nothing was set since the last Reset. This differs from false, which is
        /// passed on to HoldRageInternal.
        /// </summary>
        private bool? _isUnlimited;

        public void SetRageUnlimited(TutorialMatchScenarioManager tutorialScenarioManager, bool isRageCanBeUnlimited) =>
            (_tutorialScenarioManager, _isUnlimited) = (tutorialScenarioManager, isRageCanBeUnlimited);

        public override void Start()
        {
            base.Start();
            if (_isUnlimited is not { } isUnlimited || _tutorialScenarioManager is not { } manager)
                return;
            manager.HoldRageInternal(isUnlimited);
            Finish();
        }

        public override void Reset()
        {
            base.Reset();
            (_tutorialScenarioManager, _isUnlimited) = (null, null);
        }
    }
}

namespace Game.Client.Fight.Tutorial.Server.ScenarioSteps.TimeEvents
{
    /// <summary>Waits for a time on the injected clock. In tutorials this is real time, because users read or watch something meanwhile.</summary>
    [ServerSyncedEntity(EntityTypeCode.DelayScenarioStep)]
    public sealed partial class DelayScenarioStep : BaseScenarioStep, ISteppable
    {
        private float _targetDuration;
        private long _startTime;

        public TimeProvider TimeProvider { get; set; } = null!;

        /// <summary>
        /// Adds to the delay, so calls with 1.5 and 2 before one start wait 3.5 seconds. Reset
        /// brings the sum back to 0 for the next use.
        /// </summary>
        public void SetupTargetDelay(float delay) => _targetDuration += delay;

        public override void Start()
        {
            // Read before the state becomes InProgress, so Step can't measure from the start time
            // of an earlier use.
            _startTime = TimeProvider.GetTimestamp();
            base.Start();
        }

        public void Step()
        {
            // The elapsed time has to exceed the delay, and only Step checks it, so even a delay
            // of 0 doesn't end inside Start.
            if (IsInProgress && TimeProvider.GetElapsedTime(_startTime).TotalSeconds > _targetDuration)
                Finish();
        }

        public override void Reset()
        {
            base.Reset();
            _targetDuration = 0f;
        }
    }
}

namespace Game.Client.Fight.Tutorial.Server.ScenarioSteps.StatusEffects
{
    /// <summary>Disables the players and hides their controls, until the end of the match.</summary>
    [ServerSyncedEntity(EntityTypeCode.PlayerInterruptInputScenarioStep)]
    public sealed partial class PlayerInterruptInputScenarioStep : BaseScenarioStep
    {
        private TutorialMatchScenarioManager? _tutorialScenarioManager;

        public void SetData(TutorialMatchScenarioManager tutorialScenarioManager) => _tutorialScenarioManager = tutorialScenarioManager;

        public override void Start()
        {
            base.Start();
            // Loops over a copy, so changes to the players can't disturb the enumeration. Bots
            // aren't excluded.
            foreach (var player in this.GetAll<Player>().ToArray())
            {
                player.GetPhysicBody(false)!.IsEnabled = false;
                player.Profile?.Input?.Clear();
                player.StatusEffectHolder.ClearAllEffects();
                player.Enabled = false;
            }
            // Has to come before Finish, which drops the manager.
            _tutorialScenarioManager!.HideAllMainHudControls.Call();
            Finish();
        }

        public override void Finish()
        {
            base.Finish();
            _tutorialScenarioManager = null;
        }
    }

    /// <summary>Hides the players.</summary>
    [ServerSyncedEntity(EntityTypeCode.PlayerDisabledScenarioStep)]
    public sealed partial class PlayerDisabledScenarioStep : BaseScenarioStep, ISingleton
    {
        /// <summary>
        /// True unless SetUpDisableSettings says otherwise, and again after each Reset, so a
        /// setting holds for one use.
        /// </summary>
        private bool _disablePlayers = true;

        [Sync] public partial Signal<int> IsDead { get; private set; }

        [Sync] public partial Signal<int> IsAlive { get; private set; }

        /// <summary>Sets whether the players are hidden. Bots are hidden together with them, and never alone.</summary>
        public void SetUpDisableSettings(bool disableBots, bool disablePlayers) => _disablePlayers = disablePlayers;

        public override void Start()
        {
            base.Start();
            if (_disablePlayers)
            {
                // Each player gets its own signal with its owner's net id. The players themselves
                // aren't changed here.
                foreach (var player in this.GetAll<Player>())
                    IsDead.Call(player.NetPlayerOwnerNetId);
            }
            Finish();
        }

        public override void Reset()
        {
            base.Reset();
            _disablePlayers = true;
        }
    }
}
