/*
 * Presents one arsenal character to the UI by copying its data into observable properties.
 * OnInitialize requests the contexts and creates the sub-models, so it must run before
 * InitializeFromArsenalCharacterModel, which binds the character and subscribes to its changes,
 * the krobles and the attention markers. A change of the character goes through Update, and a
 * change of the markers recounts the items for each slot. The subscriptions are tied to
 * CompositeDisposable and end with it.
 */
using Client.Events.Analytics;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities.Enums;
using Game.Common.Entities.Quest;
using Lobby.Customization;
using Lobby.Quests;
using Screens.Formatting;

namespace Lobby.Arsenal;

/// <summary>A character with everything that matters before the next match: its progress, its equipment and its next upgrades.</summary>
public sealed partial class ArsenalCharacterInfoModel(
    IRoomController roomController,
    IUserProfileController profile,
    ISeenEntitiesManager seenEntities,
    ModelCollection<ArsenalSausagePerkInfoModel> perks,
    ISubModelFactory subModelFactory,
    ILogger log) : ModelWithSubModelBase<ArsenalCharacterInfoModel>(subModelFactory, log)
{
    /// <summary>
    /// Null until OnInitialize has run. Select and Upgrade rely on it and on Id, so they can only
    /// be called once a character is bound.
    /// </summary>
    private IArsenalContext? _arsenal;
    private ICustomizeContext? _customization;

    public IRxArsenalCharacter RxArsenalCharacter { get; private set; } = null!;

    /// <summary>
    /// Set by the first Update. The quest counter, the markers and the item counts look up their
    /// data with it.
    /// </summary>
    [Observable] public partial int Id { get; private set; }

    [Observable] public partial bool IsLocked { get; private set; }

    [Observable] public partial bool IsSelected { get; private set; }

    [Observable] public partial int Level { get; private set; }

    [Observable] public partial bool IsLevelMaximum { get; private set; }

    [Observable] public partial int CurrentCards { get; private set; }

    /// <summary>The amount needed for the next level.</summary>
    [Observable] public partial int RequireCards { get; private set; }

    /// <inheritdoc cref="RequireCards"/>
    [Observable] public partial int RequireKrobles { get; private set; }

    /// <summary>The krobles that the player owns, including those that are still flying to the counter.</summary>
    [Observable] public partial int CurrentKrobles { get; private set; }

    /// <summary>
    /// Owned and needed cards, such as 30/50. The krobles that the level also costs aren't part of
    /// it.
    /// </summary>
    [Observable] public partial string LevelProgressLabel { get; private set; } = "";

    [Observable] public partial int Rank { get; private set; }

    [Observable] public partial bool IsRankMaximum { get; private set; }

    [Observable] public partial int CurrentReputation { get; private set; }

    /// <summary>The reputation needed for the next rank.</summary>
    [Observable] public partial int RequireReputation { get; private set; }

    [Observable] public partial string RankProgressLabel { get; private set; } = "";

    [Observable] public partial int Vitality { get; private set; }

    [Observable] public partial int Attack { get; private set; }

    [Observable] public partial int Bully { get; private set; }

    [Observable] public partial WayOfReceiving WayOfReceiving { get; private set; }

    [Observable] public partial PlayerDescriptor? PlayerDescriptor { get; private set; }

    [Observable] public partial int PedestalId { get; private set; }

    [Observable] public partial int PerkId { get; private set; }

    [Observable] public partial int WeaponId { get; private set; }

    [Observable] public partial int RageWeaponId { get; private set; }

    [Observable] public partial bool IsPerkEquipmentUnlocked { get; private set; }

    [Observable] public partial bool IsWeaponEquipmentUnlocked { get; private set; }

    [Observable] public partial bool IsRageWeaponEquipmentUnlocked { get; private set; }

    /// <summary>The number of items to choose from.</summary>
    [Observable] public partial int PerkCount { get; private set; }

    /// <inheritdoc cref="PerkCount"/>
    [Observable] public partial int WeaponCount { get; private set; }

    /// <inheritdoc cref="PerkCount"/>
    [Observable] public partial int RageWeaponCount { get; private set; }

    /// <summary>Whether the player owns an item for the slot that they haven't looked at yet.</summary>
    [Observable] public partial bool HaveNewPerk { get; private set; }

    /// <inheritdoc cref="HaveNewPerk"/>
    [Observable] public partial bool HaveNewWeapon { get; private set; }

    /// <inheritdoc cref="HaveNewPerk"/>
    [Observable] public partial bool HaveNewRageWeapon { get; private set; }

    /// <summary>The upgrades on the way to the next equipment slot.</summary>
    public ModelCollection<ArsenalSausagePerkInfoModel> Perks => perks;

    /// <summary>The equipment slot that these upgrades lead to, or None after the last slot.</summary>
    [Observable] public partial InventoryItemType SausageEquipmentType { get; private set; }

    /// <summary>
    /// The share of the current track that is done, counted from the last unlocked slot. It drops
    /// back to 0 when a slot is unlocked and a new track begins.
    /// </summary>
    [Observable] public partial float SausageFillProgress { get; private set; }

    [Observable] public partial QuestCounterSubModel? QuestsCounter { get; private set; }

    /// <summary>Whether the character can be bought directly. Also true if the player owns it.</summary>
    [Observable] public partial bool IsDirectBuyAvailable { get; private set; }

    /// <summary>
    /// Created for every character, but filled with a good only if IsDirectBuyAvailable is true.
    /// </summary>
    [Observable] public partial PurchaseButtonSubModel? PurchaseButton { get; private set; }

    /// <summary>The marker for the character's customization.</summary>
    [Observable] public partial AttentionMarkerType AttentionMarkerType { get; private set; }

    /// <summary>Returns the range of upgrades between the last unlocked slot and the next one, with an exclusive end.</summary>
    public static (int Start, int End) EvaluatePerksRange(int level, CharacterDef.LevelChangeInfo[] upgrades)
    {
        // The level must lie between 0 and the number of upgrades, where upgrades[level] is the
        // next one to buy. Suppose there are 10 upgrades, and those at 2 and 6 unlock slots. At
        // level 4, start moves back to 3 and end moves on to 6, so the result is (3, 6).
        ArgumentNullException.ThrowIfNull(upgrades);
        var (start, end) = (level, level);
        while (start > 0 && upgrades[start - 1].UnlockedSlot == InventoryItemType.None)
            start--;
        // Stops at the upgrade that unlocks the next slot, which therefore isn't in the range. If
        // no slot follows, end becomes the array's length. The range is empty if the next upgrade
        // unlocks a slot and the previous one did too.
        while (end < upgrades.Length && upgrades[end].UnlockedSlot == InventoryItemType.None)
            end++;
        return (start, end);
    }

    public void InitializeFromArsenalCharacterModel(IRxArsenalCharacter character)
    {
        ArgumentNullException.ThrowIfNull(character);
        RxArsenalCharacter = character;
        // StartWith sends the current character first, so that Update fills the properties without
        // waiting for a change. The calls below need the Id that it sets.
        character.DataChanged.StartWith(character).Subscribe(Update).AddTo(CompositeDisposable);
        QuestsCounter!.InitFromData(QuestRelation.Character, Id, enableTransition: false);
        // An id of 0 means that no good sells the character directly. The purchase button then
        // stays without data.
        IsDirectBuyAvailable = character.CharacterDef.DirectBuyGoodId > 0;
        if (IsDirectBuyAvailable)
            PurchaseButton!.InitializeFromData(character.CharacterDef.DirectBuyGoodId);
        profile.GetResourceValueStream(ResourceType.Krobles).Subscribe(krobles => CurrentKrobles = krobles).AddTo(CompositeDisposable);
        // Has to follow the first Update, because UpdateMarkers looks up the character's
        // definition by Id. StartWith supplies the present markers, so the item counts are there
        // from the beginning.
        profile.OnAttentionMarkersUpdate.StartWith(profile.AttentionMarkersCalculator)
            .Subscribe(UpdateMarkers).AddTo(CompositeDisposable);
    }

    public IObservable<UpdateInventoryStatus> Select() => _arsenal!.SelectCharacter(Id);

    public IObservable<UpdateInventoryStatus> Upgrade() => _arsenal!.UpgradeCharacter(Id);

    public void InitCustomizeModel(ICustomizeModel model)
    {
        ArgumentNullException.ThrowIfNull(model);
        model.InitWithData(Id, CustomizationSection.Collection);
    }

    protected override void OnInitialize()
    {
        // Needs a current room that offers both contexts. MetaRoom lists the arsenal and
        // customization contexts as supported, whereas MatchMakingRoom does not.
        _arsenal = roomController.Room!.RequestContext<IArsenalContext>();
        _customization = roomController.Room.RequestContext<ICustomizeContext>();
        PurchaseButton = CreateSubModel<PurchaseButtonSubModel>().AddTo(CompositeDisposable);
        QuestsCounter = CreateSubModel<QuestCounterSubModel>().AddTo(CompositeDisposable);
    }

    /// <summary>
    /// The collection comes in through the constructor and isn't added to CompositeDisposable, so
    /// it is emptied separately.
    /// </summary>
    protected override void OnDispose() => perks.Clear();

    private void Update(IRxArsenalCharacter character)
    {
        var definition = character.CharacterDef;
        IsLocked = character.IsLocked;
        IsSelected = character.IsSelected;
        UpdateRankAndReputation(character);
        UpdateLevelAndCards(character);
        WayOfReceiving = definition.WayOfReceiving;
        Vitality = definition.Vitality;
        Attack = definition.Attack;
        Bully = definition.Bully;
        Id = definition.Id;
        PlayerDescriptor = character.PlayerDescriptor;
        PedestalId = character.PedestalId;
        // An id of 0 means that nothing was chosen for the slot, and the character's default item
        // is shown in its place. The same goes for both weapons below.
        PerkId = character.PerkId != 0 ? character.PerkId : definition.DefaultItems.Perk;
        WeaponId = character.WeaponId != 0 ? character.WeaponId : definition.DefaultItems.MainWeapon;
        RageWeaponId = character.RageWeaponId != 0 ? character.RageWeaponId : definition.DefaultItems.RageWeapon;
        UpdateTrack(character);
        // An unlocked character counts as seen as soon as its data arrives here. A locked one is
        // left unmarked until an update reports it as unlocked.
        if (!character.IsLocked)
            seenEntities.MarkAsSeen(Category.Character, character.Id);
    }

    private void UpdateRankAndReputation(IRxArsenalCharacter character)
    {
        // The rank definition of the current rank holds the reputation that leads to the next one.
        var required = character.GetRankDef().Reputation;
        Rank = character.Rank;
        IsRankMaximum = character.IsRankMaximum();
        CurrentReputation = character.Reputation;
        RequireReputation = required;
        RankProgressLabel = $"{character.Reputation.ToStringInvariant()}/{required.ToStringInvariant()}";
    }

    private void UpdateLevelAndCards(IRxArsenalCharacter character)
    {
        var price = character.GetNextLevelPrice();
        Level = character.Level;
        IsLevelMaximum = character.Level >= character.GetMaxLevel();
        RequireCards = price.CardsAmount;
        CurrentCards = character.Cards;
        RequireKrobles = price.KroblesAmount;
        // Reads the properties assigned above, so it has to stay below them.
        LevelProgressLabel = $"{CurrentCards.ToStringInvariant()}/{RequireCards.ToStringInvariant()}";
    }

    private void UpdateTrack(IRxArsenalCharacter character)
    {
        IsPerkEquipmentUnlocked = character.IsSlotUnlocked(InventoryItemType.Perk);
        IsWeaponEquipmentUnlocked = character.IsSlotUnlocked(InventoryItemType.MainWeapon);
        IsRageWeaponEquipmentUnlocked = character.IsSlotUnlocked(InventoryItemType.RageWeapon);
        var upgrades = character.CharacterDef.UpgradesByLevels;
        var (start, end) = EvaluatePerksRange(character.Level, upgrades);
        // The collection gets one entry for each upgrade in the range, and subtracting start turns
        // an upgrade's index into its position. For the range (3, 6), upgrades 3, 4 and 5 fill the
        // entries 0, 1 and 2.
        perks.Initialize(end - start);
        for (var i = start; i < end; i++)
            perks[i - start].InitFromData(upgrades[i], i, character.Level);
        // The upgrade at end is the one that unlocks the slot. If no slot follows, end equals the
        // array's length, and Math.Min falls back to the last upgrade so that the index stays
        // valid.
        SausageEquipmentType = upgrades[Math.Min(end, upgrades.Length - 1)].UnlockedSlot;
        // The upgrade that unlocks the slot is a step of the track too, though it has no entry in
        // perks. The range (3, 6) with a slot at 6 has 4 steps, so level 4 gives 1/4 and level 6
        // gives 3/4. Without a slot at the end, the last level fills the track to 1.
        var steps = end - start + (SausageEquipmentType != InventoryItemType.None ? 1 : 0);
        SausageFillProgress = (float)(character.Level - start) / steps;
    }

    private void UpdateMarkers(AttentionMarkerTypeCalculator markers)
    {
        // Runs for each change of the attention markers, which also refreshes the counts and the
        // flags for new items. WeaponDefs holds both main and rage weapons, so CountItems tells
        // them apart by item type.
        AttentionMarkerType = markers.GetMarkerForCharacterCustomizeOnly(Id);
        (PerkCount, HaveNewPerk) = CountItems(_customization!.PerkDefs.Values, InventoryItemType.Perk);
        (WeaponCount, HaveNewWeapon) = CountItems(_customization.WeaponDefs.Values, InventoryItemType.MainWeapon);
        (RageWeaponCount, HaveNewRageWeapon) = CountItems(_customization.WeaponDefs.Values, InventoryItemType.RageWeapon);
    }

    /// <summary>Counts the items to choose from, including the character's default one, and checks for unseen ones.</summary>
    private (int Count, bool HasNew) CountItems(IEnumerable<ISingleCharacterSlotInventory> items, InventoryItemType type)
    {
        // Default items are left out of the owned ids, and the slot's own default is added back as
        // the 1 in the result. A player who owns the default perk and two others gets 3, whether
        // or not the profile lists the default as owned.
        var defaultInventory = BaseDataFacade.Instance.CharacterModels[Id].DefaultInventory;
        int[] ownedIds =
        [
            .. items
                .Where(item => item.CharacterId == Id && item.ItemType == type && !defaultInventory.Contains(item.Id) && profile.IsOwned(item.Id))
                .Select(static item => item.Id),
        ];
        // Only owned items beyond the defaults can be new. A slot with nothing but its default
        // gives (1, false).
        return (1 + ownedIds.Length, Array.Exists(ownedIds, id => !seenEntities.WasSeen(Category.CustomizationItem, id)));
    }
}
