/*
 * Shows a system message with a plain and a highlighted button, neither with a handler, and a
 * close button that does nothing.
 */
using Core.Client.Vellum.UI.Extensions;

namespace Visual.MessageBox;

public sealed class MessageBoxScene : VisualScene
{
    public override void Open(VisualStage stage) => stage.Manager
        .SystemMessage("Leave the match?", "Your krobles stay behind, and a bot takes your place until you are back.")
        .WithButton("Leave", null, isHighlighted: false)
        .WithButton("Keep playing", null, isHighlighted: true)
        .WithCloseButton(static () => { });
}
