
namespace Lobby.Purchases;

/// <summary>The window in which the player confirms a purchase.</summary>
public interface IShopPurchasingModel
{
    /// <summary>Shows the good. Daily presents are taken at once.</summary>
    void SetGood(GoodData good);
}
