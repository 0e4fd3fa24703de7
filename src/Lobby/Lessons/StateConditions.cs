/*
 * Watches the profile, the battle pass and the offers for the states that lesson steps wait for.
 * The conditions subscribe to their sources in Subscribe, bind the subscription to the given owner
 * and check the values as they arrive. A successful check reports through Complete or
 * InvokeOnReached, in several cases with a result that holds the index of a character, goal or
 * tier, which the scroll actions use to move a list. A check that fails only returns, so the next
 * change is checked again.
 */
using Core.Rx.IoC;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities.BattlePass;
using Game.Common.Entities.Inventory;
using Lobby.BattlePass;
using Lobby.Purchases;

namespace Lobby.Lessons;

/// <summary>
/// Shared by the upgrade and new character conditions and inherited by the equipment result, so the
/// arsenal scroll action can read CharacterOrder from any of them with one cast.
/// </summary>
public class MetaTutorialCharacterUpgradeAvailableStepConditionResult : MetaTutorialStepConditionResult
{
    /// <summary>The character's index among all characters, or -1.</summary>
    public int CharacterOrder { get; set; }
}

public sealed class MetaTutorialGotNewEquipmentAvailableConditionResult : MetaTutorialCharacterUpgradeAvailableStepConditionResult
{
    public int EquipmentId { get; set; }

    public InventoryItemType EquipmentType { get; set; }
}

public sealed class MetaTutorialNewCharacterInTrophyRoadAvailableStepConditionResult : MetaTutorialStepConditionResult
{
    /// <summary>
    /// The position in the definition's own list of goals, not the goal's id or its rank by
    /// reputation.
    /// </summary>
    public int GoalIndex { get; set; }
}

public sealed class MetaTutorialBattlePassScreenChestAvailableStepConditionResult : MetaTutorialStepConditionResult
{
    /// <summary>
    /// The position in the season's own list of tiers, not the tier's id or its rank by points.
    /// </summary>
    public int TierIndex { get; set; }
}

/// <summary>
/// Has no settings: its type alone links it to the condition, through the attribute.
/// </summary>
public sealed record MetaTutorialCharacterUpgradeAvailableStepConditionConfig : IMetaTutorialStepConditionConfig;

/// <summary>Met when a character can be upgraded and the player can afford it.</summary>
[MetaTutorialStepCondition(typeof(MetaTutorialCharacterUpgradeAvailableStepConditionConfig))]
public sealed class MetaTutorialCharacterUpgradeAvailableStepCondition(IUserProfileController profile) : MetaTutorialReactiveStepConditionBase
{
    /// <summary>
    /// StartWith supplies the current characters, so a player who can already afford an upgrade
    /// doesn't have to wait for a change. CombineLatest then runs the check again when either the
    /// characters or the krobles change.
    /// </summary>
    protected override void Subscribe(ICompositeDisposable owner) =>
        profile.When(profile => profile.Characters).StartWith(profile.Characters)
            .CombineLatest(profile.GetResourceValueStream(ResourceType.Krobles), static (characters, krobles) => (characters, krobles))
            .Subscribe(now => Check(now.characters, now.krobles)).AddTo(owner);

    private void Check(IReadOnlyDictionary<int, UserCharacterDto> characters, int krobles)
    {
        var prices = BaseDataFacade.Instance.CharacterUpgradeRequirementsDefs;
        foreach (var (id, character) in characters)
        {
            // The price of the next level is at Level + 1, limited to the last entry so that the
            // index stays inside the table. With 10 entries, level 3 reads entry 4, and level 9
            // reads entry 9 instead of 10.
            var price = prices[Math.Min(character.Level + 1, prices.Count - 1)];
            if (character.Cards < price.CardsAmount || krobles < price.KroblesAmount)
                continue;
            // The first affordable character in the dictionary's order wins, even if others could
            // be upgraded too. Returning here keeps one check from completing the step twice.
            Complete(new MetaTutorialCharacterUpgradeAvailableStepConditionResult { CharacterOrder = LessonCharacters.GetOrder(id) });
            return;
        }
    }
}

public sealed record MetaTutorialGotNewCharacterFromTrophyRoadStepConditionConfig : IMetaTutorialStepConditionConfig;

