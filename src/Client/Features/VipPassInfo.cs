using Client.App;
using Client.Profile;
using Core.Rx;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.BattlePass;
using Game.Common.Entities.Ads;
using Game.Common.Entities.Room;

namespace Client.Features;

/// <summary>Tells whether the player has a VIP pass, or wants to buy one.</summary>
public interface IVipPassInfo : IReactiveObject<IVipPassInfo>, IDisposable
{
    bool IsVipPassActive { get; }

    /// <summary>Whether the lobby should offer the pass.</summary>
    bool IsUserWantVipPass { get; set; }

    void Initialize(IUserProfileController userProfile);
}

public sealed partial class VipPassInfo : ReactiveObject<IVipPassInfo>, IVipPassInfo
{
    private IDisposable? _licences;

    [Observable] public partial bool IsVipPassActive { get; private set; }

    [Observable] public partial bool IsUserWantVipPass { get; set; }

    public void Initialize(IUserProfileController userProfile)
    {
        ArgumentNullException.ThrowIfNull(userProfile);
        Dispose();
        _licences = userProfile.When(profile => profile.Licences)
            .StartWith(userProfile.Licences)
            .Subscribe(licences => IsVipPassActive = licences?.HasLicence(LicenceFlags.RoleVipPass) ?? false);
    }

    public void Dispose()
    {
        _licences?.Dispose();
        _licences = null;
    }
}

public static class VipPassExtensions
{
    /// <summary>Whether the player has watched exactly the number of videos after which the pass is offered.</summary>
    public static bool IsOfferDue(this VipPassDef? vipPass, AdRewardsEntry? rewards) =>
        vipPass is not null && (rewards?.Points.Values.Sum(static point => point.UsedCount) ?? 0) == vipPass.AdsWatchCountForOffer;

    /// <summary>Leaves a match for the lobby, where the pass is sold.</summary>
    public static void LeaveForShop(this IVipPassInfo vipPassInfo, IRoomController roomController)
    {
        ArgumentNullException.ThrowIfNull(vipPassInfo);
        ArgumentNullException.ThrowIfNull(roomController);
        vipPassInfo.IsUserWantVipPass = true;
        roomController.RoomJoin(RoomTypeCode.Meta);
    }
}
