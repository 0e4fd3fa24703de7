/*
 * Declares the analytics events, whose attributes AnalyticsEvent.Enumerate finds by reflection. An
 * attribute holds the name to send and, through its line number, the place in the order, so moving
 * an entry changes that order and entries in another file would be mixed in by line. Records based
 * on AnalyticsEventWithParams build their parameters from the first public constructor: its
 * parameter names become the keys, and the properties of the same names give the values. Renaming
 * a constructor parameter therefore renames a sent key, while renaming a type changes nothing that
 * is sent. Events without data are plain classes that implement IAnalyticsEvent.
 */
using Screens.Events;

namespace Client.Events.Analytics;

// All events for the analytics service, in the order in which it subscribes to them. Values are sent under their names, in snake case.

[AnalyticsEvent("AdVideoError")]
public sealed record GameEventAdVideoError(string Placement, int ScreenId, int Code, int StuffId, int Amount) : AnalyticsEventWithParams;
/// <summary>
/// GameEventAdEx fills Placement and ActionName with the names of enum members and ScreenId with a
/// number. Only keys are converted to snake case, so ActionName.QuestReroll arrives as action_name
/// = "QuestReroll".
/// </summary>
[AnalyticsEvent("AdVideoFinished")]
public sealed record GameEventAdVideoFinished(
    string Placement, int ScreenId, string ActionName, int StuffId, int Amount) : AnalyticsEventWithParams;
/// <summary>
/// Has the same parameters as AdVideoFinished, so the two can be compared key by key; a change to
/// one needs the same change in the other.
/// </summary>
[AnalyticsEvent("AdVideoStarted")]
public sealed record GameEventAdVideoStarted(
    string Placement, int ScreenId, string ActionName, int StuffId, int Amount) : AnalyticsEventWithParams;
/// <summary>
/// Code 5 is sent as GenericError with code = 5. The attribute decides the name, not the type,
/// which speaks of an app exception.
/// </summary>
[AnalyticsEvent("GenericError")]
public sealed record GameEventAppException(int Code) : AnalyticsEventWithParams;
[AnalyticsEvent("AuthLoginSuccessful")]
public sealed record GameEventAuthLoginSuccessful(string AuthPlatform) : AnalyticsEventWithParams;
[AnalyticsEvent("BattlePassNewSeasonBuyError")]
public sealed record GameEventBattlePassNewSeasonBuyError(int ItemId, string Error) : AnalyticsEventWithParams;
/// <summary>
/// Type and key say chest, the sent name says lootbox: the event is LootboxOpened with chest_id.
/// </summary>
[AnalyticsEvent("LootboxOpened")]
public sealed record GameEventChestOpened(int ChestId) : AnalyticsEventWithParams;
[AnalyticsEvent("CustomizationReceive")]
public sealed record GameEventCustomizationReceiveItem(int Customization) : AnalyticsEventWithParams;
[AnalyticsEvent("DailyRewardChainGain")]
public sealed record GameEventDailyRewardChainGain(int Level) : AnalyticsEventWithParams;
[AnalyticsEvent("DailyRewardStandartGain")]
public sealed record GameEventDailyRewardStandartGain(int Level, int Step) : AnalyticsEventWithParams;
/// <summary>
/// Shares its three parameters with RoomJoined and both interactive tutorial events, so only the
/// event name tells them apart.
/// </summary>
[AnalyticsEvent("RoomEntered")]
public sealed record GameEventEnteredRoom(int RoomTypeId, int GamemodeId, int LocationId) : AnalyticsEventWithParams;
/// <summary>
/// Creating and disbanding a team send just team_id; connecting and leaving add an amount.
/// </summary>
[AnalyticsEvent("TeamInviteLinkCreate")]
public sealed record GameEventGroupByInviteCreate(string TeamId) : AnalyticsEventWithParams;
[AnalyticsEvent("TeamInviteLinkDisband")]
public sealed record GameEventGroupByInviteDestroy(string TeamId) : AnalyticsEventWithParams;
[AnalyticsEvent("TeamInviteLinkConnect")]
public sealed record GameEventGroupByInviteJoined(string TeamId, int Amount) : AnalyticsEventWithParams;
[AnalyticsEvent("TeamInviteLinkExit")]
public sealed record GameEventGroupByInviteLeft(string TeamId, int Amount) : AnalyticsEventWithParams;
[AnalyticsEvent("MessageHandleError")]
public sealed record GameEventHandleMessageError(string OperationName) : AnalyticsEventWithParams;
[AnalyticsEvent("RoomJoined")]
public sealed record GameEventJoinedRoom(int RoomTypeId, int GamemodeId, int LocationId) : AnalyticsEventWithParams;
/// <summary>
/// GameEventEx fills this from a GoodDef: Price is its currency amount, PriceOld the result of
/// CalculateOldPrice. CurrencyType is 99 for daily rewards, so it can't be cast back to a currency
/// without checking for that value.
/// </summary>
[AnalyticsEvent("LobbyItemBuyClick")]
public sealed record GameEventLobbyItemBuyClick(
    int ItemId, int MarkerType, int CurrencyType, float Price, float PriceOld) : AnalyticsEventWithParams;
