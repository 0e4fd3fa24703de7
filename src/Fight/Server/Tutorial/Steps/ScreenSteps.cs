/*
 * Sends prepared settings to the HUD and the scene through signals. Setup methods collect the
 * settings and have to run before Start, which sends them; the finger, reward and animation steps
 * then clear them in Reset. HintScenarioStep differs: it keeps one container across its uses and
 * also sends it outside the script, from ForceSetHint and from its krobles rules.
 * TutorialIntroScenarioStep has nothing to prepare and ends from Step when its timer is done,
 * while the others finish inside Start.
 */
using Game.Common.Fight.SignalParameters;
using Game.Common.Fight.Tutorial;
using Game.Server.Fight.Actors;

// Steps that change the HUD and the scene.

namespace Game.Client.Fight.Tutorial.Server.ScenarioSteps.GuiElements
{
    /// <summary>Changes the hints. Their texts are kept between two uses, and the remaining number of krobles is updated automatically.</summary>
    [ServerSyncedEntity(EntityTypeCode.HintScenarioStep)]
    public sealed partial class HintScenarioStep : BaseScenarioStep, ISingleton
    {
        private readonly HintShowContainer _hintShowContainer = new();
        /// <summary>
        /// The full goal, while the container holds what remains of it. The remainder is
        /// recalculated from this value each time, so errors can't add up.
        /// </summary>
        private int _tutorialGoalCount;

        [Sync] public partial Signal<HintShowContainer> UpdateHintModel { get; private set; }

        public void SetUpHint(string? hintText, TutorialHints hintFlags)
        {
            // One call changes one text, and null removes it. A value without a case, such as All,
            // changes nothing here, so SetUpToHide handles it. The change goes out with the next
            // signal.
            switch (hintFlags)
            {
                case TutorialHints.UpperHint:
                    _hintShowContainer.UpperHint = hintText;
                    break;
                case TutorialHints.LeftStickHint:
                    _hintShowContainer.LeftHint = hintText;
                    break;
                case TutorialHints.RightStickHint:
                    _hintShowContainer.RightHint = hintText;
                    break;
                case TutorialHints.RageStickHint:
                    _hintShowContainer.RageHint = hintText;
                    break;
                case TutorialHints.PerkHint:
                    _hintShowContainer.PerkHint = hintText;
                    break;
                case TutorialHints.MiddleHint:
                    _hintShowContainer.MiddleHint = hintText;
                    break;
                case TutorialHints.HugeMiddleHint:
                    _hintShowContainer.HugeMiddleHint = hintText;
                    break;
            }
        }

        public void SetUpToHide(TutorialHints hintFlags)
        {
            if (hintFlags != TutorialHints.All)
            {
                SetUpHint(null, hintFlags);
                return;
            }
            // Goes through the values by counting up, so a new hint has to lie between UpperHint
            // and All and needs a case in SetUpHint to be hidden here.
            for (var hint = TutorialHints.UpperHint; hint < TutorialHints.All; hint++)
                SetUpHint(null, hint);
        }

        /// <summary>
        /// The displayed remainder starts at the full goal until krobles are counted. A goal of 0
        /// or less turns the automatic updates off.
        /// </summary>
        public void SetUpGoalCount(int goalCount) => _tutorialGoalCount = _hintShowContainer.TutorialGoalCount = goalCount;

        public void SetUpIsGoalVisible(bool isGoalVisible) => _hintShowContainer.IsTutorialGoalVisible = isGoalVisible;

        public void SetUpIsTutorialGoalReadyForComplete(bool isComplete) => _hintShowContainer.IsTutorialGoalReadyForComplete = isComplete;

        public void SetUpUpperHintSkin(string skinName) => _hintShowContainer.UpperHintSkinName = skinName;

        public void SetUpUpperHintSide(bool isUpperHintOnRight) => _hintShowContainer.IsUpperHintOnRight = isUpperHintOnRight;

        /// <summary>Changes a hint immediately, independently of the script.</summary>
        public void ForceSetHint(string? hintText, TutorialHints hintFlags)
        {
            SetUpHint(hintText, hintFlags);
            // Sends the whole container, so other settings prepared before go out with this hint.
            UpdateHintModel.Call(_hintShowContainer);
        }

        public override void Rules(ListenerContext context)
        {
            ArgumentNullException.ThrowIfNull(context);
            // Both values reduce the remaining goal, so each has its own rule. The new value is
            // ignored, because UpdateKroblesGoal reads both from the player.
            context.For<Player>().On(player => player.Krobles).BindToValueFrom((player, _) => UpdateKroblesGoal(player));
            context.For<Player>().On(player => player.Profile!.Results!.TransferredKrobles).BindToValueFrom((player, _) => UpdateKroblesGoal(player));
        }

        public override void Start()
        {
            base.Start();
            UpdateHintModel.Call(_hintShowContainer);
            Finish();
        }

        public void UpdateKroblesGoal(Player? player)
        {
            // Krobles of bots don't count. The check for a positive goal also keeps the limits of
            // Clamp valid, which throws if the maximum is below the minimum.
            if (_tutorialGoalCount <= 0 || player is null || this.NetPlayerIsBot(player.PlayerNetId))
                return;
            // With a goal of 10, 3 krobles and 4 transferred ones, 3 remain. With 8 and 4 the
            // result would be -2 and is raised to 0.
            _hintShowContainer.TutorialGoalCount =
                Math.Clamp(_tutorialGoalCount - player.Krobles - player.Profile!.Results!.TransferredKrobles, 0, _tutorialGoalCount);
            UpdateHintModel.Call(_hintShowContainer);
        }
    }

