/*
 * Defines the base of the message family, the numbers of its messages and the pairing of requests
 * with replies. A concrete message is a class nested in PlayerMessage, tied to one member of Type
 * by its ProtoSubtype attribute; Children then lists the classes registered for the family.
 * Messages that need an answer derive from RpcRequestPlayerMessage, which fixes the reply's class
 * at compile time, and both sides inherit RequestId from RpcPlayerMessage. Other messages derive
 * from PlayerMessage directly and carry only PacketId.
 */
namespace Game.Common.Protocol;

/// <summary>
/// Everything that client and servers say to each other. The suffix of a message tells its ends: C the client, F the front server
/// that holds its connection, S the game server behind it, A2A either.
/// </summary>
[ProtoFamily(30, typeof(Type))]
public abstract partial class PlayerMessage
{
    /// <summary>The sender's running number; the link sets it.</summary>
    public int PacketId;

    /// <summary>The class of each message.</summary>
    public static IReadOnlyCollection<System.Type> Children { get; } =
        [.. ProtoFamily<PlayerMessage>.Registered.Select(static message => message.Type)];

    /// <summary>
    /// Each number must be unique and fit a byte. A request usually has the number just before its
    /// reply, as with 150 and 151, but neighbours aren't always a pair. Inside PlayerMessage this
    /// enum hides System.Type, which is why Children spells out the full name.
    /// </summary>
    public enum Type : byte
    {
        /// <summary>
        /// The enum's default, so a value that was never set names no message.
        /// </summary>
        Undefined = 0,
        /// <summary>
        /// One number serves both directions, so there is no separate reply member.
        /// </summary>
        PingDtoA2A = 1,
        ClientIdentityC2F = 2,
        ClientIdentityF2C = 3,
        /// <summary>
        /// This member and the next three have no direction suffix, so their names don't tell who
        /// sends them.
        /// </summary>
        Events = 5,
        State = 6,
        Ready = 7,
        ClosingPvPRoom = 8,
        AuthC2S = 10,
        AuthS2C = 11,
        UserInfoC2S = 12,
        UserInfoS2C = 13,
        AccountChangeS2C = 14,
        AccountSignInC2S = 15,
        AccountSignInS2C = 16,
        AccountLinkC2S = 17,
        AccountLinkS2C = 18,
        AccountDeleteC2S = 19,
        AccountDeleteS2C = 20,
        InAppPurchaseInternalC2S = 24,
        InAppPurchaseInternalS2C = 25,
        /// <summary>
        /// Followed by another C2S member, not by a reply: 26 and 27 have no S2C counterpart.
        /// </summary>
        SkipSpecialOfferStateC2S = 26,
        GetUpdateSpecialOfferC2S = 27,
        /// <summary>
        /// Joining and entering have C2S and S2C members, but their classes aren't RPC messages, so
        /// nothing in them links an answer to a particular request.
        /// </summary>
        JoinRoomC2S = 30,
        JoinRoomS2C = 31,
        EnterRoomC2S = 32,
        EnterRoomS2C = 33,
        /// <summary>
        /// Has no C2S counterpart; the message carries a QuitRoomReason instead of answering a
        /// request.
        /// </summary>
        QuitRoomS2C = 34,
        GetProfileC2S = 40,
        GetProfileS2C = 41,
        /// <summary>
        /// Has no C2S counterpart. ProfileResources.Apply adds its differences to the known
        /// amounts, so applying one message twice would count the gains twice, except for an
        /// initial profile.
        /// </summary>
        ChangeProfileS2C = 42,
        SetTutorialShownC2S = 43,
        SetTutorialShownS2C = 44,
        ChangeNameC2S = 45,
        ChangeNameS2C = 46,
        GetTrophyRoadRewardC2S = 47,
        GetTrophyRoadRewardS2C = 48,
        InitialStateC2S = 49,
        InitialStateS2C = 50,
        SaveCompletedScenarioC2S = 51,
        GetBattlePassRewardC2S = 52,
        GetBattlePassRewardS2C = 53,
        UpdateShownBattlePassSeasonC2S = 54,
        UpdateShownBattlePassSeasonS2C = 55,
        UpdateCharacterC2S = 56,
        UpdateCharacterS2C = 57,
        TryCharacterC2S = 58,
        TryCharacterS2C = 59,
        CheckTreasuryTimerC2S = 61,
        CheckTreasuryTimerS2C = 62,
        SkipMetaTutorialC2S = 63,
        SkipMetaTutorialS2C = 64,
        SelectInventoryC2S = 65,
        SelectInventoryS2C = 66,
        UpgradeInventoryItemC2S = 67,
        UpgradeInventoryItemS2C = 68,
        CheckRewardTimerC2S = 70,
        CheckRewardTimerS2C = 71,
        AcceptPrivacyPolicyC2S = 72,
        AcceptPrivacyPolicyS2C = 73,
        ActivateBonusCodeC2S = 74,
        ActivateBonusCodeS2C = 75,
        ClaimTutorialRewardC2S = 76,
        ClaimTutorialRewardS2C = 77,
        SetAvatarC2S = 78,
        SetAvatarS2C = 79,
        MatchMakingShowStickerC2S = 80,
        MatchMakingShowStickerS2C = 81,
        MatchMakingQueueChangedS2C = 82,
        StartMatchS2C = 83,
        BattleBoosterOperationC2S = 84,
        BattleBoosterOperationS2C = 85,
        QuestGetAllC2S = 90,
        QuestGetAllS2C = 91,
        QuestUpdatedS2C = 92,
        QuestRewardsS2C = 93,
        QuestFinishC2S = 94,
        QuestFinishS2C = 95,
        QuestTriggerSpecialC2S = 96,
        ChangeGameModeC2S = 100,
        ChangeGameModeS2C = 101,
        RefreshGmSlotsC2S = 102,
        RefreshGmSlotsS2C = 103,
        ClaimGmSlotRewardC2S = 104,
        ClaimGmSlotRewardS2C = 105,
        RefillTreasuryC2S = 110,
        RefillTreasuryS2C = 111,
        ClaimExtraQuestC2S = 112,
        ClaimExtraQuestS2C = 113,
        ClaimStoreGiftC2S = 114,
        ClaimStoreGiftS2C = 115,
        CheckAdTimerC2S = 116,
        CheckAdTimerS2C = 117,
        ClaimBattleBonusC2S = 118,
        ClaimBattleBonusS2C = 119,
        GetChampInfoC2S = 120,
        GetChampInfoS2C = 121,
        ChampPlaceChangedS2C = 122,
        ChampFinishedS2C = 123,
        ChampUnlockedS2C = 124,
        TeamInviteCreateOrJoinC2S = 150,
        TeamInviteCreateOrJoinS2C = 151,
        TeamInviteLeaveC2S = 152,
        TeamInviteLeaveS2C = 153,
        TeamInviteSetStatusC2S = 154,
        TeamInviteSetStatusS2C = 155,
        /// <summary>
        /// Not a pair with 157 in the RPC sense: neither class has a RequestId.
        /// </summary>
        TeamInviteCheckIsTeamMemberStatusC2S = 156,
        TeamInviteChangeS2C = 157,
        TeamInviteKickC2S = 160,
        TeamInviteKickS2C = 161,
        GetAnotherUserProfileC2S = 170,
        GetAnotherUserProfileS2C = 171,
        ClaimComebackRewardC2S = 172,
        ClaimComebackRewardS2C = 173,
        ClaimReferralRewardC2S = 174,
        ClaimReferralRewardS2C = 175,
        ClaimDailyLoginRewardC2S = 176,
        ClaimDailyLoginRewardS2C = 177,
        ConvertUniversalCardsC2S = 178,
        ConvertUniversalCardsS2C = 179,
        CheatMetaGameC2S = 201,
        CheatDevModeCommandC2S = 202,
        FcmTokenChangeC2S = 250,
        /// <summary>
        /// The highest number in use; a byte leaves 252 to 255 above it.
        /// </summary>
        ServerErrorF2C = 251,
    }
}

/// <summary>A reply: it belongs to the request with its number and to nobody else.</summary>
public abstract class RpcPlayerMessage : PlayerMessage
{
    /// <summary>Fresh for a request whose reply is waited for, 0 otherwise.</summary>
    public int RequestId;
}

/// <summary>A request, and the class of its reply.</summary>
public abstract class RpcRequestPlayerMessage<TResponse> : RpcPlayerMessage
    where TResponse : RpcPlayerMessage;
