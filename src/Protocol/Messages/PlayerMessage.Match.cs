using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.MatchResult;
using Game.Common.Entities.Treasury;
using Game.Common.Fight.Generated;

namespace Game.Common.Protocol;

// The envelopes of a running match, and its end.
public abstract partial class PlayerMessage
{
    /// <summary>The whole match for one player who is ready for it.</summary>
    [ProtoSubtype(Type.State)]
    public sealed partial class StateMsg : PlayerMessage
    {
        public EntityDtoBase?[]? EntityDtos;
    }

    /// <summary>What happened since the last message.</summary>
    [ProtoSubtype(Type.Events)]
    public sealed partial class EventsMsg : PlayerMessage
    {
        public int EventsCount;

        /// <summary>Event records back to back, each with its code and without a block around it.</summary>
        public byte[]? Events;

        /// <summary>The last frame of the receiver's input that the server has applied.</summary>
        public int LastSyncedFrameIdx;

        /// <summary>For a receiver that is done with it: a later one comes in its place. A match brings ten a second.</summary>
        public void GiveBack() => UsedMessages<EventsMsg>.Add(this);
    }

    [ProtoSubtype(Type.Ready)]
    public sealed partial class ReadyMsg : PlayerMessage
    {
        public NetEventDtoBase?[]? NetControllersEventDtos;
        public bool IsReadyForState;

        /// <summary>The same for a server: thousands of players send ten a second.</summary>
        public void GiveBack()
        {
            NetControllersEventDtos = null;
            UsedMessages<ReadyMsg>.Add(this);
        }
    }

    [ProtoSubtype(Type.ClosingPvPRoom)]
    public sealed partial class MatchResultsS2C : PlayerMessage
    {
        public PlayerMatchResultDto?[]? Results;
        public PlayerMatchRewardDto? Reward;

        /// <summary>After the reward was taken from it.</summary>
        public TreasuryEntry? UpdatedTreasury;

        public StuffRewardDescription?[]? QuestRewards;
    }
}
