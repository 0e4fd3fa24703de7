using Game.Common.Definitions;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities.Enums;
using Game.Common.Entities.Inventory;

namespace Lobby.Arsenal;

/// <summary>The most important reason to open the arsenal.</summary>
public enum ArsenalState
{
    None = 0,

    /// <summary>The player hasn't looked at a new character yet.</summary>
    NewCharacterAvailable = 1,

    /// <summary>A character has enough cards for its next level.</summary>
    UpgradeCharacterAvailable = 2,
}

/// <summary>All characters of the game with the player's progress. Each request yields one result or one error.</summary>
public interface IArsenalContext : IReactiveObject<IArsenalContext>, ICommunicationContext
{
    ArsenalState State { get; }

    /// <summary>The characters by id. The instance never changes; observe the characters in it.</summary>
    IReadOnlyDictionary<int, IRxArsenalCharacter> Characters { get; }

    /// <summary>Upgrades a character. The new level is already in <see cref="Characters"/> when the result arrives.</summary>
    IObservable<UpdateInventoryStatus> UpgradeCharacter(int characterId);

    /// <summary>Selects the character for the next match.</summary>
    IObservable<UpdateInventoryStatus> SelectCharacter(int characterId);

    void TryCharacter(int characterId);
}

public sealed partial class ArsenalContext(
    IGameServerApi gameServerApi, IRoomController roomController, IUserProfileController profile, ISeenEntitiesManager seenEntities, ILogger log)
    : ContextBase<IArsenalContext>(gameServerApi, roomController, log), IArsenalContext
{
    private readonly Dictionary<int, IRxArsenalCharacter> _characters = [];

    [Observable] public partial ArsenalState State { get; private set; }

    public IReadOnlyDictionary<int, IRxArsenalCharacter> Characters => _characters;

    public IObservable<UpdateInventoryStatus> UpgradeCharacter(int characterId) =>
        Ask(new PlayerMessage.UpdateCharacterC2S { CharacterId = characterId }, static reply => reply.Status);

    public IObservable<UpdateInventoryStatus> SelectCharacter(int characterId) => Ask(
        new PlayerMessage.SelectInventoryC2S { SelectedItems = new() { [InventoryItemType.Character] = characterId } },
        static reply => reply.StatusCode == StatusCode.Ok ? UpdateInventoryStatus.Success : UpdateInventoryStatus.UnknownError);

    public void TryCharacter(int characterId) =>
        GameServerApi.Request(new PlayerMessage.TryCharacterC2S { CharacterId = characterId }).SetBlocking(true).Send(null);

    protected override void OnInitialize() =>
        profile.WhenAny(profile => profile.SelectedItems, profile => profile.Characters).StartWith((profile.SelectedItems, profile.Characters))
            .Subscribe(owned => UpdateCharacters(owned.Item1, owned.Item2)).AddTo(CompositeDisposable!);

    protected override void OnDispose()
    {
        foreach (var character in _characters.Values)
            character.Dispose();
    }

    private void UpdateCharacters(InventorySlotEntry? slot, IReadOnlyDictionary<int, UserCharacterDto> owned)
    {
        var (isNewAvailable, isUpgradeAvailable) = (false, false);
        foreach (var (id, definition) in BaseDataFacade.Instance.CharacterDefs)
        {
            var entry = owned.GetValueOrDefault(id);
            if (!_characters.TryGetValue(id, out var character))
                _characters.Add(id, character = new RxArsenalCharacter());
            ((RxArsenalCharacter)character).UpdateFromData(slot, entry, definition);
            if (entry is null)
                continue;
            var prices = definition.UpgradeRequirementsDefs;
            isUpgradeAvailable |= entry.Level < prices.Count - 1 && entry.Cards >= prices[entry.Level + 1].CardsAmount;
            isNewAvailable |= !seenEntities.WasSeen(Category.Character, id);
        }
        State = isNewAvailable ? ArsenalState.NewCharacterAvailable
            : isUpgradeAvailable ? ArsenalState.UpgradeCharacterAvailable
            : ArsenalState.None;
    }
}
