/*
 * Gives views one place to ask for a player's two weapons and for the one that is shooting. Init
 * takes both from the player's rage model, and GetShootingWeapon derives its answer from their
 * CurrentServerState on each call. A subclass can replace the weapons after Init, and the answer
 * follows them.
 */
using Game.Common.Fight.Actors;
using static Game.Common.Fight.WeaponSystem.WeaponServerStates;

namespace Game.Common.Fight.WeaponSystem.Weapons.Client;

/// <summary>The weapons of a player, for views.</summary>
public interface IPlayerWeaponAdapter : IEntity
{
    BaseWeaponSyncModel? MainWeapon { get; }

    BaseWeaponSyncModel? RageWeapon { get; }

    /// <summary>Returns the weapon that is currently shooting, if any.</summary>
    BaseWeaponSyncModel? GetShootingWeapon();
}

public abstract partial class BaseClientWeaponAdapter : Entity, IPlayerWeaponAdapter
{
    [Tracked] public virtual partial BaseWeaponSyncModel? MainWeapon { get; set; }

    [Tracked] public virtual partial BaseWeaponSyncModel? RageWeapon { get; set; }

    public virtual BaseWeaponSyncModel? GetShootingWeapon()
    {
        // The rage weapon wins if both are shooting.
        if (IsShooting(RageWeapon))
            return RageWeapon;
        // With a continuous shooting animation, AfterShootDelay counts as shooting too, so that
        // the result doesn't drop to null between two shots.
        return IsShooting(MainWeapon)
            || MainWeapon is { CurrentServerState: AfterShootDelay, WeaponSkinDef.Animations.IsContinuousSkeltaShooting: true }
            ? MainWeapon
            : null;
    }

    public virtual void Init(IPlayer player)
    {
        var rageModel = player.GetRageModel();
        MainWeapon = rageModel?.MainWeapon;
        RageWeapon = rageModel?.RageWeapon;
    }

    private static bool IsShooting(BaseWeaponSyncModel? weapon) =>
        weapon?.CurrentServerState.IsShooting() == true;
}

/// <summary>The weapons of a player whom another client or the server controls.</summary>
public sealed class ClientWeaponAdapterOther : BaseClientWeaponAdapter;
