/*
 * Moves krobles in timed packs, from players into a collector or out of it for an enemy. The three
 * pipes share one cycle in Step: start a timer when a transfer is possible, handle a pack when it
 * has finished, then reset it and start again in the same step. They differ in how they treat a
 * refusal and a partner who can't act at that moment.
 */
using Game.Common.Definitions.Models;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;

namespace Game.Server.Fight.Pipes;

/// <summary>Transfers a player's krobles to a collector. Exists as long as the player is near it.</summary>
public sealed partial class PlayerCollectorPipe : Entity, ISteppable
{
    private const string TransferTimer = "transferKroblePack";

    [Tracked] public partial NamedTimers NamedTimers { get; set; }

    [Tracked, Owner] public partial ICollector? Collector { get; set; }

    [Tracked] public partial Player? Player { get; set; }

    public int TransferPackTimeMs { get; set; }

    /// <summary>
    /// The timer keeps running while the player is frozen or has no krobles, so it alone doesn't
    /// show that loading goes on.
    /// </summary>
    public bool IsLoading => NamedTimers.IsInProgress(TransferTimer) && CanLoad;

    private bool CanLoad => Player is { Krobles: > 0 } player && !player.StatusEffectHolder.IsActive(StatusEffectType.Freeze);

    public void Step()
    {
        // After a refusal the timer stays finished, so the next Step tries again without waiting
        // for a new interval.
        if (NamedTimers.IsFinished(TransferTimer, TransferPackTimeMs) && !TransferKroblePack())
            return;
        if (!NamedTimers.IsInProgress(TransferTimer) && CanLoad)
            NamedTimers.Start(TransferTimer);
    }

    /// <summary>Transfers one pack, or skips it if nothing can be loaded now. Returns false if the collector refuses it.</summary>
    private bool TransferKroblePack()
    {
        var (collector, player) = (Collector!, Player!);
        // The last pack may be smaller: 3 krobles left with a pack size of 5 give 3.
        var amount = Math.Min(collector.TransferPackSize, player.Krobles);
        if (amount > 0 && CanLoad)
        {
            // The collector is asked first, so that a refused pack is not taken from the player.
            if (!collector.LoadKrobles(player, amount))
                return false;
            player.TransferKroblePack(collector, amount);
        }
        // Also reached when the pack was skipped, so being frozen at that moment costs a whole
        // interval.
        NamedTimers.Reset(TransferTimer);
        return true;
    }
}

/// <summary>Transfers a player's krobles to a collector that can be pulled. Players pull it as long as they load.</summary>
public sealed partial class PlayerPulledCollectorPipe : Entity, ISteppable
{
    private const string TransferTimer = "transferKroblePack";

    [Tracked] public partial NamedTimers NamedTimers { get; set; }

    [Tracked, Owner] public partial ICollector? Collector { get; set; }

    [Tracked] public partial Player? Player { get; set; }

    public int TransferPackTimeMs { get; set; }

    public bool IsActive { get; private set; }

    public void Step()
    {
        if (Player is not { IsDead: false, Krobles: >= 1 } player)
        {
            IsActive = false;
            NamedTimers.Reset(TransferTimer);
            return;
        }
        if (NamedTimers.IsFinished(TransferTimer, TransferPackTimeMs))
        {
            var amount = Math.Min(Collector!.TransferPackSize, player.Krobles);
            if (Collector.LoadKrobles(player, amount))
                player.TransferKroblePack(Collector, amount);
            // Also reset after a refusal, so the next attempt comes a full interval later, unlike
            // in PlayerCollectorPipe.
            NamedTimers.Reset(TransferTimer);
        }
        if (!NamedTimers.IsInProgress(TransferTimer))
        {
            IsActive = true;
            NamedTimers.Start(TransferTimer);
        }
    }
}

/// <summary>Steals krobles from a collector for an enemy. They are lost.</summary>
public sealed partial class EnemyCollectorPipe : Entity, ISteppable
{
    private const string StealTimer = "stealKrobles";

    [Tracked] public partial NamedTimers NamedTimers { get; set; }

    [Tracked, Owner] public partial IStealableCollector? Collector { get; set; }

    [Tracked] public partial Enemy? Enemy { get; set; }

    public int StealTimeMs { get; set; }

    public bool IsLoading => NamedTimers.IsInProgress(StealTimer) && IsUnhindered && Collector!.HasKrobles;

    private bool IsUnhindered => Enemy is { } enemy && !enemy.StatusEffectHolder.IsAnyActive;

    public void Step()
    {
        // The collector may have been destroyed by a failed steal, so the rest of the step must
        // not use it.
        if (NamedTimers.IsFinished(StealTimer, StealTimeMs) && !StealKrobles())
            return;
        if (!NamedTimers.IsInProgress(StealTimer) && IsUnhindered && Collector!.HasKrobles)
            NamedTimers.Start(StealTimer);
    }

    private bool StealKrobles()
    {
        var count = Collector!.StealPackSize;
        // A hindered or dead enemy skips the steal, but the timer is still reset. IsUnhindered is
        // false without an enemy, so it has to be tested before Enemy is read.
        if (count > 0 && IsUnhindered && !Enemy!.IsDead && !Collector.StealKrobles(count))
            return false;
        NamedTimers.Reset(StealTimer);
        return true;
    }
}
