/*
 * Ties muzzle flashes, a continuous shooting effect and sounds to the state of one weapon. OnState
 * reacts to changes of the server state: it triggers the flash on a shot and starts or ends the
 * continuous effect. LateUpdate keeps sounds, muzzle position and the running effect up to date in
 * each frame. Both depend on FindPlayer and do little until the player's view exists. Model has to
 * be set before OnStart, which reads the skin and the burst setting from it.
 */
using System.Numerics;
using Engine;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities;
using Game.Common.Fight.WeaponSystem;
using KrobleView.MatchView.Effects;
using KrobleView.MatchView.Sounds;

namespace KrobleView.MatchView.Bullets;

/// <summary>Plays the effects and sounds of one weapon of a player. The view stays at the muzzle and points where the shots go.</summary>
public sealed partial class WeaponView : View
{
    /// <summary>
    /// Compared with a squared length, so a vector shorter than about 0.03 counts as no aim.
    /// </summary>
    private const float MinAimSquared = 0.001f;

    private WeaponSkinDef _currentWeaponSkinDef = null!;
    private PlayerView? _playerView;
    private PlayerWeaponBoneFollowerView? _weaponBoneFollower;
    private WeaponShootEffect? _weaponEffect;
    /// <summary>
    /// Created in the first LateUpdate that finds the player, because the sounds need the player's
    /// transform.
    /// </summary>
    private WeaponSoundController? _sounds;
    /// <summary>
    /// The direction of the continuous effect. It is kept between frames, so that it can stay fixed
    /// during a burst.
    /// </summary>
    private Vector2 _lastDirection = DefaultDirection;
    private bool _isBurst;
    private bool _isShootEffectActive;
    private bool _isRotationBlocked;

    public static Vector2 DefaultDirection => Vector2.UnitX;

    [Tracked, Authored(false)] public partial BaseWeaponSyncModel? Model { get; set; }

    [Tracked, Authored(false)] public partial ZaridoroEffectViewProvider EffectViewProvider { get; set; }

    [Authored(false)]
    public Domain Domain { get; private set; } = null!;

    /// <summary>
    /// Null if the skin names no shoot effect. Warmup of the effect provider builds the same id,
    /// and both must match for the prepared views to be used.
    /// </summary>
    private string? MuzzleId => string.IsNullOrWhiteSpace(_currentWeaponSkinDef.Animations?.ShootEffectName)
        ? null
        : _currentWeaponSkinDef.Animations.ShootEffectName + Model!.WeaponDef.ShootPostfixForClient;

    private bool IsNoShootEffect => string.IsNullOrWhiteSpace(_currentWeaponSkinDef.Animations?.ContinuousShootingEffectName);

    public override void OnStart()
    {
        base.OnStart();
        Graphics = Transform;
        _currentWeaponSkinDef = Model!.WeaponSkinDef;
        _isBurst = Model.BurstDelay > 0;
    }

    /// <summary>
    /// The continuous effect is created through the actor, not through this view, so it has to be
    /// destroyed here explicitly.
    /// </summary>
    public override void OnFinish()
    {
        _sounds?.Dispose();
        if (_weaponEffect.IsAlive())
            _weaponEffect!.DestroySelf();
        base.OnFinish();
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(view => view.Model!.CurrentServerState).BindToValue(OnState);
    }

    /// <summary>Runs after the player has moved.</summary>
    protected override void LateUpdate()
    {
        if (FindPlayer() is not { } player)
            return;
        _sounds ??= new WeaponSoundController(Model!, player.Transform, Model!.Profile?.Input);
        _sounds.Update();
        // Comes before the continuous effect is placed, which may take its position from this
        // transform.
        Place(player);
        if (_isShootEffectActive)
            PlaceShootingEffect(player);
    }

    private void OnState(WeaponServerStates state)
    {
        if (state is WeaponServerStates.Shoot && FindPlayer() is { } player)
        {
            // The flash takes its position and rotation from this transform, so the view is turned
            // to the shot first instead of waiting for LateUpdate.
            Place(player);
            MuzzleExplosion();
        }
        // The muzzle flash above does not depend on this: a weapon without a continuous effect
        // still shows it.
        if (IsNoShootEffect)
            return;
        // Other states, such as the delays between shots, keep the effect running.
        if (state is WeaponServerStates.None or WeaponServerStates.Idle or WeaponServerStates.Canceled)
        {
            EndShootingEffect();
            return;
        }
        // All shots of a burst go in the same direction, even if the player turns meanwhile.
        _isRotationBlocked = _isBurst && state is WeaponServerStates.Shoot or WeaponServerStates.BurstDelay;
        // Takes the direction of the shot itself, not of the stick. It holds until a state other
        // than Shoot and BurstDelay, for example AfterShootDelay, lifts the block.
        if (_isRotationBlocked)
            _lastDirection = Model!.AttackVector.ToVellum();
        VisualizeShooting();
    }

