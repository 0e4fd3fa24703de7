using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.BattlePass;
using Game.Common.Entities.Inventory;
using Lobby.BattlePass;
using Lobby.Purchases;

namespace Lobby.Lessons;

public class MetaTutorialCharacterUpgradeAvailableStepConditionResult : MetaTutorialStepConditionResult
{
    /// <summary>Among all characters, by id; -1 for none.</summary>
    public int CharacterOrder { get; set; }
}

public sealed class MetaTutorialGotNewEquipmentAvailableConditionResult : MetaTutorialCharacterUpgradeAvailableStepConditionResult
{
    public int EquipmentId { get; set; }

    public InventoryItemType EquipmentType { get; set; }
}

public sealed class MetaTutorialNewCharacterInTrophyRoadAvailableStepConditionResult : MetaTutorialStepConditionResult
{
    public int GoalIndex { get; set; }
}

public sealed class MetaTutorialBattlePassScreenChestAvailableStepConditionResult : MetaTutorialStepConditionResult
{
    public int TierIndex { get; set; }
}

public sealed record MetaTutorialCharacterUpgradeAvailableStepConditionConfig : IMetaTutorialStepConditionConfig;

/// <summary>Somebody can grow, and the player can pay for it.</summary>
[MetaTutorialStepCondition(typeof(MetaTutorialCharacterUpgradeAvailableStepConditionConfig))]
public sealed class MetaTutorialCharacterUpgradeAvailableStepCondition(
    IRoomController roomController, IUserProfileController profile, MetaTutorialCharacterUpgradeAvailableStepConditionConfig config)
    : MetaTutorialReactiveStepConditionBase<MetaTutorialCharacterUpgradeAvailableStepConditionConfig>(roomController, config)
{
    protected override void Subscribe() => Keep(
        profile.When(profile => profile.Characters).StartWith(profile.Characters)
            .CombineLatest(profile.GetResourceValueStream(ResourceType.Krobles), static (characters, krobles) => (characters, krobles))
            .Subscribe(now => Check(now.characters, now.krobles)));

    private void Check(IReadOnlyDictionary<int, UserCharacterDto> characters, int krobles)
    {
        var prices = BaseDataFacade.Instance.CharacterUpgradeRequirementsDefs;
        foreach (var (id, character) in characters)
        {
            var price = prices[Math.Min(character.Level + 1, prices.Count - 1)];
            if (character.Cards < price.CardsAmount || krobles < price.KroblesAmount)
                continue;
            InvokeOnReached(new MetaTutorialCharacterUpgradeAvailableStepConditionResult { UIPath = PreviousResult?.UIPath, CharacterOrder = LessonCharacters.GetOrder(id) });
            return;
        }
    }
}

public sealed record MetaTutorialGotNewCharacterFromTrophyRoadStepConditionConfig : IMetaTutorialStepConditionConfig;

/// <summary>Somebody has come from the road and doesn't play yet.</summary>
[MetaTutorialStepCondition(typeof(MetaTutorialGotNewCharacterFromTrophyRoadStepConditionConfig))]
public sealed class MetaTutorialGotNewCharacterFromTrophyRoadStepCondition(
    MetaTutorialGotNewCharacterFromTrophyRoadStepConditionConfig config, IRoomController roomController, IUserProfileController profile, ILogger log)
    : MetaTutorialReactiveStepConditionBase<MetaTutorialGotNewCharacterFromTrophyRoadStepConditionConfig>(roomController, config)
{
    protected override void Subscribe() => Keep(
        profile.WhenAny(profile => profile.Characters, profile => profile.SelectedItems).StartWith((profile.Characters, profile.SelectedItems))
            .Subscribe(now => Check(now.Item1, now.Item2)));

    private void Check(IReadOnlyDictionary<int, UserCharacterDto>? characters, InventorySlotEntry? selected)
    {
        if (characters is null || selected is null)
            return;
        var found = BaseDataFacade.Instance.CharacterDefs.Values
            .Where(character => character.WayOfReceiving == WayOfReceiving.TrophyRoad && character.Id != selected.Character && characters.ContainsKey(character.Id))
            .MinBy(character => characters[character.Id].ReceivingTime);
        if (found is null)
        {
            log.Error("Available not selected tropy road char wasn't found");
            return;
        }
        InvokeOnReached(new MetaTutorialCharacterUpgradeAvailableStepConditionResult { UIPath = PreviousResult?.UIPath, CharacterOrder = LessonCharacters.GetOrder(found.Id) });
    }
}

public sealed record MetaTutorialNewCharacterInTrophyRoadAvailableStepConditionConfig : IMetaTutorialStepConditionConfig;

