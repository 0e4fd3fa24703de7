/*
 * Presents a ShopCategoryModel as a tab with a name, an icon and a free marker, and passes clicks
 * back to the model.
 */
namespace Lobby.Shop;

public sealed partial class ShopCategoryViewModel(ShopCategoryModel model, ILogger log, ILocalizer localizer)
    : ViewModelBase<ShopCategoryModel, ShopCategoryViewModel>(model, log)
{
    public bool IsActive => Model.IsActive;

    /// <summary>
    /// The key is built from the enum name without separators, so SoftCurrency gives
    /// "SOFTCURRENCY_LABEL". Renaming an enum value therefore requires a new localization key.
    /// </summary>
    public string NameLabel => localizer.Localize($"{Model.CategoryType.ToString().ToUpperInvariant()}_LABEL");

    public string Icon => Model.CategoryType switch
    {
        ClientStoreGroupType.Offers => "offer",
        ClientStoreGroupType.DailyReward => "gift",
        ClientStoreGroupType.Chests => "chest_regular",
        ClientStoreGroupType.Skins => "costume",
        ClientStoreGroupType.Bonuses => "multiply_2",
        ClientStoreGroupType.SoftCurrency => "krobles_small",
        ClientStoreGroupType.HardCurrency => "gold_krobles_small",
        _ => "menu_shop",
    };

    /// <summary>All free goods are on the same tab.</summary>
    public bool IsMarkerActive => Model.IsFreeMarkerAvailable && Model.CategoryType == ClientStoreGroupType.DailyReward;

    public void ClickOnCategory() => Model.ClickOnSection();
}
