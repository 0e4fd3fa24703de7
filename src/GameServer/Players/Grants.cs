/*
 * Turns one reward into changes of a player's profile and a list of what was given. Grant creates
 * a Giver, whose recursive Give is the centre: it first asks Exchange whether the player can use
 * the item, then unpacks sets and chests through Draw, Open and OpenNext, which call Give again,
 * or hands a plain item to AddToProfile. The calls share one change, one clock value, one random
 * source and one result list, so the order of the calls matters: later items see what earlier ones
 * have added. The upkeep at the end runs once, after the whole tree.
 */
using Game.Common.Base;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Inventory;
using Game.Server.Definitions;

namespace GameServer.Players;

/// <summary>Gives items of any kind to players, for purchases, gifts and rewards.</summary>
internal static class Grants
{
    // Chests can contain other chests. Without a limit, one that contains itself by mistake would never end.
    private const int MaxDepth = 8;

    /// <summary>
    /// Only converts licence durations to VIP months. Licences themselves run for their exact
    /// duration.
    /// </summary>
    private static readonly TimeSpan Month = TimeSpan.FromDays(30);

    /// <summary>
    /// Gives a reward to the player. Returns what they actually got: items that they already have are replaced. Chests come before their contents.
    /// </summary>
    public static List<StuffRewardDescription> Grant(this ProfileChange change, StuffRewardDescription reward, GameWorld world) =>
        change.Grant(reward, world.Rules, world.Now, world.Random);

    public static List<StuffRewardDescription> Grant(
        this ProfileChange change, StuffRewardDescription reward, HostTable rules, DateTime now, Random random)
    {
        var given = new List<StuffRewardDescription>();
        new Giver(change, rules.Doubles, now, random, given).Give(reward.StuffId, reward.Amount, 0);
        // Both steps wait until the whole reward is in the profile, because contents of chests can
        // change the treasury and licences too.
        ProfileUpkeep.StartRefilling(change.Profile, now);
        ProfileUpkeep.UpdatePassBadges(change.Profile);
        return given;
    }

    private sealed class Giver(ProfileChange change, HostDoubles doubles, DateTime now, Random random, List<StuffRewardDescription> given)
    {
        private static BaseDataFacade Definitions => BaseDataFacade.Instance;

        private static StuffDef Krobles => Definitions.StuffModel.GetStuffDef(StuffTypeCode.Resources, SlotCode.Any, (int)ResourceType.Krobles);

        /// <param name="depth">The number of chests, sets and replacements that have led to the item.</param>
        /// <param name="initialStuffId">The item that it replaces, or 0.</param>
        public void Give(int stuffId, int amount, int depth, int initialStuffId = 0)
        {
            // Such items are dropped without an entry in the result. The reward itself has depth
            // 0, so items down to depth 8 are given and those at depth 9 are not.
            if (amount <= 0 || depth > MaxDepth || !Definitions.StuffDefs.TryGetValue(stuffId, out var stuff))
                return;
            if (Exchange(stuff) is var (better, count) && better is not null)
            {
                // The replacement goes through Give again, because it may be useless too. Two
                // copies of an owned character at the highest level become 2 * CardsForCharacter
                // cards at depth 1, and these become that number times KroblesForCard Krobles at
                // depth 2. The result has one entry, for the Krobles, with the character as
                // InitialStuffId, since the first replaced id is kept.
                Give(better.Id, amount * count, depth + 1, initialStuffId == 0 ? stuffId : initialStuffId);
                return;
            }
            // Sets are only wrappers, so just their contents are listed. Chests and sequences are
            // listed themselves, and before the switch, which adds their contents.
            if (stuff.TypeId is not StuffTypeCode.StuffSet and not StuffTypeCode.RandomSelectionSet)
                given.Add(new() { StuffId = stuffId, Amount = amount, InitialStuffId = initialStuffId });
            switch (stuff.TypeId)
            {
                case StuffTypeCode.StuffSet:
                    // Contents of a set are fixed, so the amounts can be multiplied: 2 sets with 5
                    // cards give one entry of 10. Random sets and chests need a loop instead,
                    // because each copy is drawn separately.
                    foreach (var content in Definitions.StuffSetDefs[stuff.EntityId].Stuffs)
                        Give(content.StuffId, content.Amount * amount, depth + 1);
                    break;
                case StuffTypeCode.RandomSelectionSet:
                    for (var i = 0; i < amount; i++)
                    {
                        Draw(
                            Definitions.RandomSelectionSetDefs[stuff.EntityId].Items,
                            static item => item.Weight, static item => (item.StuffId, item.AmountInterval), depth);
                    }
                    break;
                case StuffTypeCode.Chest:
                    for (var i = 0; i < amount; i++)
                        Open(stuff.EntityId, depth);
                    break;
                case StuffTypeCode.ChestSequence:
                    for (var i = 0; i < amount; i++)
                        OpenNext(stuff.EntityId, depth);
                    break;
                default:
                    AddToProfile(stuff, amount);
                    break;
            }
        }

