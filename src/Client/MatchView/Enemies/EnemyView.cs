/*
 * Shows one enemy from its appearance to its death and connects its model to animations, effects,
 * sounds and the attack view. Setup has to run before OnStart, which builds the parts that the
 * view definition asks for. Rules then passes changes of the model to the handlers, while Update
 * moves the view every frame and counts down the delayed attack and the burst. When the model dies
 * or is missing, SetGone clears and parks the view, and a living model brings it back. State that
 * belongs to a single enemy therefore has to be reset in OnReturningToPool or OnReturningToGame.
 */
using System.Numerics;
using Client.Hud.World;
using Engine;
using Engine.Graphics;
using Engine.Views;
using Game.Client.Fight.Actors.Enemies;
using Game.Client.Vellum.GameViewEvents;
using Game.Common.Definitions.Models.Level;
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.SpawnSystem.Enemies.EnemyDescription;
using KrobleView.Animations.Implementations;
using KrobleView.Effects;
using KrobleView.MatchView.Bullets;
using KrobleView.MatchView.Effects.EnemyAttackViews;
using KrobleView.MatchView.Helpers;
using Screens.Events;
using Screens.Widgets.Tweens;

namespace KrobleView.MatchView;

/// <summary>The view of an enemy. It is pooled, and reused for enemies of the same kind.</summary>
public sealed partial class EnemyView : SkeltaView<Enemy>, IPoolable<EnemyView>
{
    /// <summary>The effect on every player and enemy that is hit.</summary>
    internal const string HitEffect = "fxs_prefabs_battle_toyhit";
    /// <summary>
    /// How far above the enemy's position the hit effect is shown.
    /// </summary>
    internal const float BodyMiddle = 0.6f;

    private const int BaseTrack = 0;
    /// <summary>
    /// Shared by the aggression, aim, attack and damage clips, so a new one takes the place of the
    /// one before. ShowDamage checks for a running attack for this reason.
    /// </summary>
    private const int ActionTrack = 1;
    /// <summary>
    /// For appearing and dying, which are kept apart from the actions.
    /// </summary>
    private const int StateTrack = 2;
    /// <summary>
    /// The least number of seconds between two damage animations. The blink and the hit effect are
    /// not limited by it.
    /// </summary>
    private const float DamagePause = 0.5f;
    private const float Mix = 0.25f;
    private const float BlinkSeconds = 0.06f;
    private const float BurstScale = 1.8f;
    private const float LastBurstScale = 3f;

    // The share of the death animation after which the enemy bursts.
    private const float PopDelayShare = 0.4f;
    private const string AppearEffect = "fxs_prefabs_battle_toyspawn";

    // In units per second. Slower enemies count as standing.
    private const float Standstill = 0.01f;

    private static readonly Vector3 Parking = new(100f);

    // Opaque, since overlapping parts would show through each other. Not pure white, since a crowd that is hit would be one white area.
    private static readonly EffectInfo DamageTint = new(1, Color.White, Color.White * 0.6f);

    private readonly FlipDirectionWithHysteresis _flip = new();
    private ViewForwardMoveHelper? _movement;
    private EnemyViewInformer? _informer;
    private IEnemyAttackView? _attackView;
    private ViewFigure? _remains;
    private PaintingEffect _painting = null!;
    private string[] _skins = [];
    /// <summary>
    /// Picked at random on the first step and then kept, so that the enemy doesn't change its walk
    /// from frame to frame.
    /// </summary>
    private string? _walkAnimation;
    /// <summary>
    /// Cleared when the view returns to the pool, so that the next enemy appears with its own
    /// effect and sound.
    /// </summary>
    private bool _hasAppeared;
    private bool _isRight = true;
    /// <summary>
    /// The time, as given by Time.Now, from which a damage animation may play again.
    /// </summary>
    private float _nextDamage;
    /// <summary>
    /// Null if no attack is being aimed. Update counts it down and attacks at zero.
    /// </summary>
    private float? _secondsUntilAttack;
    /// <summary>
    /// Null if no burst is waiting, which is also the case for enemies with an explosion of their
    /// own.
    /// </summary>
    private float? _secondsUntilPop;

    [Authored(false)]
    public ViewLibrary Views { get; private set; } = null!;

