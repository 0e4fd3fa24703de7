/*
 * Drives the figure of one player from its model. OnStart builds the figure, its animator and the
 * helper views and leaves the object hidden; Rules then connects model changes to the Show methods
 * and to SetDead. A living player appears through AppearTimer and Enable, and a death goes through
 * DisableWithAnimation, whose Death state hides the object when the animator reports its end. In
 * between, Update moves the view, picks the look direction, flips the figure and feeds the
 * animator, in that order. OnFinish gives the figure back to the skeleton manager.
 */
using System.Numerics;
using Client.Profile;
using Client.Skeletons;
using Engine;
using Engine.Rendering;
using Game.Client.Fight;
using Game.Client.Fight.Actors;
using Game.Client.Fight.DebugDrawing;
using Game.Client.Vellum.Fight.Room;
using Game.Client.Vellum.GameViewEvents;
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Common.Fight.Input;
using Game.Common.Fight.SignalParameters;
using Game.Common.Fight.WeaponSystem;
using KrobleView.Animations.Implementations;
using KrobleView.Animations.Interfaces;
using KrobleView.MatchView.Bullets;
using KrobleView.MatchView.Effects;
using KrobleView.MatchView.Helpers;
using KrobleView.MatchView.InteractiveObjects;
using KrobleView.MatchView.Sounds;
using KrobleView.Services;
using Screens.Events;
using Screens.Skeletons;
using Timer = Game.Common.Fight.Timer;

namespace KrobleView.MatchView;

/// <summary>
/// A player: an animated figure with its status effects. The current player is drawn at the predicted position and follows the sticks at once,
/// without waiting for the server.
/// </summary>
public sealed partial class PlayerView : View<Player>, IDebugDrawable
{
    // In milliseconds of match time.
    private const int AppearanceDelay = 200;
    /// <summary>
    /// The heal and hit pauses both run in HealEffectTimer but under separate names, so a heal
    /// doesn't hold back a hit effect or the other way round.
    /// </summary>
    private const int HealEffectPause = 250;
    private const string HealEffectTimerName = "HealEffectTimer";
    private const int HitEffectPause = 200;
    private const string HitEffectTimerName = "HitEffectTimer";

    private SortingGroup _sortingGroup = null!;
    /// <summary>
    /// Owned by this view from CreateAnimationControllers until OnFinish, even if the battle room
    /// had prepared it.
    /// </summary>
    private PlayerSkeltaSkeletonBuilderResult? _figure;
    private PlayerSkeltaBody _playerSkeltaBody = null!;
    private PlayerAnimatorController? _playerAnimatorController;
    private ViewForwardMoveHelper _viewForwardMoveHelper = null!;
    private FlipDirectionWithHysteresis _flipDirectionWithHysteresis = null!;
    private PerkView? _perkView;
    /// <summary>
    /// Cache behind UserInput. It stays null until the entity is found, so the search is repeated
    /// on each access until then.
    /// </summary>
    private InputManagerEntity? _userInput;
    /// <summary>
    /// The direction shown when nothing newer is known: while rotation is blocked, or when the
    /// player neither shoots, aims nor moves.
    /// </summary>
    private Vector2 _lastLookDirection = Vector2.UnitX;
    /// <summary>
    /// The side last applied to the scale. It starts as true to match the value that OnStart gives
    /// DirectionIsRight.
    /// </summary>
    private bool _lastIsRight = true;
    /// <summary>
    /// Cleared by the first Enable and never set again, so it tells whether the player has ever
    /// been shown, not whether they are shown now.
    /// </summary>
    private bool _isFirstAppearance = true;

    /// <summary>Whether the figure faces right.</summary>
    [Tracked, Authored(false)] public partial bool DirectionIsRight { get; private set; }

    [Tracked, Authored(false)] public partial PlayerViewSounds? PlayerViewSounds { get; private set; }

    [Tracked, Authored(false)] public partial PlayerViewInformer? PlayerViewInformer { get; private set; }

    [Tracked, Authored(false)] public partial PlayerWeaponBoneFollowerView? PlayerWeaponBoneFollowerView { get; private set; }

