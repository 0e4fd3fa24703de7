using System.ComponentModel.DataAnnotations;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.BattlePass;

[ProtoRecord]
public partial class VipPassDef
{
    /// <summary>In display order.</summary>
    public VipPassSubscriptionPlan[] VipPassSubscriptionPlans;

    public VipPassSubscriptionPlan SingleOfferSubscriptionPlan;

    /// <summary>The pass is offered when the player has watched exactly this many reward videos today.</summary>
    public int AdsWatchCountForOffer;
}

[ProtoRecord]
public partial class VipPassSubscriptionPlan
{
    [Range(1, int.MaxValue)] public int GoodId;
    public int Days;
}
