/*
 * State of the reward features that UserProfileEntry embeds: daily goods, ads, comeback, referral
 * and login rewards. Each class here is a record sent in declaration order, so reordering fields
 * changes the encoding. Deep copies are generated and go down into the nested entries.
 */
using Core.Collections;
using Game.Common.Definitions.Enums;
using Game.Common.Protocol;

namespace Game.Common.Entities.DailyReward
{
    [ProtoRecord]
    public sealed partial class DailyRewardEntry : IDeepCloneable<DailyRewardEntry>
    {
        /// <summary>
        /// UserProfileEntry holds two entries of this class, the daily and the VIP one, so a change
        /// to these fields affects both.
        /// </summary>
        public int GoodId;
        public bool IsAvailable;
        public DateTime ExpireTime;
        public int ShownCount;
    }
}

namespace Game.Common.Entities.Ads
{
    [ProtoRecord]
    public sealed partial class AdRewardPointEntry : IDeepCloneable<AdRewardPointEntry>
    {
        /// <summary>The number of videos watched since the last reset.</summary>
        public int UsedCount;
    }

    [ProtoRecord]
    public sealed partial class AdRewardsEntry : IDeepCloneable<AdRewardsEntry>
    {
        /// <summary>
        /// Starts empty and must not be set to null, because copying throws for null in a member
        /// that isn't declared nullable.
        /// </summary>
        public SortedDictionary<AdRewardPointCode, AdRewardPointEntry> Points = [];

        /// <summary>When the counts are reset.</summary>
        public DateTime UpdateTime;

        /// <summary>The index of the next gift in <c>AdsDef.StoreGiftGoodIds</c>.</summary>
        public int CurrentStoreGift;
    }
}

namespace Game.Common.Entities.ComebackReward
{
    [ProtoRecord]
    public sealed partial class ComebackRewardEntry : IDeepCloneable<ComebackRewardEntry>
    {
        public DateTime LastLogin;
        public bool IsAvailable;
        public int ReceivedCount;
    }
}

namespace Game.Common.Entities.ReferralBonuses
{
    [ProtoRecord]
    public sealed partial class ReferralBonusActivationEntry : IDeepCloneable<ReferralBonusActivationEntry>
    {
        public DateTime CreatedAt;
        public bool IsReceived;
    }

    [ProtoRecord]
    public sealed partial class ReferralBonusEntry : IDeepCloneable<ReferralBonusEntry>
    {
        public bool IsOtherCodeActivated;
        /// <summary>
        /// Must not be null either, for the same reason as the ad points.
        /// </summary>
        public SortedDictionary<long, ReferralBonusActivationEntry> OwnCodeActivations = [];
    }
}

namespace Game.Common.Entities.LoginReward
{
    /// <summary>A reward can be claimed while <see cref="LastRewardTotal"/> is below <see cref="TotalLoginDays"/>.</summary>
    [ProtoRecord]
    public sealed partial class DailyLoginRewardEntry : IDeepCloneable<DailyLoginRewardEntry>
    {
        /// <summary>
        /// With 5 here and 4 in LastRewardTotal a reward can be claimed; once both are 5, none is
        /// left.
        /// </summary>
        public int TotalLoginDays;
        public int ConsecutiveLoginDays;
        public int LastRewardTotal;
        public int LastRewardConsecutive;
    }
}
