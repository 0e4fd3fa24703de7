using System.Numerics;
using Engine;
using Game.Common.Entities;
using Game.Common.Fight.Actors;
using Game.Common.Fight.WeaponSystem;
using Screens.Widgets.Behaviours;

namespace KrobleView.MatchView.Effects;

/// <summary>The continuous effect of a weapon while it shoots. It is kept for the next shots.</summary>
public partial class WeaponShootEffect : ParticlesEffectView
{
    [Tracked, Authored(false)] public partial BaseWeaponSyncModel? OwnerWeapon { get; set; }

    /// <returns>The effect, or null if the weapon has no continuous one.</returns>
    public static WeaponShootEffect? Create(Actor actor, BaseWeaponSyncModel weapon)
    {
        ArgumentNullException.ThrowIfNull(actor);
        ArgumentNullException.ThrowIfNull(weapon);
        if (weapon.WeaponSkinDef.Animations is not { } animations || string.IsNullOrWhiteSpace(animations.ContinuousShootingEffectName))
            return null;
        return actor.Create<WeaponShootEffect>(effect =>
        {
            (effect.Model, effect.OwnerWeapon) = (actor, weapon);
            effect.EffectResourceId = animations.ContinuousShootingEffectName + weapon.WeaponDef.ContinuousShootingPostfixForClient;
            effect.DestroyTimer = animations.ContinuousShootingDestroyMs;
        });
    }

    public virtual void SetDirectedPosition(Vector3 position, Vector2 direction)
    {
        SetPosition(position);
        GunEffectDirection(direction);
    }

    public void Begin() => Play();

    /// <summary>Fades out the effect.</summary>
    public void End() => Picture!.Stop();
}

/// <summary>A stream that widens. Its length and angle match the range of the weapon.</summary>
public sealed partial class BubbleGunEffect : WeaponShootEffect
{
    // The range is measured from the owner's feet, but the stream begins at the muzzle.
    private const float MuzzleDistance = 0.8f;

    private BubbleGun _stream = null!;

    public override void OnStart()
    {
        // Below all figures, since it would hide its targets.
        SceneObject.SetLayer(SortingLayer.Main, -1);
        base.OnStart();
    }

    public override void SetDirectedPosition(Vector3 position, Vector2 direction)
    {
        Transform.Position = position;
        Transform.PointTo(direction);
    }

    protected override void Play()
    {
        SetLengthAndAngle();
        Picture!.PlayInUnit(SortingLayer.Main);
    }

    protected override Transform MakeFrame()
    {
        _stream = new SceneObject("Stream").AddComponent<BubbleGun>();
        _stream.Transform.SetParent(Transform, keepWorld: false);
        var partsRoot = new SceneObject("Parts").Transform;
        partsRoot.SetParent(_stream.Transform, keepWorld: false);
        var part = new SceneObject("Part").Transform;
        part.SetParent(partsRoot, keepWorld: false);
        return part;
    }

    private void SetLengthAndAngle()
    {
        if (OwnerWeapon is { } weapon)
            (_stream.Length, _stream.Angle) = (weapon.ShootDistance - MuzzleDistance, weapon.ShootAngel / 2f);
    }
}
