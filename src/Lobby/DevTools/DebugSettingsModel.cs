/*
 * Holds the state of the developer console: which categories the current room and the user's role
 * allow, and a button for each tool of the chosen category. Selecting a category raises its
 * OnSelectCommand, which the console answers by clearing the other selections and rebuilding the
 * buttons. A click on a button runs the delegate that was attached when the button was set up.
 * Each child model holds its own subscriptions, so they end with that child.
 */
using Core.Rx.IoC;
using Game.Client.DevTools;
using Game.Common.Entities.Room;

namespace Lobby.DevTools;

/// <summary>The developer console: the categories, and the tools of the selected one.</summary>
public sealed partial class DebugSettingsModel(
    ModelCollection<DebugToolsCategoryModel> categories,
    ModelCollection<DebugToolsButtonModel> buttons,
    IDevToolsCommandsFilter filter,
    IRoomController rooms,
    IDebugToolsManager manager,
    IPrivateUserProfileData user,
    ILogger log) : ModelBase<DebugSettingsModel>(log)
{
    public ModelCollection<DebugToolsCategoryModel> Categories => categories;

    public ModelCollection<DebugToolsButtonModel> Buttons => buttons;

    /// <summary>Whether the console is visible. Commands hide it, so that their effect can be seen.</summary>
    [Observable] public partial bool IsVisible { get; set; }

    public void UpdateCategories()
    {
        // AddRange adds to what is there, so without clearing first each refresh would list the
        // categories twice.
        categories.Clear();
        categories.AddRange(filter.GetCommandGroups(rooms.Room?.Type ?? RoomTypeCode.Null, user.UserRole), InitializeDebugToolCategory);
    }

    protected override void OnInitialize()
    {
        manager.RefreshCategories();
        UpdateCategories();
    }

    protected override void OnDispose()
    {
        // The change handler ignores false, so this doesn't fill the categories again just before
        // they are cleared.
        IsVisible = false;
        categories.Clear();
        buttons.Clear();
    }

    partial void OnIsVisibleChanged(bool oldValue, bool newValue)
    {
        // The room may have changed while the console was hidden, and the filter depends on the
        // room's type.
        if (newValue)
            UpdateCategories();
    }

    private void InitializeDebugToolCategory(CommandGroup group, DebugToolsCategoryModel model)
    {
        // Must come before the subscription below, because OnInitialize creates the subject behind
        // OnSelectCommand.
        model.Initialize();
        (model.Name, model.DevTools) = (group.DevToolCategory.ToString(), group.Tools);
        model.OnSelectCommand.Subscribe(OnSelectCategoryHandler).AddTo(model.CompositeDisposable);
    }

    private void OnSelectCategoryHandler(DebugToolsCategoryModel selected)
    {
        foreach (var category in categories)
            category.ResetSelection();
        buttons.Clear();
        buttons.AddRange(selected.DevTools, InitializeDevToolToButton);
    }

    private void InitializeDevToolToButton(IDevTool tool, DebugToolsButtonModel model)
    {
        model.Initialize();
        model.Name = tool.Name;
        switch (tool)
        {
            case IDevToolAction:
                (model.ButtonType, model.OnClickAction) = (DebugToolsButtonType.Button, () => UseToolAndCloseWindow(tool));
                break;
            case IDevToolToggle toggle:
                (model.ButtonType, model.OnClickAction) = (DebugToolsButtonType.Toggle, toggle.Use);
                // A click only calls Use; the button's state comes back through this stream, so it
                // also follows changes made elsewhere.
                toggle.StateStream.Subscribe(isOn => model.IsToggled = isOn).AddTo(model.CompositeDisposable);
                break;
            default:
                // A new kind of tool needs its own case here, or selecting its category throws.
                throw new ArgumentOutOfRangeException(nameof(tool));
        }
    }

    private void UseToolAndCloseWindow(IDevTool tool)
    {
        tool.Use();
        IsVisible = false;
    }
}

public sealed partial class DebugToolsCategoryModel(ILogger log) : ModelBase<DebugToolsCategoryModel>(log)
{
    private ISubject<DebugToolsCategoryModel> _onSelectCommand = null!;

    [Observable] public partial string Name { get; set; } = "";

    [Observable] public partial bool IsSelected { get; private set; }

    public IReadOnlyList<IDevTool> DevTools { get; set; } = [];

    public IObservable<DebugToolsCategoryModel> OnSelectCommand => _onSelectCommand;

    public void OnSelectHandler()
    {
        // The order matters: the console's handler resets all categories, this one included, so
        // the flag has to be set afterwards.
        _onSelectCommand.OnNext(this);
        IsSelected = true;
    }

    public void ResetSelection() => IsSelected = false;

    protected override void OnInitialize() => _onSelectCommand = RxExtensions.CreateSubject<DebugToolsCategoryModel>().AddTo(CompositeDisposable);
}

public enum DebugToolsButtonType
{
    Button = 0,
    Toggle = 1,
}

public sealed partial class DebugToolsButtonModel(ILogger log) : ModelBase<DebugToolsButtonModel>(log)
{
    [Observable] public partial string Name { get; set; } = "";

    [Observable] public partial DebugToolsButtonType ButtonType { get; set; }

    [Observable] public partial bool IsToggled { get; set; }

    public Action? OnClickAction { get; set; }

    public void OnClickHandler() => OnClickAction?.Invoke();

    /// <summary>
    /// Lets go of the tool. A click that still arrives finds null and does nothing.
    /// </summary>
    protected override void OnDispose() => OnClickAction = null;
}
