/*
 * Entries that UserProfileEntry keeps per battle pass tier and per game mode slot, and its champ
 * entry. The marked classes are sent field by field in declaration order, so moving or inserting a
 * field changes the encoding.
 */
using Core.Collections;
using Game.Common.Protocol;

namespace Game.Common.Entities.BattlePass
{
    [ProtoRecord]
    public sealed partial class BattlePassTierEntry : IDeepCloneable<BattlePassTierEntry>
    {
        public bool IsFreeRewardReceived;
        public bool IsPaidRewardReceived;
    }
}

namespace Game.Common.Entities.Champ
{
    [ProtoRecord]
    public sealed partial class ProfileChampEntry : IDeepCloneable<ProfileChampEntry>
    {
        public short LeagueCur;
        public short LeagueMax;
        public int Mmr;
        public byte LastBoxId;
    }
}

namespace Game.Common.Entities.Modes
{
    [ProtoRecord]
    public sealed partial class UserGameModeSlotEntry : IDeepCloneable<UserGameModeSlotEntry>
    {
        public DateTime ExpireTime;
    }
}

namespace Game.Common.Entities.TrophyRoad
{
    /// <summary>
    /// Without the record attribute, no reader or writer is generated for it.
    /// </summary>
    public sealed record TrophyRoadSeasonEntry(int Id, DateTime StartsAt);
}
