/*
 * Applies health changes to a player and carries out its death. Impact passes damage to
 * ImpactHealth as a negative change, and ImpactHealth calls Kill when the health reaches zero. The
 * rule for a player who leaves the match calls Kill directly. Kill settles the credit before Die,
 * because OnDie sets IsDead and clears the status effects that the credit may come from.
 */
using Game.Common.Definitions.Models;
using Game.Common.Fight.Actors;
using Game.Common.Fight.InteractiveObjects.Descriptors;
using Game.Common.Fight.SignalParameters;
using Game.Common.Fight.StatsTracker;
using Game.Server.Fight.Actors.InteractiveObjects;
using Game.Server.Fight.GameModes;

namespace Game.Server.Fight.Actors;

// Damage, healing and death.
public sealed partial class Player
{
    private const float LootDropRadius = 0.3f;

    public void Impact(IImpactData data)
    {
        ArgumentNullException.ThrowIfNull(data);
        if (data is not DamageImpactData damage)
            throw new ArgumentOutOfRangeException(nameof(data), data.Type, nameof(data.Type));
        ImpactHealth(-damage.Damage, damage.KillAssistance);
    }

    /// <param name="value">The change of the health, negative for damage.</param>
    /// <param name="source">The source that gets the credit for a kill.</param>
    public void ImpactHealth(int value, IKillAssistance<IEntity>? source)
    {
        var isDamage = value < 0;
        // A block on ReceiveDamage stops damage but lets healing through. A dead player gets
        // neither, so healing can't revive it.
        if (IsDead || (isDamage && this.IsBlocked(Capabilities.ReceiveDamage)))
            return;
        if (isDamage)
        {
            var multiplier = StatusEffectHolder.IsActive(StatusEffectType.Weaknesses) ? WeaknessDamageMultiply : 1;
            // Armor is a factor on the damage, so a smaller value protects more. The cast drops
            // the fraction: with an Armor of 0.5, a change of -15 becomes -7.5 and then -7.
            value = (int)(ProfileCommon!.Armor * (value * multiplier));
        }
        ImpactHealthReceived.Call(isDamage);
        // Tracks the change after armor but before the clamp: -50 is tracked even if only 20
        // health was left.
        GameEntityStatsTracker.Track(GameEntityStatType.HealthChange, this, isDamage ? source?.KillAssistReason as IActor : this, value);
        Health = Math.Clamp(Health + value, 0, MaxHealth);
        if (Health <= 0)
            Kill(source);
    }

    private void Kill(IKillAssistance<IEntity>? killer)
    {
        var lootTableId = GameModeLogic.GetLootTableIdOnPlayerDeath(this);
        PreDeath.Call(this);
        // A player who leaves the match may already be dead.
        if (!IsDead && FindCredited(killer) is { } credited)
            TrackDeath(credited);
        if (lootTableId >= 1)
            PickupSpawnManager.OpenPickupTableInPoint(lootTableId, ServerPosition, LootDropRadius);
        Die();
        LeaveGrave(GameModeLogic.GetDroppedKroblesOnDeath(this));
    }

    /// <summary>Returns the killer. If no opponent is behind it, returns an active effect of an opponent instead, if there is one.</summary>
    private IKillAssistance<IEntity>? FindCredited(IKillAssistance<IEntity>? killer)
    {
        if (killer is not null && IsOpponent(killer.GetKillAssistNetId(PlayerNetId)))
            return killer;
        // The killer is missing, has no net id or is a teammate, so the first effect found from an
        // opponent takes the credit.
        foreach (var effect in StatusEffectHolder.StatusEffects.Values)
        {
            if (IsOpponent(effect.GetKillAssistNetId(PlayerNetId)))
                return effect;
        }
        return killer;
    }

    private bool IsOpponent(byte netId) => netId != NetPlayerManager.UndefinedNetPlayerId && !FightMatrix.IsTeammates(netId, PlayerNetId);

    private void TrackDeath(IKillAssistance<IEntity> killer)
    {
        // Without an opponent behind the killer, the death signal is still sent, with no killer
        // profile and this empty reward.
        var reward = new RewardDescription(RewardType.None, 0);
        BattleProfile? killerProfile = null;
        var killerNetId = killer.GetKillAssistNetId(PlayerNetId);
        if (IsOpponent(killerNetId) && this.FindPlayer(killerNetId) is { } player)
        {
            killerProfile = player.Profile;
            reward = ActivityTracker.KillAssisted(killer, this);
            GameActivityCounter.CountKillAssist(killer, this);
        }
        ActivityTracker.CreateDeathSignal(killerProfile, killer.KillAssistReason, Profile!, reward);
    }

    /// <summary>Replaces the player's previous grave, because each player has only one.</summary>
    private void LeaveGrave(int dropped)
    {
        if (dropped >= 1)
            Krobles -= dropped;
        InteractiveObjectFacade.GetAll<Grave>().Find(grave => grave.OwnerPlayer?.PlayerNetId == PlayerNetId)?.DestroySelf();
        // A count of 0 still leaves a grave. A negative count leaves none, although the previous
        // grave is already gone.
        if (dropped >= 0)
            InteractiveObjectFacade.Create(new GraveDescriptor(Position, dropped, Profile!.Info!.Grave, this));
    }
}
