using System.Numerics;
using Engine;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities;
using Game.Common.Fight.WeaponSystem;
using KrobleView.MatchView.Effects;
using KrobleView.MatchView.Sounds;
using Screens.Widgets.Behaviours;

namespace KrobleView.MatchView.Bullets;

/// <summary>Shows and sounds one weapon of a player while it shoots. It stays at the muzzle, and points where the weapon does.</summary>
public sealed partial class WeaponView : View
{
    private const float LeastAim = 0.001f;

    private WeaponSkinDef _skin = null!;
    private PlayerView? _playerView;
    private EffectPicture? _shooting;
    private BubbleGun? _stream;
    private WeaponSoundController? _sounds;
    private Vector2 _direction = Vector2.UnitX;
    private bool _isBlow;
    private bool _isShooting;

    [Tracked, Authored(false)] public partial BaseWeaponSyncModel? Model { get; set; }

    [Tracked, Authored(false)] public partial ZaridoroEffectViewProvider EffectViewProvider { get; set; }

    [Authored(false)]
    public Domain Domain { get; private set; } = null!;

    private string? MuzzleId => string.IsNullOrWhiteSpace(_skin.Animations?.ShootEffectName)
        ? null
        : _skin.Animations.ShootEffectName + Model!.WeaponDef.ShootPostfixForClient;

    private string? ShootingId => string.IsNullOrWhiteSpace(_skin.Animations?.ContinuousShootingEffectName)
        ? null
        : _skin.Animations.ContinuousShootingEffectName + Model!.WeaponDef.ContinuousShootingPostfixForClient;

    public override void OnStart()
    {
        base.OnStart();
        Graphics = Transform;
        _skin = Model!.WeaponSkinDef;
        // What nothing flies out of is swung: it is drawn around the feet of whoever swings it.
        _isBlow = string.IsNullOrEmpty(_skin.Bullet?.GraphicsName) && ShootingId is null;
        if (ShootingId is { } id)
        {
            // What flies out all the time reaches as far and as wide as the weapon does.
            _stream = new SceneObject("Stream").AddComponent<BubbleGun>();
            _stream.Transform.SetParent(Transform, keepWorld: false);
            var parts = new SceneObject("Parts").Transform;
            parts.SetParent(_stream.Transform, keepWorld: false);
            var part = new SceneObject("Part").Transform;
            part.SetParent(parts, keepWorld: false);
            _shooting = new EffectPicture(Resources, id, part);
            _shooting.Clear();
        }
    }

    public override void OnFinish()
    {
        _sounds?.Dispose();
        base.OnFinish();
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(view => view.Model!.CurrentServerState).BindToValue(OnState);
    }

    /// <summary>After the player has moved.</summary>
    protected override void LateUpdate()
    {
        if (FindPlayer() is not { } player)
            return;
        _sounds ??= new WeaponSoundController(Model!, player.Transform, Model!.Profile?.Input);
        _sounds.Update();
        Place(player);
    }

    private void OnState(WeaponServerStates state)
    {
        if (state is WeaponServerStates.Shoot && FindPlayer() is { } player)
        {
            Place(player);
            MuzzleExplosion();
        }
        var isShooting = state is not (WeaponServerStates.None or WeaponServerStates.Idle or WeaponServerStates.Canceled);
        if (isShooting == _isShooting || _shooting is null)
            return;
        _isShooting = isShooting;
        if (isShooting)
        {
            (_stream!.Length, _stream.Angle) = (Model!.ShootDistance, Model.ShootAngel / 2f);
            _shooting.PlayInUnit(SortingLayer.VfxAlphaBlend);
        }
        else
            _shooting.Stop();
    }

    private void MuzzleExplosion()
    {
        if (MuzzleId is not { } id)
            return;
        var animations = _skin.Animations!;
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
        if (GetAim() is { } aim && aim.LengthSquared() > LeastAim)
            _direction = Vector2.Normalize(aim);
        var place = !_isBlow && player.PlayerWeaponBoneFollowerView is { } muzzle
            ? muzzle.GetPlace(_skin.Animations?.ShootEffectOffset.ToVellum() ?? default)
            : player.Transform.Position2d();
        Transform.Position = new Vector3(place, 0f);
        Transform.LocalRotation = _direction.DirectionToRotation();
        // Pictures point to the right, and must not stand on their heads when they point to the left.
        Transform.LocalScale = new Vector3(1f, _direction.X < 0f ? -1f : 1f, 1f);
    }

    private Vector2? GetAim()
    {
        var aim = Model!.AttackVector.ToVellum();
        return aim.LengthSquared() > LeastAim ? aim : Model.Player?.CurrentStateToView?.Direction.ToVellum();
    }

    private PlayerView? FindPlayer()
    {
        if (_playerView.IsAlive())
            return _playerView;
        _playerView = null;
        foreach (var view in Domain.All<PlayerView>())
        {
            if (view.Model is { } player && player == Model?.Player)
                _playerView = view;
        }
        return _playerView;
    }
}
