/*
 * Holds what a match needs to know about one participant: replicated state, plus definitions and
 * attributes derived from it locally. OnStart resolves the ids in Info to definitions, builds
 * AttributeSet and lets CreateInventory add the modifiers for the level. The stat properties read
 * that set at each access, so they follow modifiers added or removed later, but they can't be used
 * before the set exists.
 */
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Fight.Actors;
using Game.Common.Fight.AttributeSystem;
using Game.Common.Fight.Input;
using Game.Common.Fight.PerkSystem;

namespace Game.Common.Fight;

/// <summary>A participant of a match, with its equipment, attributes and input.</summary>
public abstract partial class BattleProfileCommon : Entity, IManagedLifetime
{
    /// <summary>
    /// A type missing here reads as 0 and its modifiers are ignored. Each one listed needs an entry
    /// in the attribute definitions, which supply its limits.
    /// </summary>
    private static readonly AttributeType[] PlayerAttributeTypes =
    [
        AttributeType.PlayerMaxHealth,
        AttributeType.PlayerMovementSpeed,
        AttributeType.PlayerKrobleSpeed,
        AttributeType.PlayerKrobleCapacity,
        AttributeType.PlayerOthersPerkDuration,
        AttributeType.PlayerArmor,
    ];

    [Sync] public partial ProfileData? Info { get; set; }

    [Sync] public partial byte NetId { get; set; }

    [Sync] public partial MList<BasePerk> Perks { get; private set; }

    [Sync] public partial InputDTO? Input { get; set; }

    [Sync] public partial ProfileState State { get; set; }

    /// <summary>The attributes. Each side calculates its own, since they aren't replicated.</summary>
    [Tracked] public partial AttributeSet? AttributeSet { get; set; }

    // Set by OnStart.
    public CharacterDef CharacterDef { get; private set; } = null!;
    public CharacterSkinDef SkinDef { get; private set; } = null!;
    public WeaponDef MainWeaponDef { get; private set; } = null!;
    public WeaponDef RageWeaponDef { get; private set; } = null!;
    public PerkDef MainPerkDef { get; private set; } = null!;

    /// <summary>Whether the participant is a bot that the client's side controls. No match has such bots: the server controls all of them.</summary>
    [Tracked] public partial bool IsEmbeddedBot { get; set; }

    public int MaxHeath => IntValue(AttributeType.PlayerMaxHealth);

    public int KrobleCapacity => IntValue(AttributeType.PlayerKrobleCapacity);

    /// <summary>Multiplies the duration of krobles transfers.</summary>
    public float KrobleSpeed => 1f / Value(AttributeType.PlayerKrobleSpeed);

    public float MoveSpeed => Value(AttributeType.PlayerMovementSpeed);

    /// <summary>Multiplies incoming damage.</summary>
    public float Armor => 1f / Value(AttributeType.PlayerArmor);

    /// <summary>Multiplies the duration of harmful status effects.</summary>
    public float OthersPerkDuration => 1f / Value(AttributeType.PlayerOthersPerkDuration);

    public bool IsCurrent => this.NetPlayerIsCurrent(NetId);

    public virtual void OnStart()
    {
        // Info must be set before the start, since all the lookups below take their ids from it.
        var info = Info!;
        var definitions = BaseDataFacade.Instance;
        SkinDef = definitions.InventoryModel.CharacterSkinDefs[info.SkinId];
        // The character follows from the skin, so the profile data carries no character id.
        CharacterDef = SkinDef.CharacterDef;
        MainWeaponDef = definitions.WeaponDefs[info.MainWeaponDefId];
        RageWeaponDef = definitions.WeaponDefs[info.RageWeaponDefId];
        MainPerkDef = definitions.PerkDefs[info.PerkDefId];
        // The character's own base values take precedence over those in the general definitions.
        AttributeSet = new AttributeSet(PlayerAttributeTypes, CharacterDef.AttributeBaseValues, definitions.Attributes);
        // Comes last because it uses both CharacterDef and AttributeSet.
        CreateInventory();
    }

    public virtual void OnFinish()
    {
    }

    /// <summary>
    /// The level is an index into each modifier's values, limited to the array: with 10 values,
    /// level 12 uses the last one, at index 9. Overrides that skip this base method lose the
    /// character's modifiers.
    /// </summary>
    protected virtual void CreateInventory() =>
        AttributeSet!.AddModifiers(AttributeModifier.Of(CharacterDef.AttributeModifierDefs, Info!.Level));

    /// <summary>
    /// The properties that return 1 / Value turn a higher attribute into a smaller factor: 1.25
    /// gives 0.8. They need a value other than 0.
    /// </summary>
    private float Value(AttributeType type) => AttributeSet!.GetCurrentValue(type);

    private int IntValue(AttributeType type) => AttributeSet!.GetCurrentIntValue(type);
}
