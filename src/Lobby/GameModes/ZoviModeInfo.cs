/*
 * Backs the popup that describes one game mode: its texts, its maps, and what keeps it closed or
 * until when. InfoClickHandler of the mode card opens the view and then calls InitializeFromData,
 * which copies the card's state into the model. The view model derives its strings and flags from
 * that state whenever they are read, and itself keeps only the map index and the countdown label.
 * The model's OnInitialize has to run before InitializeFromData, since it fetches the context in
 * which the locations are looked up.
 */
using System.Globalization;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Modes;

namespace Lobby.GameModes;

public sealed partial class ZoviModeInfoModel(IRoomController roomController, ILogger log) : ModelBase<ZoviModeInfoModel>(log)
{
    private IZoviModeContext? _modes;

    [Observable] public partial GameModeCode GameModeCode { get; private set; }

    [Observable] public partial IReadOnlyList<int> Locations { get; private set; } = [];

    [Observable] public partial bool IsAvailable { get; private set; }

    [Observable] public partial bool IsScheduled { get; private set; }

    [Observable] public partial (ClientGmSlotUnlockConditionType Type, int Amount) UnlockCondition { get; private set; }

    [Observable] public partial (DateTime Time, bool IsSet) UnlockTime { get; private set; }

    public void InitializeFromData(
        GameModeCode gameMode, bool isAvailable, bool isScheduled, (DateTime, bool) lockOrUnlockTime, (ClientGmSlotUnlockConditionType, int) unlockCondition)
    {
        GameModeCode = gameMode;
        IsAvailable = isAvailable;
        IsScheduled = isScheduled;
        UnlockTime = lockOrUnlockTime;
        // The locations come from the mode definitions, not from the caller. If the room gave no
        // context, or the definitions have no entry for this mode, the list is empty and the map
        // name and sprite become null.
        Locations = _modes?.ZoviGameModes.GetValueOrDefault(gameMode)?.Locations ?? [];
        UnlockCondition = unlockCondition;
    }

    protected override void OnInitialize() => _modes = roomController.Room?.RequestContext<IZoviModeContext>();
}

/// <summary>The description of a game mode, with its rewards and maps.</summary>
public sealed partial class ZoviModeInfoViewModel(ILocalizer localizer, ITimerManager timerManager, ZoviModeInfoModel model, ILogger log)
    : ViewModelBase<ZoviModeInfoModel, ZoviModeInfoViewModel>(model, log)
{
    private readonly Countdown _timer = new(timerManager.GetClientTimerWithMandatoryCall, localizer);

    [Observable] public partial int CurrentMapIndex { get; private set; }

    [Observable] public partial string TimerLabel { get; private set; } = "";

    public string GameModeIcon => Model.GameModeCode.ToIcon();

    /// <summary>
    /// A mode without texts shows its enum name here, while GetText gives its description, advice
    /// and rewards an empty string.
    /// </summary>
    public string GameModeName => Model.GameModeCode.HasTexts() ? GetText("NAME") : Model.GameModeCode.ToString();

    public string GameModeDescription => GetText("DESCRIPTION_POPUP");

    public string GameModeAdvice => GetText("ADVICE");

    public string GameModeRewardsDescription1 => GetText("REWARDS_DESCRIPTION_1");

    public string GameModeRewardsDescription2 => GetText("REWARDS_DESCRIPTION_2");

    public string GameModeRewardsDescription3 => GetText("REWARDS_DESCRIPTION_3");

    /// <summary>
    /// An available slot that only schedules this mode for later still counts as not available. A
    /// closed slot that opens by time gives the same state, so (false, false, Timer) is
    /// NotAvailable-State, while (false, false, Reputation) falls through to Locked-State. IsLocked
    /// and IsWaiting compare these literals, so a renamed state must change there too.
    /// </summary>
    public string BottomGroupState => (Model.IsAvailable, Model.IsScheduled, Model.UnlockCondition.Type) switch
    {
        (true, false, _) => "Available-State",
        (true, true, _) or (false, _, ClientGmSlotUnlockConditionType.Timer) => "NotAvailable-State",
        _ => "Locked-State",
    };

    public bool IsLocked => BottomGroupState == "Locked-State";

    public bool IsWaiting => BottomGroupState == "NotAvailable-State" && Model.UnlockTime.IsSet;

    public bool IsLockedByReputation => IsLocked && Model.UnlockCondition.Type == ClientGmSlotUnlockConditionType.Reputation;

    public string GameModeLocked => Model.UnlockCondition.Type == ClientGmSlotUnlockConditionType.Reputation
        ? localizer.Localize("GAMEMODE_LOCKED_BY_REPUTATION")
        : GetText("LOCKED");

    public string TrophiesAmountToUnlock => Model.UnlockCondition.Amount.ToString(CultureInfo.InvariantCulture);

    /// <summary>The ids of the maps. A map can have several locations.</summary>
    public IReadOnlyList<int> UniqueLocationsId => [.. Model.Locations.Select(static location => location / 100).Distinct()];

    public string? MapName => CurrentMap is { } map ? localizer.Localize($"GAMEMODE_MAP_{map}_NAME") : null;

    public string? MapSprite => CurrentMap is { } map ? $"art_minimap_{map}" : null;

    public bool IsMapPreviewScrollAvailable => UniqueLocationsId.Count > 1;

    /// <summary>
    /// The remainder keeps the index in range when Locations shrinks after the player has scrolled:
    /// index 4 with 3 maps picks the entry at 1.
    /// </summary>
    private int? CurrentMap => UniqueLocationsId.Count > 0 ? UniqueLocationsId[CurrentMapIndex % UniqueLocationsId.Count] : null;

    public void LeftClickHandler() => Turn(-1);

    public void RightClickHandler() => Turn(1);

    public void CloseClickHandler() => CloseScreen();

    protected override void OnInitialize() =>
        Model.CompositeDisposable.Follow(Model, model => model.UnlockTime, time => _timer.Start(time, label => TimerLabel = label));

    protected override void OnDispose() => _timer.Dispose();

    private void Turn(int step)
    {
        // Adding the count first keeps the left operand from going negative: from index 0 of 3
        // maps, a step of -1 gives (0 + 3 - 1) % 3 = 2, the last map. The check avoids a remainder
        // by zero.
        if (UniqueLocationsId.Count > 0)
            CurrentMapIndex = (CurrentMapIndex + UniqueLocationsId.Count + step) % UniqueLocationsId.Count;
    }

    private string GetText(string textName) => Model.GameModeCode.HasTexts() ? localizer.Localize(Model.GameModeCode.ToTextKey(textName)) : "";
}
