/*
 * Collects the ratings, attributes, perk and weapons of a character, with numbers for its level.
 * InitializeFromRxArsenalCharacter reads the character's own values, then subscribes to each
 * equipment id together with the level, so a change of either refills that block. An id of 0 is
 * replaced by the character's default item before the lookup. The blocks share GetWithGain, which
 * reads the maximum level from RxArsenalCharacter, so that property has to be set before they run.
 * OnInitialize must come earlier still, since it supplies the perk and weapon definitions.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.Inventory;
using Lobby.Customization;

namespace Lobby.Arsenal;

/// <summary>The attributes and the equipment of a character at its level, with the gains of the next level.</summary>
public sealed partial class ArsenalUpgradeCharacterModel(IRoomController roomController, ILogger log) : ModelBase<ArsenalUpgradeCharacterModel>(log)
{
    /// <summary>
    /// The source of the perk and weapon definitions. It is null until OnInitialize runs, so the
    /// equipment blocks can't be filled before that.
    /// </summary>
    private ICustomizeContext _context = null!;

    /// <summary>
    /// Null until InitializeFromRxArsenalCharacter sets it. GetWithGain reads it without a check.
    /// </summary>
    public IRxArsenalCharacter? RxArsenalCharacter { get; private set; }

    [Observable] public partial int CharacterId { get; private set; }

    [Observable] public partial int PedestalId { get; private set; }

    [Observable] public partial int Level { get; private set; }

    [Observable] public partial bool IsLevelMaximum { get; private set; }

    /// <summary>A rating from 1 to 5, like <see cref="Attack"/> and <see cref="Bully"/>.</summary>
    [Observable] public partial int Vitality { get; private set; }

    [Observable] public partial int Attack { get; private set; }

    [Observable] public partial int Bully { get; private set; }

    /// <summary>
    /// A localization key built from the character's id, such as CHARACTER_3_VITALITY_DESCRIPTION
    /// for id 3.
    /// </summary>
    [Observable] public partial string VitalityDescription { get; private set; } = "";

    [Observable] public partial float Health { get; private set; }

    /// <summary>What the next level adds, like all properties whose names end in Gain.</summary>
    [Observable] public partial float HealthGain { get; private set; }

    /// <summary>Shortens harmful status effects on this character.</summary>
    [Observable] public partial float Stamina { get; private set; }

    [Observable] public partial float MovementSpeed { get; private set; }

    [Observable] public partial float Armor { get; private set; }

    /// <summary>The localization key that describes how fast the character collects krobles.</summary>
    [Observable] public partial string KrobleSpeed { get; private set; } = "";

    /// <summary>
    /// The perk on show, which is the default one while the character has none chosen.
    /// </summary>
    [Observable] public partial int PerkId { get; private set; }

    [Observable] public partial string PerkIcon { get; private set; } = "";

    [Observable] public partial string PerkName { get; private set; } = "";

    [Observable] public partial string PerkTarget { get; private set; } = "";

    /// <summary>In seconds.</summary>
    [Observable] public partial float PerkDuration { get; private set; }

    [Observable] public partial float PerkDurationGain { get; private set; }

    [Observable] public partial float PerkDistance { get; private set; }

    [Observable] public partial float PerkRadius { get; private set; }

    /// <inheritdoc cref="PerkDuration"/>
    [Observable] public partial float PerkCooldown { get; private set; }

    [Observable] public partial float PerkCooldownGain { get; private set; }

    [Observable] public partial int WeaponId { get; private set; }

    [Observable] public partial string WeaponIcon { get; private set; } = "";

    [Observable] public partial string WeaponName { get; private set; } = "";

    /// <summary>
    /// A text that the helper has already formatted, whereas WeaponAttackGain stays a number.
    /// </summary>
    [Observable] public partial string WeaponAttack { get; private set; } = "";

    [Observable] public partial float WeaponAttackGain { get; private set; }

    [Observable] public partial WeaponDamageTypeForUI[]? WeaponDamageTypes { get; private set; }

    [Observable] public partial float WeaponDistance { get; private set; }

    [Observable] public partial string WeaponReloadRate { get; private set; } = "";

    /// <summary>The name of the weapon's aiming type.</summary>
    [Observable] public partial string WeaponAttackPreview { get; private set; } = "";

    [Observable] public partial int RageWeaponId { get; private set; }

    [Observable] public partial string RageWeaponIcon { get; private set; } = "";

    [Observable] public partial string RageWeaponName { get; private set; } = "";

    [Observable] public partial string RageWeaponAttack { get; private set; } = "";

    [Observable] public partial float RageWeaponAttackGain { get; private set; }

    [Observable] public partial WeaponDamageTypeForUI[]? RageWeaponDamageTypes { get; private set; }

    [Observable] public partial float RageWeaponDistance { get; private set; }

    /// <summary>The energy that the weapon needs.</summary>
    [Observable] public partial float RageWeaponReloadRate { get; private set; }

    /// <inheritdoc cref="WeaponAttackPreview"/>
    [Observable] public partial string RageWeaponAttackPreview { get; private set; } = "";

    /// <summary>
    /// Works from the character alone, so it can be called before any model is initialized. The two
    /// methods below apply the same rule to the weapons.
    /// </summary>
    public static int GetInitialPerkId(IRxArsenalCharacter character) => Choose(character.PerkId, character.CharacterDef.DefaultItems.Perk);

    public static int GetInitialWeaponId(IRxArsenalCharacter character) => Choose(character.WeaponId, character.CharacterDef.DefaultItems.MainWeapon);

    public static int GetInitialRageWeaponId(IRxArsenalCharacter character) => Choose(character.RageWeaponId, character.CharacterDef.DefaultItems.RageWeapon);

    /// <summary>
    /// Call it after OnInitialize, because the subscriptions deliver their first values during this
    /// call and look them up in _context.
    /// </summary>
    public void InitializeFromRxArsenalCharacter(IRxArsenalCharacter character)
    {
        ArgumentNullException.ThrowIfNull(character);
        // Comes before the blocks, since each of them calls GetWithGain, which needs the
        // character's maximum level.
        RxArsenalCharacter = character;
        PedestalId = character.PedestalId;
        var definition = character.CharacterDef;
        Vitality = definition.Vitality;
        Bully = definition.Bully;
        Attack = definition.Attack;
        Level = character.Level;
        // The same limit as in GetWithGain, so gains computed for this level are 0 when this is
        // true.
        IsLevelMaximum = character.Level >= character.GetMaxLevel();
        // Computed here from the present level, while the equipment blocks below are subscribed to
        // the character.
        InitializeVitalityBlock(character);
        // Perk and level are watched together because the perk's numbers depend on both. StartWith
        // fills the block at once. The emitted pair is ignored because its PerkId may be 0, which
        // GetInitialPerkId replaces with the default.
        character.WhenAny(character => character.PerkId, character => character.Level).StartWith((character.PerkId, character.Level))
            .Subscribe(_ => InitializePerkBlock((GetInitialPerkId(character), character.Level))).AddTo(CompositeDisposable);
        // Separate from the perk, so a new weapon refills the weapon block and leaves the other
        // two as they are.
        character.WhenAny(character => character.WeaponId, character => character.Level).StartWith((character.WeaponId, character.Level))
            .Subscribe(_ => InitializeWeaponBlock((GetInitialWeaponId(character), character.Level))).AddTo(CompositeDisposable);
        // The rage weapon has its own id and default, though its definition comes from the same
        // WeaponDefs as the main weapon's.
        character.WhenAny(character => character.RageWeaponId, character => character.Level).StartWith((character.RageWeaponId, character.Level))
            .Subscribe(_ => InitializeRageWeaponBlock((GetInitialRageWeaponId(character), character.Level))).AddTo(CompositeDisposable);
        // Assigned after the blocks, so code that reacts to a new CharacterId finds the values
        // above already set.
        CharacterId = character.Id;
    }

    /// <summary>
    /// Fills the attributes of the character itself. The level comes from the argument but the
    /// maximum level from RxArsenalCharacter, so both have to be the same character. Health keeps
    /// its gain, while the other attributes take just the value.
    /// </summary>
    public void InitializeVitalityBlock(IRxArsenalCharacter character)
    {
        ArgumentNullException.ThrowIfNull(character);
        VitalityDescription = $"CHARACTER_{character.Id}_VITALITY_DESCRIPTION";
        (Health, HealthGain) = Get(AttributeType.PlayerMaxHealth);
        // Stamina is held in the attribute PlayerOthersPerkDuration, so a change to that attribute
        // shows up here.
        Stamina = Get(AttributeType.PlayerOthersPerkDuration).Value;
        MovementSpeed = Get(AttributeType.PlayerMovementSpeed).Value;
        Armor = Get(AttributeType.PlayerArmor).Value;
        // The number itself isn't stored. TextRepresentationDef picks the text that belongs to it.
        KrobleSpeed = character.TextRepresentationDef.GetTextForValue(AttributeTypeForUi.Speed, Get(AttributeType.PlayerKrobleSpeed).Value);

        (float Value, float Gain) Get(AttributeType type) => GetWithGain(character.Level, character.CharacterDef, type);
    }

    /// <summary>
    /// The id has to be a key of PerkDefs. A 0 must be replaced beforehand, as
    /// InitializeFromRxArsenalCharacter does through GetInitialPerkId.
    /// </summary>
    public void InitializePerkBlock((int PerkId, int Level) carried)
    {
        var perk = _context.PerkDefs[carried.PerkId];
        var level = carried.Level;
        PerkId = perk.Id;
        PerkIcon = perk.GetIconName(false);
        PerkName = perk.GetName();
        PerkTarget = ArsenalAttributeHelper.GetPerkTarget(perk);
        PerkDuration = ArsenalAttributeHelper.GetPerkDuration(perk, level);
        // The gain comes straight from CalculateAttributes and is divided here, so a raw gain of 5
        // becomes 0.5. The duration above comes from the helper's perk method and isn't divided
        // again.
        PerkDurationGain = GetWithGain(level, perk, AttributeType.PerkDuration).Gain / 10f;
        PerkDistance = ArsenalAttributeHelper.GetPerkDistance(perk, level);
        PerkRadius = ArsenalAttributeHelper.GetPerkRadius(perk, level);
        PerkCooldown = ArsenalAttributeHelper.GetPerkCooldown(perk, level);
        // Has the same scale as PerkDurationGain. Both are 0 at the last level, since GetWithGain
        // cuts the gain before the division.
        PerkCooldownGain = GetWithGain(level, perk, AttributeType.PerkCooldown).Gain / 10f;
    }

    /// <summary>
    /// Takes an id that has already been through GetInitialWeaponId, so 0 doesn't reach the lookup
    /// from the subscription.
    /// </summary>
    public void InitializeWeaponBlock((int WeaponId, int Level) carried)
    {
        var weapon = _context.WeaponDefs[carried.WeaponId];
        var level = carried.Level;
        WeaponId = weapon.Id;
        WeaponIcon = weapon.GetIconName();
        WeaponName = weapon.GetName();
        WeaponAttack = ArsenalAttributeHelper.GetWeaponDamage(weapon, level);
        // Kept as it comes from GetWithGain, without the division that the perk gains go through.
        WeaponAttackGain = GetWithGain(level, weapon, AttributeType.WeaponDamage).Gain;
        WeaponDamageTypes = weapon.WeaponDamageTypeUI;
        WeaponDistance = ArsenalAttributeHelper.GetWeaponDistance(weapon, level);
        WeaponReloadRate = ArsenalAttributeHelper.GetWeaponReloadRate(weapon, level);
        WeaponAttackPreview = weapon.AimingType.ToString();
    }

    /// <summary>
    /// Mirrors InitializeWeaponBlock for the RageWeapon properties, so a change to one block
    /// usually belongs in the other too. They differ in the reload rate: here it is the energy for
    /// activation, a number, while the main weapon has a text.
    /// </summary>
    public void InitializeRageWeaponBlock((int RageWeaponId, int Level) carried)
    {
        var weapon = _context.WeaponDefs[carried.RageWeaponId];
        var level = carried.Level;
        RageWeaponId = weapon.Id;
        RageWeaponIcon = weapon.GetIconName();
        RageWeaponName = weapon.GetName();
        RageWeaponAttack = ArsenalAttributeHelper.GetWeaponDamage(weapon, level);
        RageWeaponAttackGain = GetWithGain(level, weapon, AttributeType.WeaponDamage).Gain;
        RageWeaponDamageTypes = weapon.WeaponDamageTypeUI;
        RageWeaponDistance = ArsenalAttributeHelper.GetWeaponDistance(weapon, level);
        RageWeaponReloadRate = ArsenalAttributeHelper.GetRageWeaponEnergyForActivation(weapon, level);
        RageWeaponAttackPreview = weapon.AimingType.ToString();
    }

    /// <summary>
    /// Expects the player to be in a room, from which the context is requested.
    /// </summary>
    protected override void OnInitialize() => _context = roomController.Room!.RequestContext<ICustomizeContext>()!;

    /// <summary>
    /// An id of 0 stands for nothing carried: Choose(0, 7) returns 7 and Choose(12, 7) returns 12.
    /// </summary>
    private static int Choose(int carried, int first) => carried != 0 ? carried : first;

    /// <summary>Returns an attribute and what the next level adds to it, which is 0 at the last level.</summary>
    private (float Value, float Gain) GetWithGain(int level, BaseInventoryItemWithAttributesDef item, AttributeType type)
    {
        // The value is passed on unchanged and just the gain is cut. With a maximum level of 9,
        // level 8 keeps its gain and level 9 gets 0.
        var (value, gain) = ArsenalAttributeHelper.CalculateAttributes(level, item, type);
        return (value, level < RxArsenalCharacter!.GetMaxLevel() ? gain : 0f);
    }
}