    private void VisualizeShooting()
    {
        if (_isShootEffectActive || FindPlayer() is not { Model: { } owner } player)
            return;
        // An effect that has been ended is started again. A new one is created only for the first
        // shot or after the old one was destroyed.
        if (_weaponEffect.IsAlive())
            _weaponEffect!.Begin();
        else
            _weaponEffect = WeaponShootEffect.Create(owner, Model!);
        _isShootEffectActive = true;
        // Without this, a reused effect would show up at its previous place until the next
        // LateUpdate.
        PlaceShootingEffect(player);
    }

    /// <summary>
    /// Keeps the reference for the next shots. The flag is cleared even if the effect is already
    /// gone, so that the next shot can create another.
    /// </summary>
    private void EndShootingEffect()
    {
        if (_isShootEffectActive && _weaponEffect.IsAlive())
            _weaponEffect!.End();
        _isShootEffectActive = false;
    }

    private void PlaceShootingEffect(PlayerView player)
    {
        // The effect ends when its owner dies.
        if (!_weaponEffect.IsAlive())
            return;
        // Not null here, since a continuous effect exists only if the skin's animations name one.
        var animations = _currentWeaponSkinDef.Animations!;
        if (!_isRotationBlocked)
            _lastDirection = GetStreamDirection();
        // ShootEffectDontRotate counts only together with FollowPlayerInsteadOfWeapon. An effect
        // at the muzzle is always turned.
        _weaponEffect!.SetDirectedPosition(
            animations.FollowPlayerInsteadOfWeapon ? player.Transform.Position : Transform.Position,
            animations is { FollowPlayerInsteadOfWeapon: true, ShootEffectDontRotate: true } ? DefaultDirection : _lastDirection);
    }

    private void MuzzleExplosion()
    {
        if (MuzzleId is not { } id)
            return;
        var animations = _currentWeaponSkinDef.Animations!;
        // A detached effect stays where the shot was fired and needs the muzzle's rotation and
        // scale copied below. An attached one is a child of this transform and moves with it.
        var effect = animations.ShootEffectDetached
            ? EffectViewProvider.CreateParticleExplosionEffect(Transform.Position2d(), animations.ShootEffectScale, id, null)
            : EffectViewProvider.CreateParticleExplosionEffect(Vector2.Zero, animations.ShootEffectScale, id, Transform);
        if (animations.ShootEffectDontRotate)
            effect.Rotation = Quaternion.Identity;
        else if (animations.ShootEffectDetached)
            (effect.Rotation, effect.LocalScale) = (Transform.Rotation, Transform.LocalScale);
    }

    private void Place(PlayerView player)
    {
        // Attaches again only when the player has a different muzzle follower. Without one, the
        // view keeps its parent and is only turned.
        if (player.PlayerWeaponBoneFollowerView is { } muzzle && muzzle != _weaponBoneFollower)
        {
            _weaponBoneFollower = muzzle;
            muzzle.AddChild(Transform, _currentWeaponSkinDef.Animations?.ShootEffectOffset.ToVellum() ?? default);
        }
        // The barrel swings with the arms, but the effects have to point in the direction of the shot.
        var direction = GetShotDirection();
        Transform.PointTo(direction);
        Transform.Rotation = direction.DirectionToRotation();
    }

    /// <summary>
    /// Falls back from the attack vector to the direction the player faces, then to the right. An
    /// attack vector of (0.02, 0.02) has a squared length of 0.0008 and is ignored, while (0.1, 0)
    /// gives 0.01 and is used.
    /// </summary>
    private Vector2 GetShotDirection()
    {
        var aim = Model!.AttackVector.ToVellum();
        return aim.LengthSquared() > MinAimSquared ? aim : Model.Player?.CurrentStateToView?.Direction.ToVellum() ?? DefaultDirection;
    }

    /// <summary>Returns the direction of a continuous effect, which follows the stick even between shots.</summary>
    private Vector2 GetStreamDirection()
    {
        // Without a profile or input this is the zero vector, which leads to the direction of the
        // shot.
        var aim = Model!.Profile?.Input?.AttackAxis.ToVellum() ?? default;
        return aim.LengthSquared() > MinAimSquared ? aim : GetShotDirection();
    }

    /// <summary>
    /// Returns the remembered view while it lives and searches the domain again after that. Null
    /// means that no view shows this weapon's player yet.
    /// </summary>
    private PlayerView? FindPlayer()
    {
        if (_playerView.IsAlive())
            return _playerView;
        _playerView = null;
        foreach (var view in Domain.All<PlayerView>())
        {
            // Requires a view with a model, so a view without one can't match a weapon without a
            // player.
            if (view.Model is { } player && player == Model?.Player)
                _playerView = view;
        }
        return _playerView;
    }
}
