using System.Numerics;
using Client.Hud.World;
using Engine;
using Engine.Views;
using Game.Client.Fight.Actors.Enemies;
using Game.Client.Vellum.GameViewEvents;
using Game.Common.Definitions.Models.Level;
using Game.Common.Entities;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.SpawnSystem.Enemies.EnemyDescription;
using KrobleView.MatchView.Helpers;
using Screens.Events;
using Screens.Widgets.Tweens;

namespace KrobleView.MatchView;

/// <summary>A wild toy: it wakes, walks, hits, is hit and falls apart. Then the view waits for the next one of its kind.</summary>
public sealed partial class EnemyView : SkeltaView<Enemy>, IPoolable<EnemyView>
{
    private const int BaseTrack = 0;
    private const int ActionTrack = 1;
    private const int StateTrack = 2;
    private const float DamagePause = 0.5f;
    private const float Mix = 0.25f;

    // Slower than this is standing.
    private const float Standstill = 0.01f;

    private static readonly Vector3 Parking = new(100f);

    private ViewForwardMoveHelper? _movement;
    private EnemyViewInformer? _informer;
    private string? _walk;
    private float _nextDamage;
    private bool _isLeft;

    [Authored(false)]
    public ViewLibrary Views { get; private set; } = null!;

    [Authored(false)]
    public ITweenManager TweenManager { get; private set; } = null!;

    [Authored(false)]
    public EnemyViewDef EnemyViewDef { get; private set; } = null!;

    /// <summary>What it was set up for.</summary>
    [Authored(false)]
    public EnemySettingsInfo EnemyDescriptor { get; private set; }

    [Tracked, Authored(false)] public partial ModelPool<EnemyView>? Pool { get; set; }

    public override SortingLayer SortingLayer => SortingLayer.Main;

    public override string SkeltaResourceId => $"skeltas_enemies_{EnemyViewDef.Name}_body";

    private EnemyViewDef.EnemyAnimations Clips => EnemyViewDef.Animations;

    public void Setup(Enemy? enemy, EnemySettingsInfo descriptor, EnemyViewDef viewDef)
    {
        (EnemyViewDef, EnemyDescriptor) = (viewDef, descriptor);
        if (enemy is not null)
            Model = enemy;
    }

    public override void OnStart()
    {
        base.OnStart();
        if (EnemyViewDef.HealthBar is { } bar)
            _informer = new EnemyViewInformer(Views, Transform, bar, TweenManager);
        if (!string.IsNullOrEmpty(EnemyViewDef.MinimapWidget))
            ObjectMinimapWidget.Create<DeliveryZombieMinimapWidget>(Transform);
    }

    public override void OnFinish()
    {
        _informer?.Dispose();
        base.OnFinish();
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        if (_informer is { } informer)
            context.For(this).On(view => view.Model!.Health).BindToValue(health => informer.FillAmount = GetHealthShare(health));
        context.For(this).On(view => view.Model).BindToValue(SetModel);
        context.For(this).On(view => view.Model!.State).BindToValue(ShowState);
        context.For(this).On(view => view.Model!.AttackPerformed).Called(Attack);
        context.For(this).On(view => view.Model!.DamageReceived).Called(BeHurt);
        context.For(this).On(view => view.Model == null || view.Model.IsDead).BindToValue(SetGone);
        context.For(this).On(view => view.Model != null && view.Model.HasTarget).BindToValue(hasTarget =>
        {
            if (hasTarget)
                AnimationController.PlayOnce(Clips.Aggr, ActionTrack);
        });
    }

    public void OnReturningToGame()
    {
        if (SkeletonAnimation is null)
            return;
        _walk = null;
        SceneObject.SetActive(Model is { IsDead: false });
        Face(-Vector2.UnitX);
        if (Model is not { IsDead: false })
            return;
        AnimationController.PlayOnce("appear", StateTrack);
        if (!string.IsNullOrEmpty(EnemyViewDef.AppearSound))
            new GameViewEventEnemyAppear(Transform.Position, EnemyViewDef.AppearSound).Publish();
    }

    public void OnReturningToPool()
    {
        if (SkeletonAnimation is null)
            return;
        AnimationController.ClearAllAnimations();
        AnimationController.Reset();
        Transform.Position = Parking;
        SceneObject.SetActive(false);
    }

    protected override void OnModelDestroyed() => this.ReturnToPoolOrDestroy();

    protected override void Update()
    {
        if (Model is not { } enemy || SkeletonAnimation is null)
            return;
        _movement?.Update();
        var velocity = enemy.Velocity.ToVellum();
        if (velocity.Length() > Standstill)
        {
            Walk();
            Face(velocity);
        }
        else if (enemy.HasTarget)
        {
            AnimationController.StopAnimationOnTrack(BaseTrack);
        }
        else
        {
            AnimationController.SwitchTo(Clips.Idle);
        }
    }

    private float GetHealthShare(int health) => Model?.SettingsData?.GetMaxHealth() is >= 1 and var most ? (float)health / most : 1f;

    private void SetModel(Enemy? enemy)
    {
        if (enemy is null)
            return;
        _movement = new ViewForwardMoveHelper(
            helper => (helper.ViewPosition, helper.ViewVelocity) = (enemy.Position.ToVellum(), enemy.Velocity.ToVellum()), Transform, enemy, smoothMovement: true);
        _movement.SetStart(enemy.Position.ToVellum());
        Graphics!.LocalScale = new Vector3(new Vector2(EnemyViewDef.Scale), 1f);
    }

    private void ShowState(EnemyState state)
    {
        if (state != EnemyState.Dying)
            return;
        new GameViewEventEnemyDeath(EnemyViewDef.DeathSound, Transform.Position).Publish();
        AnimationController.ResumeAllAnimations();
        AnimationController.PlayOnce(Clips.Death, StateTrack, returnToSetupPose: false, mixDuration: Mix);
    }

    private void SetGone(bool isGone)
    {
        if (isGone)
            OnReturningToPool();
        else
            OnReturningToGame();
    }

    private void Attack()
    {
        new GameViewEventEnemyAttack(EnemyViewDef.AttackSound, Transform.Position).Publish();
        AnimationController.PlayOnce(Clips.Attack, ActionTrack, maxDuration: EnemyViewDef.AttackAnimationDurationMs > 0 ? EnemyViewDef.AttackAnimationDurationMs / 1000f : null);
    }

    private void BeHurt()
    {
        if (Model is not { State: not EnemyState.Dying and not EnemyState.Appearing } || Time.Now < _nextDamage
            || AnimationController.IsAnimationPlaying(ActionTrack, Clips.Attack))
        {
            return;
        }
        _nextDamage = Time.Now + DamagePause;
        AnimationController.PlayOnce(Clips.Damage, ActionTrack, mixDuration: Mix);
    }

    private void Walk()
    {
        var isCalm = !Model!.HasTarget && AnimationController.HasAnimation(Clips.SlowWalk);
        _walk ??= Clips.Walks is { Count: > 0 } walks ? Rnd.GetAny(walks) : "walk";
        AnimationController.SwitchTo(isCalm ? Clips.SlowWalk : _walk);
    }

    private void Face(Vector2 direction)
    {
        // Who walks straight up or down keeps his side.
        if (Math.Abs(direction.X) > 0.1f)
            _isLeft = direction.X < 0f;
        AnimationController.SetFlip(_isLeft);
    }
}
