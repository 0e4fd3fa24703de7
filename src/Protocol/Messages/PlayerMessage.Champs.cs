/*
 * Carries a player's championship state. The client asks with GetChampInfoC2S, whose type argument
 * ties it to GetChampInfoS2C, and the two flags of the request choose how much the answer holds.
 * The messages for a changed place, a finished championship and an unlock derive straight from
 * PlayerMessage, so they belong to no typed request and a receiver can't wait for them as answers.
 */
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Champ;

namespace Game.Common.Protocol;

// Championships. A league is an index into the season's list.
public abstract partial class PlayerMessage
{
    [ProtoSubtype(Type.GetChampInfoC2S)]
    public sealed partial class GetChampInfoC2S : RpcRequestPlayerMessage<GetChampInfoS2C>
    {
        public bool WithUsers;
        /// <summary>
        /// Leaving this false makes Def in the answer null; setting it doesn't guarantee a value,
        /// because locked championships also give null.
        /// </summary>
        public bool WithDefs;
    }

    [ProtoSubtype(Type.GetChampInfoS2C)]
    public sealed partial class GetChampInfoS2C : RpcPlayerMessage
    {
        public bool IsLocked;
        public long ChampUid;
        public bool IsRunning;
        public TimeSpan TimeLeft;
        public short League;
        public ChampBinUserEntry?[]? Users;

        /// <summary>Null if not requested, or if the championships are locked for the player.</summary>
        public ClientChampSeasonInfo? Def;

        public short TopLeague;
    }

    [ProtoSubtype(Type.ChampPlaceChangedS2C)]
    public sealed partial class ChampPlaceChangedS2C : PlayerMessage
    {
        public long ChampUid;
        public int PlaceOld;
        public int PlaceNew;
        public short League;
        public ChampBinUserEntry?[]? Users;
        public ClientChampSeasonInfo? ClientDef;
    }

    [ProtoSubtype(Type.ChampFinishedS2C)]
    public sealed partial class ChampFinishedS2C : PlayerMessage
    {
        public long ChampUid;
        public short League;
        public ChampBinUserEntry?[]? Users;
        public ClientChampSeasonInfo? Def;
        public StuffRewardDescription?[]? Rewards;
    }

    [ProtoSubtype(Type.ChampUnlockedS2C)]
    public sealed partial class ChampUnlockedS2C : PlayerMessage;
}
