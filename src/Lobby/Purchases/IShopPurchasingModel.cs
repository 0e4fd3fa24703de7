
namespace Lobby.Purchases;

/// <summary>The window that asks before something is bought.</summary>
public interface IShopPurchasingModel
{
    /// <summary>Presents are taken at once.</summary>
    void SetGood(GoodData good);
}
