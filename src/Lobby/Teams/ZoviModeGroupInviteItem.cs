/*
 * Represents one mode in the list from which a leader chooses for the team. InitializeFromData
 * initializes the model, which requests the contexts of the room, and then takes over the mode and
 * its availability. A click sends a request to the server, and OnSelected is raised only after a
 * positive answer, or at once if the mode is already the team's. The click doesn't change
 * CurrentGameMode: that value comes from the team's context. The helper at the end builds the text
 * keys, and its callers choose what to show when there is no text.
 */
using Client.App.Notices;
using Client.Events.Analytics;
using Core.Client.Vellum.UI.Extensions;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Modes;
using Lobby.GameModes;
using Lobby.Treasury;

namespace Lobby.Teams;

/// <summary>A mode that the team can play.</summary>
public sealed partial class ZoviModeGroupInviteItemModel(IRoomController roomController, IUserProfileController profile, ILogger log)
    : ModelBase<ZoviModeGroupInviteItemModel>(log)
{
    /// <summary>
    /// The three contexts are null without a room. The team's mode then keeps its default, nothing
    /// can be selected, and the reward level is None.
    /// </summary>
    private IGroupByInvitationContext? _team;
    private IZoviModeContext? _modes;
    private ITreasuryContext? _treasury;

    [Observable] public partial GameModeCode Mode { get; private set; }

    /// <summary>The team's mode.</summary>
    [Observable] public partial GameModeCode CurrentGameMode { get; private set; }

    [Observable] public partial bool IsGameModeAvailable { get; private set; }

    [Observable] public partial IncreasedRewardLevel CurrentModeRewardLevel { get; private set; }

    public void InitializeFromData(GameModeSlotDto slot)
    {
        ArgumentNullException.ThrowIfNull(slot);
        // Comes first, because UpdateRewardLevel below needs the treasury context that
        // OnInitialize requests.
        Initialize();
        (Mode, IsGameModeAvailable) = (slot.CurrentGameMode, slot.IsAvailable);
        // The level depends on Mode as well as on the treasury, so a value calculated during
        // initialization, before Mode was set, has to be replaced.
        UpdateRewardLevel();
    }

    /// <summary>Asks the server to select the mode for the whole team.</summary>
    /// <returns>Yields one result or one error. Null if the mode is locked.</returns>
    public IObservable<StatusCode>? TrySelectGameMode() => IsGameModeAvailable ? _modes?.SelectGameMode(Mode) : null;

    protected override void OnInitialize()
    {
        var room = roomController.Room;
        _team = room?.RequestContext<IGroupByInvitationContext>();
        _modes = room?.RequestContext<IZoviModeContext>();
        _treasury = room?.RequestContext<ITreasuryContext>();
        if (_team is not null)
            CompositeDisposable.Follow(_team, team => team.GameMode, mode => CurrentGameMode = mode);
        // The value is ignored since UpdateRewardLevel reads the treasury from the profile itself.
        CompositeDisposable.Follow(profile, profile => profile.Treasury, _ => UpdateRewardLevel());
    }

    private void UpdateRewardLevel() =>
        CurrentModeRewardLevel = _treasury?.TreasuryDef.GetRewardLevel(profile.Treasury, Mode) ?? IncreasedRewardLevel.None;
}

public sealed partial class ZoviModeGroupInviteItemViewModel(ILocalizer localizer, IUIManager uiManager, ZoviModeGroupInviteItemModel model, ILogger log)
    : ViewModelBase<ZoviModeGroupInviteItemModel, ZoviModeGroupInviteItemViewModel>(model, log)
{
    /// <summary>Raised when the mode has been selected for the team.</summary>
    public event Action? OnSelected;

    public string ModeNameLabel => localizer.LocalizeTeamMode("NAME", Model.Mode) ?? Model.Mode.ToString();

    /// <summary>
    /// Falls back to the name of the code, so the tooltip of an available mode isn't empty if there
    /// are no texts.
    /// </summary>
    public string ModeExtraMessageLabel => localizer.LocalizeTeamMode("EXTRA_MESSAGE", Model.Mode) ?? Model.Mode.ToString();

    public string LockedModeLabel => localizer.LocalizeTeamMode("LOCKED", Model.Mode) ?? $"{Model.Mode} is locked";

    /// <summary>The description of the mode, or the reason why it is locked.</summary>
    public string TooltipLabel => IsLocked ? LockedModeLabel : ModeExtraMessageLabel;

    public string ModeSprite => Model.Mode.ToArt();

    public string ModeIcon => Model.Mode.ToIcon();

    public string LockedState => IsLocked ? "LockGroup" : "UnlockGroup";

    public bool IsCurrent => Model.Mode == Model.CurrentGameMode;

    public bool IsLocked => !Model.IsGameModeAvailable;

    public bool IsModeHaveMultiply => Model.CurrentModeRewardLevel != IncreasedRewardLevel.None;

    public string? MultiplyIcon => IsModeHaveMultiply ? $"Icons-icon_multiply_{Model.CurrentModeRewardLevel}" : null;

    public void ZoviGameModeClickHandler()
    {
        // No request is needed for the team's present mode, but the list still closes as it does
        // after a change.
        if (IsCurrent)
        {
            OnSelected?.Invoke();
            return;
        }
        // Null means that the mode is locked or that there is no mode context. Both cases give the
        // same message.
        if (Model.TrySelectGameMode() is not { } answer)
        {
            uiManager.ShowInfoMessage(localizer.Localize("MESSAGE_GAMEMODE_LOCKED"));
            return;
        }
        answer.Subscribe(
            status =>
            {
                // A refusal arrives as a status, a failed request as an error. Both notify the
                // player and leave the list open, but only the error is logged.
                if (status != StatusCode.Ok)
                {
                    uiManager.NonCriticalErrorNotification();
                    return;
                }
                new GameViewEventZoviGameModeChanged((int)Model.Mode).Publish();
                // Null if nobody listens, which is also the case when the answer arrives after
                // disposal.
                OnSelected?.Invoke();
            },
            error =>
            {
                Log.Error("Unable to change Zovi Game Mode", error);
                uiManager.NonCriticalErrorNotification();
            });
    }

    /// <summary>
    /// Releases the subscribers, such as the team's screen, so that a late answer no longer reaches
    /// them.
    /// </summary>
    protected override void OnDispose() => OnSelected = null;
}

/// <summary>
/// The key joins the kind of text and the mode's type word in upper case: "NAME" and a word "abc"
/// would give COOP_GAMEMODE_NAME_LABEL_ABC.
/// </summary>
internal static class TeamModeTexts
{
    /// <returns>Null for modes that only developers see.</returns>
    public static string? LocalizeTeamMode(this ILocalizer localizer, string textName, GameModeCode mode) => mode.HasTexts()
        ? localizer.Localize($"COOP_GAMEMODE_{textName}_LABEL_{mode.ToTypeWord().ToUpperInvariant()}")
        : null;
}
