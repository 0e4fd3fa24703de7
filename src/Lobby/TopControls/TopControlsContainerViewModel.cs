/*
 * Holds the data of the top bar and turns it into texts, groups of controls and click handlers.
 * The model takes the name and the resource values from the profiles, while
 * TopControlsController.SetState writes the flags for visibility and for the parts of the bar. The
 * view model reads the model, passes IsVisible on to IsShown, and opens the shop or the settings
 * through the UI manager.
 */
using System.Globalization;
using Client.Events.Analytics;
using Client.Widgets.Scoring;
using Game.Common.Definitions.Enums;
using Lobby.Settings;
using Lobby.Shop;

namespace Lobby.TopControls;

public sealed partial class TopControlsContainerModel(
    IUIManager uiManager, IUserProfileController profile, IVisualUserProfile visualProfile, ILogger log)
    : ModelBase<TopControlsContainerModel>(log)
{
    [Observable] public partial string Name { get; private set; } = "";

    [Observable] public partial int Rating { get; private set; }

    [Observable] public partial int SoftCurrency { get; private set; }

    [Observable] public partial int HardCurrency { get; private set; }

    /// <summary>
    /// This flag and the next three are set by the controller from its TopControlsState, so a value
    /// written elsewhere lasts until the next SetState.
    /// </summary>
    [Observable] public partial bool ShowBackButton { get; set; }

    [Observable] public partial bool ShowSoftCurrenciesPanel { get; set; }

    [Observable] public partial bool ShowHardCurrenciesPanel { get; set; }

    [Observable] public partial bool ShowSettingsButton { get; set; }

    // Views are visible when they open. The controller sets the actual value immediately afterwards.
    [Observable] public partial bool IsVisible { get; set; } = true;

    public void BackButtonClicked() => uiManager.CloseLastView();

    protected override void OnInitialize()
    {
        CompositeDisposable.Follow(profile, profile => profile.Name, name => Name = name ?? "");
        profile.GetResourceValueStream(ResourceType.TotalReputation).Subscribe(value => Rating = value).AddTo(CompositeDisposable);
        // This counter follows the visual profile, unlike the other two, since the displayed
        // krobles may lag behind the real amount until the controller calls UpdateResourceNow.
        visualProfile.GetResourceValueStream(ResourceType.Krobles).Subscribe(value => SoftCurrency = value).AddTo(CompositeDisposable);
        profile.GetResourceValueStream(ResourceType.GoldKrobles).Subscribe(value => HardCurrency = value).AddTo(CompositeDisposable);
    }
}

/// <summary>The bar at the top, with the player's currencies and the back button.</summary>
public sealed partial class TopControlsContainerViewModel(TopControlsContainerModel model, IUIManager uiManager, ILogger log)
    : ViewModelBase<TopControlsContainerModel, TopControlsContainerViewModel>(model, log)
{
    public string Name => Model.Name;

    public string Rating => Model.Rating.ToString(CultureInfo.InvariantCulture);

    public string SoftCurrency => Model.SoftCurrency.ToString(CultureInfo.InvariantCulture);

    public string HardCurrency => Model.HardCurrency.ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// Lists the groups to show, in the fixed order below. With the back button and the settings on
    /// and both currencies off, the result is BackButton, SettingsButton; with all flags off, it is
    /// empty.
    /// </summary>
    public string[] ControlsGroups =>
    [
        .. new (string Group, bool IsShown)[]
        {
            ("BackButton", Model.ShowBackButton),
            ("SoftCurrencyPanel", Model.ShowSoftCurrenciesPanel),
            ("HardCurrencyPanel", Model.ShowHardCurrenciesPanel),
            ("SettingsButton", Model.ShowSettingsButton),
        }.Where(static entry => entry.IsShown).Select(static entry => entry.Group),
    ];

    public bool BackButtonAvailable => Model.ShowBackButton;

    public void BackButtonClickHandler()
    {
        // A click that arrives while the button is hidden must not close a view.
        if (BackButtonAvailable)
            Model.BackButtonClicked();
    }

    public void CurrencyShopSoftCurrencyClickHandler() => ShowShop(ClientStoreGroupType.SoftCurrency);

    public void CurrencyShopHardCurrencyClickHandler() => ShowShop(ClientStoreGroupType.HardCurrency);

    public void SettingsButtonClickHandler() => uiManager.ShowView<SettingsViewModel>();

    protected override void OnInitialize() =>
        Model.When(model => model.IsVisible).Subscribe(isVisible => IsShown = isVisible).AddTo(Model.CompositeDisposable);

    private void ShowShop(ClientStoreGroupType category)
    {
        new GameViewEventShopScreenOpen((int)ScreenType.TopPanel).Publish();
        // ShowView may return null, in which case there is no shop whose category could be set.
        // The event above is published either way.
        uiManager.ShowView<ShopViewModel, ShopModel>()?.SetCategory(category);
    }
}
