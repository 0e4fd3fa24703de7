using System.ComponentModel.DataAnnotations;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.BattlePass;

[ProtoRecord]
public partial class VipPassDef
{
    /// <summary>Needs a plan with the season pass and one without it. Screens show only the first of each.</summary>
    public VipPassSubscriptionPlan[] VipPassSubscriptionPlans;

    /// <summary>Required, but no screen offers it.</summary>
    public VipPassSubscriptionPlan SingleOfferSubscriptionPlan;

    /// <summary>The pass is offered when the player has watched exactly this many reward videos today.</summary>
    public int AdsWatchCountForOffer;
}

[ProtoRecord]
public partial class VipPassSubscriptionPlan
{
    [Range(1, int.MaxValue)] public int GoodId;

    /// <summary>Must be the number of days that the good brings.</summary>
    public int Days;
}