[AnalyticsEvent("LobbyItemBuyClickError")]
public sealed record GameEventLobbyItemBuyClickError(int ItemId, string Error) : AnalyticsEventWithParams;
[AnalyticsEvent("MatchmakingSuccess")]
public sealed record GameEventMatchIsStarting(int PlayerCount, int BotCount) : AnalyticsEventWithParams;
/// <summary>
/// A plain class is listed with HasParameters = false. Properties added to it wouldn't be sent; for
/// that it has to become a record based on AnalyticsEventWithParams, with the values in its
/// constructor.
/// </summary>
[AnalyticsEvent("CharacterNameSignupSuccess")]
public sealed class GameEventProfileNameIsChanged : IAnalyticsEvent;
/// <summary>
/// The array is a single value under stuff_ids, not one parameter for each id. Record equality
/// compares arrays by reference, so two events with equal ids in separate arrays are not equal.
/// </summary>
[AnalyticsEvent("PromoCodeEnter")]
public sealed record GameEventPromoCode(string PromocodeId, string Status, int[] StuffIds) : AnalyticsEventWithParams;
[AnalyticsEvent("PromoCodeShareRewardClaim")]
public sealed class GameEventPromoCodeRewardClaim : IAnalyticsEvent;
/// <summary>
/// A bool keeps its prefix in the key: IsShared becomes is_shared.
/// </summary>
[AnalyticsEvent("RatingMark")]
public sealed record GameEventRatingMark(string Scenario, int Mark, bool IsShared) : AnalyticsEventWithParams;
[AnalyticsEvent("CharacterReceive")]
public sealed record GameEventReceiveCharacter(int CharacterId) : AnalyticsEventWithParams;
[AnalyticsEvent("ShareButtonClick")]
public sealed class GameEventShareButtonClick : IAnalyticsEvent;
/// <summary>
/// Takes the same five values as LobbyItemBuyClick and is filled from a GoodDef in the same way,
/// including 99 as the currency of daily rewards.
/// </summary>
[AnalyticsEvent("ShopItemBuy")]
public sealed record GameEventShopItemBuy(
    int ItemId, int MarkerType, int CurrencyType, float Price, float PriceOld) : AnalyticsEventWithParams;
[AnalyticsEvent("ShopItemBuyError")]
public sealed record GameEventShopItemBuyError(int ItemId, string Error) : AnalyticsEventWithParams;
/// <summary>
/// Eight ints and two bools are passed by position, so swapped arguments still compile. Named
/// arguments make a call easier to check.
/// </summary>
[AnalyticsEvent("TreasurySpending")]
public sealed record GameEventTreasurySpending(
    int RewardFactor, int BattleId, int TreasuryKrobleSpent, int TreasuryBpointSpent, int TreasuryKroblePercent,
    int TreasuryBpointPercent, int BoostKrobleSpent, int BoostBpointSpent, bool IsKrobleEmpty, bool IsBpointEmpty)
    : AnalyticsEventWithParams;
