/*
 * Holds the texts and buttons of a message box, and closes the box by disposing itself.
 * ButtonModelDataInit subscribes the callback of a new button, and the collection event that
 * follows subscribes CloseOnce, so a click runs them in this order. Close does the same for the
 * close callbacks through _closeCommand. Initialize has to come before callbacks are added, since
 * they are tied to objects that it creates.
 */
using System.Collections.Specialized;
using Core.Reactive;
using Core.Rx;
using Core.Rx.IoC;
using Microsoft.Extensions.Logging;

namespace Core.Client.UI.Models.MessageBox;

/// <summary>A message box. Each button closes it after running its own action.</summary>
public sealed partial class MessageBoxModel(ModelCollection<MessageBoxButtonModel> models, ILogger log) : ModelBase<MessageBoxModel>(log)
{
    /// <summary>
    /// Null until OnInitialize, so AddCloseCommand and Close need an initialized model.
    /// </summary>
    private ISubject<bool> _closeCommand = null!;

    /// <summary>A text or a text key.</summary>
    [Observable] public partial string Title { get; set; } = "";

    /// <inheritdoc cref="Title"/>
    [Observable] public partial string Message { get; set; } = "";

    [Observable] public partial bool HaveCloseAction { get; private set; }

    public ModelCollection<MessageBoxButtonModel> Buttons { get; } = models;

    public void AddButton(string caption, Action? callback, bool isHighlighted) =>
        Buttons.AddNew((caption, callback, isHighlighted), ButtonModelDataInit);

    public void AddButtons(IEnumerable<(string Caption, Action? Callback, bool IsHighlighted)> buttons) =>
        Buttons.AddRange(buttons, ButtonModelDataInit);

    /// <summary>Lets the player close the box without choosing a button. The callback runs before it closes.</summary>
    public void AddCloseCommand(Action callback)
    {
        // A second call adds another callback and doesn't replace the first.
        _closeCommand.Subscribe(_ => callback()).AddTo(CompositeDisposable);
        HaveCloseAction = true;
        UpdateOnlyWay();
    }

    public void Close()
    {
        _closeCommand.OnNext(true);
        CloseOnce();
    }

    protected override void OnInitialize()
    {
        // Buttons that are already in the collection raise no event for the handler below, so they
        // are connected here.
        foreach (var button in Buttons)
            InitializeButton(button);
        Buttons.CollectionChanged += ButtonsOnCollectionChanged;
        _closeCommand = RxExtensions.CreateSubject<bool>().AddTo(CompositeDisposable);
    }

    protected override void OnDispose()
    {
        // Without this, opening the box again would attach the handler twice and connect each new
        // button two times.
        Buttons.CollectionChanged -= ButtonsOnCollectionChanged;
        // ModelCollection disposes the initialized buttons itself when it is cleared.
        Buttons.Clear();
        HaveCloseAction = false;
    }

    private void ButtonModelDataInit((string Caption, Action? Callback, bool IsHighlighted) data, MessageBoxButtonModel button)
    {
        button.Caption = data.Caption;
        button.IsHighlighted = data.IsHighlighted;
        // Creates the ClickCommand that the callback needs. A button without a callback only
        // closes the box.
        button.Initialize();
        if (data.Callback is { } callback)
            button.ClickCommand.Subscribe(_ => callback()).AddTo(CompositeDisposable);
    }

    private void InitializeButton(MessageBoxButtonModel button) =>
        button.ClickCommand.Subscribe(_ => CloseOnce()).AddTo(button.CompositeDisposable);

    private void ButtonsOnCollectionChanged(object? sender, NotifyCollectionChangedEventArgs args)
    {
        foreach (MessageBoxButtonModel button in args.NewItems ?? Array.Empty<MessageBoxButtonModel>())
            InitializeButton(button);
        // Removing a single button from a ModelCollection doesn't dispose it, so that happens
        // here.
        foreach (MessageBoxButtonModel button in args.OldItems ?? Array.Empty<MessageBoxButtonModel>())
            button.Dispose();
        UpdateOnlyWay();
    }

    private void UpdateOnlyWay()
    {
        // All buttons are updated, because a second one also changes the first: one button alone
        // gets true, two get false, and so does a single one next to a close action.
        foreach (var button in Buttons)
            button.IsOnlyWay = Buttons.Count == 1 && !HaveCloseAction;
    }

    /// <summary>Closes the box, unless the action of a button has already done so.</summary>
    private void CloseOnce()
    {
        // The model's Dispose throws if it has already been disposed.
        if (IsInitialized)
            Dispose();
    }
}
