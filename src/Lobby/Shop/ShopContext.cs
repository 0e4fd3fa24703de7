using Game.Common.Definitions;
using Game.Common.Definitions.Models.StoreShop;

namespace Lobby.Shop;

/// <param name="NeedRestartTimer">Whether the next present isn't due yet.</param>
public readonly record struct ShopUpdateByTimerData(bool NeedRestartTimer, TimeSpan TimeUntilUpdate);

/// <summary>The goods of the shop, which are the same for all players.</summary>
public interface IShopContext : IReactiveObject<IShopContext>, ICommunicationContext
{
    StoreGroupDef[] StoreGroupDefs { get; }

    /// <summary>Asks whether the next present is due, which then arrives with the profile. Yields one result or one error.</summary>
    IObservable<ShopUpdateByTimerData> UpdateShopByTimer(RewardTimerType rewardTimerType);

    IReadOnlySet<int> BattleBoostersGoodIds { get; }

    /// <summary>Finds the good that contains the next booster level.</summary>
    bool TryGetTreasuryBoosterGoodId(int currentBoosterLevel, out int goodId);
}

public sealed class ShopContext(IGameServerApi gameServerApi, IRoomController roomController, ILogger log)
    : ContextBase<IShopContext>(gameServerApi, roomController, log), IShopContext
{
    private readonly BaseDataFacade _definitions = BaseDataFacade.Instance;

    public StoreGroupDef[] StoreGroupDefs => _definitions.Shop.StoreGroupDefs;

    public IReadOnlySet<int> BattleBoostersGoodIds => _definitions.BattleBoosterModel.BoosterGoodIdsForShop;

    public IObservable<ShopUpdateByTimerData> UpdateShopByTimer(RewardTimerType rewardTimerType) => Ask(
        new PlayerMessage.CheckRewardTimerC2S { RewardTimerType = rewardTimerType },
        static reply => new ShopUpdateByTimerData(!reply.WasUpdated && reply.TimeUntilUpdate < TimeSpan.MaxValue, reply.TimeUntilUpdate),
        isBlocking: false);

    public bool TryGetTreasuryBoosterGoodId(int currentBoosterLevel, out int goodId)
    {
        goodId = _definitions.TreasuryModel.GetNextBoosterGoodId(currentBoosterLevel);
        return goodId != 0;
    }
}

internal static class StoreGroups
{
    public static ClientStoreGroupType ConvertStoreGroupType(this StoreGroupType type) => (ClientStoreGroupType)type;
}
