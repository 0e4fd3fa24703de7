using Game.Common.Protocol;

namespace Game.Common.Entities.Quest;

public enum UserQuestState : byte
{
    Unavailable = 0,
    Running = 1,

    /// <summary>The reward can be claimed.</summary>
    Completed = 2,

    /// <summary>The reward was claimed.</summary>
    Finished = 3,
}

/// <summary>A player's progress on one quest.</summary>
[ProtoRecord]
public partial struct UserQuestDto
{
    public int Id;
    public UserQuestState State;
    public int Counter;
}
