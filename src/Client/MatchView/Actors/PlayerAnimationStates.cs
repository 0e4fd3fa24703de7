/*
 * Decides which skeleton animations and painting effects a player's figure shows in each of its
 * states. PlayerAnimatorController owns one object per state, calls OnEnter and OnExit around a
 * change and Update once per update, and listens to Ended. The states read their input from the
 * parameters and act on the figure through the PlayerAnimatorProxy that they share. DefaultState
 * chooses anew in each update, while the others start their animation on entry and clean up on
 * exit. A state has to leave the skeletons usable for the next one, since they all play on the
 * same tracks.
 */
using Game.Common.Definitions;
using KrobleView.Animations.Interfaces;
using KrobleView.Effects;
using KrobleView.MatchView.Helpers;

namespace KrobleView.Animations.Implementations;

/// <summary>Plays the animations of a player's figure in one of its states.</summary>
internal abstract class BaseAnimationState(IPlayerAnimatorControllerParameters parameters, PlayerAnimatorProxy animatorProxy)
{
    /// <summary>
    /// PlayerAnimatorProxy stops tracks 1 and 2 by number when it changes the pose, so a
    /// renumbering here has to be made there too.
    /// </summary>
    protected const int BaseTrack = 0;
    protected const int ActionTrack = 1;
    protected const int TopTrack = 2;
    protected const float Mix = 0.25f;

    /// <summary>Raised when the state ends by itself.</summary>
    public event Action? Ended;

    /// <summary>
    /// The controller finds the state by this code. Two states with the same code would make its
    /// constructor throw.
    /// </summary>
    public abstract PlayerAnimationStateCode StateCode { get; }

    protected IPlayerAnimatorControllerParameters Parameters { get; } = parameters;

    protected PlayerAnimatorProxy AnimatorProxy { get; } = animatorProxy;

    public virtual void OnEnter()
    {
    }

    public virtual void OnExit()
    {
    }

    public virtual void Update()
    {
    }

    /// <summary>
    /// The controller answers by changing to the default state, so OnExit of this state has already
    /// run when this call returns.
    /// </summary>
    protected void End() => Ended?.Invoke();

    /// <summary>Shows the front side and fades out its animations.</summary>
    protected SkeletonAnimationController ResetToFront()
    {
        // The pose comes first, because a change of pose also stops the action and top tracks of
        // the side that appears. The loop then fades out all three tracks, even if the front was
        // visible before.
        AnimatorProxy.CurrentPose = Pose.Front;
        var front = AnimatorProxy.FrontController;
        front.ResumeAllAnimations();
        for (var track = BaseTrack; track <= TopTrack; track++)
            front.StopAnimationOnTrack(track, Mix);
        return front;
    }
}

/// <summary>Idle, run, aim, attack and damage animations.</summary>
internal sealed class DefaultState(IPlayerAnimatorControllerParameters parameters, PlayerAnimatorProxy animatorProxy)
    : BaseAnimationState(parameters, animatorProxy)
{
    private const float Standstill = 0.01f;
    private const float MinRunTimeScale = 0.3f;
    private const float MaxRunTimeScale = 3f;
    /// <summary>
    /// Turns the attack delay from ticks into seconds: 5 ticks allow an animation of 0.5 seconds.
    /// </summary>
    private const float SecondsPerTick = 0.1f;

    /// <summary>
    /// Remembers the last sector. It lives as long as the state object, so it also outlasts a time
    /// spent in another state.
    /// </summary>
    private readonly SwitchDirectionWithHysteresis _direction = new();

    public override PlayerAnimationStateCode StateCode => PlayerAnimationStateCode.Default;

    public override void Update()
    {
        var sector = _direction.Update(Parameters.Direction, Parameters.IsWeaponAimed);
        // The ink blots exist only on the front side.
        AnimatorProxy.SetDirectionSector(sector, forceFrontPose: Parameters.IsShitEffectActive);
        // To be read only after the sector is set, since that may swap the visible side.
        var shown = AnimatorProxy.CurrentController;
        if (Parameters.MovementSpeed > Standstill)
        {
            // The run is played in proportion to the speed. At a reference speed of 3, a speed of
            // 6 plays it twice as fast, and a speed of 0.3 gives 0.1, which is raised to 0.3.
            var pace = Parameters.MovementSpeed / BaseDataFacade.Instance.PlayerDef.WalkReferenceSpeed;
            shown.SwitchTo(GetRun(sector, Parameters.IsMovingForward), Math.Clamp(pace, MinRunTimeScale, MaxRunTimeScale));
        }
        else
        {
            shown.SwitchTo(AnimatorProxy.CurrentPose == Pose.Front && sector == PlayerDirectionSector.Down ? "idle_down" : "idle");
        }
        // Moves a bone of the visible skeleton only, so it has to follow the choice of the pose.
        AnimatorProxy.SetGunDirection(Parameters.Direction, Parameters.IsWeaponAimed);
        // An attack wins over damage in the same update. The damage animation is then dropped, not
        // delayed, as the controller clears both triggers afterwards.
        if (Parameters.IsTriggerSet(PlayerAnimationTrigger.Attack))
        {
            // Played on its own track, so that the legs' run or idle on the base track isn't
            // replaced. It starts without a blend and lasts no longer than the attack delay.
            shown.PlayOnce(
                GetAttack(sector, Parameters.IsRageWeapon), ActionTrack, maxDuration: Parameters.AttackDelay * SecondsPerTick, mixDuration: 0f);
        }
        else if (Parameters.IsTriggerSet(PlayerAnimationTrigger.Damage))
        {
            // Hits in quick succession don't restart the animation while it is still running.
            shown.PlayOnceIfNotPlaying("damage", ActionTrack);
        }
    }

    /// <summary>
    /// Forwards, only Down has a run of its own. Backwards, DownSide already uses the downward one.
    /// </summary>
    private static string GetRun(PlayerDirectionSector sector, bool isForward) => sector switch
    {
        PlayerDirectionSector.Up or PlayerDirectionSector.UpSide or PlayerDirectionSector.Side => isForward ? "run" : "run_reverse",
        PlayerDirectionSector.DownSide => isForward ? "run" : "run_reverse_down",
        PlayerDirectionSector.Down => isForward ? "run_down" : "run_reverse_down",
        _ => throw new ArgumentOutOfRangeException(nameof(sector), sector, null),
    };

    private static string GetAttack(PlayerDirectionSector sector, bool isRage) => sector switch
    {
        PlayerDirectionSector.Up => isRage ? "attack_rage_top" : "attack_top",
        PlayerDirectionSector.UpSide or PlayerDirectionSector.Side => isRage ? "attack_rage_side" : "attack_side",
        PlayerDirectionSector.DownSide => isRage ? "attack_rage_diagonal" : "attack_diagonal",
        PlayerDirectionSector.Down => isRage ? "attack_rage_down" : "attack_down",
        _ => throw new ArgumentOutOfRangeException(nameof(sector), sector, null),
    };
}