    [Tracked, Authored(false)] public partial ZaridoroEffectViewProvider EffectViewProvider { get; private set; }

    [Tracked, Authored(false)] public partial ArenaView? ArenaView { get; private set; }

    /// <summary>
    /// Delays each appearance. SetDead starts and stops it, and the binding on IsFinished calls
    /// Enable.
    /// </summary>
    [Tracked, Authored(false)] public partial Timer AppearTimer { get; private set; }

    [Tracked, Authored(false)] public partial NamedTimers HealEffectTimer { get; private set; }

    /// <summary>Raised when the player dies while visible.</summary>
    [Tracked, Authored(false)] public partial Signal Died { get; private set; }

    /// <summary>Whether the player is alive and has appeared.</summary>
    [Tracked, Authored(false)] public partial bool IsEnabled { get; private set; }

    [Authored(false)]
    public ICameraShakeManager CameraShakeManager { get; private set; } = null!;

    [Authored(false)]
    public IPlayerTeamInfoService PlayerTeamInfoService { get; private set; } = null!;

    [Authored(false)]
    public ISkeltaSkeletonManager SkeltaSkeletonManager { get; private set; } = null!;

    /// <summary>
    /// Source of figures prepared in advance. Without it CreateAnimationControllers builds the
    /// figure itself.
    /// </summary>
    [Authored(false)]
    public IBattleRoomView? BattleView { get; private set; }

    [Authored(false)]
    public Domain Domain { get; private set; } = null!;

    public IPlayerAnimatorController? PlayerAnimatorController => _playerAnimatorController;

    /// <summary>The position at which the player was last visible.</summary>
    [Authored(false)]
    public Vector3 LastTransformPosition { get; private set; }

    /// <summary>
    /// False as well while the model or its profile is missing.
    /// </summary>
    public bool IsCurrent => Model?.Profile is { IsCurrent: true };

    /// <summary>The input of the current player, null for others. Its entity is created a little later than the player.</summary>
    private InputManagerEntity? UserInput => !IsCurrent
        ? null
        : _userInput ??= Domain.All<InputManagerEntity>().Find(input => input.Player == Model);

    /// <summary>
    /// Model and its Profile must be set by now, since the figure is built from the profile and the
    /// move helper takes the model.
    /// </summary>
    public override void OnStart()
    {
        base.OnStart();
        // Graphics is the view's own transform, so mirroring it in UpdateFlip also mirrors the
        // signs and the shield bubble attached to it.
        _flipDirectionWithHysteresis = new FlipDirectionWithHysteresis();
        (Graphics, DirectionIsRight) = (Transform, true);
        _sortingGroup = SceneObject.SetLayer(SortingLayer.Main, 0);
        CreateAnimationControllers();
        PlayerViewSounds = this.Create<PlayerViewSounds>(sounds => sounds.Initialize(this));
        PlayerViewInformer = this.Create<PlayerViewInformer>(informer => informer.PlayerView = this);
        _viewForwardMoveHelper = new ViewForwardMoveHelper(PrepareMove, Transform, Model!, smoothMovement: true);
        _perkView = this.Create<PerkView>(perks => (perks.PlayerPerkOwner, perks.PlayerViewTransform) = (Model, Transform));
        // Hidden until the player appears.
        SceneObject.SetActive(false);
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(view => view.Model!.KroblesCollected).Called(ShowKrobleTransfer);
        // Leads to the other half of this class, which shows each added or removed effect.
        context.For(this).On(view => view.Model!.StatusEffectHolderBase!.StatusEffects).BindCollection(ShowStatusEffects);
        // The handler reads the weapon from the model again when it runs and copes with null, as
        // the weapon may be gone by then.
        context.For(this).On(view => view.Model!.ClientWeaponsAdapter!.MainWeapon!.CurrentServerState).BindToValue(
            state => ShowShot(state, Model?.ClientWeaponsAdapter?.MainWeapon, isRageWeapon: false));
        context.For(this).On(view => view.Model!.ClientWeaponsAdapter!.RageWeapon!.CurrentServerState).BindToValue(
            state => ShowShot(state, Model?.ClientWeaponsAdapter?.RageWeapon, isRageWeapon: true));
        context.For(this).On(view => view.Model!.ImpactHealthReceived).Called(ShowImpact);
        context.For(this).On(view => view.Model!.LastTeleportationFrameId).Called(_ => ShowTeleportation());
        // A missing model counts as not dead. That may start AppearTimer, but Enable returns
        // without showing anything while there is no model.
        context.For(this).On(view => view.Model != null && view.Model.IsDead).BindToValue(SetDead);
        context.For(this).On(view => view.AppearTimer.IsFinished).BindToValue(isFinished =>
        {
            if (isFinished)
                Enable();
        });
    }