    /// <summary>Shows a finger on the control that the player has to use.</summary>
    [ServerSyncedEntity(EntityTypeCode.FingerTooltipScenarioStep)]
    public sealed partial class FingerTooltipScenarioStep : BaseScenarioStep, ISingleton
    {
        private bool _hideAllTooltips;
        private FingersTooltips _tooltipToShow;

        [Sync] public partial Signal<FingersTooltips> SetupFingerTooltip { get; private set; }

        public void ShowTooltip(FingersTooltips tooltipToShow) => _tooltipToShow = tooltipToShow;

        public void SetToHideAll() => _hideAllTooltips = true;

        public override void Start()
        {
            base.Start();
            // Hiding wins over a tooltip chosen for the same use.
            SetupFingerTooltip.Call(_hideAllTooltips ? FingersTooltips.None : _tooltipToShow);
            Finish();
        }

        public override void Reset()
        {
            // Without this, one SetToHideAll would suppress the tooltips of all later uses.
            base.Reset();
            (_tooltipToShow, _hideAllTooltips) = (FingersTooltips.None, false);
        }
    }

    /// <summary>Gives krobles for a kill.</summary>
    [ServerSyncedEntity(EntityTypeCode.KillAssistRewardStep)]
    public sealed partial class KillAssistRewardStep : BaseScenarioStep
    {
        private ActivityRewardParameters? _activityRewardParameters;

        [Tracked] public partial Game.Server.Fight.MatchLogic.ActivityTracker ActivityTracker { get; set; }

        public void ShowKillAssistReward(int rewardedKrobles)
        {
            // Built during setup, so FirstPlayer is read at that moment. Without a player the id
            // is 0.
            _activityRewardParameters = new ActivityRewardParameters
            {
                ActivityType = ActivityType.KillAssist,
                RewardType = RewardType.Krobles,
                RewardValue = rewardedKrobles,
                NetPlayerId = FirstPlayer?.PlayerNetId ?? 0,
            };
            // The krobles are paid here and not in Start, so each call pays again, while Start
            // reports only the last amount. Bots get nothing. The payment also changes a value
            // that HintScenarioStep watches for its goal.
            foreach (var player in this.GetAll<Player>().ToArray())
            {
                if (this.NetPlayerIsUser(player.PlayerNetId))
                    player.Profile!.Results!.TransferredKrobles += rewardedKrobles;
            }
        }

        public override void Start()
        {
            base.Start();
            // Needs ShowKillAssistReward before each use, because Reset sets the parameters to
            // null.
            ActivityTracker.ScoreChanged.Call(_activityRewardParameters!);
            Finish();
        }

        public override void Reset()
        {
            base.Reset();
            _activityRewardParameters = null;
        }
    }
}

namespace Game.Client.Fight.Tutorial.Server.ScenarioSteps.Animations
{
    /// <summary>Plays or hides animations of the location.</summary>
    [ServerSyncedEntity(EntityTypeCode.SkeltaAnimationStep)]
    public sealed partial class SkeltaAnimationStep : BaseScenarioStep
    {
        /// <summary>
        /// Several setup calls add up until Reset clears the list.
        /// </summary>
        private readonly List<SkeltaAnimationStepSettings> _animationStepSettings = [];
        private readonly List<string> _animationToHide = [];

        [Sync] public partial Signal<SeveralSettingsContainer> PlayAnimations { get; private set; }

        [Sync] public partial Signal<SeveralAnimationToHide> HideAnimations { get; private set; }

        public void SetupAnimations(params IEnumerable<SkeltaAnimationStepSettings> animationStepSettings) =>
            _animationStepSettings.AddRange(animationStepSettings);

        public void SetupToHideAnimations(params IEnumerable<string> animationsToHide) => _animationToHide.AddRange(animationsToHide);

        public override void Start()
        {
            base.Start();
            // An empty list sends no signal. Both lists are copied because Finish lets the script
            // call Reset, which clears them, and the sent parameters must not change with them.
            if (_animationStepSettings.Count > 0)
                PlayAnimations.Call(new SeveralSettingsContainer { AnimationStepSettings = [.. _animationStepSettings] });
            if (_animationToHide.Count > 0)
                HideAnimations.Call(new SeveralAnimationToHide { AnimationToHide = [.. _animationToHide] });
            Finish();
        }

        public override void Reset()
        {
            base.Reset();
            _animationStepSettings.Clear();
            _animationToHide.Clear();
        }
    }

    /// <summary>Moves the camera through the location to the player. The script continues before the camera has arrived.</summary>
    [ServerSyncedEntity(EntityTypeCode.TutorialIntroScenarioStep)]
    public sealed partial class TutorialIntroScenarioStep : BaseScenarioStep, ISteppable
    {
        /// <summary>
        /// Time from the start signal until the script may go on.
        /// </summary>
        private static readonly TimeSpan Duration = TimeSpan.FromSeconds(0.5);

        [Sync] public partial Signal StartSignal { get; private set; }

        [Sync] public partial Timer FinishDelayTimer { get; set; }

        public override void Start()
        {
            base.Start();
            StartSignal.Call();
            FinishDelayTimer.Start(Duration);
        }

        public void Step()
        {
            // The state is checked too, so the timer can't end a step that hasn't started.
            if (IsInProgress && FinishDelayTimer.IsFinished)
                Finish();
        }

        public override void Reset()
        {
            base.Reset();
            // Also stops a timer that is still running when the step is reset early.
            FinishDelayTimer.Stop();
        }
    }
}
