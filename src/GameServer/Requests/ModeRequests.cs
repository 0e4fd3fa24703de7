/*
 * Handles requests to pick a mode, read the mode slots, claim a slot's click reward and switch
 * boosters. Register adds the handlers to the request table, which hands them a ProfileChange and
 * applies it after they return if Accept was called. Until then edits are pending, so a handler
 * that turns a request down just returns without accepting. The refresh handler shows the claim
 * times that ClaimClick stores in the profile's GameModeSlots, and both ask world.Schedule for the
 * slots at the current time.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Enums;
using Game.Common.Entities.Modes;
using Game.Common.Protocol;
using GameServer.Players;
using GameServer.Rooms;

namespace GameServer.Requests;

/// <summary>Requests to choose the next mode and its boosters.</summary>
internal static class ModeRequests
{
    public static void Register(RequestTable requests)
    {
        var world = requests.World;
        requests.Change((ProfileChange change, PlayerMessage.ChangeGameModeC2S request) =>
        {
            // Developers may pick any mode that FindMode knows, whether or not the schedule offers
            // it. Everyone else, and developers naming an unknown mode, must pass the schedule's
            // check below.
            var isKnownToDeveloper = change.Player.Session!.IsDeveloper && world.FindMode(request.GameMode) is not null;
            if (!isKnownToDeveloper && !world.Schedule.IsOffered(request.GameMode, change.Profile, world.Now))
                return new PlayerMessage.ChangeGameModeS2C();
            change.Profile.CurrentGameMode = request.GameMode;
            // WantedMode belongs to the player object, not to the profile. It is set only on the
            // developer path; an ordinary choice leaves it as it was.
            if (isKnownToDeveloper)
                change.Player.WantedMode = request.GameMode;
            change.Accept();
            return new PlayerMessage.ChangeGameModeS2C { Status = StatusCode.Ok };
        });
        requests.Change((ProfileChange change, PlayerMessage.RefreshGmSlotsC2S request) =>
        {
            var chosen = change.Profile.CurrentGameMode;
            // The mode of ordinary players is worked out again on each refresh, so a choice that
            // has gone out of the schedule is replaced here. Developers keep theirs, which the
            // schedule may not contain.
            if (!change.Player.Session!.IsDeveloper)
            {
                change.Profile.CurrentGameMode = FirstMatches.IsRewardWaiting(change.Profile)
                    ? GameModeCode.TutorialBattle
                    : world.Schedule.GetOffered(change.Profile, world.Now);
            }
            // Without a request for the profile or a different mode, nothing is accepted, so
            // nothing is stored and the client gets only the reply.
            if (request.SendProfile || change.Profile.CurrentGameMode != chosen)
                change.Accept();
            return new PlayerMessage.RefreshGmSlotsS2C
            {
                GameModeSlots = [.. world.Schedule.GetSlots(change.Profile, world.Now).Select(slot => WithReward(slot, change, world.Now))],
                ClickReward = world.Gifts.Click,
            };
        });
        requests.Change((ProfileChange change, PlayerMessage.ClaimGmSlotRewardC2S request) => ClaimClick(change, request.SlotIndex, world));
        requests.Change((ProfileChange change, PlayerMessage.BattleBoosterOperationC2S request) =>
        {
            if (!SwitchBooster(change, request.BoosterType, request.OperationCode))
                return new PlayerMessage.BattleBoosterOperationS2C();
            // Posted, because the queue shows the boosters of the stored profile, which changes after this method.
            world.Thread.Post(() => (change.Player.Room as QueueRoom)?.Refresh(change.Player));
            return new PlayerMessage.BattleBoosterOperationS2C { Status = StatusCode.Ok };
        });
    }

    /// <summary>
    /// Writes into the slot it is given and returns the same object. The fallback is midnight of
    /// the current day, which is never later than now: at 15:30 the client sees 00:00, and
    /// ClaimClick has no stored time that would refuse the claim.
    /// </summary>
    private static GameModeSlotDto WithReward(GameModeSlotDto slot, ProfileChange change, DateTime now)
    {
        // Before the first claim, the reward is available at once.
        slot.RewardExpireTime = change.Profile.GameModeSlots.GetValueOrDefault(slot.Index)?.ExpireTime ?? now.Date;
        return slot;
    }

    private static PlayerMessage.ClaimGmSlotRewardS2C ClaimClick(ProfileChange change, int index, GameWorld world)
    {
        var slots = change.Profile.GameModeSlots;
        // The slot must be in the schedule and available, and its pause must be over. A slot that
        // was never claimed has no entry, and comparing null with a time gives false, so it
        // passes. A pause that ends exactly now is over as well.
        if (!world.Schedule.GetSlots(change.Profile, world.Now).Any(slot => slot.Index == index && slot.IsAvailable)
            || slots.GetValueOrDefault(index)?.ExpireTime > world.Now)
        {
            // A refused claim still tells the client when to try again: the stored time if there
            // is one, otherwise a full pause from now. That second time is only reported, not
            // stored.
            return new() { Rewards = [], UpdatedExpire = slots.GetValueOrDefault(index)?.ExpireTime ?? world.Now + world.Gifts.ClickPause };
        }
        var next = world.Now + world.Gifts.ClickPause;
        slots[index] = new() { ExpireTime = next };
        change.Type = UserProfileChangeType.GameModeSlot;
        change.Accept();
        // Without a click gift, the claim still succeeds with an empty list, and the pause has
        // begun. Granting after Accept works because the change is applied once the handler has
        // returned.
        return new() { Status = StatusCode.Ok, Rewards = world.Gifts.Click is { } gift ? [.. change.Grant(gift, world)] : [], UpdatedExpire = next };
    }

    /// <summary>
    /// Switches a booster on or off. Only one of each group can be active. Those in stock stay there until a match uses them up. Others are bought
    /// with diamonds at once, which players get back when they switch the booster off. If another booster replaces it, it goes into stock. The
    /// client's queue screen applies the same rules.
    /// </summary>
    private static bool SwitchBooster(ProfileChange change, BattleBoosterType booster, BattleBoosterOperationCode operation)
    {
        var definitions = BaseDataFacade.Instance;
        // Both are edited in place. An entry in bought marks an active booster that was paid for
        // rather than taken from stock, which decides below whether switching it off returns
        // anything.
        var (active, bought) = (change.Profile.ActiveBattleBoosters, change.Save.BoughtBoosters);
        // The last condition refuses requests that would change nothing. Deactivating an inactive
        // booster compares false with false, and activating an active one compares true with true.
        // Any operation other than Deactivate counts as activation.
        if (!definitions.BattleBoosterModel.BoosterGoodIdsForMatchmaking.TryGetValue(booster, out var goodId)
            || change.Player.Room is BattleRoom
            // Until they join the match, players can still choose in the queue.
            || (change.Player.Battle is not null && change.Player.Room is not QueueRoom)
            || active.Contains(booster) == (operation != BattleBoosterOperationCode.Deactivate))
            return false;
        var good = definitions.Shop.GetGoodById(goodId);
        if (operation == BattleBoosterOperationCode.Deactivate)
        {
            active.Remove(booster);
            // A booster from stock was not deducted when it was activated, so there is nothing to
            // give back. For a bought one, the refund is the good's present price.
            if (bought.Remove(booster))
                change.Add(good.Currency, good.CurrencyAmount);
        }
        else
        {
            // Payment comes before the other boosters of the group are touched, so a player who
            // can't pay keeps the current one.
            if (change[booster.ConvertToResourceType()] < 1)
            {
                if (!change.TryPay(good.Currency, good.CurrencyAmount))
                    return false;
                bought.Add(booster);
            }
            // The matches are copied to an array first, because the loop removes them from the
            // collection it would otherwise be reading.
            foreach (var other in active.Where(other => other.IsSameBoosterGroup(booster)).ToArray())
            {
                active.Remove(other);
                // With none in stock, a player buys A and then switches to B of the same group:
                // A's stock rises from 0 to 1, and activating A again later costs nothing.
                if (bought.Remove(other))
                    change.Add(other.ConvertToResourceType(), 1);
            }
            active.Add(booster);
        }
        change.Accept();
        return true;
    }
}
