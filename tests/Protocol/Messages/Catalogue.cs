namespace Protocol.Tests.Messages;

/// <summary>What peers rely on: the code of each message, its name and the count of its members, and the reply to each request.</summary>
internal static class Catalogue
{
    public const string Text = """
        1 PingDtoA2A 3
        2 ClientIdentityC2F 14 -> 3 ClientIdentityF2C 3
        5 EventsMsg 4
        6 StateMsg 2
        7 ReadyMsg 3
        8 MatchResultsS2C 5
        10 AuthC2S 4 -> 11 AuthS2C 7
        12 UserInfoC2S 4 -> 13 UserInfoS2C 3
        14 AccountChangeS2C 3
        15 AccountSignInC2S 5 -> 16 AccountSignInS2C 5
        17 AccountLinkC2S 5 -> 18 AccountLinkS2C 4
        19 AccountDeleteC2S 2 -> 20 AccountDeleteS2C 3
        24 InAppPurchaseInternalC2S 3 -> 25 InAppPurchaseInternalS2C 4
        26 SkipSpecialOfferStateC2S 2
        27 GetUpdateSpecialOfferC2S 1
        30 JoinRoomC2S 3
        31 JoinRoomS2C 2
        32 EnterRoomC2S 1
        33 EnterRoomS2C 1
        34 QuitRoomS2C 2
        40 GetProfileC2S 2 -> 41 GetProfileS2C 3
        42 ChangeProfileS2C 5
        43 SetTutorialShownC2S 2 -> 44 SetTutorialShownS2C 2
        45 ChangeNameC2S 3 -> 46 ChangeNameS2C 3
        47 GetTrophyRoadRewardC2S 3 -> 48 GetTrophyRoadRewardS2C 4
        49 InitialStateC2S 2 -> 50 InitialStateS2C 11
        51 SaveCompletedScenarioC2S 2
        52 GetBattlePassRewardC2S 4 -> 53 GetBattlePassRewardS2C 4
        54 UpdateShownBattlePassSeasonC2S 2 -> 55 UpdateShownBattlePassSeasonS2C 3
        56 UpdateCharacterC2S 3 -> 57 UpdateCharacterS2C 3
        58 TryCharacterC2S 3 -> 59 TryCharacterS2C 2
        61 CheckTreasuryTimerC2S 2 -> 62 CheckTreasuryTimerS2C 4
        63 SkipMetaTutorialC2S 2 -> 64 SkipMetaTutorialS2C 2
        65 SelectInventoryC2S 4 -> 66 SelectInventoryS2C 3
        67 UpgradeInventoryItemC2S 3 -> 68 UpgradeInventoryItemS2C 3
        70 CheckRewardTimerC2S 3 -> 71 CheckRewardTimerS2C 4
        72 AcceptPrivacyPolicyC2S 3 -> 73 AcceptPrivacyPolicyS2C 2
        74 ActivateBonusCodeC2S 3 -> 75 ActivateBonusCodeS2C 4
        76 ClaimTutorialRewardC2S 2 -> 77 ClaimTutorialRewardS2C 4
        78 SetAvatarC2S 3 -> 79 SetAvatarS2C 3
        80 ShowStickerC2S 2
        81 ShowStickerS2C 3
        82 MatchMakingQueueChangedS2C 3
        83 StartMatchS2C 1
        84 BattleBoosterOperationC2S 4 -> 85 BattleBoosterOperationS2C 3
        90 QuestGetAllC2S 2 -> 91 QuestGetAllS2C 3
        92 QuestUpdatedS2C 2
        93 QuestRewardsS2C 2
        94 QuestFinishC2S 3 -> 95 QuestFinishS2C 3
        96 QuestTriggerSpecialC2S 6
        100 ChangeGameModeC2S 3 -> 101 ChangeGameModeS2C 3
        102 RefreshGmSlotsC2S 3 -> 103 RefreshGmSlotsS2C 4
        104 ClaimGmSlotRewardC2S 3 -> 105 ClaimGmSlotRewardS2C 5
        110 RefillTreasuryC2S 3 -> 111 RefillTreasuryS2C 3
        112 ClaimExtraQuestC2S 3 -> 113 ClaimExtraQuestS2C 3
        114 ClaimStoreGiftC2S 3 -> 115 ClaimStoreGiftS2C 4
        116 CheckAdTimerC2S 2 -> 117 CheckAdTimerS2C 4
        118 ClaimBattleBonusC2S 3 -> 119 ClaimBattleBonusS2C 6
        120 GetChampInfoC2S 4 -> 121 GetChampInfoS2C 10
        122 ChampPlaceChangedS2C 7
        123 ChampFinishedS2C 6
        124 ChampUnlockedS2C 1
        150 TeamInviteCreateOrJoinC2S 3 -> 151 TeamInviteCreateOrJoinS2C 4
        152 TeamInviteLeaveC2S 2 -> 153 TeamInviteLeaveS2C 3
        154 TeamInviteSetStatusC2S 3 -> 155 TeamInviteSetStatusS2C 3
        156 TeamInviteCheckIsTeamMemberStatusC2S 1
        157 TeamInviteChangeS2C 2
        160 TeamInviteKickC2S 3 -> 161 TeamInviteKickS2C 3
        170 GetAnotherUserProfileC2S 3 -> 171 GetAnotherUserProfileS2C 4
        172 ClaimComebackRewardC2S 2 -> 173 ClaimComebackRewardS2C 5
        174 ClaimReferralRewardC2S 3 -> 175 ClaimReferralRewardS2C 4
        176 ClaimDailyLoginRewardC2S 2 -> 177 ClaimDailyLoginRewardS2C 4
        178 ConvertUniversalCardsC2S 3 -> 179 ConvertUniversalCardsS2C 4
        201 CheatMetaGameC2S 3
        202 CheatDevModeCommandC2S 2
        250 FcmTokenChangeC2S 2
        251 ServerErrorF2C 2
        """;
}