/// <summary>Met when the player has a character from the trophy road that isn't selected.</summary>
[MetaTutorialStepCondition(typeof(MetaTutorialGotNewCharacterFromTrophyRoadStepConditionConfig))]
public sealed class MetaTutorialGotNewCharacterFromTrophyRoadStepCondition(IUserProfileController profile, ILogger log)
    : MetaTutorialReactiveStepConditionBase
{
    protected override void Subscribe(ICompositeDisposable owner) =>
        owner.Follow(profile, profile => profile.Characters, profile => profile.SelectedItems, Check);

    private void Check(IReadOnlyDictionary<int, UserCharacterDto>? characters, InventorySlotEntry? selected)
    {
        // Both values are needed for the comparison below, so the check waits quietly until the
        // profile has them.
        if (characters is null || selected is null)
            return;
        // Of the owned trophy road characters, the one received earliest is taken, leaving out the
        // selected one. ContainsKey has to come before MinBy, whose key selector indexes the
        // player's characters and would throw for one that isn't owned. MinBy returns null if none
        // is left.
        var firstReceived = BaseDataFacade.Instance.CharacterDefs.Values
            .Where(character => character.WayOfReceiving == WayOfReceiving.TrophyRoad
                && character.Id != selected.Character && characters.ContainsKey(character.Id))
            .MinBy(character => characters[character.Id].ReceivingTime);
        if (firstReceived is null)
        {
            log.Error("Available not selected tropy road char wasn't found");
            return;
        }
        Complete(new MetaTutorialCharacterUpgradeAvailableStepConditionResult { CharacterOrder = LessonCharacters.GetOrder(firstReceived.Id) });
    }
}

public sealed record MetaTutorialNewCharacterInTrophyRoadAvailableStepConditionConfig : IMetaTutorialStepConditionConfig;

/// <summary>Met when the first character of the trophy road can be taken.</summary>
[MetaTutorialStepCondition(typeof(MetaTutorialNewCharacterInTrophyRoadAvailableStepConditionConfig))]
public sealed class MetaTutorialNewCharacterInTrophyRoadAvailableStepCondition(IUserProfileController profile, ILogger log)
    : MetaTutorialReactiveStepConditionBase
{
    protected override void Subscribe(ICompositeDisposable owner) => owner.Follow(profile, profile => profile.TrophyRoadReachedGoals, Check);

    private void Check(IReadOnlyDictionary<int, bool> reached)
    {
        var definitions = BaseDataFacade.Instance;
        var goals = definitions.TrophyRoadDef.Goals;
        // The first character is the one with the lowest reputation, wherever it stands in the
        // list. Goals without a reward, or whose reward has no definition, are passed over.
        var first = goals.Where(goal => goal.Reward is { } reward && definitions.StuffDefs.GetValueOrDefault(reward.StuffId)?.TypeId == StuffTypeCode.Character)
            .MinBy(static goal => goal.Reputation);
        // A goal that is missing from the dictionary hasn't been reached, and the value true means
        // that its reward was taken. Only an entry with false completes the step: for goal 7, { 7:
        // false } does, while { } and { 7: true } only log.
        if (first is null)
            log.Warn("There are now character was found in trophy road");
        else if (!reached.TryGetValue(first.Id, out var isTaken) || isTaken)
            log.Info("First character from trophy road was already was collected or haven't get yet");
        else
            Complete(new MetaTutorialNewCharacterInTrophyRoadAvailableStepConditionResult { GoalIndex = goals.IndexOf(first) });
    }
}

public sealed record MetaTutorialBattlePassScreenChestAvailableStepConditionConfig : IMetaTutorialStepConditionConfig;

