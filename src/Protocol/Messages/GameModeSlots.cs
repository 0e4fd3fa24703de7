using Game.Common.Definitions.Models.GameModes;
using Game.Common.Protocol;

namespace Game.Common.Entities.Modes;

public enum ClientGmSlotUnlockConditionType
{
    None = 0,

    /// <summary>The server's own rules; nothing to show.</summary>
    HiddenLogic = 1,

    Timer = 2,
    Reputation = 3,
}

/// <summary>One slot of the mode selection.</summary>
[ProtoRecord]
public sealed partial class GameModeSlotDto
{
    public int Index;
    public GameModeCode CurrentGameMode;
    public bool IsAvailable;

    /// <summary>When an available slot locks, or a locked one opens.</summary>
    public DateTime LockOrUnlockTime;

    public ClientGmSlotUnlockConditionType UnlockCondition;
    public int UnlockAmount;

    /// <summary>Once past, a reward waits.</summary>
    public DateTime RewardExpireTime;

    /// <summary>When the next mode takes the slot.</summary>
    public DateTime SwitchTime;

    public bool ShowAllGameModes;
    public GameModeSlotScheduleItemDto?[]? NextModes;
}

[ProtoRecord]
public sealed partial class GameModeSlotScheduleItemDto
{
    public GameModeCode GameMode;
    public DateTime ActivationTime;
}
