/*
 * Looks up weapon and bullet definitions by id in BaseDataFacade, behind interfaces so that
 * callers don't depend on that singleton. Nothing is cached here, so each call reads the current
 * data.
 */
using Game.Common.Definitions.Models.Inventory;

namespace Game.Common.Fight.WeaponSystem;

public interface IWeaponDefHolder
{
    WeaponDef GetWeaponDefById(int weaponId);
}

public interface IBulletDefHolder
{
    WeaponDef.BulletInfo GetBulletDefByWeaponId(int weaponId);

    WeaponSkinDef.BulletSkinInfo GetBulletSkinDefByWeaponSkinId(int weaponSkinId);
}

public sealed class ZaridoroWeaponDefHolder : IWeaponDefHolder
{
    public WeaponDef GetWeaponDefById(int weaponId) => BaseDataFacade.Instance.WeaponDefs.TryGetValue(weaponId, out var weaponDef)
        ? weaponDef
        : throw new ArgumentException($"No WeaponDef with Id = {weaponId}");
}

public sealed class ZaridoroBulletDefHolder : IBulletDefHolder
{
    /// <summary>
    /// The id must belong to a weapon with a bullet. The operator ! checks nothing at run time, so
    /// without one the result is null.
    /// </summary>
    public WeaponDef.BulletInfo GetBulletDefByWeaponId(int weaponId) => BaseDataFacade.Instance.WeaponDefs[weaponId].Bullet!;

    public WeaponSkinDef.BulletSkinInfo GetBulletSkinDefByWeaponSkinId(int weaponSkinId) =>
        BaseDataFacade.Instance.WeaponSkinDefs[weaponSkinId].Bullet!;
}
