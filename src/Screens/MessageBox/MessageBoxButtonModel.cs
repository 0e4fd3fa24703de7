/*
 * Holds the state of one message box button and its click subject, which passes the button itself
 * to the subscribers.
 */
using Core.Reactive;
using Core.Rx;
using Core.Rx.IoC;
using Microsoft.Extensions.Logging;

namespace Core.Client.UI.Models.MessageBox;

public sealed partial class MessageBoxButtonModel(ILogger log) : ModelBase<MessageBoxButtonModel>(log)
{
    /// <inheritdoc cref="MessageBoxModel.Title"/>
    [Observable] public partial string Caption { get; set; } = "";

    /// <summary>Whether this is the recommended choice.</summary>
    [Observable] public partial bool IsHighlighted { get; set; }

    /// <summary>Whether only this button closes the box.</summary>
    [Observable] public partial bool IsOnlyWay { get; set; }

    /// <summary>
    /// Null before the first initialization. Each one creates a new subject, which is disposed with
    /// the model, so handlers have to subscribe after Initialize.
    /// </summary>
    public ISubject<MessageBoxButtonModel> ClickCommand { get; private set; } = null!;

    protected override void OnInitialize() =>
        ClickCommand = RxExtensions.CreateSubject<MessageBoxButtonModel>().AddTo(CompositeDisposable);
}
