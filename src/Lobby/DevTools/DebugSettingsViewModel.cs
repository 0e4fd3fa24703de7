/*
 * Connects the developer console and its categories and buttons to the view, passing clicks
 * straight on to the models. The console has two ways to disappear: a change of IsVisible only
 * switches IsShown and keeps the model, while the close button disposes the model. The collections
 * are bound on initialization, so later changes to the model's lists reach the view through them.
 */
namespace Lobby.DevTools;

public sealed class DebugSettingsViewModel(
    DebugSettingsModel model,
    ViewModelCollection<DebugToolsCategoryViewModel, DebugToolsCategoryModel> categories,
    ViewModelCollection<DebugToolsButtonViewModel, DebugToolsButtonModel> buttons,
    ILogger log) : ViewModelBase<DebugSettingsModel, DebugSettingsViewModel>(model, log)
{
    public ViewModelCollection<DebugToolsCategoryViewModel, DebugToolsCategoryModel> Categories => categories;

    public ViewModelCollection<DebugToolsButtonViewModel, DebugToolsButtonModel> Buttons => buttons;

    public void CloseClickHandler() => Model.Dispose();

    protected override void OnInitialize()
    {
        categories.Bind(Model.Categories);
        buttons.Bind(Model.Buttons);
        Model.When(model => model.IsVisible).Subscribe(isVisible => IsShown = isVisible).AddTo(Model.CompositeDisposable);
    }
}

public sealed partial class DebugToolsCategoryViewModel(DebugToolsCategoryModel model, ILogger log)
    : ViewModelBase<DebugToolsCategoryModel, DebugToolsCategoryViewModel>(model, log)
{
    public string Name => Model.Name;

    public bool IsSelected => Model.IsSelected;

    public void OnSelectHandler() => Model.OnSelectHandler();
}

public sealed partial class DebugToolsButtonViewModel(DebugToolsButtonModel model, ILogger log)
    : ViewModelBase<DebugToolsButtonModel, DebugToolsButtonViewModel>(model, log)
{
    public string Name => Model.Name;

    /// <summary>
    /// The view gets the name of the enum member, "Button" or "Toggle", so renaming a member
    /// changes this value.
    /// </summary>
    public string ButtonType => Model.ButtonType.ToString();

    public bool IsToggled => Model.IsToggled;

    public void OnClickHandler() => Model.OnClickHandler();
}
