using Game.Common.Base;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Inventory;

[ProtoRecord]
public partial class WeaponSkinDef
{
    public int Id;
    public WeaponSkinAnimations Animations;

    /// <summary>With 1, a single sound continues while the weapon shoots. With 0 or 2, each shot has its own.</summary>
    public int SoundType;

    public BulletSkinInfo? Bullet;

    /// <summary>How much each shot shakes the camera of the player who fires it.</summary>
    public CameraShakeType ShootCameraShake;

    [ProtoRecord]
    public partial class BulletSkinInfo
    {
        /// <summary>The scale of GraphicsName, only for DelayedEffect. Other projectiles are as large as their Radius.</summary>
        public float Scale = 1f;

        /// <summary>
        /// The effect that shows the projectile. For DelayedEffect, it includes the explosion, and the other fields except Scale have no effect.
        /// </summary>
        public string? GraphicsName;

        /// <summary>The effect where a projectile hits. Not shown for weapons without projectiles, such as DamageInSector.</summary>
        public string? DeathAnimation;

        public float DeathAnimationScale = 1f;

        /// <summary>How much the hit of a projectile shakes the camera. For those of other players, it is two steps less.</summary>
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

    /// <summary>
    /// Whether the muzzle effect doesn't turn in the direction of the shot. With FollowPlayerInsteadOfWeapon, neither does the continuous one.
    /// </summary>
    public bool ShootEffectDontRotate;

    /// <summary>The position of the weapon's effects relative to its bone.</summary>
    public Vector2 ShootEffectOffset;

    /// <summary>Whether the attack animation includes the delays before and after the shot.</summary>
    public bool IsContinuousSkeltaShooting;

    /// <summary>The effect that lasts as long as the weapon attacks; blank for none.</summary>
    public string? ContinuousShootingEffectName;

    /// <summary>How long the continuous effect fades out when the player dies.</summary>
    public int ContinuousShootingDestroyMs;

    /// <summary>Whether the continuous effect starts at the player's feet and not at the muzzle.</summary>
    public bool FollowPlayerInsteadOfWeapon;
}

/// <summary>The colors of a perk, in HTML notation.</summary>
[ProtoRecord]
public partial class PerkSkinDef
{
    public int Id;

    /// <summary>For what flies to the target, and for the area while the player aims.</summary>
    public string? FlyingEffectColor;

    /// <summary>Tints the icon on the perk's button. White if missing.</summary>
    public string? FillColor;
}
