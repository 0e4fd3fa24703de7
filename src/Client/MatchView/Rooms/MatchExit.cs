/*
 * Polls the back key in Update and asks for confirmation before it runs the leave action given to
 * Initialize, which must be called before the first press.
 */
using Core.Client.UI;
using Core.Client.UI.Models.MessageBox;
using Core.Client.Vellum.UI.Extensions;
using Engine;
using Engine.Input;

namespace Game.Client.Vellum.Fight.Room;

/// <summary>Leaves the match after a press of the back key and a confirmation.</summary>
public sealed class MatchExit : Component
{
    private IUIManager _uiManager = null!;
    private Action _leave = null!;
    /// <summary>
    /// Keeps its reference after the box has closed, so IsInitialized is checked as well as null.
    /// </summary>
    private MessageBoxModel? _confirmation;

    public void Initialize(IUIManager uiManager, Action leave) => (_uiManager, _leave) = (uiManager, leave);

    protected override void Update()
    {
        // An open message box handles the key itself.
        if (!GameInput.WasBackPressed || _confirmation is { IsInitialized: true })
            return;
        // Only the yes button carries the leave action; cancelling or closing changes nothing in
        // the match.
        _confirmation = _uiManager.SystemMessage("EXIT_MATCH_CONFIRMATION_TITLE", "EXIT_MATCH_CONFIRMATION_MESSAGE_TXT")
            .WithButton("BUTTON_YES_TEXT", _leave, isHighlighted: false)
            .WithButton("CANCEL", null, isHighlighted: true)
            .WithCloseButton(static () => { });
    }

    /// <summary>
    /// Otherwise an open box could outlive this component and still offer to leave.
    /// </summary>
    protected override void OnDestroy()
    {
        if (_confirmation is { IsInitialized: true })
            _confirmation.Dispose();
    }
}