/// <summary>The first character of the road waits to be taken.</summary>
[MetaTutorialStepCondition(typeof(MetaTutorialNewCharacterInTrophyRoadAvailableStepConditionConfig))]
public sealed class MetaTutorialNewCharacterInTrophyRoadAvailableStepCondition(
    IRoomController roomController, IUserProfileController profile, MetaTutorialNewCharacterInTrophyRoadAvailableStepConditionConfig config, ILogger log)
    : MetaTutorialReactiveStepConditionBase<MetaTutorialNewCharacterInTrophyRoadAvailableStepConditionConfig>(roomController, config)
{
    protected override void Subscribe() =>
        Keep(profile.When(profile => profile.TrophyRoadReachedGoals).StartWith(profile.TrophyRoadReachedGoals).Subscribe(Check));

    private void Check(IReadOnlyDictionary<int, bool> reached)
    {
        var definitions = BaseDataFacade.Instance;
        var goals = definitions.TrophyRoadDef.Goals;
        var first = goals.Where(goal => goal.Reward is { } reward && definitions.StuffDefs.GetValueOrDefault(reward.StuffId)?.TypeId == StuffTypeCode.Character)
            .MinBy(static goal => goal.Reputation);
        if (first is null)
            log.Warn("There are now character was found in trophy road");
        else if (!reached.TryGetValue(first.Id, out var isTaken) || isTaken)
            log.Info("First character from trophy road was already was collected or haven't get yet");
        else
            InvokeOnReached(new MetaTutorialNewCharacterInTrophyRoadAvailableStepConditionResult { UIPath = PreviousResult?.UIPath, GoalIndex = goals.IndexOf(first) });
    }
}

public sealed record MetaTutorialBattlePassScreenChestAvailableStepConditionConfig : IMetaTutorialStepConditionConfig;

/// <summary>Finds the first chest of the season that can be taken.</summary>
[MetaTutorialStepCondition(typeof(MetaTutorialBattlePassScreenChestAvailableStepConditionConfig))]
public sealed class MetaTutorialBattlePassScreenChestAvailableStepCondition(
    IRoomController roomController, ILogger log, MetaTutorialBattlePassScreenChestAvailableStepConditionConfig config)
    : MetaTutorialReactiveStepConditionBase<MetaTutorialBattlePassScreenChestAvailableStepConditionConfig>(roomController, config)
{
    protected override void Subscribe()
    {
        if (RoomController.Room?.RequestContext<IBattlePassContext>() is not { } pass)
            return;
        Keep(pass.WhenAny(pass => pass.CurrentSeasonDef, pass => pass.TiersStates).StartWith((pass.CurrentSeasonDef, pass.TiersStates))
            .Subscribe(now => Check(now.Item1?.Tiers ?? [], now.Item2)));
    }

    private void Check(List<Game.Common.Definitions.Models.BattlePass.BattlePassTier> tiers, IReadOnlyDictionary<int, BattlePassTierEntry> states)
    {
        foreach (var tier in tiers.OrderBy(static tier => tier.BattlePoints))
        {
            if (!states.TryGetValue(tier.Id, out var state))
            {
                log.Warn($"There are no current BP tier in user profile {tier.Id}");
                continue;
            }
            // Some have something for buyers only.
            if (tier.FreeReward is not { } reward)
                continue;
            if (!BaseDataFacade.Instance.StuffDefs.TryGetValue(reward.StuffId, out var stuff))
            {
                log.Warn($"BP tier suff wasn't found {reward.StuffId}");
                continue;
            }
            if (stuff.TypeId is not (StuffTypeCode.Chest or StuffTypeCode.ChestSequence) || state.IsFreeRewardReceived)
                continue;
            InvokeOnReached(new MetaTutorialBattlePassScreenChestAvailableStepConditionResult { TierIndex = tiers.IndexOf(tier) });
            return;
        }
    }
}

public sealed record MetaTutorialTitleScreenBattlePassChestAvailableStepConditionConfig : IMetaTutorialStepConditionConfig;

/// <summary>Some chest of the season can be taken.</summary>
[MetaTutorialStepCondition(typeof(MetaTutorialTitleScreenBattlePassChestAvailableStepConditionConfig))]
public sealed class MetaTutorialTitleScreenBattlePassChestAvailableStepCondition(
    IRoomController roomController, MetaTutorialTitleScreenBattlePassChestAvailableStepConditionConfig config)
    : MetaTutorialReactiveStepConditionBase<MetaTutorialTitleScreenBattlePassChestAvailableStepConditionConfig>(roomController, config)
{
    protected override void Subscribe()
    {
        if (RoomController.Room?.RequestContext<IBattlePassContext>() is not { } pass)
            return;
        Keep(pass.WhenAny(pass => pass.CurrentSeasonDef, pass => pass.TiersStates).StartWith((pass.CurrentSeasonDef, pass.TiersStates)).Subscribe(now =>
        {
            var isThere = now.Item1?.TiersByIds is { } tiers && now.Item2.Any(state => !state.Value.IsFreeRewardReceived
                && tiers.GetValueOrDefault(state.Key)?.FreeReward is { } reward
                && BaseDataFacade.Instance.StuffDefs.GetValueOrDefault(reward.StuffId)?.TypeId is StuffTypeCode.Chest or StuffTypeCode.ChestSequence);
            if (isThere)
                InvokeOnReached(PreviousResult ?? new MetaTutorialStepConditionResult());
        }));
    }
}

