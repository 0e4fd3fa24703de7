using System.Numerics;
using Engine;
using Game.Common.Entities;
using Game.Common.Fight.Actors;
using Game.Common.Fight.WeaponSystem;
using Screens.Widgets.Behaviours;

namespace KrobleView.MatchView.Effects;

/// <summary>What streams out of a weapon for as long as it shoots. The weapon keeps it for its next shots.</summary>
public partial class WeaponShootEffect : ParticlesEffectView
{
    [Tracked, Authored(false)] public partial BaseWeaponSyncModel? OwnerWeapon { get; set; }

    /// <returns>Null for weapons that show each shot by itself.</returns>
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

    /// <summary>Lets it fade.</summary>
    public void End() => Picture!.Stop();
}

/// <summary>A stream that spreads: it is drawn as long and as wide as its weapon reaches.</summary>
public sealed partial class BubbleGunEffect : WeaponShootEffect
{
    // Weapons reach from their owner's feet, streams begin at the muzzle.
    private const float MuzzleDistance = 0.8f;

    private BubbleGun _stream = null!;

    public override void OnStart()
    {
        // Below all figures, or it would hide those it is aimed at.
        SceneObject.SetLayer(SortingLayer.Main, -1);
        base.OnStart();
    }

    public override void SetDirectedPosition(Vector3 position, Vector2 direction)
    {
        Transform.Position = position;
        Transform.Head(direction);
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
        var parts = new SceneObject("Parts").Transform;
        parts.SetParent(_stream.Transform, keepWorld: false);
        var part = new SceneObject("Part").Transform;
        part.SetParent(parts, keepWorld: false);
        return part;
    }

    private void SetLengthAndAngle()
    {
        if (OwnerWeapon is { } weapon)
            (_stream.Length, _stream.Angle) = (weapon.ShootDistance - MuzzleDistance, weapon.ShootAngel / 2f);
    }
}
