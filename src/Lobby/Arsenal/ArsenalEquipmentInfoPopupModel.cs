/*
 * Fills a popup with one card for each weapon, rage weapon or perk that belongs to a character,
 * and saves the one that the player picks. The popup model takes the customization context from
 * the room when it initializes, so the methods that choose a kind of item can only run after that.
 * They go through Show, which filters the definitions, fills the cards and subscribes to their
 * selection. A card reports Select through its subject; the popup model then saves the choice
 * through the context, moves the selection and disposes itself.
 */
using Core.Rx.IoC;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.Inventory;
using Lobby.Customization;
using Screens.Formatting;

namespace Lobby.Arsenal;

/// <summary>All weapons, rage weapons or perks of a character, depending on which method initializes the model.</summary>
public sealed partial class ArsenalEquipmentInfoPopupModel(
    IUserProfileController profile,
    IRoomController roomController,
    ISeenEntitiesManager seenEntities,
    ModelCollection<ArsenalEquipmentInfoModel> infoModels,
    ILogger log) : ModelBase<ArsenalEquipmentInfoPopupModel>(log)
{
    /// <summary>
    /// Set in OnInitialize. The methods that show items or save a choice rely on it without a null
    /// check.
    /// </summary>
    private ICustomizeContext? _context;

    /// <summary>The type of the items.</summary>
    [Observable] public partial InventoryItemType CurrentEquipments { get; private set; }

    public ModelCollection<ArsenalEquipmentInfoModel> InfoModels => infoModels;

    /// <summary>
    /// Not observable. Show sets it before CurrentEquipments, so whoever reacts to
    /// CurrentEquipments already reads the right character.
    /// </summary>
    public IRxArsenalCharacter? RxArsenalCharacter { get; private set; }

    [Observable] public partial int PedestalId { get; private set; }

    public void InitializePerksFromRxArsenalCharacter(IRxArsenalCharacter character) => Show(
        character,
        InventoryItemType.Perk,
        _context!.PerkDefs.Values,
        static character => character.CharacterDef.DefaultItems.Perk,
        static character => character.PerkId,
        static (card, perk, character) => card.InitializeFromPerkDef(perk, character));

    public void InitializeWeaponsFromRxArsenalCharacter(IRxArsenalCharacter character) => Show(
        character,
        InventoryItemType.MainWeapon,
        _context!.WeaponDefs.Values,
        static character => character.CharacterDef.DefaultItems.MainWeapon,
        static character => character.WeaponId,
        static (card, weapon, character) => card.InitializeFromWeaponDef(weapon, character));

    /// <summary>
    /// Rage weapons come from the same WeaponDefs as main weapons; the item type passed to Show
    /// keeps the two apart.
    /// </summary>
    public void InitializeRageWeaponsFromRxArsenalCharacter(IRxArsenalCharacter character) => Show(
        character,
        InventoryItemType.RageWeapon,
        _context!.WeaponDefs.Values,
        static character => character.CharacterDef.DefaultItems.RageWeapon,
        static character => character.RageWeaponId,
        static (card, weapon, character) => card.InitializeFromWeaponDef(weapon, character));

    /// <summary>
    /// Needs a room: without one, this throws instead of leaving the popup empty.
    /// </summary>
    protected override void OnInitialize() => _context = roomController.Room!.RequestContext<ICustomizeContext>();

    protected override void OnDispose() => infoModels.Clear();

    /// <summary>
    /// Does the work for all kinds of items. The delegates supply what differs: where the default
    /// and worn ids are found, and how a card is filled from a definition.
    /// </summary>
    private void Show<T>(
        IRxArsenalCharacter character,
        InventoryItemType type,
        IEnumerable<T> items,
        Func<IRxArsenalCharacter, int> getDefaultId,
        Func<IRxArsenalCharacter, int> getWornId,
        Action<ArsenalEquipmentInfoModel, T, IRxArsenalCharacter> fill)
        where T : ISingleCharacterSlotInventory
    {
        (RxArsenalCharacter, PedestalId) = (character, character.PedestalId);
        var defaultId = getDefaultId(character);
        // A locked character, or a worn id of 0, falls back to the default item. With default 12,
        // a worn id of 0 gives 12, and 15 gives 15 unless the character is locked.
        var wornId = character.IsLocked || getWornId(character) == 0 ? defaultId : getWornId(character);
        // The character's default item comes first.
        T[] all = [.. items.Where(item => item.CharacterId == character.Id && item.ItemType == type).OrderBy(item => item.Id != defaultId)];
        // The loop below takes one card per item by index, so the collection must have its full
        // size first.
        infoModels.Initialize(all.Length);
        for (var i = 0; i < all.Length; i++)
        {
            var card = infoModels[i];
            fill(card, all[i], character);
            // Must follow fill, which sets card.Id. The default item counts as received even if
            // the profile has no entry for it.
            card.SetState(isSelected: card.Id == wornId, isReceived: card.Id == defaultId || profile.IsOwned(card.Id));
            // The subscription lives as long as this popup model, not as long as a single showing.
            card.EquipmentSelected.Subscribe(OnEquipmentSelected).AddTo(CompositeDisposable);
        }
        // Marks one card at most. The default item is first in the list, so with default 12 and 15
        // worn, card 12 is suggested once the slot is unlocked; with 12 worn, it is the first
        // other item that the player owns.
        if (infoModels.FirstOrDefault(static card => card is { IsSelected: false, IsEquipmentReceived: true, IsEquipmentSlotUnlocked: true }) is { } other)
            other.IsSuggested = true;
        // Set once the character and the cards are complete, because the view model reads the
        // character as soon as this changes.
        CurrentEquipments = type;
        // Only items in the profile are marked, so an item that the player gets later still counts
        // as unseen until the popup shows it again.
        foreach (var item in all.Where(item => profile.IsOwned(item.Id)))
            seenEntities.MarkAsSeen(Category.CustomizationItem, item.Id);
    }

    /// <summary>
    /// Handles a choice on one of the cards. Picking the carried item saves nothing and just ends
    /// the model.
    /// </summary>
    private void OnEquipmentSelected(ArsenalEquipmentInfoModel card)
    {
        if (card.IsSelected)
        {
            Dispose();
            return;
        }
        _context!.SaveSelectedItems(new Dictionary<InventoryItemType, int> { [card.InventoryItemType] = card.Id }, card.CharacterId).Subscribe(
            isSaved =>
            {
                // If the save reports false, the model stays alive with the old selection, and the
                // player can pick again. An error, in contrast, disposes it.
                if (!isSaved)
                    return;
                // Runs over all cards so that the previous one loses its selection and exactly the
                // chosen one has it.
                foreach (var other in infoModels)
                    other.IsSelected = other == card;
                Dispose();
            },
            error =>
            {
                Log.Error("Something happen during perk change.", error);
                Dispose();
            }).AddTo(CompositeDisposable);
    }
}

