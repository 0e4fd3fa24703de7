/*
 * Gathers the profile data of the selected character for the title screen and sends the player
 * into a match or the tutorial. The profile's selected slot holds just a character id, so Update
 * looks up the character by it and checks skin, grave and pedestal against the inventory
 * definitions. The results are observable properties, which TitleScreenModel follows through the
 * interface.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Inventory;
using Game.Common.Entities.Room;
using Lobby.GameModes;

namespace Lobby.TitleScreen;

/// <summary>The player with the selected character, and the requests that start a match.</summary>
public interface ITitleScreenContext : IReactiveObject<ITitleScreenContext>, ICommunicationContext
{
    /// <summary>The player's reputation.</summary>
    int BattleRating { get; }

    /// <summary>
    /// Null when no slot is selected or the definitions lack the character's skin.
    /// </summary>
    PlayerDescriptor? PlayerDescriptor { get; }

    string PlayerName { get; }

    int PlayerLevel { get; }

    int PlayerRank { get; }

    /// <summary>0 when the character has none.</summary>
    int CurrentGraveId { get; }

    /// <summary>0 when the character has none.</summary>
    int CurrentPedestalId { get; }

    /// <summary>The id of the selected character.</summary>
    int PlayerId { get; }

    void StartBattle();

    void StartTutorial();
}

[CommunicationContext(typeof(ZoviModeContext))]
public sealed partial class TitleScreenContext(
    IGameServerApi gameServerApi, IRoomController roomController, IUserProfileController profile, ILogger log)
    : ContextBase<ITitleScreenContext>(gameServerApi, roomController, log), ITitleScreenContext
{
    [Observable] public partial int BattleRating { get; private set; }

    [Observable] public partial PlayerDescriptor? PlayerDescriptor { get; private set; }

    [Observable] public partial string PlayerName { get; private set; } = "";

    [Observable] public partial int PlayerLevel { get; private set; }

    [Observable] public partial int PlayerRank { get; private set; }

    [Observable] public partial int CurrentGraveId { get; private set; }

    [Observable] public partial int CurrentPedestalId { get; private set; }

    [Observable] public partial int PlayerId { get; private set; }

    /// <summary>
    /// Joining the matchmaking room is the whole request. Nothing is returned, so the caller can't
    /// tell from here whether it succeeded.
    /// </summary>
    public void StartBattle() => RoomController.RoomJoin(RoomTypeCode.MatchMaking);

    public void StartTutorial() => RoomController.RoomJoin(RoomTypeCode.Tutorial);

    protected override void OnInitialize()
    {
        // Both properties are watched, because a different selection and new data for the same
        // character each require an update. StartWith applies the present pair at once.
        profile.WhenAny(profile => profile.SelectedItems, profile => profile.Characters).StartWith((profile.SelectedItems, profile.Characters))
            .Subscribe(chosen => Update(chosen.Item1, chosen.Item2)).AddTo(CompositeDisposable!);
        profile.GetResourceValueStream(ResourceType.TotalReputation).Subscribe(value => BattleRating = value).AddTo(CompositeDisposable!);
        CompositeDisposable!.Follow(profile, profile => profile.Name, name => PlayerName = name ?? "");
    }

    private void Update(InventorySlotEntry? slot, IReadOnlyDictionary<int, UserCharacterDto> characters)
    {
        if (slot is null)
        {
            // Only the descriptor is reset. The level, rank and ids keep the values of the last
            // character.
            PlayerDescriptor = null;
            return;
        }
        // If the selected id has no character data, the error is logged and the properties stay as
        // they were.
        if (!characters.TryGetValue(slot.Character, out var character))
        {
            Log.Error($"TitleScreenContext.UpdatePlayerDescriptor: CharacterId: {slot.Character} NOT FOUND from characters.Count: {characters.Count}");
            return;
        }
        var inventory = BaseDataFacade.Instance.InventoryModel;
        // If the definitions don't contain the skin any more, only the pedestal stays empty.
        PlayerDescriptor = inventory.CharacterSkinDefs.TryGetValue(character.Skin, out var skin) ? PlayerDescriptor.FromSkin(skin) : null;
        PlayerId = slot.Character;
        (PlayerLevel, PlayerRank) = (character.Level, character.Rank);
        // An id that the definitions don't contain is replaced by 0, the value for none, so
        // followers needn't check for unknown ids. The pedestal is treated the same way.
        CurrentGraveId = inventory.GraveDefs.ContainsKey(character.Grave) ? character.Grave : 0;
        CurrentPedestalId = inventory.PedestalDefs.ContainsKey(character.Pedestal) ? character.Pedestal : 0;
    }
}
