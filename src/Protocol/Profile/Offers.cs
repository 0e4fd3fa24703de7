using Core.Collections;
using Game.Common.Protocol;

namespace Game.Common.Entities.SpecialOffer
{
    public enum SpecialOfferState
    {
        PendingOffer = 0,
        Active = 1,
        Closed = 2,
        Finished = 3,
    }

    [ProtoRecord]
    public sealed partial class UserSpecialOfferSlotEntry : IDeepCloneable<UserSpecialOfferSlotEntry>
    {
        public int GroupId;
        public int GoodId;
        public SpecialOfferState State;

        /// <summary>When the offer expires, or when the next one may start if there is none.</summary>
        public DateTime ExpireTime;
    }

    [ProtoRecord]
    public sealed partial class UserSpecialOfferEntry : IDeepCloneable<UserSpecialOfferEntry>
    {
        public int CurrentMainGroup;
        public List<UserSpecialOfferSlotEntry>? Slots;

        /// <summary>The goods that each group has already offered. Once it has offered all that suit the player, the list starts again.</summary>
        public SortedDictionary<int, List<int>>? Groups;

        /// <summary>Slots that aren't active wait at least until this time.</summary>
        public DateTime PausedUntil;

        public DateTime GroupMainExpire;
    }
}

namespace Game.Common.Entities.DynamicShop
{
    /// <summary>The goods of the shop that change regularly.</summary>
    [ProtoRecord]
    public sealed partial class DynamicShopEntry : IDeepCloneable<DynamicShopEntry>
    {
        public DateTime ExpireTime;
        public List<int> GoodIds = [];
        public List<int> ShownGoodIds = [];
    }
}
