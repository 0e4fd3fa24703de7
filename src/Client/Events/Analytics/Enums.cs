/*
 * Fixed vocabularies for the analytics events; GameEventAdEx and GameEventEx turn their members
 * into text with ToString or into numbers with a cast.
 */
namespace Client.Events.Analytics;

// Values are sent by their names, unless stated otherwise.

public enum ActionName
{
    /// <summary>
    /// ToString supplies the sent text, so renaming a member changes the data, while renumbering it
    /// doesn't.
    /// </summary>
    Close = 0,
    Buy = 1,
    FreeButton = 2,
    TopUp50Percent = 3,
    Booster = 4,
    QuestReroll = 5,
}

/// <summary>Sent as a number.</summary>
public enum ScreenType
{
    /// <summary>
    /// Here the cast to int supplies the sent value: BattlePass goes out as 20. Names may change,
    /// numbers must stay.
    /// </summary>
    None = 0,
    TitleScreen = 1,
    TopPanel = 2,
    ArsenalCharacterInfo = 10,
    ArsenalCharacterUpgrade = 11,
    BattlePass = 20,
    BattlePassOffer = 21,
    MatchResultScreen = 30,
    ModeSelectionScreen = 40,
    TreasuryPopUpMatchResultScreen = 50,
    TreasuryPopUp = 51,
    ItemShopScreen = 60,
    QuestsScreen = 70,
}

public enum LobbyItemBuyErrorCode
{
    Unknown = 0,
    ServerError = 1,
}

public enum QuestsTab
{
    None = 0,
    Season = 1,
    Heroic = 2,
}

public enum RatingScenarios
{
    None = 0,
    GetEnoughKrobles = 1,
    GetEnoughKillAssists = 2,
}

public enum EventCustomizeItemState
{
    None = 0,
    Available = 1,
    Locked = 2,
    Hidden = 3,
    AlreadySelected = 4,
}

public enum CustomizationSection
{
    None = 0,
    Collection = 1,
    Grave = 2,
    Pedestal = 3,
    Skin = 4,
}
