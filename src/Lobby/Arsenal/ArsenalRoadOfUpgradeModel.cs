/*
 * Keeps the data of a character's upgrade road in step with the character.
 * InitializeFromArsenalCharacterModel stores the character and subscribes to it: a new level
 * rebuilds the item models, and a change of level, definition or cards refreshes the price and
 * progress values. Clicks on the items are joined with the character and leave through one
 * subject. OnInitialize has to come first, because it requests the context that Upgrade uses and
 * creates that subject.
 */
using Core.Rx.IoC;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities.Enums;
using Screens.Formatting;

namespace Lobby.Arsenal;

/// <summary>All levels of a character with their upgrades, and the price of the next one.</summary>
public sealed partial class ArsenalRoadOfUpgradeModel(
    ModelCollection<ArsenalRoadOfUpgradeItemModel> upgradeItemModels, IUserProfileController profile, IRoomController roomController, ILogger log)
    : ModelBase<ArsenalRoadOfUpgradeModel>(log)
{
    /// <summary>
    /// Set in OnInitialize. Upgrade uses it without a null check.
    /// </summary>
    private IArsenalContext? _arsenal;
    private ISubject<(IRxArsenalCharacter Character, InventoryItemType Type)> _clickRequest = null!;

    /// <summary>Counted from 0.</summary>
    [Observable] public partial int Level { get; private set; }

    [Observable] public partial bool IsLevelMaximum { get; private set; }

    /// <summary>Whether the player doesn't own the character.</summary>
    [Observable] public partial bool IsLocked { get; private set; }

    /// <summary>
    /// The cards owned and needed, such as 12/50.
    /// </summary>
    [Observable] public partial string LevelProgressLabel { get; private set; } = "";

    [Observable] public partial int CurrentCards { get; private set; }

    /// <summary>The amount needed for the next level.</summary>
    [Observable] public partial int RequireCards { get; private set; }

    /// <inheritdoc cref="RequireCards"/>
    [Observable] public partial int RequireKrobles { get; private set; }

    /// <inheritdoc cref="ArsenalCharacterInfoModel.CurrentKrobles"/>
    [Observable] public partial int CurrentKrobles { get; private set; }

    [Observable] public partial PlayerDescriptor? PlayerDescriptor { get; private set; }

    /// <summary>The character's id, from which its name is localized.</summary>
    [Observable] public partial int CharacterName { get; private set; }

    /// <summary>
    /// The length of UpgradesByLevels. The first level has no entry there, so 9 upgrades make a
    /// road of 10 stairs.
    /// </summary>
    [Observable] public partial int MaximumUpgrades { get; private set; }

    public IRxArsenalCharacter? RxArsenalCharacter { get; private set; }

    public ModelCollection<ArsenalRoadOfUpgradeItemModel> UpgradeItemModels => upgradeItemModels;

    /// <summary>Emits the character and the slot when the player clicks on an upgrade. The slot is None for attributes.</summary>
    public IObservable<(IRxArsenalCharacter Character, InventoryItemType Type)> ClickRequest => _clickRequest;

    public void InitializeFromArsenalCharacterModel(IRxArsenalCharacter character)
    {
        ArgumentNullException.ThrowIfNull(character);
        // Stored before the subscriptions, because ListUpgrades and UpdateLevelAndCards read the
        // character from here.
        RxArsenalCharacter = character;
        CompositeDisposable.Follow(character, character => character.PlayerDescriptor, player => PlayerDescriptor = player);
        CompositeDisposable.Follow(character, character => character.CharacterDef, definition => CharacterName = definition.Id);
        // Items work out their lock state once, when they are filled, so a new level means
        // building them again.
        CompositeDisposable.Follow(character, character => character.Level, _ => ListUpgrades());
        // StartWith sends the current values at once, so the properties are filled without waiting
        // for a change. The emitted tuple is ignored, as UpdateLevelAndCards reads the character
        // itself.
        character.WhenAny(character => character.Level, character => character.CharacterDef, character => character.Cards)
            .StartWith((character.Level, character.CharacterDef, character.Cards)).Subscribe(_ => UpdateLevelAndCards()).AddTo(CompositeDisposable);
        // Krobles belong to the player's profile, not to the character, so they need a
        // subscription of their own.
        profile.GetResourceValueStream(ResourceType.Krobles).Subscribe(krobles => CurrentKrobles = krobles).AddTo(CompositeDisposable);
    }

    /// <summary>
    /// Uses CharacterName as the id to upgrade, so the character's definition must have been
    /// received before.
    /// </summary>
    public IObservable<UpdateInventoryStatus> Upgrade() => _arsenal!.UpgradeCharacter(CharacterName);

    protected override void OnInitialize()
    {
        // Expects the player to be in a room, which supplies the context.
        _arsenal = roomController.Room!.RequestContext<IArsenalContext>();
        _clickRequest = RxExtensions.CreateSubject<(IRxArsenalCharacter, InventoryItemType)>().AddTo(CompositeDisposable);
    }

    protected override void OnDispose() => upgradeItemModels.Clear();

    private void ListUpgrades()
    {
        // Without this, each new level would append another set of items to the old one.
        upgradeItemModels.Clear();
        foreach (var upgrade in RxArsenalCharacter!.CharacterDef.UpgradesByLevels)
        {
            upgradeItemModels.AddNew(upgrade, (upgrade, item) =>
            {
                // Has to precede the subscription below, since Clicked has no subject until the
                // item's OnInitialize has run.
                item.Initialize();
                // Equipment mode makes a level that brings both an attribute and a slot appear as
                // the slot.
                item.InitializeFromRxArsenalCharacter(RxArsenalCharacter, upgrade, ArsenalRoadOfUpgradeItemModel.ForceRenderMode.Equipment);
                item.Clicked.Subscribe(type => _clickRequest.OnNext((RxArsenalCharacter, type))).AddTo(CompositeDisposable);
            });
        }
    }

    private void UpdateLevelAndCards()
    {
        var character = RxArsenalCharacter!;
        var price = character.GetNextLevelPrice();
        Level = character.Level;
        IsLevelMaximum = character.Level >= character.GetMaxLevel();
        IsLocked = character.IsLocked;
        RequireCards = price.CardsAmount;
        CurrentCards = character.Cards;
        RequireKrobles = price.KroblesAmount;
        // Built from the two card properties, so it has to come after they are set.
        LevelProgressLabel = $"{CurrentCards.ToStringInvariant()}/{RequireCards.ToStringInvariant()}";
        MaximumUpgrades = character.CharacterDef.UpgradesByLevels.Length;
    }
}
