using Client.Rewards;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.StoreShop;

namespace Lobby.Shop;

/// <summary>A block of the shop. The first ten have the numbers of <see cref="StoreGroupType"/>.</summary>
public enum ClientStoreGroupType
{
    Undefined = 0,
    Offers = 1,
    DailyReward = 2,
    Chests = 3,
    SoftCurrency = 4,
    HardCurrency = 5,
    Skins = 6,
    KrobleMultipliers = 7,
    BpMultipliers = 8,
    Championships = 9,
    VipPassReward = 10,
    OffersMedium = 1001,
    AdvertisingReward = 1002,
    Bonuses = 1008,
    VipPass = 10000,
}

/// <summary>Something that the shop sells or gives away.</summary>
/// <param name="StuffData">What it brings.</param>
/// <param name="IsAvailable">Presents that were taken aren't.</param>
/// <param name="GroupType">Where it stands, by itself rather than together with others.</param>
/// <param name="Offer">For what is here for a time only.</param>
public sealed record GoodData(GoodDef GoodDef, StuffData? StuffData, bool IsAvailable, ClientStoreGroupType GroupType, SpecialOffer? Offer = null);

/// <param name="NeedRestartTimer">It isn't time yet.</param>
public readonly record struct ShopUpdateByTimerData(bool NeedRestartTimer, TimeSpan TimeUntilUpdate);

/// <summary>What there is to sell, for all players alike.</summary>
public interface IShopContext : IReactiveObject<IShopContext>, ICommunicationContext
{
    StoreGroupDef[] StoreGroupDefs { get; }

    /// <summary>Asks whether it is time for the next present, which then comes with the profile. Gives one answer or one error.</summary>
    IObservable<ShopUpdateByTimerData> UpdateShopByTimer(RewardTimerType rewardTimerType);

    IReadOnlySet<int> BattleBoostersGoodIds { get; }

    /// <summary>Finds what sells the level above.</summary>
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