    [Authored(false)]
    public ITweenManager TweenManager { get; private set; } = null!;

    [Tracked, Authored(false)] public partial ZaridoroEffectViewProvider EffectViewProvider { get; private set; }

    [Tracked, Authored(false)] public partial AttackViewProviderEntity AttackViewProvider { get; private set; }

    [Authored(false)]
    public EnemyViewDef EnemyViewDef { get; private set; } = null!;

    /// <summary>The kind of enemy that the view was created for.</summary>
    [Authored(false)]
    public EnemySettingsInfo EnemyDescriptor { get; private set; }

    [Tracked, Authored(false)] public partial ModelPool<EnemyView>? Pool { get; set; }

    public override SortingLayer SortingLayer => SortingLayer.Main;

    /// <summary>The layer of the attack: among the figures if the floor is needed for the aim.</summary>
    public SortingLayer AttackSortingLayer => EnemyViewDef.HasAimEffectSkelta ? SortingLayer.Main : SortingLayer.Traps;

    public override string SkeltaResourceId => $"skeltas_enemies_{EnemyViewDef.Name}_body";

    private EnemyViewDef.EnemyAnimations Clips => EnemyViewDef.Animations;

    /// <summary>
    /// Has to be called before OnStart, which reads the view definition. Without an enemy the model
    /// is left unchanged. If the skins are empty, ChooseSkin looks for one in the skeleton.
    /// </summary>
    public void Setup(Enemy? enemy, string[] viewSkins, EnemySettingsInfo descriptor, EnemyViewDef viewDef)
    {
        EnemyViewDef = viewDef;
        EnemyDescriptor = descriptor;
        _skins = viewSkins;
        if (enemy is not null)
            Model = enemy;
    }

    public override string ToString() => Model?.SettingsData is { } settings
        ? $"Id: {EnemyDescriptor.EnemySettingsSubGroupId} Name: {settings.GetName()} ViewName: {EnemyViewDef.Name}"
        : "Unknown";

    public override void OnStart()
    {
        base.OnStart();
        _painting = Graphics!.SceneObject.GetOrAddComponent<PaintingEffect>();
        _attackView = AttackViewProvider.CreateEnemyAttackView(this);
        // Gives the attack view its animation names right away. SetModel repeats the call for each
        // new enemy, whose range may differ.
        _attackView?.UpdateViewDef(Model, EnemyViewDef);
        if (EnemyViewDef.HasExtraDeathEffectSkelta)
        {
            // A second figure that plays the death animation on the floor. It isn't a child of the
            // enemy, so Update has to copy the position to it.
            _remains = new ViewFigure(this, SkeltaSkeletonManager, $"skeltas_enemies_{EnemyViewDef.Name}_death", SkeltaScale);
            _remains.Transform.SetParent(ViewManager.GameRoot);
            _remains.Transform.SceneObject.SetLayer(SortingLayer.Traps, 1);
        }
        ChooseSkin();
        if (EnemyViewDef.HealthBar is { } bar)
            _informer = new EnemyViewInformer(Views, Transform, bar, TweenManager);
        if (!string.IsNullOrEmpty(EnemyViewDef.MinimapWidget))
            ObjectMinimapWidget.Create<DeliveryZombieMinimapWidget>(Transform);
    }

