/*
 * Tells the shop's card whether the player holds the VIP pass and whether the battle pass comes
 * with it. The model works out both answers from the profile's licences and repeats this when they
 * change. An active pass is judged by the licences held; without one, the subscription plans in
 * the definitions are checked through the extension method.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.BattlePass;
using Game.Common.Definitions.Models.Licence;

namespace Lobby.Shop;

/// <summary>The card of the VIP pass in the shop.</summary>
public sealed partial class VipPassShopModel(IUserProfileController profile, ILogger log) : ModelBase<VipPassShopModel>(log)
{
    [Observable] public partial bool IsVipPassActive { get; private set; }

    /// <summary>Whether the VIP pass includes the battle pass.</summary>
    [Observable] public partial bool IsSubscriptionContainsBattlePath { get; private set; }

    protected override void OnInitialize() =>
        CompositeDisposable.Follow(profile, profile => profile.Licences, UpdateSubscriptionInfo);

    private void UpdateSubscriptionInfo(LicenceData licences)
    {
        IsVipPassActive = licences.HasLicence(LicenceFlags.RoleVipPass);
        var definitions = BaseDataFacade.Instance;
        // Without a pass, a single plan that lacks the battle pass makes this false, while an
        // empty list of plans makes it true.
        IsSubscriptionContainsBattlePath = IsVipPassActive
            ? licences.HasLicence(LicenceFlags.RoleKroblePass) || licences.GetSubscriptionModifier() == 0
            : definitions.VipPass.VipPassSubscriptionPlans.All(plan => plan.CheckIsVipContainsBP(definitions));
    }
}

public static class VipPassSubscriptionPlanExtensions
{
    /// <summary>Whether the plan includes the battle pass.</summary>
    public static bool CheckIsVipContainsBP(this VipPassSubscriptionPlan plan, BaseDataFacade facade)
    {
        ArgumentNullException.ThrowIfNull(plan);
        ArgumentNullException.ThrowIfNull(facade);
        var stuff = facade.StuffDefs[facade.Shop.GetGoodById(plan.GoodId).StuffId];
        // Stuff that is not a licence gives false before its EntityId is looked up among the
        // licences.
        return stuff.TypeId == StuffTypeCode.Licence && facade.LicenceDefs[stuff.EntityId].Flags.Aggregate().IsSet(LicenceFlags.RoleKroblePass);
    }
}
