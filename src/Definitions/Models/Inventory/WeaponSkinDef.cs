using Game.Common.Base;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Inventory;

[ProtoRecord]
public partial class WeaponSkinDef
{
    public int Id;
    public WeaponSkinAnimations Animations;
    public int SoundType;
    public BulletSkinInfo? Bullet;
    public CameraShakeType ShootCameraShake;

    [ProtoRecord]
    public partial class BulletSkinInfo
    {
        public float Scale = 1f;
        public string? GraphicsName;
        public string? DeathAnimation;
        public float DeathAnimationScale = 1f;
        public CameraShakeType ExplosionCameraShake;
    }

    public enum CameraShakeType
    {
        None = 0,
        Soft = 1,
        Medium = 2,
        Hard = 3,
    }
}

[ProtoRecord]
public partial class WeaponSkinAnimations
{
    /// <summary>The muzzle effect; blank for none.</summary>
    public string? ShootEffectName;

    public float ShootEffectScale = 1f;

    /// <summary>Whether the effect stays where the shot was fired.</summary>
    public bool ShootEffectDetached;

    public bool ShootEffectDontRotate;

    /// <summary>The position of the weapon's effects relative to its bone.</summary>
    public Vector2 ShootEffectOffset;

    /// <summary>Whether the attack animation includes the delays before and after the shot.</summary>
    public bool IsContinuousSkeltaShooting;

    public string? ContinuousShootingEffectName;
    public int ContinuousShootingDestroyMs;
    public bool FollowPlayerInsteadOfWeapon;
}

/// <summary>The colors of a perk, in HTML notation.</summary>
[ProtoRecord]
public partial class PerkSkinDef
{
    public int Id;
    public string? FlyingEffectColor;
    public string? FillColor;
}