/// <summary>The player sits down, dizzy.</summary>
internal sealed class DeathState(IPlayerAnimatorControllerParameters parameters, PlayerAnimatorProxy animatorProxy)
    : BaseAnimationState(parameters, animatorProxy)
{
    public override PlayerAnimationStateCode StateCode => PlayerAnimationStateCode.Death;

    public override void OnEnter()
    {
        AnimatorProxy.CurrentPose = Pose.Front;
        var front = AnimatorProxy.FrontController;
        front.ResumeAllAnimations();
        // Cleared at once, where ResetToFront would fade the old animations out.
        front.ClearAllAnimations();
        AnimatorProxy.ToggleShitEffect(false);
        // The state ends with its animation: onStop raises Ended, and the controller goes back to
        // the default state.
        front.PlayOnce("die", BaseTrack, returnToSetupPose: false, onStop: _ => End());
    }

    public override void OnExit()
    {
        // The death animation doesn't return to the setup pose by itself, so both sides are reset
        // before another state uses them.
        foreach (var side in (ReadOnlySpan<SkeletonAnimationController>)[AnimatorProxy.FrontController, AnimatorProxy.BackController])
        {
            side.ClearAllAnimations();
            side.Reset();
        }
    }
}

/// <summary>The player is frozen and can't move.</summary>
internal sealed class FrozenState(IPlayerAnimatorControllerParameters parameters, PlayerAnimatorProxy animatorProxy)
    : BaseAnimationState(parameters, animatorProxy)
{
    /// <summary>
    /// Kept in a field because OnExit has to turn off the same effect that OnEnter turned on.
    /// </summary>
    private readonly EffectInfo _freeze = ViewHelpers.GetNewFreezeEffectInfo();

    public override PlayerAnimationStateCode StateCode => PlayerAnimationStateCode.Frozen;

    public override void OnEnter()
    {
        var front = ResetToFront();
        AnimatorProxy.PaintingEffectFront.TurnOn(_freeze);
        // One of the names is drawn at random on each entry. Without a list, or with an empty one,
        // only the effect is shown.
        if (BaseDataFacade.Instance.PlayerDef.FrozenAnimationNames is { Count: > 0 } names)
            front.PlayOnce(names[Random.Shared.Next(names.Count)], BaseTrack, returnToSetupPose: false, mixDuration: Mix);
    }

    /// <summary>
    /// This state doesn't end by itself. It lasts until SetState is called with another code.
    /// </summary>
    public override void OnExit()
    {
        AnimatorProxy.PaintingEffectFront.TurnOff(_freeze);
        AnimatorProxy.FrontController.StopAnimationOnTrack(BaseTrack, Mix);
    }
}

/// <summary>
/// Works like FrozenState, but with one fixed animation and its own effect. It too lasts until
/// another state is set.
/// </summary>
internal sealed class SleepState(IPlayerAnimatorControllerParameters parameters, PlayerAnimatorProxy animatorProxy)
    : BaseAnimationState(parameters, animatorProxy)
{
    private readonly EffectInfo _sleep = ViewHelpers.GetNewSleepEffectInfo();

    public override PlayerAnimationStateCode StateCode => PlayerAnimationStateCode.Sleep;

    public override void OnEnter()
    {
        ResetToFront().PlayOnce("freezing_4", BaseTrack, returnToSetupPose: false, mixDuration: Mix);
        AnimatorProxy.PaintingEffectFront.TurnOn(_sleep);
    }

    public override void OnExit()
    {
        AnimatorProxy.PaintingEffectFront.TurnOff(_sleep);
        // Fades the held pose out over the mix time, while the next state may already start its
        // own.
        AnimatorProxy.FrontController.StopAnimationOnTrack(BaseTrack, Mix);
    }
}