        /// <summary>Returns the replacement for an item that is useless to the player, and its amount, or null if the item is useful.</summary>
        private (StuffDef? Stuff, int Count) Exchange(StuffDef stuff)
        {
            var profile = change.Profile;
            var isCard = stuff.SlotId == SlotCode.InventoryCard;
            switch (stuff.TypeId)
            {
                case StuffTypeCode.Character when profile.Characters.TryGetValue(stuff.EntityId, out var character):
                    // Cards are replaced only from the last level on: with 10 requirement entries,
                    // from level 9. Cards of a character that the player doesn't own don't match
                    // this case and are kept for later.
                    return !isCard ? (GetCard(StuffTypeCode.Character, stuff.EntityId), doubles.CardsForCharacter)
                        : character.Level + 1 >= Definitions.CharacterUpgradeRequirementsDefs.Count ? (Krobles, doubles.KroblesForCard)
                        : default;
                // An entry with level 0 only holds cards that came before the item, so the item
                // itself is still useful.
                case StuffTypeCode.Inventory when profile.CustomizationItems.TryGetValue(stuff.EntityId, out var item) && item.Level > 0:
                    if (Definitions.InventoryModel.UpgradableInventoryItems.TryGetValue(stuff.EntityId, out var definition))
                    {
                        return !isCard ? (GetCard(StuffTypeCode.Inventory, stuff.EntityId), doubles.CardsForLook)
                            : item.Level >= definition.MaxLevel ? (Krobles, doubles.KroblesForLookCard)
                            : default;
                    }
                    // A look that can't be upgraded has no cards of its own, so the first
                    // character that can use it gets them. Without such a character, the item is
                    // kept as it is.
                    return Definitions.InventoryModel.InventoryItems[stuff.EntityId] is ISlotInventory { ValidCharacters: [var owner, ..] }
                        ? (GetCard(StuffTypeCode.Character, owner), doubles.CardsForWeapon)
                        : default;
                default:
                    return default;
            }
        }

        private void Open(int chestId, int depth)
        {
            // One draw for each group, so a chest with three groups gives up to three items.
            foreach (var group in Definitions.ChestDefs[chestId].Items.GroupBy(static item => item.Group))
                Draw([.. group], static item => item.Weight, static item => (item.StuffId, item.AmountInterval), depth);
        }

        private void OpenNext(int sequenceId, int depth)
        {
            var chests = Definitions.ChestSequenceDefs[sequenceId].ChestIds;
            var opened = change.Profile.ChestSequences.GetValueOrDefault(sequenceId);
            // Counted before opening, so that the same sequence inside the chest would continue
            // with the next one. The count keeps growing and the remainder selects the chest: with
            // 3 chests and 4 opened, it is the one at index 1.
            change.Profile.ChestSequences[sequenceId] = opened + 1;
            Open(chests[opened % chests.Count], depth);
        }

        /// <summary>Adds a licence after running ones that include it, so that players don't pay twice for the same days.</summary>
        private void AddLicence(LicenceFlags flags, TimeSpan duration)
        {
            // A copy, because the loop below writes to the dictionary, and the new end must be
            // based on the ends before the pause. If a licence that lacks only the modifier has 10
            // days left and 30 are added, both end in 40 days. With the paused end, the new one
            // would last 70.
            var running = change.Profile.Licences.Where(licence => licence.Value > now).ToArray();
            // Running licences that the new one includes are paused meanwhile.
            foreach (var (lesser, end) in running.Where(licence => licence.Key != flags && flags.HasFlag(licence.Key)))
                change.Profile.Licences[lesser] = end + duration;
            // A modifier grants nothing, and licences that were bought earlier may not have it.
            var granted = flags & ~LicenceFlags.ModSubscription3;
            change.Profile.Licences[flags] =
                running.Where(licence => licence.Key.HasFlag(granted)).Select(static licence => licence.Value).Append(now).Max() + duration;
        }

        private static StuffDef GetCard(StuffTypeCode type, int id) => Definitions.StuffModel.GetStuffDef(type, SlotCode.InventoryCard, id);

