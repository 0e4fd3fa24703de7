using Core.Rx.IoC;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities.Inventory;

namespace Lobby.Arsenal;

/// <summary>
/// A character with the player's progress. Levels and ranks count from 0. If the player doesn't own it, its progress and equipment aren't
/// updated.
/// </summary>
public interface IRxArsenalCharacter : IReactiveObject<IRxArsenalCharacter>, IDisposable
{
    int Id { get; }

    /// <summary>Whether the player doesn't own the character.</summary>
    bool IsLocked { get; }

    /// <summary>Whether the character plays the next match.</summary>
    bool IsSelected { get; }

    /// <summary>The cards that the player has for the next level.</summary>
    int Cards { get; }

    int Level { get; }

    int Reputation { get; }

    int Rank { get; }

    int PerkId { get; }

    int WeaponId { get; }

    int RageWeaponId { get; }

    DateTime ReceivingTime { get; }

    CharacterDef CharacterDef { get; }

    PlayerDescriptor PlayerDescriptor { get; }

    /// <summary>The character's pedestal, or 0 if the definitions don't contain it any more.</summary>
    int PedestalId { get; }

    /// <summary>Shared by all characters.</summary>
    IReadOnlyList<CharacterRankDef> RankDefs { get; }

    /// <inheritdoc cref="RankDefs"/>
    AttributeValueTextRepresentationDef TextRepresentationDef { get; }

    /// <summary>
    /// Emits after each change of the player's characters or selected items, when all properties are updated, but only if the player owns the
    /// character.
    /// </summary>
    IObservable<IRxArsenalCharacter> DataChanged { get; }
}

public sealed partial class RxArsenalCharacter : ReactiveObject<IRxArsenalCharacter>, IRxArsenalCharacter
{
    private const int MissingCharacterId = -666;

    private readonly ISubject<IRxArsenalCharacter> _dataChanged = RxExtensions.CreateSubject<IRxArsenalCharacter>();

    public int Id => CharacterDef?.Id ?? MissingCharacterId;

    [Observable] public partial bool IsLocked { get; private set; }

    [Observable] public partial bool IsSelected { get; private set; }

    [Observable] public partial int Cards { get; private set; }

    [Observable] public partial int Level { get; private set; }

    [Observable] public partial int Reputation { get; private set; }

    [Observable] public partial int Rank { get; private set; }

    [Observable] public partial int PerkId { get; private set; }

    [Observable] public partial int WeaponId { get; private set; }

    [Observable] public partial int RageWeaponId { get; private set; }

    [Observable] public partial DateTime ReceivingTime { get; private set; }

    [Observable] public partial CharacterDef CharacterDef { get; private set; } = null!;

    [Observable] public partial PlayerDescriptor PlayerDescriptor { get; private set; } = null!;

    [Observable] public partial int PedestalId { get; private set; }

    [Observable] public partial IReadOnlyList<CharacterRankDef> RankDefs { get; private set; } = [];

    [Observable] public partial AttributeValueTextRepresentationDef TextRepresentationDef { get; private set; } = null!;

    public IObservable<IRxArsenalCharacter> DataChanged => _dataChanged;

    /// <param name="slot">The selected items, including the selected character.</param>
    /// <param name="character">The player's progress, or null if they don't own the character.</param>
    /// <param name="definition">The character's definition.</param>
    public void UpdateFromData(InventorySlotEntry? slot, UserCharacterDto? character, CharacterDef definition)
    {
        var definitions = BaseDataFacade.Instance;
        CharacterDef = definition;
        RankDefs = definitions.CharacterRankDefs;
        TextRepresentationDef = definitions.AttributeValueTextRepresentationDef;
        IsLocked = character is null;
        IsSelected = character is not null && slot?.Character == definition.Id;
        // A skin that the definitions don't contain any more is replaced by the default one.
        var skins = definitions.InventoryModel.CharacterSkinDefs;
        PlayerDescriptor = PlayerDescriptor.FromSkin(
            character is not null && skins.TryGetValue(character.Skin, out var skin) ? skin : skins[definition.DefaultItems.Skin]);
        var pedestal = character?.Pedestal ?? definition.DefaultItems.Pedestal;
        PedestalId = definitions.InventoryModel.PedestalDefs.ContainsKey(pedestal) ? pedestal : 0;
        if (character is null)
            return;
        Cards = character.Cards;
        Level = character.Level;
        Reputation = character.Reputation;
        Rank = character.Rank;
        ReceivingTime = character.ReceivingTime;
        PerkId = character.Perk;
        WeaponId = character.MainWeapon;
        RageWeaponId = character.RageWeapon;
        _dataChanged.OnNext(this);
    }

    public void Dispose() => _dataChanged.Dispose();
}