/// <summary>
/// All five values are ints, so the compiler won't notice if a maximum and a regeneration value
/// change places.
/// </summary>
[AnalyticsEvent("TreasuryUpgrade")]
public sealed record GameEventTreasuryUpgrade(
    int Level, int KrobleMax, int BpointMax, int KrobleRegen, int BpointRegen) : AnalyticsEventWithParams;
[AnalyticsEvent("InteractiveTutorialFinished")]
public sealed record GameEventTutorialFinished(int RoomTypeId, int GamemodeId, int LocationId) : AnalyticsEventWithParams;
[AnalyticsEvent("InteractiveTutorialStarted")]
public sealed record GameEventTutorialStarted(int RoomTypeId, int GamemodeId, int LocationId) : AnalyticsEventWithParams;
/// <summary>
/// Carries one game mode, while the two screen events below carry an array of them under the plural
/// key gamemode_ids.
/// </summary>
[AnalyticsEvent("ZoviGameModeChanged")]
public sealed record GameViewEventZoviGameModeChanged(int GamemodeId) : AnalyticsEventWithParams;
[AnalyticsEvent("RotationGameModeScreenAppear")]
public sealed record GameViewEventZoviModeNewScreenAppear(int[] GamemodeIds) : AnalyticsEventWithParams;
[AnalyticsEvent("ZoviGameModeScreenAppear")]
public sealed record GameViewEventZoviModeSelectViewAppear(int[] GamemodeIds) : AnalyticsEventWithParams;
[AnalyticsEvent("ArsenalScreenAppear")]
public sealed class GameViewEventArsenalViewEnabled : IAnalyticsEvent;
[AnalyticsEvent("InitialLoadingCompleted")]
public sealed class GameViewEventBaseResourcesLoadingEnd : IAnalyticsEvent;
[AnalyticsEvent("InitialLoadingStarted")]
public sealed class GameViewEventBaseResourcesLoadingStart : IAnalyticsEvent;
[AnalyticsEvent("TitleScreenStartBattleClick")]
public sealed class GameViewEventBattleButtonClick : IAnalyticsEvent;
/// <summary>
/// DaysFromStart is counted by the caller; the record only stores it. The other battle pass events
/// that have this value take it ready-made too.
/// </summary>
[AnalyticsEvent("BattlePassBuyOpened")]
public sealed record GameViewEventBattlePassNewSeasonPopupAppear(int SeasonId, int DaysFromStart, int Level) : AnalyticsEventWithParams;
[AnalyticsEvent("BattlePassBought")]
public sealed record GameViewEventBattlePassOfferBought(
    int SeasonId, int DaysFromStart, int GoodId, float Price) : AnalyticsEventWithParams;
/// <summary>
/// The start is a string and is passed on unchanged, so its format is up to the caller.
/// </summary>
[AnalyticsEvent("BattlePassSeasonStarted")]
public sealed record GameViewEventBattlePassSeasonStarted(int SeasonId, string SeasonStart) : AnalyticsEventWithParams;
/// <summary>
/// The longest key here shows the conversion: AlreadyBoughtThisSeason becomes
/// already_bought_this_season.
/// </summary>
[AnalyticsEvent("BattlePassLevelBought")]
public sealed record GameViewEventBattlePassTierLevelBought(
    int SeasonId, int DaysFromStart, float Price, int AlreadyBoughtThisSeason, int Level) : AnalyticsEventWithParams;
[AnalyticsEvent("BattlePassTrophyReceived")]
public sealed record GameViewEventBattlePassTierRewardReceived(
    int SeasonId, int DaysFromStart, int BattlePassType, int Level) : AnalyticsEventWithParams;