/// <summary>Met when a chest of the season can be taken. Finds the first one.</summary>
[MetaTutorialStepCondition(typeof(MetaTutorialBattlePassScreenChestAvailableStepConditionConfig))]
public sealed class MetaTutorialBattlePassScreenChestAvailableStepCondition(IRoomController roomController, ILogger log)
    : MetaTutorialReactiveStepConditionBase
{
    protected override void Subscribe(ICompositeDisposable owner)
    {
        // Without a room, or a battle pass context in it, nothing is followed and this
        // subscription can't complete the step. A missing season counts as one without tiers.
        if (roomController.Room?.RequestContext<IBattlePassContext>() is { } pass)
            owner.Follow(pass, pass => pass.CurrentSeasonDef, pass => pass.TiersStates, (season, states) => Check(season?.Tiers ?? [], states));
    }

    private void Check(List<Game.Common.Definitions.Models.BattlePass.BattlePassTier> tiers, IReadOnlyDictionary<int, BattlePassTierEntry> states)
    {
        // Tiers are visited by rising points so that the earliest chest is found, but the reported
        // index refers to the unsorted list. If the list holds tiers with 200, 100 and 300 points
        // and the first chest is at 100, TierIndex is 1, not 0.
        foreach (var tier in tiers.OrderBy(static tier => tier.BattlePoints))
        {
            if (!states.TryGetValue(tier.Id, out var state))
            {
                log.Warn($"There are no current BP tier in user profile {tier.Id}");
                continue;
            }
            // Some tiers only have a paid reward.
            if (tier.FreeReward is not { } reward)
                continue;
            if (!BaseDataFacade.Instance.StuffDefs.TryGetValue(reward.StuffId, out var stuff))
            {
                log.Warn($"BP tier suff wasn't found {reward.StuffId}");
                continue;
            }
            // Only the free reward counts, and it must be a chest or a chest sequence that hasn't
            // been received. Other tiers are skipped, so a later one can still match.
            if (stuff.TypeId is not (StuffTypeCode.Chest or StuffTypeCode.ChestSequence) || state.IsFreeRewardReceived)
                continue;
            InvokeOnReached(new MetaTutorialBattlePassScreenChestAvailableStepConditionResult { TierIndex = tiers.IndexOf(tier) });
            return;
        }
    }
}

public sealed record MetaTutorialTitleScreenBattlePassChestAvailableStepConditionConfig : IMetaTutorialStepConditionConfig;

/// <summary>Met when any chest of the season can be taken.</summary>
[MetaTutorialStepCondition(typeof(MetaTutorialTitleScreenBattlePassChestAvailableStepConditionConfig))]
public sealed class MetaTutorialTitleScreenBattlePassChestAvailableStepCondition(IRoomController roomController) : MetaTutorialReactiveStepConditionBase
{
    protected override void Subscribe(ICompositeDisposable owner)
    {
        if (roomController.Room?.RequestContext<IBattlePassContext>() is not { } pass)
            return;
        owner.Follow(pass, pass => pass.CurrentSeasonDef, pass => pass.TiersStates, (season, states) =>
        {
            // The pattern "is Chest or ChestSequence" is one operand of the && chain, so the
            // earlier checks apply to both types. Missing tiers, rewards or definitions become
            // null, which matches neither. The order of the states doesn't matter, because no
            // index is reported.
            var isThere = season?.TiersByIds is { } tiers && states.Any(state => !state.Value.IsFreeRewardReceived
                && tiers.GetValueOrDefault(state.Key)?.FreeReward is { } reward
                && BaseDataFacade.Instance.StuffDefs.GetValueOrDefault(reward.StuffId)?.TypeId is StuffTypeCode.Chest or StuffTypeCode.ChestSequence);
            if (isThere)
                Complete();
        });
    }
}

public sealed record MetaTutorialFreeRewardAvailableStepConditionConfig : IMetaTutorialStepConditionConfig;

/// <summary>Met when the daily present can be taken in the shop.</summary>
[MetaTutorialStepCondition(typeof(MetaTutorialFreeRewardAvailableStepConditionConfig))]
public sealed class MetaTutorialFreeRewardAvailableStepCondition(IUserProfileController profile) : MetaTutorialReactiveStepConditionBase
{
    protected override void Subscribe(ICompositeDisposable owner) => owner.Follow(profile, profile => profile.DailyReward, present =>
    {
        // The pattern is also false for null, so a profile without a daily reward leaves the step
        // open. No result is passed, and the shop's scroll action doesn't read one.
        if (present is { IsAvailable: true })
            InvokeOnReached(null);
    });
}

public sealed record MetaTutorialGotNewEquipmentAvailableConditionConfig : IMetaTutorialStepConditionConfig;

