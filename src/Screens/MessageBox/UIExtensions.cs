using Core.Client.UI;
using Core.Client.UI.Models.MessageBox;
using Core.Client.Vellum.UI.Views.MessageBox;

namespace Core.Client.Vellum.UI.Extensions;

/// <summary>Shows message boxes in one expression. A box that can't be shown is logged and ignored.</summary>
/// <example><code>
/// manager.SystemMessage("LEAVE_TITLE", "LEAVE_MESSAGE")
///     .WithButton("LEAVE", Leave, isHighlighted: false)
///     .WithButton("STAY", null, isHighlighted: true);
/// </code></example>
public static class UIExtensions
{
    public static MessageBoxModel? SystemMessage(this IUIManager manager, string title, string message)
    {
        var model = manager.ShowView<MessageBoxViewModel, MessageBoxModel>();
        if (model is not null)
            (model.Title, model.Message) = (title, message);
        return model;
    }

    public static MessageBoxModel? WithButton(this MessageBoxModel? model, string caption, Action? action, bool isHighlighted)
    {
        model?.AddButton(caption, action, isHighlighted);
        return model;
    }

    public static MessageBoxModel? WithCloseButton(this MessageBoxModel? model, Action action)
    {
        model?.AddCloseCommand(action);
        return model;
    }

    public static void NonCriticalErrorNotification(this IUIManager manager) =>
        manager.SystemMessage("ERROR_FATAL_TITLE", "ERROR_FATAL_MESSAGE_TRY_AGAIN")
            .WithButton("ERROR_MESSAGEBOX_BUTTON_OK", null, isHighlighted: true);
}