[AnalyticsEvent("BattlePassScreenAppear")]
public sealed record GameViewEventBattlePassViewEnabled(bool IsBattlePassBought) : AnalyticsEventWithParams;
[AnalyticsEvent("BattleResultsPlayAgainClick")]
public sealed class GameViewEventBattleResultsPlayAgainButtonClick : IAnalyticsEvent;
[AnalyticsEvent("ChampionshipLeagueScreenAppear")]
public sealed class GameViewEventChampionshipLeagueScreenAppear : IAnalyticsEvent;
/// <summary>
/// Only Place and StuffIds are sent. Postfix belongs to IGameEventIdPostfix and isn't a constructor
/// parameter, so Parameters leaves it out.
/// </summary>
[AnalyticsEvent("ChampionshipResultScreenAppear")]
public sealed record GameViewEventChampionshipResultScreenAppear(int Place, int[] StuffIds) : AnalyticsEventWithParams, IGameEventIdPostfix
{
    /// <summary>
    /// Null unless an object initializer sets it. Moving it into the constructor would add a
    /// postfix key to the sent data.
    /// </summary>
    public string? Postfix { get; init; }
}
[AnalyticsEvent("ChampionshipScreenAppear")]
public sealed class GameViewEventChampionshipScreenAppear : IAnalyticsEvent;
/// <summary>
/// ItemName is an int despite its name, so item_name carries a number.
/// </summary>
[AnalyticsEvent("CharacterSlotAlteration")]
public sealed record GameViewEventCharacterSlotAlteration(int CharacterId, int InventoryTypeId, int ItemName) : AnalyticsEventWithParams;
[AnalyticsEvent("CharacterSlotUnlock")]
public sealed record GameViewEventCharacterSlotUnlock(int CharacterId, int InventoryTypeId) : AnalyticsEventWithParams;
[AnalyticsEvent("LootboxScreenAppear")]
public sealed class GameViewEventChestsScreenViewEnabled : IAnalyticsEvent;
[AnalyticsEvent("WelcomeBackPopUpShown")]
public sealed record GameViewEventComebackRewardScreenAppear(int PopupNumber) : AnalyticsEventWithParams;
[AnalyticsEvent("CurrencyShopScreenAppear")]
public sealed class GameViewEventCurrencyShopViewEnabled : IAnalyticsEvent;
[AnalyticsEvent("CustomizeScreenAppear")]
public sealed record GameViewEventCustomizeScreenOpen(int ScreenId) : AnalyticsEventWithParams;
[AnalyticsEvent("TutorialTipsScreenAppear")]
public sealed class GameViewEventExitTutorialScreenEnabled : IAnalyticsEvent;
[AnalyticsEvent("FirstLaunch")]
public sealed class GameViewEventFirstGameStart : IAnalyticsEvent;
[AnalyticsEvent("GameModeAvailabilityRewardGain")]
public sealed record GameViewEventGameModeAvailabilityRewardGain(int GamemodeId, int Amount) : AnalyticsEventWithParams;
[AnalyticsEvent("GameModeInfoClick")]
public sealed class GameViewEventGameModeInfoClick : IAnalyticsEvent;
[AnalyticsEvent("GoToStore")]
public sealed class GameViewEventGoToStore : IAnalyticsEvent;
/// <summary>
/// Sharing and not sharing use the same event; is_shared holds the outcome.
/// </summary>
[AnalyticsEvent("TeamInviteLinkShare")]
public sealed record GameViewEventGroupByInviteShareLink(string TeamId, bool IsShared) : AnalyticsEventWithParams;
[AnalyticsEvent("TeamInviteScreenAppears")]
public sealed class GameViewEventGroupByInviteViewEnabled : IAnalyticsEvent;
[AnalyticsEvent("PushOpened")]
public sealed class GameViewEventLaunchedByNotification : IAnalyticsEvent;
[AnalyticsEvent("MatchmakingExitClick")]
public sealed class GameViewEventMatchmakingExitButtonClick : IAnalyticsEvent;
[AnalyticsEvent("MatchmakingScreenAppear")]
public sealed class GameViewEventMatchmakingViewEnabled : IAnalyticsEvent;
[AnalyticsEvent("ResourceLoadingSuccess")]
public sealed class GameViewEventMatchResourcesAreLoaded : IAnalyticsEvent;
[AnalyticsEvent("ResourceWarmupSuccess")]
public sealed class GameViewEventMatchResourcesAreWarmedUp : IAnalyticsEvent;
[AnalyticsEvent("MatchResultShare")]
public sealed class GameViewEventMatchResultShare : IAnalyticsEvent;
/// <summary>
/// Twenty values, eighteen of them ints, are passed by position, so a new one in the middle shifts
/// the arguments of existing calls. LamaScore may be null; its key lama_score is then still
/// present, with a null value.
/// </summary>
[AnalyticsEvent("BattleResultsScreenAppear")]
public sealed record GameViewEventMatchResultsViewEnabled(
    int Place, int KillAssist, int ZombieKills, int KrobleReward, int BpointReward, int KrobleBase, int KrobleEnemy,
    int KrobleAdBooster, int KrobleFirstBattle, int KrobleSyrupBooster, int KrobleXxBooster, bool HasInsurance,
    int KrobleWithoutInsurance, int BpointBooster, int ReputationReward, int CharacterId, int LocationId, string? LamaScore,
    int GamemodeId, int RoomTypeId) : AnalyticsEventWithParams;