    public override void OnFinish()
    {
        PlayerViewSounds?.Dispose();
        _perkView?.DestroySelf();
        _perkView = null;
        base.OnFinish();
        if (_figure is null)
            return;
        // Release needs the descriptor held by the figure, so it comes before Dispose. Clearing
        // the field keeps a second call from releasing the figure again.
        SkeltaSkeletonManager.Release(_figure.Descriptor);
        _figure.Dispose();
        _figure = null;
    }

    /// <summary>Shows or hides the weapon. Tutorial matches hide it until the script gives the player one.</summary>
    public void ChangeWeaponVisibility(bool isVisible) => _playerAnimatorController?.IsWeaponVisible = isVisible;

    /// <summary>Plays the backwards run, for scripted scenes that move the player themselves.</summary>
    public void WalkBackwards(float speed) => Animate(Vector2.UnitY, isAimed: true, speed, isForward: false);

    public void Draw(IDebugDrawer drawer)
    {
        ArgumentNullException.ThrowIfNull(drawer);
        if (Model is not { CurrentStateToView: { } state } player)
            return;
        drawer.DrawCircle(Color.cyan, state.Position, 0.1f);
        DrawRange(player.ClientWeaponsAdapter?.MainWeapon, Color.yellow);
        DrawRange(player.ClientWeaponsAdapter?.RageWeapon, Color.orange);

        void DrawRange(BaseWeaponSyncModel? weapon, Color color)
        {
            if (weapon is null)
                return;
            // Two lines mark the edges of the spread and one the middle: a ShootAngel of 30 gives
            // lines at -15, 15 and 0 from the player's direction.
            foreach (var angle in (ReadOnlySpan<float>)[-weapon.ShootAngel / 2f, weapon.ShootAngel / 2f, 0f])
            {
                drawer.DrawLine(
                    color, state.Position, state.Position + Game.Common.Base.ExtensionVector2.Rotate(state.Direction, angle) * weapon.ShootDistance);
            }
        }
    }

    protected override void Update()
    {
        if (_playerAnimatorController is null || Model is not { CurrentStateToView: { } state })
            return;
        // Moving comes first so that the later steps, and LastTransformPosition, use this frame's
        // position.
        _viewForwardMoveHelper.Update();
        // This also updates _lastLookDirection, the fallback for following frames, so it isn't a
        // mere query.
        var (isAimed, direction) = CalculateVisualLookDirection();
        UpdateFlip(direction, isAimed);
        Animate(direction, isAimed, state.Velocity.ToVellum().Length(), state.IsForwardRun);
        PlayerViewSounds?.Update();
        PlayerViewInformer?.FrameUpdate();
        // The position is recorded only while the body is visible, so LastTransformPosition keeps
        // the last seen place once the player is hidden.
        _playerSkeltaBody.CheckVisibility();
        if (_playerSkeltaBody.IsVisible())
            LastTransformPosition = Transform.Position;
    }

    /// <summary>Draws the current player in front of others, after all objects have moved.</summary>
    protected override void LateUpdate()
    {
        if (IsCurrent)
            _sortingGroup.StepForward(this.GetAll<ICover>());
    }