/// <summary>The values of a weapon or perk at its character's level. Properties that only apply to the other kind stay empty.</summary>
public sealed partial class ArsenalEquipmentInfoModel(ILogger log) : ModelBase<ArsenalEquipmentInfoModel>(log)
{
    /// <summary>
    /// Created in OnInitialize, so a card must be initialized before anyone subscribes to
    /// EquipmentSelected or calls Select.
    /// </summary>
    private ISubject<ArsenalEquipmentInfoModel> _equipmentSelected = null!;

    public IObservable<ArsenalEquipmentInfoModel> EquipmentSelected => _equipmentSelected;

    /// <summary>
    /// A localization key, not the text itself; the card's view model translates it. The same goes
    /// for Description and PerkTarget.
    /// </summary>
    [Observable] public partial string Name { get; private set; } = "";

    [Observable] public partial string Description { get; private set; } = "";

    [Observable] public partial string Icon { get; private set; } = "";

    /// <summary>Whether the character carries this item.</summary>
    [Observable] public partial bool IsSelected { get; set; }

    [Observable] public partial int Id { get; private set; }

    /// <summary>Whether the character's level has unlocked the slot.</summary>
    [Observable] public partial bool IsEquipmentSlotUnlocked { get; private set; }

    /// <summary>Whether the player owns the item.</summary>
    [Observable] public partial bool IsEquipmentReceived { get; private set; }

    /// <summary>Whether this is the first owned alternative to the item that the character carries, and the slot is unlocked.</summary>
    [Observable] public partial bool IsSuggested { get; set; }

    /// <summary>The level that unlocks the slot, counted from 0.</summary>
    [Observable] public partial int SlotLevel { get; private set; }

    [Observable] public partial int CharacterId { get; private set; }

    [Observable] public partial InventoryItemType InventoryItemType { get; private set; }

    [Observable] public partial string PerkTarget { get; private set; } = "";

    /// <summary>In seconds.</summary>
    [Observable] public partial float PerkDuration { get; private set; }

