using Game.Common.Definitions.Models.Inventory;
using Game.Common.Fight.WeaponSystem.BulletSystem.ServerBullets;
using static Game.Common.Definitions.Models.Inventory.WeaponSkinDef;

namespace Game.Common.Fight.WeaponSystem.BulletSystem.ClientBullets;

/// <summary>How a bullet is drawn.</summary>
public abstract class ClientBulletDescriptor(IBulletDefHolder bulletDefHolder, IWeaponDefHolder weaponDefHolder) : IGameNodeDescriptor
{
    public int WeaponDefId { get; private set; }

    public string BulletGraphicsResourceId { get; private set; } = "";

    public string BulletGraphicsExplosionResourceId { get; private set; } = "";

    public float BulletGraphicsScale { get; private set; }

    public float BulletGraphicsExplosionScale { get; private set; }

    public CameraShakeType BulletExplosionCameraShake { get; private set; }

    protected void Describe(int weaponDefId, int weaponSkinDefId)
    {
        var weapon = weaponDefHolder.GetWeaponDefById(weaponDefId);
        var bullet = bulletDefHolder.GetBulletDefByWeaponId(weaponDefId);
        var skin = bulletDefHolder.GetBulletSkinDefByWeaponSkinId(weaponSkinDefId);
        WeaponDefId = weaponDefId;
        BulletGraphicsScale = bullet.Radius * 2f;
        BulletGraphicsResourceId = skin.GraphicsName + weapon.GraphicsPostfixForClient;
        BulletGraphicsExplosionResourceId = skin.DeathAnimation + weapon.DeathPostfixForClient;
        BulletGraphicsExplosionScale = skin.DeathAnimationScale;
        BulletExplosionCameraShake = skin.ExplosionCameraShake;
    }
}

/// <summary>Filled anew from each bullet of the server.</summary>
public sealed class CommonClientBulletDescriptor<TServerBullet>(IBulletDefHolder bulletDefHolder, IWeaponDefHolder weaponDefHolder)
    : ClientBulletDescriptor(bulletDefHolder, weaponDefHolder)
    where TServerBullet : BaseServerBulletEntity
{
    private TServerBullet _serverBullet = null!;

    public TServerBullet ServerBullet
    {
        get => _serverBullet;
        set
        {
            _serverBullet = value;
            Describe(value.SourceWeaponDefId, value.SourceWeaponSkinDefId);
        }
    }
}

/// <summary>Filled anew for each own shot, before the server has heard of it.</summary>
public sealed class OwnShotDescriptor(IBulletDefHolder bulletDefHolder, IWeaponDefHolder weaponDefHolder)
    : ClientBulletDescriptor(bulletDefHolder, weaponDefHolder)
{
    public byte OwnerNetId { get; private set; }

    public float Radius { get; private set; }

    public bool FliesThrough { get; private set; }

    public bool HitsAnArea { get; private set; }

    public Vector2 StartPosition { get; set; }

    /// <summary>Units per second.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>How far it would fly, and how far the arena lets it.</summary>
    public (float Range, float Reach) Distance { get; set; }

    public Vector2 TargetPosition { get; set; }

    /// <summary>How many seconds a thrown one is in the air.</summary>
    public float FlyDuration { get; set; }

    public IShotTargets Targets { get; set; } = null!;

    public void Describe(BaseWeaponSyncModel weapon)
    {
        Describe(weapon.WeaponDefId, weapon.WeaponSkinDefId);
        var def = weapon.WeaponDef;
        OwnerNetId = weapon.Profile!.NetId;
        Radius = def.Bullet!.Radius;
        FliesThrough = def.Projectile == WeaponDef.ProjectileType.PenetratingBullet;
        HitsAnArea = def.AttackTypesFlag.HasFlag(WeaponDef.AttackTypes.AOEAttack);
    }
}

/// <summary>Knows what stands in the way of own shots.</summary>
public interface IShotTargets
{
    /// <summary>What a shot touches first, and after which share of its way.</summary>
    /// <param name="from">Where the way begins.</param>
    /// <param name="way">From there to its end.</param>
    /// <param name="radius">The size of the shot.</param>
    /// <param name="touched">What it has flown through already.</param>
    (IUniversalImpactApi Target, float Share)? FindTouched(Vector2 from, Vector2 way, float radius, List<IUniversalImpactApi> touched);
}
