using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Room;

namespace Game.Common.Protocol;

// Messages for entering and leaving rooms, and for the initial state.
public abstract partial class PlayerMessage
{
    [ProtoSubtype(Type.JoinRoomC2S)]
    public sealed partial class JoinRoomC2S : PlayerMessage
    {
        /// <summary><c>Null</c> requests the player's default room.</summary>
        public RoomTypeCode RequestedRoomType;

        /// <summary>Requests one specific room, by its text form. The server ignores it.</summary>
        public string? Descriptor;
    }

    /// <summary>Tells the client which room the player is in now.</summary>
    [ProtoSubtype(Type.JoinRoomS2C)]
    public sealed partial class JoinRoomS2C : PlayerMessage
    {
        public RoomExtendDescriptor? Descriptor;

        [NotSent(SubtypeOf = nameof(Descriptor))] public RoomExtendDescriptor.Type RoomExtendDescriptorTypeCode;
    }

    /// <summary>Reports that the client has built the room.</summary>
    [ProtoSubtype(Type.EnterRoomC2S)]
    public sealed partial class EnterRoomC2S : PlayerMessage;

    [ProtoSubtype(Type.EnterRoomS2C)]
    public sealed partial class EnterRoomS2C : PlayerMessage;

    /// <summary>Removes the player from the room.</summary>
    [ProtoSubtype(Type.QuitRoomS2C)]
    public sealed partial class QuitRoomS2C : PlayerMessage
    {
        public QuitRoomReason Reason;
    }

    [ProtoSubtype(Type.InitialStateC2S)]
    public sealed partial class InitialStateC2S : RpcRequestPlayerMessage<InitialStateS2C>;

    [ProtoSubtype(Type.InitialStateS2C)]
    public sealed partial class InitialStateS2C : RpcPlayerMessage
    {
        public DateTime ServerDatetime;
        public ZoviGameModeDto?[]? LocationsByGameModes;
        public DateTime TrophyRoadSeasonEnding;
        public int BattlePassSeasonId;
        public int PrivacyPolicyVersion;
        public WarmupCommonResourceCode WarmupCommonResource;
        public string? ReferralCode;
        public int ReferralCodeMaxActivationsPerWeek;

        /// <summary>The offset of the server's clock from UTC.</summary>
        public TimeSpan BoxTimeOffset;
    }
}

/// <summary>A game mode that the server offers.</summary>
[ProtoRecord]
public sealed partial class ZoviGameModeDto
{
    public GameModeCode Mode;

    /// <summary>Whether the mode is offered but not shown.</summary>
    public bool IsHidden;

    public int[]? Locations;
}

public enum WarmupCommonResourceCode
{
    IgnoreWarmupCommonResource = 1,
    WarmupCommonResource = 2,
}

public enum QuitRoomReason
{
    PvPLogicError = 1,
    EnteringTimeoutExceeded = 2,
    CriticalPing = 3,
    RoomInitializationFailed = 4,
    ServerUnavailable = 5,
    UserNotAllowed = 6,
}
