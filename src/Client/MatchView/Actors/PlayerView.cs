using System.Numerics;
using Client.Profile;
using Client.Skeletons;
using Engine;
using Game.Client.Fight.Actors;
using Game.Common.Entities;
using Game.Common.Fight.Actors;
using KrobleView.Animations;
using KrobleView.MatchView.Helpers;
using Screens.Skeletons;

namespace KrobleView.MatchView;

/// <summary>A player's figure: it walks, aims, is hurt, sits down and comes back.</summary>
public sealed partial class PlayerView : View<Player>
{
    // A walk that is slower looks like standing.
    private const float LeastSpeed = 0.2f;

    // What the runs were drawn for.
    private const float DrawnSpeed = 3.5f;

    // Upwards by more than this, one sees the back.
    private const float BackAngle = 0.5f;

    // Of the direction of a shot: what is steeper goes up or down.
    private const float SteepAngle = 0.92f;
    private const float FlatAngle = 0.38f;

    // Seconds.
    private const float LeastAttack = 0.25f;

    private PlayerSkeltaSkeletonBuilderResult? _figure;
    private SkeletonAnimationController _front = SkeletonAnimationController.None;
    private SkeletonAnimationController _back = SkeletonAnimationController.None;
    private ViewForwardMoveHelper _movement = null!;
    private Vector2 _attackDirection;
    private float _attackSeconds;
    private bool _wasDead;
    private int _health;

    [Tracked, Authored(false)] public partial PlayerViewInformer? PlayerViewInformer { get; private set; }

    /// <summary>The player is shown alive.</summary>
    [Tracked, Authored(false)] public partial bool IsEnabled { get; private set; }

    [Authored(false)]
    public ISkeltaSkeletonManager SkeltaSkeletonManager { get; private set; } = null!;

    public override void OnStart()
    {
        base.OnStart();
        _movement = new ViewForwardMoveHelper(Prepare, Transform, Model!, smoothMovement: true);
        SceneObject.SetLayer(SortingLayer.Main, 0);
        var descriptor = PlayerSkeltaSkeletonDescriptor.FromDescription(
            PlayerDescriptor.FromSkin(Model!.Profile!.SkinDef), SkeltaSkeletonType.FrontAndBack, isForUI: false);
        if (!SkeltaSkeletonManager.TryCreateNow(descriptor, out var result))
            throw new InvalidOperationException($"Unable to create Player Skelta object for player: {Model.Profile.Info?.Name}");
        _figure = (PlayerSkeltaSkeletonBuilderResult)result;
        _front = Hang(_figure.Front!);
        _back = Hang(_figure.Back!);
        PlayerViewInformer = this.Create<PlayerViewInformer>(informer => informer.PlayerView = this);
        IsEnabled = true;
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(view => view.Model!.Health).BindToValue(ShowHealth);
    }

    /// <summary>Turns to where it shoots, and strikes.</summary>
    public void Attack(Vector2 direction, bool isRage, float seconds)
    {
        (_attackDirection, _attackSeconds) = (direction, Math.Max(seconds, LeastAttack));
        var side = direction.Y switch
        {
            > SteepAngle => "top",
            < -SteepAngle => "down",
            < -FlatAngle => "diagonal",
            _ => "side",
        };
        (direction.Y > BackAngle ? _back : _front).PlayOnce(isRage ? "attack_rage_" + side : "attack_" + side, 1, maxDuration: _attackSeconds, mixDuration: 0f);
    }

    [Authored(false)]
    public bool IsFigureShown => _figure is not null && SceneObject.IsActive;

    /// <summary>For scenes in which the match doesn't move it: it faces where it came from.</summary>
    public void WalkBackwards(float speed)
    {
        Show(_front, true, isFlipped: true);
        Show(_back, false, isFlipped: true);
        _front.SwitchTo("run_reverse", speed / DrawnSpeed);
    }

    public override void OnFinish()
    {
        base.OnFinish();
        if (_figure is null)
            return;
        SkeltaSkeletonManager.Release(_figure.Descriptor);
        _figure.Dispose();
        _figure = null;
    }

    protected override void Update()
    {
        if (_figure is null || Model is not { CurrentStateToView: { } state } player)
            return;
        _movement.Update();
        PlayerViewInformer?.FrameUpdate();
        _attackSeconds -= Time.DeltaTime;
        var direction = _attackSeconds > 0f ? _attackDirection : state.Direction.ToVellum();
        var isBack = direction.Y > BackAngle && !player.IsDead;
        Show(_front, !isBack, direction.X < 0f);
        Show(_back, isBack, direction.X < 0f);
        if (player.IsDead)
        {
            if (!_wasDead)
                _front.PlayOnce("die", 0, returnToSetupPose: false);
        }
        else
        {
            var speed = state.Velocity.ToVellum().Length();
            var shown = isBack ? _back : _front;
            if (speed < LeastSpeed)
                shown.SwitchTo("idle");
            else
                shown.SwitchTo(state.IsForwardRun ? "run" : "run_reverse", speed / DrawnSpeed);
        }
        _wasDead = player.IsDead;
    }

    private static void Show(SkeletonAnimationController side, bool isShown, bool isFlipped)
    {
        side.SceneObject!.SetActive(isShown);
        side.SetFlip(isFlipped);
    }

    private SkeletonAnimationController Hang(ISkeltaSkeletonAnimation side)
    {
        side.Transform.SetParent(Transform, keepWorld: false);
        return new SkeletonAnimationController(side);
    }

    private void Prepare(ViewForwardMoveHelper helper)
    {
        if (Model?.CurrentStateToView is { } state)
            (helper.ViewPosition, helper.ViewVelocity) = (state.Position.ToVellum(), state.Velocity.ToVellum());
    }

    private void ShowHealth(int health)
    {
        if (health < _health && health > 0f)
            _front.PlayOnce("damage", 1);
        _health = health;
    }
}
