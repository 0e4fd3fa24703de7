using Game.Common.Definitions.Models.GameModes;
using Game.Common.Protocol;

namespace Game.Common.Entities.Modes;

public enum ClientGmSlotUnlockConditionType
{
    None = 0,

    /// <summary>Rules of the server that aren't shown.</summary>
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

    /// <summary>When an available slot is locked, or a locked one is unlocked; the maximum value for never.</summary>
    public DateTime LockOrUnlockTime;

    public ClientGmSlotUnlockConditionType UnlockCondition;
    public int UnlockAmount;

    /// <summary>When the next reward becomes available.</summary>
    public DateTime RewardExpireTime;

    /// <summary>When the slot changes to the next mode; the maximum value for never.</summary>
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
