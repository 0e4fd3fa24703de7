/*
 * Presents a message box and its buttons to the view, translating the texts whenever they are read
 * and passing clicks on to the models.
 */
using Core.Client.UI;
using Core.Client.UI.Models.MessageBox;
using Microsoft.Extensions.Logging;

namespace Core.Client.Vellum.UI.Views.MessageBox;

public sealed partial class MessageBoxViewModel(
    MessageBoxModel model,
    ViewModelCollection<MessageBoxButtonViewModel, MessageBoxButtonModel> buttons,
    ILocalizer localizer,
    ILogger log) : ViewModelBase<MessageBoxModel, MessageBoxViewModel>(model, log)
{
    public string Title => localizer.Localize(Model.Title);

    public string Message => localizer.Localize(Model.Message);

    public bool EnableCloseButton => Model.HaveCloseAction;

    public ViewModelCollection<MessageBoxButtonViewModel, MessageBoxButtonModel> Buttons => buttons;

    public void Close() => Model.Close();

    /// <summary>
    /// Bound rather than copied, because UIExtensions adds the buttons only after the box has been
    /// shown.
    /// </summary>
    protected override void OnInitialize() => buttons.Bind(Model.Buttons);
}

public sealed partial class MessageBoxButtonViewModel(ILogger log, MessageBoxButtonModel model, ILocalizer localizer)
    : ViewModelBase<MessageBoxButtonModel, MessageBoxButtonViewModel>(model, log)
{
    public string Caption => localizer.Localize(Model.Caption);

    public bool IsHighlighted => Model.IsHighlighted;

    public bool IsOnlyWay => Model.IsOnlyWay;

    /// <summary>
    /// Runs the callback of the button, if there is one, and then closes the box; MessageBoxModel
    /// has subscribed both.
    /// </summary>
    public void ClickHandler() => Model.ClickCommand.OnNext(Model);
}