    private void CreateAnimationControllers()
    {
        var profile = Model!.Profile!;
        // The prepared figure is looked up by profile id, with 0 if the profile has no info. If
        // none is found, one is created on the spot.
        if (BattleView is null || !BattleView.TryGetPlayerSkelta(profile.Info?.Id ?? 0, out _figure))
            _figure = CreateFigure(profile);
        foreach (var side in (ReadOnlySpan<ISkeltaSkeletonAnimation>)[_figure.Front!, _figure.Back!])
            side.Transform.SetParent(Transform, keepWorld: false);
        _playerSkeltaBody = new PlayerSkeltaBody(_figure);
        _playerAnimatorController = new PlayerAnimatorController(_figure);
        _playerAnimatorController.SetState(PlayerAnimationStateCode.Default);
        // This event is what hides the object after a death, through HandleAnimatorStateEnded.
        _playerAnimatorController.CurrentStateEnded += HandleAnimatorStateEnded;
        PlayerWeaponBoneFollowerView = this.Create<PlayerWeaponBoneFollowerView>(follower => follower.PlayerView = this);
    }

    /// <summary>Creates a figure if there is no prepared one, for example because an earlier view of the same player has used it.</summary>
    private PlayerSkeltaSkeletonBuilderResult CreateFigure(BattleProfile profile)
    {
        var descriptor = PlayerSkeltaSkeletonDescriptor.FromDescription(
            PlayerDescriptor.FromSkin(profile.SkinDef), SkeltaSkeletonType.FrontAndBack, isForUI: false);
        // If the manager can't supply the figure, the exception stops OnStart rather than leaving
        // a player without a body.
        return SkeltaSkeletonManager.TryCreateNow(descriptor, out var result)
            ? (PlayerSkeltaSkeletonBuilderResult)result
            : throw new InvalidOperationException($"No Skelta cache for player: {profile.Info?.Id}");
    }

    /// <summary>
    /// Callback given to the move helper in OnStart to supply its target. Without a state the
    /// helper keeps the values it had.
    /// </summary>
    private void PrepareMove(ViewForwardMoveHelper helper)
    {
        if (Model?.CurrentStateToView is { } state)
            (helper.ViewPosition, helper.ViewVelocity) = (state.Position.ToVellum(), state.Velocity.ToVellum());
    }

    /// <summary>
    /// Bound to the model's IsDead, so it handles both the first appearance and each later revival:
    /// both wait for the delay and then go through Enable.
    /// </summary>
    private void SetDead(bool isDead)
    {
        if (!isDead)
        {
            AppearTimer.Start(TimeSpan.FromMilliseconds(AppearanceDelay));
            return;
        }
        // A player who dies before they have appeared stays hidden.
        AppearTimer.Stop();
        if (!_isFirstAppearance)
            DisableWithAnimation();
    }

    private void Enable()
    {
        if (Model is null)
            return;
        // Movement is smoothed, so without this jump a revived player would be seen gliding from
        // the place of death to the new position.
        _viewForwardMoveHelper.ForceTeleport();
        _viewForwardMoveHelper.Update();
        LastTransformPosition = Transform.Position;
        _lastLookDirection = Vector2.UnitX;
        SceneObject.SetActive(true);
        // Leaves the Death state in which an earlier life may have ended.
        _playerAnimatorController!.SetState(PlayerAnimationStateCode.Default);
        // Must be set before ShowAnimationStates, because ToggleAnimationStateByEffect ignores
        // every call while the player isn't enabled.
        IsEnabled = true;
        _isFirstAppearance = false;
        ShowAnimationStates();
        // The spawn effect gets a world position and no parent, unlike PlayParticleEffectOnce,
        // which passes Graphics and a zero offset.
        EffectViewProvider.CreateParticleExplosionEffect(Transform.Position2d(), 1f, "fxs_prefabs_battle_spawn", null);
    }

    /// <summary>
    /// Called for a death after the first appearance. The object stays active while the Death
    /// animation plays and is hidden when that ends.
    /// </summary>
    private void DisableWithAnimation()
    {
        EndParticleEffects();
        IsEnabled = false;
        // A body that can't be seen is hidden at once: no Died signal, no animation and no burst.
        if (_playerAnimatorController is null || !_playerSkeltaBody.IsVisible())
        {
            SceneObject.SetActive(false);
            return;
        }
        Died.Call();
        _playerAnimatorController.SetState(PlayerAnimationStateCode.Death);
        // The colour depends on who is watching: the current player, a team mate and an enemy each
        // get their own.
        var burst = this.Create<PlayerDeathEffectView>(burst => burst.Color = PlayerTeamInfoService.GetTeamColorByPlayerNetId(Model!.PlayerNetId));
        burst.Transform.Position = Transform.Position;
        burst.Appear();
    }