    /// <summary>
    /// In metres, like PerkRadius and WeaponDistance. The perk labels show a value of 0 as "none
    /// there" text instead of a number.
    /// </summary>
    [Observable] public partial float PerkDistance { get; private set; }

    [Observable] public partial float PerkRadius { get; private set; }

    /// <inheritdoc cref="PerkDuration"/>
    [Observable] public partial float PerkCooldown { get; private set; }

    [Observable] public partial string WeaponAttack { get; private set; } = "";

    /// <summary>
    /// Null until a weapon is filled in; the view model then shows an empty list.
    /// </summary>
    [Observable] public partial WeaponDamageTypeForUI[]? WeaponAttackTypes { get; private set; }

    [Observable] public partial float WeaponDistance { get; private set; }

    /// <summary>The reload time of a main weapon in seconds, or the energy that a rage weapon needs.</summary>
    [Observable] public partial string WeaponReloadRate { get; private set; } = "";

    /// <summary>The name of the weapon's aiming type.</summary>
    [Observable] public partial string WeaponAttackPreview { get; private set; } = "";

    /// <summary>
    /// Fills the perk's values for the character's current level. Leaves the weapon properties
    /// untouched, and doesn't set the selection or ownership, which SetState adds.
    /// </summary>
    public void InitializeFromPerkDef(PerkDef perk, IRxArsenalCharacter character)
    {
        ArgumentNullException.ThrowIfNull(perk);
        Fill(perk, character);
        Name = perk.GetName();
        Description = perk.GetDescription();
        Icon = perk.GetIconName(false);
        var level = character.Level;
        PerkTarget = ArsenalAttributeHelper.GetPerkTarget(perk);
        PerkDuration = ArsenalAttributeHelper.GetPerkDuration(perk, level);
        PerkCooldown = ArsenalAttributeHelper.GetPerkCooldown(perk, level);
        PerkDistance = ArsenalAttributeHelper.GetPerkDistance(perk, level);
        PerkRadius = ArsenalAttributeHelper.GetPerkRadius(perk, level);
    }

    public void InitializeFromWeaponDef(WeaponDef weapon, IRxArsenalCharacter character)
    {
        ArgumentNullException.ThrowIfNull(weapon);
        Fill(weapon, character);
        Name = weapon.GetName();
        Description = weapon.GetDescription();
        Icon = weapon.GetIconName();
        var level = character.Level;
        WeaponAttack = ArsenalAttributeHelper.GetWeaponDamage(weapon, level);
        WeaponAttackTypes = weapon.WeaponDamageTypeUI;
        WeaponDistance = ArsenalAttributeHelper.GetWeaponDistance(weapon, level);
        WeaponAttackPreview = weapon.AimingType.ToString();
        // Both branches give text, since one property serves both kinds. Energy is written in the
        // invariant culture, so a need of 0 becomes exactly "0", which the view model treats as
        // nothing to show.
        WeaponReloadRate = weapon.ItemType == InventoryItemType.RageWeapon
            ? ArsenalAttributeHelper.GetRageWeaponEnergyForActivation(weapon, level).ToStringInvariant()
            : ArsenalAttributeHelper.GetWeaponReloadRate(weapon, level);
    }

    public void SetState(bool isSelected, bool isReceived) => (IsSelected, IsEquipmentReceived) = (isSelected, isReceived);

    /// <summary>
    /// Passes the card itself to the subscribers; the popup model decides whether to save or to
    /// close.
    /// </summary>
    public void Select() => _equipmentSelected.OnNext(this);

    protected override void OnInitialize() => _equipmentSelected = RxExtensions.CreateSubject<ArsenalEquipmentInfoModel>().AddTo(CompositeDisposable);

    /// <summary>
    /// Sets what perks and weapons have in common.
    /// </summary>
    private void Fill(ISingleCharacterSlotInventory item, IRxArsenalCharacter character)
    {
        InventoryItemType = item.ItemType;
        Id = item.Id;
        CharacterId = item.CharacterId;
        // Looks for the slot among the first Level entries of the character's upgrades: at level
        // 3, entries 0 to 2 count.
        IsEquipmentSlotUnlocked = character.IsSlotUnlocked(item.ItemType);
        // Needs definitions for the item's character and for this slot type, even if the slot is
        // already unlocked.
        SlotLevel = BaseDataFacade.Instance.CharacterModels[item.CharacterId].SlotUnlockLevels[item.ItemType];
    }
}
