/*
 * Carries the choice of a game mode, the rewards of mode slots, the wait for a match and developer
 * commands. Requests that need an answer derive from RpcRequestPlayerMessage with the answer's
 * type as its argument; stickers, the queue, the match start and the cheat commands derive
 * straight from PlayerMessage and have no typed answer. Slots come with RefreshGmSlotsS2C, while
 * claiming a reward returns just the slot's next reward time, so the client has to update the slot
 * that it already holds.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Modes;
using Game.Common.Entities.Profile;

namespace Game.Common.Protocol;

// Messages for game modes, matchmaking and the commands of developers.
public abstract partial class PlayerMessage
{
    [ProtoSubtype(Type.ChangeGameModeC2S)]
    public sealed partial class ChangeGameModeC2S : RpcRequestPlayerMessage<ChangeGameModeS2C>
    {
        public GameModeCode GameMode;
    }

    [ProtoSubtype(Type.ChangeGameModeS2C)]
    public sealed partial class ChangeGameModeS2C : RpcPlayerMessage
    {
        /// <summary>
        /// Error is 0 and Ok is 1 in StatusCode, so an answer whose status was never set reads as a
        /// failure.
        /// </summary>
        public StatusCode Status;
    }

    [ProtoSubtype(Type.RefreshGmSlotsC2S)]
    public sealed partial class RefreshGmSlotsC2S : RpcRequestPlayerMessage<RefreshGmSlotsS2C>
    {
        /// <summary>Whether to send the profile, too.</summary>
        public bool SendProfile = true;
    }

    [ProtoSubtype(Type.RefreshGmSlotsS2C)]
    public sealed partial class RefreshGmSlotsS2C : RpcPlayerMessage
    {
        public GameModeSlotDto?[]? GameModeSlots;

        /// <summary>The reward for claiming a slot.</summary>
        public StuffRewardDescription? ClickReward;
    }

    [ProtoSubtype(Type.ClaimGmSlotRewardC2S)]
    public sealed partial class ClaimGmSlotRewardC2S : RpcRequestPlayerMessage<ClaimGmSlotRewardS2C>
    {
        /// <summary>
        /// The answer doesn't repeat the index, so the client has to remember which slot it claimed
        /// in order to apply UpdatedExpire.
        /// </summary>
        public int SlotIndex;
    }

    [ProtoSubtype(Type.ClaimGmSlotRewardS2C)]
    public sealed partial class ClaimGmSlotRewardS2C : RpcPlayerMessage
    {
        public StatusCode Status;
        public StuffRewardDescription?[]? Rewards;

        /// <summary>When the slot's next reward becomes available.</summary>
        public DateTime UpdatedExpire;
    }

    [ProtoSubtype(Type.MatchMakingShowStickerC2S)]
    public sealed partial class ShowStickerC2S : PlayerMessage
    {
        public MatchmakingStickerCode StickerId;
    }

    [ProtoSubtype(Type.MatchMakingShowStickerS2C)]
    public sealed partial class ShowStickerS2C : PlayerMessage
    {
        /// <summary>
        /// ShowStickerC2S holds just the sticker; this message adds the user, so that a receiver
        /// can tell who shows it.
        /// </summary>
        public long UserId;
        public MatchmakingStickerCode StickerId;
    }

    /// <summary>Lists all players who wait for the match. Replaces the previous list.</summary>
    [ProtoSubtype(Type.MatchMakingQueueChangedS2C)]
    public sealed partial class MatchMakingQueueChangedS2C : PlayerMessage
    {
        public UserProfileBattleEntry?[]? Players;
        public int League;
    }

    [ProtoSubtype(Type.StartMatchS2C)]
    public sealed partial class StartMatchS2C : PlayerMessage;

    [ProtoSubtype(Type.BattleBoosterOperationC2S)]
    public sealed partial class BattleBoosterOperationC2S : RpcRequestPlayerMessage<BattleBoosterOperationS2C>
    {
        public BattleBoosterType BoosterType;
        /// <summary>
        /// Activate is 0, so a request that leaves this unset asks for activation, not for nothing.
        /// </summary>
        public BattleBoosterOperationCode OperationCode;
    }

    [ProtoSubtype(Type.BattleBoosterOperationS2C)]
    public sealed partial class BattleBoosterOperationS2C : RpcPlayerMessage
    {
        public StatusCode Status;
    }

    [ProtoSubtype(Type.CheatMetaGameC2S)]
    public sealed partial class CheatMetaGameC2S : PlayerMessage
    {
        /// <summary>
        /// Value matters with ChangeBattleLocation and ChangeBattleLeague: for example,
        /// ChangeBattleLeague with 2 chooses league 2, and with -1 it drops that choice.
        /// </summary>
        public CheatMetaGameCommandCode Command;

        /// <summary>The location or the league, for the commands that choose one. A negative value resets the choice.</summary>
        public int Value;
    }

    [ProtoSubtype(Type.CheatDevModeCommandC2S)]
    public sealed partial class CheatDevModeCommandC2S : PlayerMessage
    {
        public DevModeGameToolCommandCode Command;
    }
}

public enum BattleBoosterOperationCode
{
    Activate = 0,
    Deactivate = 1,
}

public enum CheatMetaGameCommandCode
{
    Unknown = 0,
    ResetTutorial = 1,
    ResetHandAll = 2,
    HandAllCharacters = 3,
    HandAllInventory = 4,
    HandAllEquip = 5,
    ResetCharacters = 6,
    BoostResources = 7,
    BoostCharacters = 8,
    ChangeBattleLocation = 9,
    ChangeBattleLeague = 10,
}
