/*
 * Explains an empty treasury the first time it happens, in a popup with two states. The opener
 * calls InitFromPlayerResult to record what ran out and subscribes to OnClosed. GotItClickHandler
 * switches the state, while CloseWindowClickHandler closes the screen; the model emits OnClosed
 * when it is disposed, which lets the opener continue with the rewards.
 */
using System.Globalization;
using Client.App;
using Client.Battle;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Rx;
using Core.Rx.IoC;
using Game.Client.Vellum.GameViewEvents.Screens;
using Microsoft.Extensions.Logging;
using Screens.Events;

namespace Client.Results;

/// <summary>
/// The popup starts in OutOfResources because 0 is the default of State, and only OnUserInformed
/// changes it.
/// </summary>
public enum FirstEmptyWindowState
{
    OutOfResources = 0,
    AllGood = 1,
}

/// <summary>Explains to the player that the treasury can become empty.</summary>
public sealed partial class TreasuryFirstEmptyModel(IRoomController roomController, ILogger log) : ModelBase<TreasuryFirstEmptyModel>(log)
{
    /// <summary>
    /// Created with the model rather than in OnInitialize, so it exists whenever OnDispose emits
    /// through it.
    /// </summary>
    private readonly ISubject<bool> _closed = RxExtensions.CreateSubject<bool>();

    [Observable] public partial FirstEmptyWindowState State { get; private set; }

    [Observable] public partial bool OutOfBp { get; private set; }

    [Observable] public partial bool OutOfKrobles { get; private set; }

    /// <summary>Emits a value in whatever way the screen is closed, because the counting of the rewards waits for it.</summary>
    public IObservable<bool> OnClosed => _closed;

    public void InitFromPlayerResult()
    {
        // Without a treasury both flags are false, and the message then names no resource.
        var treasury = roomController.Room?.RequestContext<IMatchContext>()?.Treasury;
        (OutOfBp, OutOfKrobles) = (treasury is { Bp: 0 }, treasury is { Krobles: 0 });
    }

    public void OnUserInformed() => State = FirstEmptyWindowState.AllGood;

    protected override void OnDispose() => _closed.OnNext(true);
}

public sealed partial class TreasuryFirstEmptyViewModel(TreasuryFirstEmptyModel model, ILocalizer localizer, ILogger log)
    : ViewModelBase<TreasuryFirstEmptyModel, TreasuryFirstEmptyViewModel>(model, log)
{
    /// <summary>
    /// Hands out the name of the enum member, so renaming a member changes this text too.
    /// </summary>
    public string CurrentWindowState => Model.State.ToString();

    public bool IsInformed => Model.State == FirstEmptyWindowState.AllGood;

    /// <summary>
    /// The localized text serves as the format string, and the name of the missing resource is its
    /// only argument.
    /// </summary>
    public string OutOfResourcesMessage => string.Format(
        CultureInfo.InvariantCulture, localizer.Localize("TREASURY_FIRST_EMPTY_WARNING_MESSAGE"), Name(Model.OutOfBp, Model.OutOfKrobles));

    public void GotItClickHandler() => Model.OnUserInformed();

    public void CloseWindowClickHandler() => CloseScreen();

    private string Name(bool outOfBp, bool outOfKrobles)
    {
        var battlePoints = localizer.Localize("TREASURY_FIRST_EMPTY_BATTLE_POINTS");
        var krobles = localizer.Localize("TREASURY_FIRST_EMPTY_KROBLES");
        // If both ran out, the names are joined by the localized "AND"; if neither did, the name
        // is empty.
        return (outOfBp, outOfKrobles) switch
        {
            (true, true) => $"{battlePoints} {localizer.Localize("AND")} {krobles}",
            (true, false) => battlePoints,
            (false, true) => krobles,
            _ => "",
        };
    }
}

public sealed class TreasuryFirstEmptyView : ViewBase<TreasuryFirstEmptyViewModel>
{
    protected override void OnEnable() => new GameViewEventTreasuryFirstEmptyViewEnabled().Publish();
}