    public override void OnFinish()
    {
        // The view can end while its enemy is still walking, so the voice has to be stopped here.
        ToggleVoice(isOn: false);
        _informer?.Dispose();
        _attackView?.Dispose();
        _remains?.Dispose();
        (_attackView, _remains) = (null, null);
        base.OnFinish();
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        // The health rule is only added if the informer already exists, so OnStart has to come
        // before this.
        if (_informer is { } informer)
            context.For(this).On(view => view.Model!.Health).BindToValue(health => informer.FillAmount = GetHealthShare(health));
        context.For(this).On(view => view.Model).BindToValue(SetModel);
        context.For(this).On(view => view.Model!.State).BindToValue(ShowState);
        // Dead enemies are excluded, since their state changes to Walk once more. Throwing an enemy back doesn't interrupt its voice.
        context.For(this)
            .On(view => view.Model != null && !view.Model.IsDead && (view.Model.State == EnemyState.Walk || view.Model.State == EnemyState.Throwing))
            .BindToValue(ToggleVoice);
        context.For(this).On(view => view.Model!.StatusEffectHolderBase!.StatusEffects).BindCollection(ShowStatusEffects);
        context.For(this).On(view => view.Model!.AttackPerformed).Called(PrepareAttack);
        context.For(this).On(view => view.Model!.CounterAttackPerformed).Called(() =>
        {
            // An enemy that is hidden must not show a counterattack.
            if (SceneObject.IsActive)
                _attackView?.PlayCounterAttack();
        });
        context.For(this).On(view => view.Model!.DamageReceived).Called(ShowDamage);
        // A missing model counts as gone, just like a dead one. When a living enemy is set, the
        // value turns false and SetGone shows the view.
        context.For(this).On(view => view.Model == null || view.Model.IsDead).BindToValue(SetGone);
        context.For(this).On(view => view.Model != null && view.Model.HasTarget).BindToValue(hasTarget =>
        {
            // Only finding a target plays the animation, not losing it.
            if (hasTarget)
                AnimationController.PlayOnce(Clips.Aggr, ActionTrack);
        });
    }

    public void OnReturningToGame()
    {
        // There is nothing to show without a skeleton.
        if (SkeletonAnimation is null)
            return;
        // Lets the next enemy pick its own walk.
        _walkAnimation = null;
        SceneObject.SetActive(Model is { IsDead: false });
        _attackView?.Enable();
        _remains?.Transform.SceneObject.SetActive(Model is { IsDead: false });
        Face(-Vector2.UnitX, isAimed: false);
        // Both the pool and the death rule call this method, but the enemy must appear only once.
        if (Model is not { IsDead: false } || _hasAppeared)
            return;
        _hasAppeared = true;
        AnimationController.PlayOnce("appear", StateTrack);
        // The view may still be at its parking position.
        var appearPosition = Model.Position.ToVellum();
        EffectViewProvider.CreateParticleExplosionEffect(appearPosition, 1f, AppearEffect, null);
        if (!string.IsNullOrEmpty(EnemyViewDef.AppearSound))
            new GameViewEventEnemyAppear(new Vector3(appearPosition, 0f), EnemyViewDef.AppearSound).Publish();
    }

    /// <summary>
    /// SetGone calls this when the enemy dies, and the pool can call it again, so each step has to
    /// work on a view that is already cleared.
    /// </summary>
    public void OnReturningToPool()
    {
        if (SkeletonAnimation is null)
            return;
        _secondsUntilAttack = null;
        _secondsUntilPop = null;
        _nextDamage = 0f;
        _hasAppeared = false;
        EndEffects();
        // A frozen enemy has its animations paused. Without this, the next enemy could start with
        // a paused controller.
        AnimationController.ResumeAllAnimations();
        AnimationController.ClearAllAnimations();
        AnimationController.Reset();
        Transform.Position = Parking;
        SceneObject.SetActive(false);
        _attackView?.Disable();
        if (_remains is null)
            return;
        _remains.Transform.Position = Parking;
        _remains.Controller.ClearAllAnimations();
        _remains.Controller.Reset();
        _remains.Transform.SceneObject.SetActive(false);
    }

    protected override void OnModelDestroyed() => this.ReturnToPoolOrDestroy();

