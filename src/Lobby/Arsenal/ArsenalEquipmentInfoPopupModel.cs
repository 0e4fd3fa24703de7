using Core.Rx.IoC;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.Inventory;
using Lobby.Customization;
using Screens.Formatting;

namespace Lobby.Arsenal;

/// <summary>All weapons, rage weapons or perks of one character. Whoever opens it says which.</summary>
public sealed partial class ArsenalEquipmentInfoPopupModel(
    IUserProfileController profile,
    IRoomController roomController,
    ISeenEntitiesManager seenEntities,
    ModelCollection<ArsenalEquipmentInfoModel> infoModels,
    ILogger log) : ModelBase<ArsenalEquipmentInfoPopupModel>(log)
{
    private ICustomizeContext? _context;

    /// <summary>What kind of things they are.</summary>
    [Observable] public partial InventoryItemType CurrentEquipments { get; private set; }

    public ModelCollection<ArsenalEquipmentInfoModel> InfoModels => infoModels;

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

    public void InitializeRageWeaponsFromRxArsenalCharacter(IRxArsenalCharacter character) => Show(
        character,
        InventoryItemType.RageWeapon,
        _context!.WeaponDefs.Values,
        static character => character.CharacterDef.DefaultItems.RageWeapon,
        static character => character.RageWeaponId,
        static (card, weapon, character) => card.InitializeFromWeaponDef(weapon, character));

    protected override void OnInitialize() => _context = roomController.Room!.RequestContext<ICustomizeContext>();

    protected override void OnDispose() => infoModels.Clear();

    private void Show<T>(
        IRxArsenalCharacter character,
        InventoryItemType type,
        IEnumerable<T> items,
        Func<IRxArsenalCharacter, int> getOwn,
        Func<IRxArsenalCharacter, int> getWorn,
        Action<ArsenalEquipmentInfoModel, T, IRxArsenalCharacter> fill)
        where T : ISingleCharacterSlotInventory
    {
        (RxArsenalCharacter, PedestalId) = (character, character.PedestalId);
        var own = getOwn(character);
        var worn = character.IsLocked || getWorn(character) == 0 ? own : getWorn(character);
        // The one that he has from the start comes first.
        T[] all = [.. items.Where(item => item.CharacterId == character.Id && item.ItemType == type).OrderBy(item => item.Id != own)];
        infoModels.Initialize(all.Length);
        for (var i = 0; i < all.Length; i++)
        {
            var card = infoModels[i];
            fill(card, all[i], character);
            card.SetState(isSelected: card.Id == worn, isReceived: card.Id == own || profile.IsOwned(card.Id));
            card.EquipmentSelected.Subscribe(OnEquipmentSelected).AddTo(CompositeDisposable);
        }
        if (infoModels.FirstOrDefault(static card => card is { IsSelected: false, IsEquipmentReceived: true, IsEquipmentSlotUnlocked: true }) is { } other)
            other.IsSuggested = true;
        CurrentEquipments = type;
        foreach (var item in all.Where(item => profile.IsOwned(item.Id)))
            seenEntities.MarkAsSeen(Category.CustomizationItem, item.Id);
    }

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
                if (!isSaved)
                    return;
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

/// <summary>What a weapon or a perk does in the hands of somebody at his level. What the other kind has stays empty.</summary>
public sealed partial class ArsenalEquipmentInfoModel(ILogger log) : ModelBase<ArsenalEquipmentInfoModel>(log)
{
    private ISubject<ArsenalEquipmentInfoModel> _equipmentSelected = null!;

    public IObservable<ArsenalEquipmentInfoModel> EquipmentSelected => _equipmentSelected;

    [Observable] public partial string Name { get; private set; } = "";

    [Observable] public partial string Description { get; private set; } = "";

    [Observable] public partial string Icon { get; private set; } = "";

    /// <summary>It is the one that he carries.</summary>
    [Observable] public partial bool IsSelected { get; set; }

    [Observable] public partial int Id { get; private set; }

    /// <summary>His level lets him choose.</summary>
    [Observable] public partial bool IsEquipmentSlotUnlocked { get; private set; }

    /// <summary>The player has it.</summary>
    [Observable] public partial bool IsEquipmentReceived { get; private set; }

    /// <summary>It is the first of those that he could carry instead.</summary>
    [Observable] public partial bool IsSuggested { get; set; }

    /// <summary>The level that lets him choose, from 0.</summary>
    [Observable] public partial int SlotLevel { get; private set; }

    [Observable] public partial int CharacterId { get; private set; }

    [Observable] public partial InventoryItemType InventoryItemType { get; private set; }

    [Observable] public partial string PerkTarget { get; private set; } = "";

    /// <summary>Seconds.</summary>
    [Observable] public partial float PerkDuration { get; private set; }

    [Observable] public partial float PerkDistance { get; private set; }

    [Observable] public partial float PerkRadius { get; private set; }

    /// <inheritdoc cref="PerkDuration"/>
    [Observable] public partial float PerkCooldown { get; private set; }

    [Observable] public partial string WeaponAttack { get; private set; } = "";

    [Observable] public partial WeaponDamageTypeForUI[]? WeaponAttackTypes { get; private set; }

    [Observable] public partial float WeaponDistance { get; private set; }

    /// <summary>Seconds until a main weapon is full again, energy that a rage weapon takes.</summary>
    [Observable] public partial string WeaponReloadRate { get; private set; } = "";

    /// <summary>How one aims with it.</summary>
    [Observable] public partial string WeaponAttackPreview { get; private set; } = "";

    public void InitializeFromPerkDef(PerkDef perk, IRxArsenalCharacter character)
    {
        ArgumentNullException.ThrowIfNull(perk);
        Fill(perk, character);
        (Name, Description, Icon) = (perk.GetName(), perk.GetDescription(), perk.GetIconName(false));
        var level = character.Level;
        PerkTarget = ArsenalAttributeHelper.GetPerkTarget(perk);
        (PerkDuration, PerkCooldown) = (ArsenalAttributeHelper.GetPerkDuration(perk, level), ArsenalAttributeHelper.GetPerkCooldown(perk, level));
        (PerkDistance, PerkRadius) = (ArsenalAttributeHelper.GetPerkDistance(perk, level), ArsenalAttributeHelper.GetPerkRadius(perk, level));
    }

    public void InitializeFromWeaponDef(WeaponDef weapon, IRxArsenalCharacter character)
    {
        ArgumentNullException.ThrowIfNull(weapon);
        Fill(weapon, character);
        (Name, Description, Icon) = (weapon.GetName(), weapon.GetDescription(), weapon.GetIconName());
        var level = character.Level;
        (WeaponAttack, WeaponAttackTypes) = (ArsenalAttributeHelper.GetWeaponDamage(weapon, level), weapon.WeaponDamageTypeUI);
        (WeaponDistance, WeaponAttackPreview) = (ArsenalAttributeHelper.GetWeaponDistance(weapon, level), weapon.AimingType.ToString());
        WeaponReloadRate = weapon.ItemType == InventoryItemType.RageWeapon
            ? ArsenalAttributeHelper.GetRageWeaponEnergyForActivation(weapon, level).ToStringInvariant()
            : ArsenalAttributeHelper.GetWeaponReloadRate(weapon, level);
    }

    public void SetState(bool isSelected, bool isReceived) => (IsSelected, IsEquipmentReceived) = (isSelected, isReceived);

    public void Select() => _equipmentSelected.OnNext(this);

    protected override void OnInitialize() => _equipmentSelected = RxExtensions.CreateSubject<ArsenalEquipmentInfoModel>().AddTo(CompositeDisposable);

    private void Fill(ISingleCharacterSlotInventory item, IRxArsenalCharacter character)
    {
        (InventoryItemType, Id, CharacterId) = (item.ItemType, item.Id, item.CharacterId);
        IsEquipmentSlotUnlocked = character.IsSlotUnlocked(item.ItemType);
        SlotLevel = BaseDataFacade.Instance.CharacterModels[item.CharacterId].SlotUnlockLevels[item.ItemType];
    }
}