/// <summary>
/// Without a team, TeamId can be null, and team_id stays among the parameters with that null.
/// </summary>
[AnalyticsEvent("BattleStarted")]
public sealed record GameViewEventMatchStartCountdownZero(int LocationId, int GamemodeId, string? TeamId) : AnalyticsEventWithParams;
[AnalyticsEvent("MetaTutorialActionCompleted")]
public sealed record GameViewEventMetaTutorialScenarioSaved(int Step, bool IsSkipped) : AnalyticsEventWithParams;
/// <summary>
/// Substep is one word to the converter and gives substep, although the event name has SubStep; a
/// parameter spelled SubStep would give sub_step.
/// </summary>
[AnalyticsEvent("MetaTutorialSubStepCompleted")]
public sealed record GameViewEventMetaTutorialScenarioStepCompleted(int Step, int Substep) : AnalyticsEventWithParams;
/// <summary>
/// GameEventEx passes the name of an ActionName member here, so renaming that member changes the
/// sent value.
/// </summary>
[AnalyticsEvent("RunOutPopUpClick")]
public sealed record GameViewEventNotEnoughCurrencyScreenAction(int GoodId, string ActionName) : AnalyticsEventWithParams;
[AnalyticsEvent("RunOutPopUpShown")]
public sealed record GameViewEventNotEnoughCurrencyScreenAppear(int GoodId) : AnalyticsEventWithParams;
/// <summary>
/// Extends the parameters of PromoOfferScreenAppear with the price; the first three have the same
/// keys in both events.
/// </summary>
[AnalyticsEvent("BuyPromoOfferBuyButtonClick")]
public sealed record GameViewEventOfferScreeBuyButtonClick(
    string OfferMode, int TimeMs, string? ProductId, float Price) : AnalyticsEventWithParams;