    private void HandleAnimatorStateEnded(PlayerAnimationStateCode stateCode)
    {
        if (stateCode == PlayerAnimationStateCode.Death)
            SceneObject.SetActive(false);
    }

    /// <summary>Returns the direction to show: of the current shot, else of the aim, else of the movement.</summary>
    private (bool IsAimed, Vector2 Direction) CalculateVisualLookDirection()
    {
        var player = Model!;
        // A blocked player keeps the last direction and isn't shown as aiming, whatever the sticks
        // say.
        if (player.IsBlocked(Capabilities.Rotation))
            return (false, _lastLookDirection);
        // A shot in progress wins over the sticks, so the figure faces where the weapon really
        // fires. Each branch that finds a direction also stores it for later frames.
        if (player.ClientWeaponsAdapter?.GetShootingWeapon() is { } shooting)
            return (true, _lastLookDirection = shooting.AttackVector.ToVellum());
        // The current player's own sticks are shown at once, without waiting for the server.
        var (state, axis) = UserInput is { } sticks
            ? (sticks.AttackAxisState, sticks.AttackAxis)
            : player.Profile?.Input is { } input ? (input.AttackAxisState, input.AttackAxis) : default;
        if (state.IsAiming() || state.IsManualAttack())
            return (true, _lastLookDirection = axis.normalized.ToVellum());
        // While automatic fire is held, the figure keeps facing the last attack during the delay
        // after a shot. Otherwise it would turn to the walking direction between two shots.
        if (state == InputAxisState.AutoShootHold
            && player.ClientWeaponsAdapter?.MainWeapon is { CurrentServerState: WeaponServerStates.AfterShootDelay } main)
        {
            return (true, _lastLookDirection = main.AttackVector.normalized.ToVellum());
        }
        // The current player looks where the stick points: the movement jitters when they stop or run against something, and alternates in
        // corners. If stick and movement are opposed, the movement counts.
        var walk = player.CurrentStateToView!.Velocity.ToVellum();
        // A stick at (1, 0) with a velocity of (0.5, 0.5) gives 0.5, so the stick counts; with a
        // velocity of (-1, 0) it gives -1 and the velocity stays. A standing player gives 0, so
        // the stick turns them even against a wall. A released stick also gives 0 and makes walk
        // zero, which keeps the last direction.
        if (UserInput?.WalkAxis.ToVellum() is { } stick && Vector2.Dot(stick, walk) >= 0f)
            walk = stick;
        // Normalizing a zero vector would give NaN, which would then persist in
        // _lastLookDirection.
        if (walk != Vector2.Zero)
            _lastLookDirection = Vector2.Normalize(walk);
        return (false, _lastLookDirection);
    }

    private void UpdateFlip(Vector2 aimDirection, bool isAimed)
    {
        // Hysteresis keeps the figure from flipping back and forth when the direction is nearly
        // vertical.
        DirectionIsRight = _flipDirectionWithHysteresis.UpdateIsRight(aimDirection, isAimed);
        if (DirectionIsRight == _lastIsRight)
            return;
        _lastIsRight = DirectionIsRight;
        var scale = Graphics!.LocalScale;
        // The sign is set from the absolute value, not toggled, so the result doesn't depend on
        // the earlier sign: with X at -1.2, facing right gives 1.2 and facing left -1.2.
        Graphics.LocalScale = scale with { X = _lastIsRight ? Math.Abs(scale.X) : -Math.Abs(scale.X) };
    }

    /// <summary>
    /// Shared by Update and WalkBackwards. The animator is updated last so that it sees all four
    /// values of the same frame.
    /// </summary>
    private void Animate(Vector2 direction, bool isAimed, float speed, bool isForward)
    {
        if (_playerAnimatorController is not { } animator)
            return;
        animator.Direction = direction;
        animator.IsWeaponAimed = isAimed;
        animator.MovementSpeed = speed;
        animator.IsMovingForward = isForward;
        animator.Update();
    }

