/*
 * Checks message boxes from the call on the UI manager to the closed box. The test class serves as
 * the manager's view factory, the button model factory and the localizer. When the manager asks
 * for a view, the factory builds a real model and view model and keeps the latter in a field,
 * through which the tests read texts and press buttons.
 */
using Core.Client.UI;
using Core.Client.UI.Layers;
using Core.Client.UI.Models.MessageBox;
using Core.Client.Vellum.UI.Extensions;
using Core.Client.Vellum.UI.Views.MessageBox;

namespace Screens.Tests;

public class MessageBoxTests : IViewFactory, IModelFactory<MessageBoxButtonModel>, ILocalizer
{
    private readonly TestLog _log = new();
    private readonly List<string> _story = [];
    private readonly UIManager _manager;
    /// <summary>
    /// Null until the manager has opened a box, so tests must do that before they read it or the
    /// button captions.
    /// </summary>
    private MessageBoxViewModel? _box;

    public MessageBoxTests() => _manager = new UIManager(this, _log);

    /// <summary>
    /// An asterisk marks a highlighted button.
    /// </summary>
    private string Buttons => string.Join(", ", _box!.Buttons.Select(static button => button.Caption + (button.IsHighlighted ? "*" : "")));

    [Fact]
    public void MessageBoxTranslatesItsTexts()
    {
        _manager.NonCriticalErrorNotification();
        Assert.Equal("[ERROR_FATAL_TITLE] [ERROR_FATAL_MESSAGE_TRY_AGAIN]", $"{_box!.Title} {_box.Message}");
        Assert.Equal("[ERROR_MESSAGEBOX_BUTTON_OK]*", Buttons);
        Assert.False(_box.EnableCloseButton);

        _box.PropertyChanged += (_, args) => _story.Add(args.PropertyName!);
        // A change in the model must reach the view model translated, and raise exactly one
        // notification.
        _box.Model.Title = "NEWS";
        Assert.Equal("[NEWS]", _box.Title);
        Assert.Equal(["Title"], _story);

        _box.Buttons[0].ClickHandler();
        Assert.False(_box.IsInitialized);
    }

    [Theory]
    [InlineData("yes", "yes")]
    [InlineData("no", "no")]
    [InlineData("close", "closed, closed too")]
    public void MessageBoxRunsTheChosenActionAndCloses(string pressed, string story)
    {
        var model = _manager.SystemMessage("QUIT", "SURE?")
            .WithButton("YES", () => _story.Add("yes"), false)
            .WithButton("NO", () =>
            {
                _story.Add("no");
                // The action closes the box itself before the click handler does. The empty log at
                // the end shows that closing twice goes unnoticed.
                _box!.Model.Dispose();
            }, true)
            .WithCloseButton(() => _story.Add("closed"))
            .WithCloseButton(() => _story.Add("closed too"))!;
        Assert.Equal("[YES], [NO]*", Buttons);
        Assert.True(_box!.EnableCloseButton);
        // Copied because closing empties the collection, and the buttons are examined afterwards.
        var buttons = _box.Buttons.ToArray();

        if (pressed == "close")
            _box.Close();
        else
            buttons[pressed == "yes" ? 0 : 1].ClickHandler();

        Assert.Equal(story, string.Join(", ", _story));
        // Whichever way the box is closed, its model, buttons and close actions must all be
        // released. The stories also show that a pressed button doesn't run the close actions.
        Assert.False(model.IsInitialized || model.HaveCloseAction || buttons.Any(button => button.IsInitialized));
        Assert.Empty(model.Buttons);
        Assert.Empty(_box.Buttons);
        Assert.Empty(_log.Take());
    }

    public string Localize(string? key) => $"[{key}]";

    TViewModel? IViewFactory.CreateView<TViewModel>()
        where TViewModel : class
    {
        var model = new MessageBoxModel(new ModelCollection<MessageBoxButtonModel>(this), _log);
        _box = new MessageBoxViewModel(model, new ViewModelCollection<MessageBoxButtonViewModel, MessageBoxButtonModel>(null, this), this, _log);
        _box.SetLayer(new LayerInfo("boxes_1", 1, false));
        return _box as TViewModel;
    }

    /// <summary>
    /// The model goes through the interface because C# allows no direct cast from a type parameter
    /// to an unrelated class.
    /// </summary>
    TViewModel? IViewFactory.CreateView<TViewModel, TModel>(TModel model)
        where TViewModel : class => new MessageBoxButtonViewModel(_log, (MessageBoxButtonModel)(IModel)model, this) as TViewModel;

    MessageBoxButtonModel IModelFactory<MessageBoxButtonModel>.Create() => new(_log);
}
