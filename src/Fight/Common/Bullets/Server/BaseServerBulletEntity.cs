using Game.Common.Fight.WeaponSystem.AttackDescriptors;
using static Game.Common.Definitions.Models.Inventory.WeaponDef;

namespace Game.Common.Fight.WeaponSystem.BulletSystem.ServerBullets;

/// <summary>The real bullet. Clients hold a replica that only follows it.</summary>
public abstract partial class BaseServerBulletEntity : BaseBulletEntity
{
    /// <summary>The weapon's own: what is changed there holds for bullets in flight too.</summary>
    public IAttackDescriptor[] AttackDescriptors { get; set; } = [];

    [Sync] public partial int SourceWeaponDefId { get; set; }

    [Sync] public partial int SourceWeaponSkinDefId { get; set; }

    /// <summary>With the point of the explosion.</summary>
    [Sync] public partial Signal<Vector2> ServerExplode { get; private set; }

    public bool HitsAnArea => Array.Exists(AttackDescriptors, static descriptor => descriptor.Type == AttackTypes.AOEAttack);

    protected void TakeOver(BaseServerBulletDescriptor descriptor)
    {
        OwnerNetId = descriptor.OwnerNetPlayerId;
        SourceWeaponDefId = descriptor.SourceWeaponDefId;
        SourceWeaponSkinDefId = descriptor.SourceWeaponSkinDefId;
        AttackDescriptors = descriptor.AttackDescriptors;
    }
}
