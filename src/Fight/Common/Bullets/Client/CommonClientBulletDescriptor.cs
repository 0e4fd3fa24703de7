/*
 * Translates a server bullet into the graphics values that a client bullet needs. Assigning
 * ServerBullet looks up the weapon, bullet and skin definitions by the ids of that bullet and
 * fills the other properties, which BaseClientBullet.ApplyDescriptor then copies. ServerBullet
 * must therefore be assigned before a client bullet is initialized with the descriptor.
 */
using Game.Common.Fight.WeaponSystem.BulletSystem.ServerBullets;
using static Game.Common.Definitions.Models.Inventory.WeaponSkinDef;

namespace Game.Common.Fight.WeaponSystem.BulletSystem.ClientBullets;

/// <summary>The graphics of a client bullet, looked up whenever <see cref="ServerBullet"/> is set.</summary>
public sealed class CommonClientBulletDescriptor<TServerBullet>(IBulletDefHolder bulletDefHolder, IWeaponDefHolder weaponDefHolder)
    : IGameNodeDescriptor
    where TServerBullet : BaseServerBulletEntity
{
    private TServerBullet _serverBullet = null!;

    public TServerBullet ServerBullet
    {
        get => _serverBullet;
        set
        {
            // Both source ids must already be set on the bullet, since the lookups below read them
            // once. A later change to them has no effect until the property is assigned again.
            _serverBullet = value;
            var weapon = weaponDefHolder.GetWeaponDefById(value.SourceWeaponDefId);
            var bullet = bulletDefHolder.GetBulletDefByWeaponId(value.SourceWeaponDefId);
            var skin = bulletDefHolder.GetBulletSkinDefByWeaponSkinId(value.SourceWeaponSkinDefId);
            // Turns the radius into a diameter: 0.3 becomes 0.6.
            BulletGraphicsScale = bullet.Radius * 2f;
            BulletGraphicsResourceId = skin.GraphicsName + weapon.GraphicsPostfixForClient;
            BulletGraphicsExplosionResourceId = skin.DeathAnimation + weapon.DeathPostfixForClient;
            BulletGraphicsExplosionScale = skin.DeathAnimationScale;
            BulletExplosionCameraShake = skin.ExplosionCameraShake;
        }
    }

    public string BulletGraphicsResourceId { get; private set; } = "";

    public string BulletGraphicsExplosionResourceId { get; private set; } = "";

    public float BulletGraphicsScale { get; private set; }

    public float BulletGraphicsExplosionScale { get; private set; }

    public CameraShakeType BulletExplosionCameraShake { get; private set; }
}
