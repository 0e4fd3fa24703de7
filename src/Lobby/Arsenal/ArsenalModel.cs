/*
 * Mirrors the characters of the arsenal context as observable cards and counts how many the player
 * owns. The list model creates a card for each character when it initializes, and counts the
 * unlocked cards again on each refresh. Each card subscribes to its character and to the profile's
 * attention markers, so it keeps itself up to date until it is disposed.
 */
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities.Quest;
using Lobby.Quests;
using Screens.Formatting;

namespace Lobby.Arsenal;

/// <summary>All characters of the game.</summary>
public sealed partial class ArsenalModel(ModelCollection<ArsenalCharacterModel> characters, IRoomController roomController, ILogger log)
    : ModelBase<ArsenalModel>(log)
{
    public ModelCollection<ArsenalCharacterModel> Characters => characters;

    /// <summary>The number of characters that the player owns.</summary>
    [Observable] public partial int CurrentCharactersCount { get; private set; }

    /// <summary>The number of characters that players can get at present.</summary>
    [Observable] public partial int MaxCharactersCount { get; private set; }

    protected override void OnInitialize()
    {
        // Without a room or an arsenal context, the list stays empty and both counts stay 0.
        if (roomController.Room?.RequestContext<IArsenalContext>()?.Characters is not { } all)
            return;
        // Characters hidden in the arsenal are left out of this number, but they still get a card
        // below.
        MaxCharactersCount = all.Values.Count(static character => !character.CharacterDef.IsHiddenInArsenal);
        foreach (var character in all.Values)
        {
            // The character is handed over as an argument, which lets the lambda be static and
            // capture nothing.
            characters.AddNew(character, static (character, card) =>
            {
                // Must come first: it creates the quest counter that the next call uses.
                card.Initialize();
                card.InitializeFromRxArsenalCharacter(character);
            });
        }
        // Counts only now, because the cards have to exist and know whether they are locked.
        OnRefresh();
    }

    /// <summary>Updates the count, since the player may have got a character on another screen.</summary>
    protected override void OnRefresh() => CurrentCharactersCount = characters.Count(static card => !card.IsLocked);

    protected override void OnDispose() => characters.Clear();
}

public sealed partial class ArsenalCharacterModel(IUserProfileController profile, ISubModelFactory subModelFactory, ILogger log)
    : ModelWithSubModelBase<ArsenalCharacterModel>(subModelFactory, log)
{
    /// <summary>
    /// Null until InitializeFromRxArsenalCharacter has run.
    /// </summary>
    public IRxArsenalCharacter RxArsenalCharacter { get; private set; } = null!;

    [Observable] public partial bool IsLocked { get; private set; }

    [Observable] public partial bool IsSelected { get; private set; }

    [Observable] public partial int CurrentReputation { get; private set; }

    [Observable] public partial int Rank { get; private set; }

    /// <summary>The reputation needed for the next rank.</summary>
    [Observable] public partial int RequireReputation { get; private set; }

    [Observable] public partial bool IsRankMaximum { get; private set; }

    /// <summary>
    /// Counted from 0: with 5 upgrade requirements, the maximum level is 4.
    /// </summary>
    [Observable] public partial int Level { get; private set; }

    [Observable] public partial bool IsLevelMaximum { get; private set; }

    /// <summary>The cards needed for the next level.</summary>
    [Observable] public partial int RequireCards { get; private set; }

    [Observable] public partial int CurrentCards { get; private set; }

    [Observable] public partial WayOfReceiving WayOfReceiving { get; private set; }

    [Observable] public partial string Id { get; private set; } = "";

    [Observable] public partial DateTime ReceivingTime { get; private set; }

    [Observable] public partial AttentionMarkerType AttentionMarker { get; private set; }

    [Observable] public partial QuestCounterSubModel? QuestsCounter { get; private set; }

    /// <summary>
    /// Binds the card to a character. Call it once, after Initialize, since each call adds further
    /// subscriptions that last until the card is disposed.
    /// </summary>
    public void InitializeFromRxArsenalCharacter(IRxArsenalCharacter character)
    {
        ArgumentNullException.ThrowIfNull(character);
        RxArsenalCharacter = character;
        // StartWith sends the current data at once, so the card is filled before this method
        // returns rather than at the first change.
        character.DataChanged.StartWith(character).Subscribe(OnDataChanged).AddTo(CompositeDisposable);
        // Starts with the present markers for the same reason, then recalculates this character's
        // marker on each update.
        profile.OnAttentionMarkersUpdate.StartWith(profile.AttentionMarkersCalculator)
            .Subscribe(markers => AttentionMarker = markers.GetMarkerForCharacter(character.Id)).AddTo(CompositeDisposable);
        QuestsCounter!.InitFromData(QuestRelation.Character, character.Id, enableTransition: false);
    }

    protected override void OnInitialize() => QuestsCounter = CreateSubModel<QuestCounterSubModel>().AddTo(CompositeDisposable);

    /// <summary>
    /// Copies all values anew on each change, so it doesn't matter which of them changed.
    /// </summary>
    private void OnDataChanged(IRxArsenalCharacter character)
    {
        IsLocked = character.IsLocked;
        IsSelected = character.IsSelected;
        CurrentReputation = character.Reputation;
        Rank = character.Rank;
        IsRankMaximum = character.IsRankMaximum();
        // At the maximum rank, this is the value of the last step. With 10 rank definitions, rank
        // 10 is the maximum and entry 9 is read.
        RequireReputation = character.GetRankDef().Reputation;
        Level = character.Level;
        IsLevelMaximum = character.Level >= character.GetMaxLevel();
        // At the maximum level, the last price is repeated: with 5 prices and level 4, entry 4 is
        // read instead of 5. Check IsLevelMaximum before treating it as a goal.
        RequireCards = character.GetNextLevelPrice().CardsAmount;
        CurrentCards = character.Cards;
        var definition = character.CharacterDef;
        Id = definition.Id.ToStringInvariant();
        WayOfReceiving = definition.WayOfReceiving;
        ReceivingTime = character.ReceivingTime;
    }
}
