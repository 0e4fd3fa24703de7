using Game.Common.Fight.WeaponSystem.AttackDescriptors;
using static Game.Common.Definitions.Models.Inventory.WeaponDef;

namespace Game.Common.Fight.WeaponSystem.BulletSystem.ServerBullets;

/// <summary>The authoritative bullet. Clients have a replica that only receives its values.</summary>
public abstract partial class BaseServerBulletEntity : BaseBulletEntity
{
    /// <summary>The array of the weapon itself, not a copy: changes to it also affect bullets in flight.</summary>
    public IAttackDescriptor[] AttackDescriptors { get; set; } = [];

    [Sync] public partial int SourceWeaponDefId { get; set; }

    [Sync] public partial int SourceWeaponSkinDefId { get; set; }

    /// <summary>Raised with the position of the explosion.</summary>
    [Sync] public partial Signal<Vector2> ServerExplode { get; private set; }

    public bool HitsAnArea => Array.Exists(AttackDescriptors, static descriptor => descriptor.Type == AttackTypes.AOEAttack);

    protected void ApplyDescriptor(BaseServerBulletDescriptor descriptor)
    {
        OwnerNetId = descriptor.OwnerNetPlayerId;
        SourceWeaponDefId = descriptor.SourceWeaponDefId;
        SourceWeaponSkinDefId = descriptor.SourceWeaponSkinDefId;
        AttackDescriptors = descriptor.AttackDescriptors;
    }
}
