/*
 * Holds the input and the current state of a player's animation and drives both skeletons through
 * one PlayerAnimatorProxy. A caller sets the properties and triggers, then calls Update, which
 * lets the current state read them through the parameters interface. Ink and weapon visibility go
 * straight to the proxy when they change, without waiting for Update. SetState has to be called
 * once before anything is animated. A state that ends by itself reports it through Ended, and the
 * controller then returns to the default state.
 */
using System.Numerics;
using Engine;
using Game.Common.Definitions;
using KrobleView.Animations.Interfaces;
using Screens.Skeletons;

namespace KrobleView.Animations.Interfaces
{
    public enum PlayerAnimationStateCode
    {
        Default = 0,
        Frozen = 1,
        Death = 2,
        Sleep = 3,
    }

    /// <summary>Animations that play once. Triggers are cleared after each update.</summary>
    public enum PlayerAnimationTrigger
    {
        /// <summary>
        /// The values are indexes into the controller's trigger array, so they have to run from 0
        /// without gaps.
        /// </summary>
        Attack = 0,
        Damage = 1,
    }

    /// <summary>The parameters that the animation states read.</summary>
    public interface IPlayerAnimatorControllerParameters
    {
        Vector2 Direction { get; }

        bool IsWeaponAimed { get; }

        float MovementSpeed { get; }

        bool IsMovingForward { get; }

        bool IsShitEffectActive { get; }

        bool IsRageWeapon { get; }

        bool IsWeaponVisible { get; }

        /// <summary>
        /// In ticks. DefaultState turns it into seconds as the limit for the attack animation.
        /// </summary>
        int AttackDelay { get; }

        bool IsTriggerSet(PlayerAnimationTrigger trigger);
    }

    /// <summary>Animates a player's figure.</summary>
    public interface IPlayerAnimatorController
    {
        /// <summary>Raised when a state has ended by itself, before the default state replaces it.</summary>
        event Action<PlayerAnimationStateCode>? CurrentStateEnded;

        /// <summary>The current state, or null before the first call of <see cref="SetState"/>.</summary>
        PlayerAnimationStateCode? CurrentStateCode { get; }

        /// <summary>The direction that the player looks or aims in.</summary>
        Vector2 Direction { get; set; }

        bool IsWeaponAimed { get; set; }

        /// <summary>The speed in units per second.</summary>
        float MovementSpeed { get; set; }

        bool IsMovingForward { get; set; }

        /// <summary>Whether the player is covered with ink.</summary>
        bool IsShitEffectActive { get; set; }

        bool IsWeaponVisible { get; set; }

        /// <summary>Whether the next attack uses the rage weapon.</summary>
        bool IsRageWeapon { get; set; }

        /// <summary>The maximum duration of the attack animation, in ticks.</summary>
        int AttackDelay { get; set; }

        /// <summary>
        /// Does nothing when the state is already current. Throws for a change from Death to Frozen
        /// and for an unknown code.
        /// </summary>
        void SetState(PlayerAnimationStateCode stateCode);

        /// <summary>Updates the animations. Called once per frame, after the properties have been set.</summary>
        void Update();

        /// <summary>Attaches an object to a bone of the visible side of the figure.</summary>
        void FollowTheBone(SceneObject sceneObject, string boneName);

        /// <summary>
        /// Takes the same object and bone name as &lt;see cref="FollowTheBone"/&gt; did. A pair
        /// that isn't known is ignored.
        /// </summary>
        void UnFollowTheBone(SceneObject sceneObject, string boneName);

        /// <summary>
        /// Stays set until the end of the next update. Setting it twice before that plays the
        /// animation once.
        /// </summary>
        void SetTrigger(PlayerAnimationTrigger trigger);
    }
}

namespace KrobleView.Animations.Implementations
{
    /// <inheritdoc cref="IPlayerAnimatorController"/>
    public sealed class PlayerAnimatorController : IPlayerAnimatorController, IPlayerAnimatorControllerParameters
    {
        private readonly PlayerAnimatorProxy _animatorProxy;
        /// <summary>
        /// The states are made once and used again, so what they keep in their fields survives a
        /// change of state.
        /// </summary>
        private readonly Dictionary<PlayerAnimationStateCode, BaseAnimationState> _states;
        private readonly bool[] _triggers = new bool[Enum.GetValues<PlayerAnimationTrigger>().Length];
        private BaseAnimationState? _currentState;
        private bool _isShitEffectActive;
        /// <summary>
        /// Matches the figure as it is assumed at the start: setting true first has no effect, and
        /// only a real change reaches the skeletons.
        /// </summary>
        private bool _isWeaponVisible = true;

