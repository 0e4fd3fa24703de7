/*
 * Lists the character cards and decides their order without moving the cards themselves.
 * SortCharacters writes an array of card indexes, and the view finds a card's place through that
 * array. It runs whenever the screen becomes visible and whenever the player switches the sorting,
 * which is also saved in the local preferences. Cards must be bound before the first sort, which
 * OnInitialize takes care of.
 */
using Client.Events.Analytics;
using Screens.Formatting;
using Screens.Storage;

namespace Lobby.Arsenal;

public enum ArsenalSortingType
{
    /// <summary>
    /// The numbers are written to the preferences, so changing them would change the meaning of
    /// saved choices.
    /// </summary>
    ByLevel = 0,
    ByMaxRank = 1,
    ByMinRank = 2,
    ByReceiveTime = 3,
}

/// <summary>The cards of all characters. The sort order is saved. Characters that the player doesn't own always come last.</summary>
public sealed partial class ArsenalViewModel(
    ILocalPlayerPrefs preferences,
    ITopControlsController topControls,
    ILocalizer localizer,
    ViewModelCollection<ArsenalCharacterViewModel, ArsenalCharacterModel> characters,
    ArsenalModel model,
    ILogger log) : ViewModelBase<ArsenalModel, ArsenalViewModel>(model, log)
{
    private const string SortingTypeKey = "ARSENAL_SORTING_TYPE";

    private ArsenalSortingType _sortingType;

    public ViewModelCollection<ArsenalCharacterViewModel, ArsenalCharacterModel> Characters => characters;

    [Observable] public partial string CurrentFilterLabel { get; private set; } = "";

    public string CharactersLabel => localizer.LocalizeAndFormat(
        "OUT_OF_CHARACTERS_LABEL".ToLocalizedFormatString(Model.CurrentCharactersCount, Model.MaxCharactersCount));

    /// <summary>The index of the card at each position.</summary>
    [Observable] public partial int[] CurrentCharacterOrder { get; private set; } = [];

    /// <summary>The position of the selected character's card.</summary>
    [Observable] public partial int CurrentCharacterIndex { get; private set; }

    public void NextSortingType()
    {
        // Steps through the values in numeric order and returns from ByReceiveTime to ByLevel. A
        // new value must therefore continue the numbering, and this comparison must name the last
        // one.
        _sortingType = _sortingType < ArsenalSortingType.ByReceiveTime ? _sortingType + 1 : ArsenalSortingType.ByLevel;
        preferences.SetInt(SortingTypeKey, (int)_sortingType);
        SortCharacters();
    }

    /// <summary>Returns the position of a character's card, or 0 if there is none.</summary>
    /// <param name="character">The character's index among all characters.</param>
    public int FindPlace(int character) => Math.Max(0, Array.IndexOf(CurrentCharacterOrder, character));

    protected override void OnInitialize()
    {
        characters.Bind(Model.Characters);
        // The saved number is cast without a range check. SortCharacters sorts an unknown value by
        // level.
        _sortingType = (ArsenalSortingType)preferences.GetInt(SortingTypeKey);
    }

    protected override void OnVisibilityChanged(bool isShown)
    {
        if (!isShown)
            return;
        new GameViewEventArsenalViewEnabled().Publish();
        // Sorted again at each showing, because levels, ranks or ownership may have changed while
        // the screen was hidden.
        SortCharacters();
    }

    protected override void OnFocusedChanged(bool isFocused)
    {
        if (isFocused)
            topControls.SetState(TopControlsState.TrophyRoadState);
    }

    protected override void OnDispose() => characters.Unbind();

    private void SortCharacters()
    {
        // Every order is a descending one. For the lowest rank first, the rank is negated: ranks 1
        // and 4 become -1 and -4, so rank 1 leads.
        var (label, sorted) = _sortingType switch
        {
            ArsenalSortingType.ByMaxRank => ("FILTER_BY_MAX_RANK_LABEL", Descending(static character => character.Rank)),
            ArsenalSortingType.ByMinRank => ("FILTER_BY_MIN_RANK_LABEL", Descending(static character => -character.Rank)),
            ArsenalSortingType.ByReceiveTime => ("FILTER_BY_RECEIVING_TIME_LABEL", Descending(static character => character.ReceivingTime.Ticks)),
            _ => ("FILTER_BY_LEVEL_LABEL", Descending(static character => character.Level)),
        };
        CurrentFilterLabel = localizer.Localize(label);
        CurrentCharacterOrder = sorted;
        // Without a selected card FindIndex returns -1, which becomes the first position.
        CurrentCharacterIndex = Math.Max(0, Array.FindIndex(sorted, index => characters[index].IsSelected));

        // Locked characters get the smallest possible key and so end up last. The sort is stable,
        // so equal keys keep the order of the cards. With levels 3 and 5 at indexes 0 and 2 and a
        // locked character at index 1, the result is 2, 0, 1.
        int[] Descending(Func<ArsenalCharacterModel, long> key) =>
        [
            .. Enumerable.Range(0, characters.Count)
                .OrderByDescending(index => characters[index].Model is { IsLocked: false } character ? key(character) : long.MinValue),
        ];
    }
}

/// <summary>A class of its own, so that the lobby tutorial can find the view by its type.</summary>
public sealed class ArsenalView : ViewBase<ArsenalViewModel>;
