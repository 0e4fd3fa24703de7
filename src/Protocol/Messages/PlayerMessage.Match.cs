using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.MatchResult;
using Game.Common.Entities.Treasury;
using Game.Common.Fight.Generated;

namespace Game.Common.Protocol;

// Messages of a running match, and its results.
public abstract partial class PlayerMessage
{
    /// <summary>The complete state of a match, for a player who is ready to receive it.</summary>
    [ProtoSubtype(Type.State)]
    public sealed partial class StateMsg : PlayerMessage
    {
        public EntityDtoBase?[]? EntityDtos;
    }

    /// <summary>The events since the last message.</summary>
    [ProtoSubtype(Type.Events)]
    public sealed partial class EventsMsg : PlayerMessage
    {
        public int EventsCount;

        /// <summary>The event records one after another, each with its type code but without an extension block.</summary>
        public byte[]? Events;

        /// <summary>The last frame of the receiver's input that the server has applied.</summary>
        public int LastSyncedFrameIdx;

        /// <summary>Returns the message to the pool after its use, because a match receives ten per second.</summary>
        public void GiveBack() => UsedMessages<EventsMsg>.Add(this);
    }

    [ProtoSubtype(Type.Ready)]
    public sealed partial class ReadyMsg : PlayerMessage
    {
        public NetEventDtoBase?[]? NetControllersEventDtos;
        public bool IsReadyForState;

        /// <summary>Returns the message to the pool after its use, because a server receives ten per second from thousands of players.</summary>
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

        /// <summary>The treasury after it has paid the reward.</summary>
        public TreasuryEntry? UpdatedTreasury;

        public StuffRewardDescription?[]? QuestRewards;
    }
}
