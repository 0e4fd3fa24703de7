using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Quest;

namespace Game.Common.Protocol;

// Messages for the progress and the rewards of quests, which are defined in the game design.
public abstract partial class PlayerMessage
{
    [ProtoSubtype(Type.QuestGetAllC2S)]
    public sealed partial class QuestGetAllC2S : RpcRequestPlayerMessage<QuestGetAllS2C>;

    [ProtoSubtype(Type.QuestGetAllS2C)]
    public sealed partial class QuestGetAllS2C : RpcPlayerMessage
    {
        public UserQuestDto[]? UserQuests;
    }

    [ProtoSubtype(Type.QuestUpdatedS2C)]
    public sealed partial class QuestUpdatedS2C : PlayerMessage
    {
        public UserQuestDto UserQuest;
    }

    [ProtoSubtype(Type.QuestRewardsS2C)]
    public sealed partial class QuestRewardsS2C : PlayerMessage
    {
        public StuffRewardDescription?[]? Rewards;
    }

    [ProtoSubtype(Type.QuestFinishC2S)]
    public sealed partial class QuestFinishC2S : RpcRequestPlayerMessage<QuestFinishS2C>
    {
        public int QuestId;
    }

    [ProtoSubtype(Type.QuestFinishS2C)]
    public sealed partial class QuestFinishS2C : RpcPlayerMessage
    {
        public StuffRewardDescription?[]? Rewards;
    }

    /// <summary>Reports an action that the server can't see itself. It gets no reply, so its request id stays 0.</summary>
    [ProtoSubtype(Type.QuestTriggerSpecialC2S)]
    public sealed partial class QuestTriggerSpecialC2S : RpcPlayerMessage
    {
        public SpecialQuestType QuestType;
        public int ObjectIdEx;
        public int Value;
        public int Count;
    }
}