    private void ShowShot(WeaponServerStates state, BaseWeaponSyncModel? weapon, bool isRageWeapon)
    {
        // Called for every change of the weapon's server state, but only the change to Shoot is a
        // shot.
        if (state != WeaponServerStates.Shoot || weapon is null || _playerAnimatorController is not { } animator)
            return;
        var (skin, def) = (weapon.WeaponSkinDef, weapon.WeaponDef);
        animator.IsRageWeapon = isRageWeapon;
        // A continuous animation has to span the whole cycle. With a ShootDelay of 10 and delays
        // of 3 before and 5 after, it gets 18; other animations get 10.
        animator.AttackDelay = weapon.ShootDelay
            + (skin.Animations is { IsContinuousSkeltaShooting: true } ? def.DelayBeforeShoot + def.DelayAfterShoot : 0);
        // The weapon kind and delay are set first, so that they already belong to this shot when
        // the attack is triggered.
        animator.SetTrigger(PlayerAnimationTrigger.Attack);
        // Only the player's own shots shake the camera, from the position in the current state
        // rather than from the smoothed transform.
        if (IsCurrent && Model?.CurrentStateToView is { } currentState)
            CameraShakeManager.Shake(skin.ShootCameraShake, currentState.Position.ToVellum());
    }

    /// <summary>
    /// Runs for each change of health that the model reports: true is a hit, false a heal.
    /// </summary>
    private void ShowImpact(bool isNegative)
    {
        if (_playerAnimatorController is null)
            return;
        if (isNegative)
        {
            // The damage animation is left out while movement is blocked, so it doesn't interrupt
            // what is shown then, such as a frozen figure.
            if (Model is { StatusEffectHolderBase: not null } player && player.IsEnabled(Capabilities.Movement))
                _playerAnimatorController.SetTrigger(PlayerAnimationTrigger.Damage);
            // IsEnabled is tested first, so a hit on a hidden player doesn't touch the cooldown.
            // Hits that come too close together show one effect, though the damage animation above
            // isn't limited.
            if (IsEnabled && HealEffectTimer.Cooldown(HitEffectTimerName, HitEffectPause))
            {
                EffectViewProvider.CreateParticleExplosionEffect(
                    Transform.Position2d() + new Vector2(0f, EnemyView.BodyMiddle), 1f, EnemyView.HitEffect, null);
            }
            return;
        }
        // Limits both the effect and the published event, so listeners don't hear of heals that
        // fall within the pause.
        if (!HealEffectTimer.Cooldown(HealEffectTimerName, HealEffectPause))
            return;
        new GameViewEventPlayerHealed(Graphics!.Position).Publish();
        PlayParticleEffectOnce("fxs_prefabs_battle_selfheal");
    }

    private void ShowTeleportation()
    {
        if (_playerAnimatorController is null)
            return;
        new GameViewEventPlayerTeleported(Graphics).Publish();
        PlayParticleEffectOnce("fxs_prefabs_battle_fxteleportedcharacter");
        // Makes the smoothed view jump to the new position; otherwise the player would be drawn
        // sliding across the arena.
        _viewForwardMoveHelper.ForceTeleport();
    }

    /// <summary>Shows a kroble that flies from the player to the collector.</summary>
    private void ShowKrobleTransfer(KroblesCollectedParameters parameters)
    {
        // Without an arena view or its pool the transfer simply isn't shown.
        if (ArenaView?.PickupEffectPool is not { } pool)
            return;
        // A constant, so that the static lambda below can use it without capturing anything.
        const string Kroble = "skeltas_drops_kroble";
        pool.GetOrCreate(static view => view.ResourceId == Kroble, view =>
        {
            view.ResourceId = Kroble;
            view.Transform.Rotation = Transform.Rotation;
            // The scale is copied with its sign, so the kroble is mirrored when the player faces
            // left.
            view.Transform.LocalScale = Transform.LocalScale;
            view.Transform.Position = Transform.Position;
            // The collector's view is found by the node id of its model, which the signal carries
            // as CollectorId.
            if (this.GetAll<ICollectorView>().Find(collector => collector.ModelNodeId == parameters.CollectorId) is { } collector)
                view.Target = collector.Transform;
        });
    }
}
