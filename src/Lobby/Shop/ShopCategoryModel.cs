/*
 * Holds the state of one shop tab and reports clicks on it. InitializeFromData must run first,
 * because it creates the subject behind OnCategorySelected and starts following the daily present
 * and the video rewards. Either of them can switch on the free marker.
 */
using Core.Rx.IoC;
using Game.Common.Definitions.Enums;
using Lobby.Gifts;

namespace Lobby.Shop;

/// <summary>A tab of the shop.</summary>
public sealed partial class ShopCategoryModel(IUserProfileController profile, IRoomController roomController, ILogger log)
    : ModelBase<ShopCategoryModel>(log)
{
    /// <summary>
    /// Created in OnInitialize, so neither a click nor a subscription is possible before. It ends
    /// with the CompositeDisposable.
    /// </summary>
    private ISubject<ShopCategoryModel> _onCategorySelected = null!;

    [Observable] public partial ClientStoreGroupType CategoryType { get; private set; }

    /// <summary>Whether the tab is selected.</summary>
    [Observable] public partial bool IsActive { get; set; }

    /// <summary>Whether the player can take the daily present or one for a video. The present for VIPs doesn't count.</summary>
    [Observable] public partial bool IsFreeMarkerAvailable { get; private set; }

    public IObservable<ShopCategoryModel> OnCategorySelected => _onCategorySelected;

    public void InitializeFromData(ClientStoreGroupType groupType)
    {
        Initialize();
        CategoryType = groupType;
    }

    public void ClickOnSection() => _onCategorySelected.OnNext(this);

    protected override void OnInitialize()
    {
        _onCategorySelected = RxExtensions.CreateSubject<ShopCategoryModel>().AddTo(CompositeDisposable);
        // Null outside a room. The marker then depends on the daily present alone.
        var gifts = roomController.Room?.RequestContext<IBonusGiftContext>();
        CompositeDisposable.Follow(profile, profile => profile.DailyReward, _ => UpdateMarker());
        gifts?.When(gifts => gifts.AdRewardsEntry).Subscribe(_ => UpdateMarker()).AddTo(CompositeDisposable);

        void UpdateMarker() => IsFreeMarkerAvailable =
            gifts?.HasVideoLeft(AdRewardPointCode.StoreGifts) == true || profile.DailyReward is { IsAvailable: true };
    }
}