public sealed record MetaTutorialFreeRewardAvailableStepConditionConfig : IMetaTutorialStepConditionConfig;

/// <summary>The present of the day waits in the shop.</summary>
[MetaTutorialStepCondition(typeof(MetaTutorialFreeRewardAvailableStepConditionConfig))]
public sealed class MetaTutorialFreeRewardAvailableStepCondition(
    IRoomController roomController, IUserProfileController profile, MetaTutorialFreeRewardAvailableStepConditionConfig config)
    : MetaTutorialReactiveStepConditionBase<MetaTutorialFreeRewardAvailableStepConditionConfig>(roomController, config)
{
    protected override void Subscribe() => Keep(profile.When(profile => profile.DailyReward).StartWith(profile.DailyReward).Subscribe(present =>
    {
        if (present is { IsAvailable: true })
            InvokeOnReached(null);
    }));
}

public sealed record MetaTutorialGotNewEquipmentAvailableConditionConfig : IMetaTutorialStepConditionConfig;

/// <summary>Somebody has something new to carry, and may.</summary>
[MetaTutorialStepCondition(typeof(MetaTutorialGotNewEquipmentAvailableConditionConfig))]
public sealed class MetaTutorialGotNewEquipmentAvailableCondition(
    IRoomController roomController, IUserProfileController profile, ISeenEntitiesManager seenEntities, MetaTutorialGotNewEquipmentAvailableConditionConfig config)
    : MetaTutorialReactiveStepConditionBase<MetaTutorialGotNewEquipmentAvailableConditionConfig>(roomController, config)
{
    protected override void Subscribe() => Keep(profile.DataUpdated.StartWith(true).Subscribe(_ => Check()));

    private void Check()
    {
        var definitions = BaseDataFacade.Instance;
        foreach (var (id, item) in profile.CustomizationItems)
        {
            if (item.Level == 0 || seenEntities.WasSeen(Category.CustomizationItem, id)
                || !definitions.InventoryModel.InventoryItems.TryGetValue(id, out var known)
                || Describe(known.ItemType, id) is not { IsHiddenInArsenal: false } thing
                || !profile.Characters.TryGetValue(thing.CharacterId, out var character)
                || !definitions.CharacterDefs.TryGetValue(thing.CharacterId, out var definition)
                || id == GetCarried(character, known.ItemType))
                continue;
            var level = Array.FindIndex(definition.UpgradesByLevels, upgrade => upgrade.UnlockedSlot == known.ItemType);
            if (level < 0 || level >= character.Level)
                continue;
            InvokeOnReached(new MetaTutorialGotNewEquipmentAvailableConditionResult
            {
                UIPath = PreviousResult?.UIPath,
                CharacterOrder = LessonCharacters.GetOrder(thing.CharacterId),
                EquipmentId = id,
                EquipmentType = known.ItemType,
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

    private static int GetCarried(UserCharacterDto character, InventoryItemType type) => type switch
    {
        InventoryItemType.Perk => character.Perk,
        InventoryItemType.MainWeapon => character.MainWeapon,
        _ => character.RageWeapon,
    };
}

public sealed class MetaTutorialOfferWantToBeShownStepConditionConfig : MetaTutorialUIElementAvailableStepConditionConfigBase;

/// <summary>No offer is about to open by itself.</summary>
[MetaTutorialStepCondition(typeof(MetaTutorialOfferWantToBeShownStepConditionConfig))]
public sealed class MetaTutorialOfferWantToBeShownStepCondition(
    IOfferStateModel offers, IRoomController roomController, MetaTutorialOfferWantToBeShownStepConditionConfig config)
    : MetaTutorialReactiveStepConditionBase<MetaTutorialOfferWantToBeShownStepConditionConfig>(roomController, config)
{
    private const int MinutesThreshold = 1;

    protected override void Subscribe()
    {
        if (RoomController.Room?.RequestContext<IOfferContext>() is not { } context)
            return;
        Keep(context.When(context => context.AllActiveOffers).StartWith(context.AllActiveOffers)
            .CombineLatest(
                offers.When(offers => offers.LastOfferPopupDateTime).StartWith(offers.LastOfferPopupDateTime),
                static (active, last) => active.Count > 0 && (last is null || (DateTime.UtcNow - last.Value).TotalMinutes < MinutesThreshold))
            .Subscribe(isDue =>
            {
                if (!isDue)
                    InvokeOnReached(PreviousResult ?? new MetaTutorialStepConditionResult());
            }));
    }
}

internal static class LessonCharacters
{
    public static int GetOrder(int characterId) => BaseDataFacade.Instance.CharacterDefs.Keys.ToList().IndexOf(characterId);
}