    protected override void Update()
    {
        if (Model is not { } enemy || SkeletonAnimation is null)
            return;
        // Comes first, so that the attack view and the remains get the position of this frame.
        _movement?.Update();
        var position = Graphics!.Position;
        _attackView?.UpdatePosition(new Vector2(position.X, position.Y));
        _remains?.Transform.Position = position;
        // Attack sets the field to null, so the countdown fires once.
        if (_secondsUntilAttack is { } wait)
        {
            _secondsUntilAttack = wait - Time.DeltaTime;
            if (_secondsUntilAttack <= 0f)
                Attack();
        }
        if (_secondsUntilPop is { } remaining)
        {
            _secondsUntilPop = remaining - Time.DeltaTime;
            if (_secondsUntilPop <= 0f)
                Pop();
        }
        var velocity = enemy.Velocity.ToVellum();
        // A moving enemy walks and turns. A standing enemy with a target has its base track
        // stopped, which leaves only the clips on the other tracks, and one without a target
        // idles.
        if (velocity.Length() > Standstill)
        {
            Walk();
            Face(velocity, enemy.HasTarget);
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

    /// <summary>
    /// For example, 30 of 120 gives 0.25. The cast prevents an integer division, which would give
    /// 0. Without settings, or with a maximum below 1, the bar is shown full.
    /// </summary>
    private float GetHealthShare(int health) => Model?.SettingsData?.GetMaxHealth() is >= 1 and var most ? (float)health / most : 1f;

    private void SetModel(Enemy? enemy)
    {
        // The old movement helper stays, but Update doesn't use it while there is no model.
        if (enemy is null)
            return;
        // The helper reads position and velocity from this one enemy, so each model needs a new
        // helper.
        _movement = new ViewForwardMoveHelper(
            helper => (helper.ViewPosition, helper.ViewVelocity) = (enemy.Position.ToVellum(), enemy.Velocity.ToVellum()),
            Transform,
            enemy,
            smoothMovement: true);
        // The transform may still be at the parking position, so the helper is told where the
        // enemy really starts.
        _movement.SetStart(enemy.Position.ToVellum());
        // The scale in the settings takes precedence. The scale of the view definition is used on
        // both axes if there are no settings.
        Graphics!.LocalScale = new Vector3(enemy.SettingsData?.GetScale().ToVellum() ?? new Vector2(EnemyViewDef.Scale), 1f);
        _attackView?.UpdateViewDef(enemy, EnemyViewDef);
    }

    private void ShowState(EnemyState state)
    {
        // Only dying is handled here. Walking and throwing reach the voice through their own rule.
        if (state != EnemyState.Dying)
            return;
        StopAiming();
        new GameViewEventEnemyDeath(EnemyViewDef.DeathSound, Transform.Position).Publish();
        // Without a delay there is no time for a death animation, so the enemy bursts at once.
        if (EnemyViewDef.DeathDelay == 0)
        {
            Burst(Rnd.GetAny(Explosions), BurstScale);
            return;
        }
        // A DeathDelay of 1000 ms gives a burst after 0.4 s. Enemies with an explosion of their
        // own are left out, since SetGone shows theirs at the end.
        if (!DeathExplosions.ContainsKey(EnemyViewDef.Name))
            _secondsUntilPop = PopDelayShare * EnemyViewDef.DeathDelay / 1000f;
        // An enemy that dies while frozen would otherwise not play its death animation.
        AnimationController.ResumeAllAnimations();
        AnimationController.PlayOnce(Clips.Death, StateTrack, returnToSetupPose: false, mixDuration: Mix);
        // The remains are given the whole delay as their duration, in seconds, while the body
        // plays its clip without one.
        _remains?.Controller.PlayOnce(Clips.Death, BaseTrack, EnemyViewDef.DeathDelay / 1000f, returnToSetupPose: false);
    }

    private void SetGone(bool isGone)
    {
        if (!isGone)
        {
            OnReturningToGame();
            return;
        }
        // Has to come before the return to the pool, which parks the transform that Burst takes
        // its position from.
        if (Model is not null && DeathExplosions.TryGetValue(EnemyViewDef.Name, out var explosion))
            Burst(explosion, LastBurstScale);
        OnReturningToPool();
    }

    private void Burst(string effect, float scale) =>
        EffectViewProvider.CreateParticleExplosionEffect(Transform.Position2d(), scale, effect, null);

    /// <summary>Shows the burst during the death animation.</summary>
    private void Pop()
    {
        // Ends the countdown, or Update would show another burst in every frame.
        _secondsUntilPop = null;
        Burst(Rnd.GetAny(Explosions), 1f);
    }

    /// <summary>Starts an attack. Enemies that aim show the aim first and attack after a delay.</summary>
    private void PrepareAttack()
    {
        // Enemies that don't aim attack at once. Without settings, Attack returns without doing
        // anything.
        if (Model is not { SettingsData: { } settings } || Model is not IEnemyWithAim aiming)
        {
            Attack();
            return;
        }
        new GameViewEventEnemyAttackDelay(EnemyViewDef.AttackSound, Transform.Position).Publish();
        var delay = settings.GetAttackDelay() / 1000f;
        // Fits the aim clip to the delay: a clip of 0.9 s and a delay of 0.6 s give a time scale
        // of 1.5.
        if (AnimationController.PlayOnce(Clips.Aim, ActionTrack, returnToSetupPose: false) is { } entry && delay > 0f)
            entry.TimeScale = entry.Duration / delay;
        _attackView?.PlayAim(aiming.Aim.ToVellum(), delay);
        // Update carries out a delayed attack. Without a delay it happens now, in the same call.
        if (delay > 0f)
            _secondsUntilAttack = delay;
        else
            Attack();
    }

    /// <summary>Cancels an attack that is still being aimed, since dying enemies don't attack.</summary>
    private void StopAiming()
    {
        _secondsUntilAttack = null;
        // Only the aim has to vanish early. The attack view of other enemies stays until the view
        // is cleared, so an attack that has begun can still be seen.
        if (Model is IEnemyWithAim)
            _attackView?.Disable();
    }

    private void Attack()
    {
        // Called directly or at the end of the countdown. Clearing the field here covers both.
        _secondsUntilAttack = null;
        if (Model?.SettingsData is not { } settings)
            return;
        new GameViewEventEnemyAttack(EnemyViewDef.AttackSound, Transform.Position).Publish();
        var duration = settings.GetAttackAnimationDurationMs();
        // A duration of 400 ms limits the clip to 0.4 s. Zero or less means no limit.
        AnimationController.PlayOnce(Clips.Attack, ActionTrack, maxDuration: duration > 0 ? duration / 1000f : null);
        _attackView?.PlayAttack();
    }

    private void ShowDamage()
    {
        if (!SceneObject.IsActive)
            return;
        _painting.Blink(DamageTint, waitSeconds: 0f, BlinkSeconds);
        var hit = EffectViewProvider.CreateParticleExplosionEffect(Transform.Position2d() + new Vector2(0f, BodyMiddle), 1f, HitEffect, null);
        // Enemies face their attacker, so the effect points away from where they look.
        hit.LocalScale = new Vector3(_isRight ? -1f : 1f, 1f, 1f);
        // The blink and the effect above are shown for every hit on a visible enemy, but the
        // animation is left out if it would disturb something: dying, appearing, blocked actions,
        // a recent damage animation, or a damage or attack clip that is still running.
        if (Model is not { State: not EnemyState.Dying and not EnemyState.Appearing } enemy || enemy.IsAllActionsBlocked() || Time.Now < _nextDamage
            || !AnimationController.HasAnimation(Clips.Damage)
            || AnimationController.IsAnimationPlaying(ActionTrack, Clips.Damage)
            || AnimationController.IsAnimationPlaying(ActionTrack, Clips.Attack))
        {
            return;
        }
        // After a hit at 10.0 s, the next damage animation can start at 10.5 s.
        _nextDamage = Time.Now + DamagePause;
        AnimationController.PlayOnce(Clips.Damage, ActionTrack, mixDuration: Mix);
    }

    /// <summary>
    /// The slow walk is for enemies without a target, or with one they have only just noticed, and
    /// only if the skeleton has such a clip.
    /// </summary>
    private void Walk()
    {
        // An enemy that has just found a target plays its aggression animation before it runs.
        var isCalm = (!Model!.HasTarget || AnimationController.IsAnimationPlaying(ActionTrack, Clips.Aggr)) && AnimationController.HasAnimation(Clips.SlowWalk);
        // Falls back to the clip "walk" if the definition lists no walks.
        _walkAnimation ??= Clips.Walks is { Count: > 0 } walks ? Rnd.GetAny(walks) : "walk";
        AnimationController.SwitchTo(isCalm ? Clips.SlowWalk : _walkAnimation);
    }

    /// <summary>
    /// The result is kept, because ShowDamage needs it to mirror the hit effect. The graphics are
    /// flipped when the enemy looks to the left.
    /// </summary>
    private void Face(Vector2 direction, bool isAimed)
    {
        _isRight = _flip.UpdateIsRight(direction, isAimed);
        AnimationController.SetFlip(!_isRight);
    }
}