/// <summary>Met when a character can use a new item.</summary>
[MetaTutorialStepCondition(typeof(MetaTutorialGotNewEquipmentAvailableConditionConfig))]
public sealed class MetaTutorialGotNewEquipmentAvailableCondition(IUserProfileController profile, ISeenEntitiesManager seenEntities)
    : MetaTutorialReactiveStepConditionBase
{
    /// <summary>
    /// The check reads the profile directly and ignores the emitted value. StartWith only triggers
    /// a first check for items that are already there.
    /// </summary>
    protected override void Subscribe(ICompositeDisposable owner) => profile.DataUpdated.StartWith(true).Subscribe(_ => Check()).AddTo(owner);

    private void Check()
    {
        var definitions = BaseDataFacade.Instance;
        foreach (var (id, item) in profile.CustomizationItems)
        {
            // An item passes if it has a level above 0, hasn't been seen, is shown in the arsenal,
            // belongs to an owned character and isn't already carried. The order matters: each
            // lookup supplies the values for the next ones, and Describe rejects types other than
            // perks and weapons before GetCarried is called.
            if (item.Level == 0 || seenEntities.WasSeen(Category.CustomizationItem, id)
                || !definitions.InventoryModel.InventoryItems.TryGetValue(id, out var itemDef)
                || Describe(itemDef.ItemType, id) is not { IsHiddenInArsenal: false } equipment
                || !profile.Characters.TryGetValue(equipment.CharacterId, out var character)
                || !definitions.CharacterDefs.TryGetValue(equipment.CharacterId, out var definition)
                || id == GetCarried(character, itemDef.ItemType))
                continue;
            // The index of the upgrade that unlocks the item's slot must be below the character's
            // level. If index 2 unlocks the slot, a character at level 2 is skipped and one at
            // level 3 passes. An index of -1 means that no upgrade unlocks it.
            var level = Array.FindIndex(definition.UpgradesByLevels, upgrade => upgrade.UnlockedSlot == itemDef.ItemType);
            if (level < 0 || level >= character.Level)
                continue;
            Complete(new MetaTutorialGotNewEquipmentAvailableConditionResult
            {
                CharacterOrder = LessonCharacters.GetOrder(equipment.CharacterId),
                EquipmentId = id,
                EquipmentType = itemDef.ItemType,
            });
            return;
        }

        (int CharacterId, bool IsHiddenInArsenal)? Describe(InventoryItemType type, int id) => type switch
        {
            InventoryItemType.Perk when definitions.PerkDefs.TryGetValue(id, out var perk) => (perk.CharacterId, perk.IsHiddenInArsenal),
            InventoryItemType.MainWeapon or InventoryItemType.RageWeapon when definitions.WeaponDefs.TryGetValue(id, out var weapon) =>
                (weapon.CharacterId, weapon.IsHiddenInArsenal),
            _ => null,
        };
    }

    /// <summary>
    /// The last arm stands for the rage weapon. That holds because Describe has already returned
    /// null for other types, so a new type needs an arm here as well as there.
    /// </summary>
    private static int GetCarried(UserCharacterDto character, InventoryItemType type) => type switch
    {
        InventoryItemType.Perk => character.Perk,
        InventoryItemType.MainWeapon => character.MainWeapon,
        _ => character.RageWeapon,
    };
}

public sealed record MetaTutorialOfferWantToBeShownStepConditionConfig : IMetaTutorialStepConditionConfig;

/// <summary>Met when there are no active offers, or when the last offer that opened by itself did so at least a minute ago.</summary>
[MetaTutorialStepCondition(typeof(MetaTutorialOfferWantToBeShownStepConditionConfig))]
public sealed class MetaTutorialOfferWantToBeShownStepCondition(IOfferStateModel offers, IRoomController roomController)
    : MetaTutorialReactiveStepConditionBase
{
    private const int MinutesThreshold = 1;

    protected override void Subscribe(ICompositeDisposable owner)
    {
        if (roomController.Room?.RequestContext<IOfferContext>() is not { } context)
            return;
        // The time is compared whenever either stream emits, and the step completes if isDue is
        // false. With active offers, a popup 30 seconds ago gives 0.5 < 1, so the step stays open,
        // while 90 seconds gives 1.5 and completes it. Active offers without any earlier popup
        // also keep it open. DateTime subtraction ignores the kind, so the stored time must be in
        // UTC.
        context.When(context => context.AllActiveOffers).StartWith(context.AllActiveOffers)
            .CombineLatest(
                offers.When(offers => offers.LastOfferPopupDateTime).StartWith(offers.LastOfferPopupDateTime),
                static (active, last) => active.Count > 0 && (last is null || (DateTime.UtcNow - last.Value).TotalMinutes < MinutesThreshold))
            .Subscribe(isDue =>
            {
                if (!isDue)
                    Complete();
            }).AddTo(owner);
    }
}

internal static class LessonCharacters
{
    /// <summary>
    /// Gives the position in the key order of the definitions, or -1 for an unknown id, the same
    /// value that the arsenal scroll action falls back to. Each call copies the keys into a new
    /// list.
    /// </summary>
    public static int GetOrder(int characterId) => BaseDataFacade.Instance.CharacterDefs.Keys.ToList().IndexOf(characterId);
}
