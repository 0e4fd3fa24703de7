/*
 * Builds a participant's equipment from their weapon, perk and skin definitions. CreateInventory
 * creates the main and the rage weapon, joins them in a RageModel and adds the main perk to Perks.
 * Enum values in the definitions pick the concrete server classes, and each object gets its level
 * and skin in the callback passed to Create. Info therefore has to be set before CreateInventory
 * runs.
 */
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Fight.Actors;
using Game.Common.Fight.PerkSystem;
using Game.Common.Fight.WeaponSystem;
using Game.Server.Fight.PerkSystem.Perks;
using Game.Server.Fight.RageSystem;
using Game.Server.Fight.WeaponSystem.Weapons;
using static Game.Common.Definitions.Models.Inventory.WeaponDef;

namespace Game.Server.Fight;

/// <summary>A participant with their team, results, weapons and perk.</summary>
[ServerSyncedEntity(EntityTypeCode.BattleProfile)]
public sealed partial class BattleProfile : BattleProfileCommon, IBattleProfile
{
    [Sync] public partial PlayerTeam? Team { get; set; }

    [Sync] public partial PlayerScores? Results { get; set; }

    /// <summary>
    /// Assigned in CreateInventory. PickupManager lets a player take rage energy only if this model
    /// exists and reports the rage weapon as blocked.
    /// </summary>
    [Sync] public partial RageModel? RageModel { get; set; }

    IPlayerTeam? IBattleProfile.Team => Team;

    /// <summary>Starts the cooldown of all perks, so that nobody can use one right at the start of the match.</summary>
    public void CooldownPerks()
    {
        foreach (var perk in Perks)
            perk.Reload();
    }

    protected override void CreateInventory()
    {
        base.CreateInventory();
        var mainWeapon = CreateWeaponFromDef(MainWeaponDef, SkinDef.GetMainWeaponSkinDef(MainWeaponDef));
        var rageWeapon = CreateWeaponFromDef(RageWeaponDef, SkinDef.GetRageWeaponSkinDef(RageWeaponDef));
        // The model is initialised with both weapons, so they have to be created first. This class
        // keeps no reference of its own to them.
        RageModel = this.Create<RageModel>(rageModel => rageModel.Init(mainWeapon, rageWeapon));
        CreatePerkFromDef(MainPerkDef);
    }

    /// <summary>
    /// Projectile types without a case of their own get a BulletWeapon, so an unlisted type still
    /// results in a weapon.
    /// </summary>
    private BaseServerWeapon CreateWeaponFromDef(WeaponDef weaponDef, WeaponSkinDef weaponSkinDef) => weaponDef.Projectile switch
    {
        ProjectileType.DamageInSector => CreateWeapon<SectorDamageWeapon>(weaponDef, weaponSkinDef),
        ProjectileType.Hammer => CreateWeapon<HammerWeapon>(weaponDef, weaponSkinDef),
        ProjectileType.Flamethrower => CreateWeapon<FlameThrowerWeapon>(weaponDef, weaponSkinDef),
        ProjectileType.BallisticProjectile => CreateWeapon<BallisticWeapon>(weaponDef, weaponSkinDef),
        ProjectileType.DelayedEffect => CreateWeapon<DelayedEffectWeapon>(weaponDef, weaponSkinDef),
        ProjectileType.SelfHeal => CreateWeapon<SelfHealWeapon>(weaponDef, weaponSkinDef),
        _ => CreateWeapon<BulletWeapon>(weaponDef, weaponSkinDef),
    };

    /// <summary>
    /// Both weapons take the participant's level from Info, which must not be null here.
    /// </summary>
    private BaseServerWeapon CreateWeapon<T>(WeaponDef weaponDef, WeaponSkinDef weaponSkinDef)
        where T : BaseServerWeapon =>
        this.Create<T>(weapon => weapon.InitWeapon(this, weaponDef, weaponSkinDef, Info!.Level));

    private void CreatePerkFromDef(PerkDef perkDef)
    {
        // The names of logic and class often differ: Dislike gives a MagnetPerk, for example, and
        // Chakra a WallPerk. Logic without a case gives null, and the participant then gets no
        // perk from this definition. The variable's type is spelled out because the arms have no
        // common type of their own.
        BasePerk? perk = perkDef.AbilityLogic switch
        {
            AbilityLogic.Bait => CreatePerk<BaitPerk>(perkDef),
            AbilityLogic.Bedwetter => CreatePerk<BedwetterPerk>(perkDef),
            AbilityLogic.Lollipop => CreatePerk<LollipopPerk>(perkDef),
            AbilityLogic.Freezie => CreatePerk<FreezePerk>(perkDef),
            AbilityLogic.Pooper => CreatePerk<InkPerk>(perkDef),
            AbilityLogic.Dislike => CreatePerk<MagnetPerk>(perkDef),
            AbilityLogic.Chakra => CreatePerk<WallPerk>(perkDef),
            AbilityLogic.Nemo => CreatePerk<NemoPerk>(perkDef),
            AbilityLogic.Sodapop => CreatePerk<SodapopPerk>(perkDef),
            AbilityLogic.Tweech => CreatePerk<StealZonePerk>(perkDef),
            AbilityLogic.Crafter => CreatePerk<CrafterPerk>(perkDef),
            AbilityLogic.Barista => CreatePerk<BaristaPerk>(perkDef),
            AbilityLogic.StealCloudPlayers or AbilityLogic.StealCloudAll => CreatePerk<PonyPerk>(perkDef),
            AbilityLogic.Teleporter => CreatePerk<TeleportPerk>(perkDef),
            _ => null,
        };
        if (perk is not null)
            Perks.Add(perk);
    }

    /// <summary>
    /// The skin comes from SkinDef and not from perkDef, so a perk created here gets the main
    /// perk's skin whichever definition is passed.
    /// </summary>
    private T CreatePerk<T>(PerkDef perkDef)
        where T : BasePerk => this.Create<T>(perk =>
    {
        perk.PerkDefId = perkDef.Id;
        perk.PerkLevel = Info!.Level;
        perk.PerkSkinDefId = SkinDef.MainPerkSkinDefId;
    });
}