/// <summary>
/// GameEventEx sets OfferMode to "last_chance" or "standard". ProductId may be null and is then
/// kept as a null value.
/// </summary>
[AnalyticsEvent("PromoOfferScreenAppear")]
public sealed record GameViewEventOfferScreenEnabled(string OfferMode, int TimeMs, string? ProductId) : AnalyticsEventWithParams;
[AnalyticsEvent("CustomizationPreview")]
public sealed record GameViewEventPreviewCustomizeItem(int Customization, string Tab, string Status) : AnalyticsEventWithParams;
[AnalyticsEvent("ProfileAvatarSelect")]
public sealed record GameViewEventProfileAvatarSelect(int AvatarId) : AnalyticsEventWithParams;
/// <summary>
/// The id is a long, unlike the int ids of the other events, so code that reads the value must not
/// unbox it as an int.
/// </summary>
[AnalyticsEvent("ProfileScreenAppear")]
public sealed record GameViewEventProfileScreenAppear(long ProfileId) : AnalyticsEventWithParams;
/// <summary>
/// QuestTypeId is sent on completion only; QuestRewardReceived has just the quest and the stuff.
/// </summary>
[AnalyticsEvent("QuestCompleted")]
public sealed record GameViewEventQuestCompleted(int QuestId, int QuestTypeId, int StuffId) : AnalyticsEventWithParams;
[AnalyticsEvent("QuestRewardReceived")]
public sealed record GameViewEventQuestRewardReceived(int QuestId, int StuffId) : AnalyticsEventWithParams;
[AnalyticsEvent("QuestAutoAdjust")]
public sealed record GameViewEventQuestSmartSelection(int QuestId, float QuestProgression) : AnalyticsEventWithParams;
[AnalyticsEvent("QuestScreenAppear")]
public sealed record GameViewEventQuestsScreenAppear(string Tab, bool IsAutoOpen) : AnalyticsEventWithParams;
[AnalyticsEvent("CharacterNameScreenAppear")]
public sealed class GameViewEventRegistrationViewEnabled : IAnalyticsEvent;
[AnalyticsEvent("ReconnectButtonClick")]
public sealed class GameViewEventRestartAfterAppException : IAnalyticsEvent;
/// <summary>
/// Sends a whole collection as one event, with the single customizations in an array, where
/// CustomizationSelect sends one customization.
/// </summary>
[AnalyticsEvent("CustomizationSelectAll")]
public sealed record GameViewEventSelectAllCustomizeCollection(
    int CollectionId, string Tab, int[] CustomizationIds) : AnalyticsEventWithParams;
[AnalyticsEvent("CharacterSelected")]
public sealed record GameViewEventSelectCharacter(int CharacterId) : AnalyticsEventWithParams;
[AnalyticsEvent("CustomizationSelect")]
public sealed record GameViewEventSelectCustomizeItem(int Customization, int CollectionId, string Tab) : AnalyticsEventWithParams;
[AnalyticsEvent("FeedbackClick")]
public sealed class GameViewEventShareFeedbackButtonClick : IAnalyticsEvent;
[AnalyticsEvent("ShopItemGroupShow")]
public sealed record GameViewEventShopItemGroupShown(string GroupType) : AnalyticsEventWithParams;
[AnalyticsEvent("ShopItemPreview")]
public sealed record GameViewEventShopPurchasingOpen(int ItemId, int MarkerType) : AnalyticsEventWithParams;
[AnalyticsEvent("ShopScreenAppear")]
public sealed record GameViewEventShopScreenOpen(int ScreenId) : AnalyticsEventWithParams;
[AnalyticsEvent("TitleScreenAppear")]
public sealed class GameViewEventTitleScreenViewEnabled : IAnalyticsEvent;
/// <summary>
/// The index and the id of a trophy are separate ints next to each other, so take care not to swap
/// them.
/// </summary>
[AnalyticsEvent("TrophyRoadLevelRedeemed")]
public sealed record GameViewEventTrophyRoadLevelRedeemed(
    int TrophyIndex, int TrophyId, int StuffId, int Amount) : AnalyticsEventWithParams;
[AnalyticsEvent("TrophyRoadScreenAppear")]
public sealed class GameViewEventTrophyRoadViewEnabled : IAnalyticsEvent;
/// <summary>
/// Adds the step and a time to the three values of the tutorial events, under the same keys, so
/// steps can be matched to a room type, game mode and location.
/// </summary>
[AnalyticsEvent("TutorialStepCompleted")]
public sealed record GameViewEventTutorialStepCompleted(
    int RoomTypeId, int GamemodeId, int LocationId, int Step, int TimeMs) : AnalyticsEventWithParams;
/// <summary>
/// A successful and an unsuccessful upgrade have the same event name, and is_successful separates
/// them.
/// </summary>
[AnalyticsEvent("CharacterUpgrade")]
public sealed record GameViewEventUpgradeCharacter(
    int Level, int CharacterId, int KrobleCost, bool IsSuccessful) : AnalyticsEventWithParams;
