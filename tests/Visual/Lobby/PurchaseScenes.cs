using Autofac;
using Client.Features;
using Client.Rewards;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Entities.Profile;
using Game.Common.Entities.SpecialOffer;
using Lobby.Purchases;

namespace Visual.Lobby;

/// <summary>The window for a good that the player can't afford. The detail is the number of the good.</summary>
public sealed class NotEnoughCurrencyScene : LobbyScene
{
    private const int Jitters = 312;

    public override void Open(VisualStage stage) => stage.Manager.ShowView<NotEnoughCurrencyViewModel, NotEnoughCurrencyModel>()!
        .InitializeFromData(BaseDataFacade.Instance.Shop.GetGoodById(int.TryParse(Detail, out var id) ? id : Jitters));
}

/// <summary>The lobby with an offer that opens by itself. With the detail "seen", it has already done so.</summary>
public sealed class OfferPanelScene : TitleScreenScene
{
    private const int StarterPack = 91;

    public override void Register(ContainerBuilder builder)
    {
        base.Register(builder);
        builder.RegisterBuildCallback(container =>
        {
            if (Detail == "seen")
                container.Resolve<IOfferStateModel>().SetLastOfferShowTime(StarterPack, DateTime.UtcNow);
        });
    }

    protected override UserProfileEntry CreateProfile()
    {
        var profile = base.CreateProfile();
        profile.SpecialOffer = new()
        {
            Slots = [new() { GoodId = StarterPack, State = SpecialOfferState.Active, ExpireTime = DateTime.UtcNow.AddHours(5.2) }],
        };
        return profile;
    }
}

/// <summary>The window for buying a good, whose number is the detail. Special offers are still valid for some time.</summary>
public sealed class ShopPurchasingScene : LobbyScene
{
    private const int BigChest = 22;

    private ILifetimeScope _container = null!;

    public override void Register(ContainerBuilder builder)
    {
        base.Register(builder);
        builder.RegisterBuildCallback(container => _container = container);
    }

    public override void Open(VisualStage stage)
    {
        var shop = BaseDataFacade.Instance.Shop;
        var good = shop.GetGoodById(int.TryParse(Detail, out var id) ? id : BigChest);
        SpecialOffer? offer = null;
        if (shop.SpecialOfferExists(good.Id))
        {
            offer = new();
            offer.Update(new() { GoodId = good.Id, State = SpecialOfferState.Active, ExpireTime = DateTime.UtcNow.AddHours(38) }, new());
        }
        stage.Manager.ShowView<ShopPurchasingViewModel, ShopPurchasingModel>()!.SetGood(new(
            good,
            _container.Resolve<IStuffExtractorService>().GetData(good.StuffId, good.Amount),
            IsAvailable: true,
            offer is null ? ClientStoreGroupType.Undefined : good.Size == GoodSize.Large ? ClientStoreGroupType.Offers : ClientStoreGroupType.OffersMedium,
            offer));
    }
}