        private void Draw<T>(IReadOnlyList<T> items, Func<T, int> weigh, Func<T, (int StuffId, IntegerInterval Amount)> read, int depth)
        {
            // The ticket is below the sum of the weights, and the first item that takes it below 0
            // wins. With weights 5, 3 and 2, ticket 6 becomes 1, then -2, so the second item is
            // given. Items of weight 0 are never drawn, and an empty list gives nothing.
            var ticket = random.Next(Math.Max(1, items.Sum(weigh)));
            foreach (var item in items)
            {
                ticket -= weigh(item);
                if (ticket >= 0)
                    continue;
                var (stuffId, amount) = read(item);
                // The upper bound of Next is exclusive, hence the 1: an interval from 2 to 4 calls
                // Next(2, 5). If Max is below Min, the amount is Min.
                Give(stuffId, random.Next(amount.Min, Math.Max(amount.Min, amount.Max) + 1), depth + 1);
                return;
            }
        }

        private void AddToProfile(StuffDef stuff, int amount)
        {
            var profile = change.Profile;
            switch (stuff.TypeId)
            {
                case StuffTypeCode.Resources:
                    change.Add((ResourceType)stuff.EntityId, amount);
                    if (stuff.EntityId == (int)ResourceType.BattlePointsBP)
                        SeasonPass.UnlockTiers(profile);
                    break;
                case StuffTypeCode.UniversalCard:
                    profile.UniversalCards += amount;
                    break;
                case StuffTypeCode.Character when stuff.SlotId == SlotCode.InventoryCard:
                    if (profile.Characters.TryGetValue(stuff.EntityId, out var ownedCharacter))
                        ownedCharacter.Cards += amount;
                    else
                        change.Save.EarlyCards[stuff.EntityId] = change.Save.EarlyCards.GetValueOrDefault(stuff.EntityId) + amount;
                    break;
                case StuffTypeCode.Character when !profile.Characters.ContainsKey(stuff.EntityId):
                    var character = NewPlayers.CreateCharacter(Definitions.CharacterDefs[stuff.EntityId], now);
                    // Moves the cards collected before the character was owned. Without any,
                    // Remove sets Cards to 0.
                    change.Save.EarlyCards.Remove(stuff.EntityId, out character.Cards);
                    profile.Characters.Add(stuff.EntityId, character);
                    // Must follow the line above, because it goes through the characters in the
                    // profile.
                    NewPlayers.AddDefaultItems(profile);
                    break;
                case StuffTypeCode.Inventory:
                    // Cards may arrive before their item. The new entry then stays at level 0,
                    // which means not owned, until the item raises it to 1. A higher level is
                    // never lowered.
                    if (!profile.CustomizationItems.TryGetValue(stuff.EntityId, out var item))
                        profile.CustomizationItems.Add(stuff.EntityId, item = new CustomizationItemEntry());
                    if (stuff.SlotId == SlotCode.InventoryCard)
                        item.Cards += amount;
                    else
                        item.Level = Math.Max(item.Level, (byte)1);
                    break;
                case StuffTypeCode.Licence:
                    var licence = Definitions.LicenceDefs[stuff.EntityId];
                    var flags = Game.Common.Definitions.Models.Licence.LicenceExtension.Aggregate(licence.Flags);
                    AddLicence(flags, licence.Duration * amount);
                    // Counts at least one month per licence: 7 days round to 0 but count as 1, and
                    // two licences of 90 days count as 6.
                    if (flags.HasFlag(LicenceFlags.RoleVipPass))
                        (profile.Badges ??= new()).VipMonthsCount += amount * Math.Max(1, (int)Math.Round(licence.Duration / Month));
                    if (flags.HasFlag(LicenceFlags.RoleKroblePass))
                        SeasonPass.Open(profile, profile.LastBpSeasonId);
                    break;
                case StuffTypeCode.Treasury:
                    // Levels are indexes into the list, so the last one is Count - 1, and surplus
                    // levels are lost.
                    profile.Treasury!.Level = Math.Min(profile.Treasury.Level + amount, Definitions.TreasuryDef.Levels.Count - 1);
                    break;
                case StuffTypeCode.TreasuryBooster:
                    profile.Treasury!.BoosterLevel = Math.Max(profile.Treasury.BoosterLevel, stuff.EntityId);
                    break;
                case StuffTypeCode.BattlePassPremium:
                    SeasonPass.Open(profile, stuff.EntityId);
                    break;
                case StuffTypeCode.BattlePassTier:
                    SeasonPass.AddTiers(profile, amount);
                    break;
                case StuffTypeCode.Feature when !profile.AvailableFeatures.Contains((FeatureCode)stuff.EntityId):
                    profile.AvailableFeatures.Add((FeatureCode)stuff.EntityId);
                    break;
                case StuffTypeCode.GameMode:
                    profile.CurrentGameMode = (GameModeCode)stuff.EntityId;
                    break;
            }
        }
    }
}
