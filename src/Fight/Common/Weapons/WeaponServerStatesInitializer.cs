using static Game.Common.Fight.WeaponSystem.WeaponServerStates;

namespace Game.Common.Fight.WeaponSystem;

/// <summary>Converts a weapon's values into the states of an attack, for the weapon itself and for its prediction.</summary>
public interface IWeaponServerStatesInitializer
{
    /// <summary>Sets the duration of each state in ticks. States without an entry take no time.</summary>
    void InitStatesInfo(ZaridoroWeaponModel targetWeapon, Dictionary<WeaponServerStates, int> statesDurationsInTicks);

    /// <summary>Queues an attack, unless there is already one in the queue.</summary>
    bool EnqueueShootAction(
        ZaridoroWeaponModel targetWeapon, Queue<WeaponServerStates> statesQueue, bool isAutoShoot, bool isAttackContinues);
}

public sealed class WeaponServerStatesInitializer : IWeaponServerStatesInitializer
{
    public void InitStatesInfo(ZaridoroWeaponModel targetWeapon, Dictionary<WeaponServerStates, int> statesDurationsInTicks)
    {
        Set(BeforeAutoShootDelay, targetWeapon.HasAutoAimDelay ? targetWeapon.AimDelay : 0);
        Set(BeforeShootDelay, targetWeapon.DelayBeforeShoot);
        Set(Shoot, targetWeapon.ShootDelay);
        Set(BurstDelay, targetWeapon.BurstDelay);
        Set(AfterShootDelay, targetWeapon.DelayAfterShoot);

        void Set(WeaponServerStates state, int ticks)
        {
            if (ticks > 0)
                statesDurationsInTicks[state] = ticks;
        }
    }

    public bool EnqueueShootAction(
        ZaridoroWeaponModel targetWeapon, Queue<WeaponServerStates> statesQueue, bool isAutoShoot, bool isAttackContinues)
    {
        if (statesQueue.Count > 0)
            return false;
        if (isAutoShoot && !isAttackContinues)
            statesQueue.Enqueue(BeforeAutoShootDelay);
        statesQueue.Enqueue(BeforeShootDelay);
        statesQueue.Enqueue(Shoot);
        if (targetWeapon.BurstDelay > 0)
        {
            for (var shot = 1; shot < targetWeapon.BurstCount; shot++)
            {
                statesQueue.Enqueue(BurstDelay);
                statesQueue.Enqueue(Shoot);
            }
        }
        statesQueue.Enqueue(AfterShootDelay);
        return true;
    }
}
