using Core.Client.UI.Models.MessageBox;
using Core.Client.Vellum.UI.Extensions;
using Engine.Hosting;

namespace Lobby.App;

internal static class GameExit
{
    /// <summary>Shows a dialog in which the player confirms that they want to leave the game.</summary>
    public static MessageBoxModel? AskToLeave(this IUIManager uiManager) => uiManager
        .SystemMessage("EXIT_GAME_CONFIRMATION_TITLE", "EXIT_GAME_CONFIRMATION_MESSAGE_TXT")
        .WithButton("BUTTON_YES_TEXT", GameWindow.Close, isHighlighted: false)
        .WithButton("CANCEL", null, isHighlighted: true);
}