        public PlayerAnimatorController(PlayerSkeltaSkeletonBuilderResult result)
        {
            ArgumentNullException.ThrowIfNull(result);
            // Has to exist before the states, which take it in their constructors.
            _animatorProxy = new PlayerAnimatorProxy(result.Front!, result.Back!, BaseDataFacade.Instance.PlayerDef.SlotNames);
            _states = new BaseAnimationState[]
            {
                new DefaultState(this, _animatorProxy),
                new DeathState(this, _animatorProxy),
                new FrozenState(this, _animatorProxy),
                new SleepState(this, _animatorProxy),
            }.ToDictionary(static state => state.StateCode);
        }

        public event Action<PlayerAnimationStateCode>? CurrentStateEnded;

        /// <summary>
        /// Null equals no code, so the first call of SetState gets past both checks there.
        /// </summary>
        public PlayerAnimationStateCode? CurrentStateCode => _currentState?.StateCode;

        public Vector2 Direction { get; set; }

        public bool IsWeaponAimed { get; set; }

        public float MovementSpeed { get; set; }

        public bool IsMovingForward { get; set; }

        public bool IsShitEffectActive
        {
            get => _isShitEffectActive;
            set
            {
                // Callers may set this in every frame. Only a change touches the attachments.
                if (_isShitEffectActive == value)
                    return;
                _isShitEffectActive = value;
                _animatorProxy.ToggleShitEffect(value);
            }
        }

        public bool IsWeaponVisible
        {
            get => _isWeaponVisible;
            set
            {
                if (_isWeaponVisible == value)
                    return;
                _isWeaponVisible = value;
                _animatorProxy.ToggleWeapon(value);
            }
        }

        public bool IsRageWeapon { get; set; }

        public int AttackDelay { get; set; }

        public void SetState(PlayerAnimationStateCode stateCode)
        {
            // Setting the same state again doesn't restart it: a second Death leaves the running
            // animation alone.
            if (CurrentStateCode == stateCode)
                return;
            // Checked before anything is changed, so a refused call leaves the dead player's state
            // as it was. Death may still be followed by Default or Sleep.
            if (CurrentStateCode == PlayerAnimationStateCode.Death && stateCode == PlayerAnimationStateCode.Frozen)
                throw new InvalidOperationException($"Invalid state transition: {CurrentStateCode} => {stateCode}");
            if (_currentState is { } previousState)
            {
                // The old state has to clean up before the new one enters. Both use the front
                // skeleton's base track, and a late OnExit would stop the animation just started.
                previousState.OnExit();
                previousState.Ended -= OnStateEnded;
            }
            _currentState = _states.GetValueOrDefault(stateCode) ?? throw new ArgumentException($"Invalid state code: {stateCode}", nameof(stateCode));
            // Subscribed before OnEnter, so that an end raised during the entry is heard too.
            _currentState.Ended += OnStateEnded;
            _currentState.OnEnter();
        }

        public void Update()
        {
            _currentState?.Update();
            // Cleared after the state has read them, and also when there is no state yet. Only
            // DefaultState reads triggers, so a hit or attack during another state is dropped and
            // not played later.
            Array.Clear(_triggers);
        }

        public void SetTrigger(PlayerAnimationTrigger trigger) => _triggers[(int)trigger] = true;

        public bool IsTriggerSet(PlayerAnimationTrigger trigger) => _triggers[(int)trigger];

        public void FollowTheBone(SceneObject sceneObject, string boneName) => _animatorProxy.FollowTheBone(sceneObject, boneName);

        public void UnFollowTheBone(SceneObject sceneObject, string boneName) => _animatorProxy.UnFollowTheBone(sceneObject, boneName);

        private void OnStateEnded()
        {
            // Listeners still see the ended state as the current one. If one of them sets another
            // state here, the next line replaces it with the default state.
            CurrentStateEnded?.Invoke(_currentState!.StateCode);
            SetState(PlayerAnimationStateCode.Default);
        }
    }
}
