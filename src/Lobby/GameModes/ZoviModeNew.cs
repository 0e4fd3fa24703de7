/*
 * Presents a newly unlocked game mode slot in two steps, the reputation reached and then the modes
 * gained. The model follows the tracker and fills one collection with the slot's current mode and
 * its scheduled ones. The view model binds to that collection, starts in the trophies state and
 * moves to the modes state when SwitchStateHandler is called. When the screen goes away, the
 * collection is cleared and the tracker is told to discard the slot.
 */
using System.Globalization;
using Client.Events.Analytics;
using Client.Platform;
using Game.Client.Vellum.GameViewEvents;
using Game.Common.Definitions.Models.Chests;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Modes;

namespace Lobby.GameModes;

/// <summary>The game mode slot that the player's reputation has just unlocked, with all of its modes.</summary>
public sealed partial class ZoviModeNewModel(IGmNewSlotTracker tracker, ModelCollection<ZoviModeNewItemModel> modes, ILogger log)
    : ModelBase<ZoviModeNewModel>(log)
{
    /// <summary>
    /// Indexes of the slots already added, so that a repeated slot does not show its modes twice.
    /// </summary>
    private readonly HashSet<int> _slots = [];

    [Observable] public partial int UnlockAmount { get; private set; }

    public ModelCollection<ZoviModeNewItemModel> NewGameModes => modes;

    protected override void OnInitialize() =>
        CompositeDisposable.Follow(tracker, tracker => tracker.UnlockedGameModeSlot, Show);

    protected override void OnDispose()
    {
        modes.Clear();
        // The slot is discarded when the screen goes away and not when it is shown, so it stays
        // with the tracker while the player looks at it.
        tracker.DiscardUnlockedGameModeSlot();
    }

    private void Show(GameModeSlotDto? slot)
    {
        if (slot is null)
            return;
        // Set before the check for a repeated slot, so a second arrival still refreshes the
        // amount.
        UnlockAmount = slot.UnlockAmount;
        // The same slot may arrive twice, since the lobby reloads the slots when it opens.
        if (!_slots.Add(slot.Index))
            return;
        // The current mode goes in first, and TurnsLabel relies on that when it names the first
        // entry. A slot without a list of next modes adds just this one.
        modes.AddNew().InitializeFromData(slot.CurrentGameMode);
        foreach (var scheduled in (slot.NextModes ?? []).OfType<GameModeSlotScheduleItemDto>())
            modes.AddNew().InitializeFromData(scheduled.GameMode);
    }
}

public sealed partial class ZoviModeNewItemModel(ILogger log) : ModelBase<ZoviModeNewItemModel>(log)
{
    [Observable] public partial GameModeCode GameMode { get; private set; }

    public void InitializeFromData(GameModeCode gameMode)
    {
        Initialize();
        GameMode = gameMode;
    }
}

/// <summary>Shows first the reputation that the player has reached, then the modes that it has unlocked.</summary>
public sealed partial class ZoviModeNewViewModel(
    ILocalizer localizer,
    INativeButtonsHandler nativeButtons,
    ViewModelCollection<ZoviModeNewItemViewModel, ZoviModeNewItemModel> modes,
    ZoviModeNewModel model,
    ILogger log) : ViewModelBase<ZoviModeNewModel, ZoviModeNewViewModel>(model, log)
{
    /// <summary>
    /// The view model starts in this state and compares CurrentState with ModesState, so the names
    /// have to match the states that the view knows.
    /// </summary>
    private const string TrophiesState = "Trophies-State";
    private const string ModesState = "Modes-State";

    [Observable] public partial string CurrentState { get; private set; } = TrophiesState;

    public bool AreModesShown => CurrentState == ModesState;

    public string TrophiesSubHeaderLabel =>
        string.Format(CultureInfo.InvariantCulture, localizer.Localize("GAMEMODE_NEW_TROPHIES_SUBHEADER"), Model.UnlockAmount);

    public ViewModelCollection<ZoviModeNewItemViewModel, ZoviModeNewItemModel> NewGameModes => modes;

    /// <summary>Tells that the modes take turns in the slot, or null if there is only one.</summary>
    [Observable] public partial string? TurnsLabel { get; private set; }

    public void SwitchStateHandler()
    {
        CurrentState = ModesState;
        new GameViewEventCharacterGetUpgrade().Publish();
    }

    public void CloseClickHandler() => CloseScreen();

    protected override void OnInitialize()
    {
        // Binding comes before the label below, which reads the number of bound modes and the name
        // of the first one.
        modes.Bind(Model.NewGameModes);
        // With two modes or more the text names the mode that is in the slot now. With a single
        // mode nothing takes turns, so there is no label.
        TurnsLabel = modes.Count > 1
            ? string.Format(CultureInfo.InvariantCulture, localizer.Localize("GAMEMODE_NEW_TURNS"), modes[0].GameModeName)
            : null;
        CurrentState = TrophiesState;
        // The focus check keeps a press of the native button from closing this screen while
        // another view is in front of it.
        nativeButtons.OnNativeButtonClicked.Where(_ => IsFocused).Subscribe(_ => CloseScreen()).AddTo(Model.CompositeDisposable);
        new GameViewEventOpenChests(ChestType.Regular, "Loot").Publish();
        new GameViewEventZoviModeNewScreenAppear([.. Model.NewGameModes.Select(static mode => (int)mode.GameMode)]).Publish();
    }

    protected override void OnDispose() => modes.Unbind();
}

public sealed partial class ZoviModeNewItemViewModel(ILocalizer localizer, ZoviModeNewItemModel model, ILogger log)
    : ViewModelBase<ZoviModeNewItemModel, ZoviModeNewItemViewModel>(model, log)
{
    public string GameModeName => localizer.Localize(Model.GameMode.ToTextKey("NAME"));

    public string GameModeDescription => localizer.Localize(Model.GameMode.ToTextKey("DESCRIPTION"));

    public string GameModeIcon => Model.GameMode.ToIcon();

    public string GameModeArt => Model.GameMode.ToArt();
}
