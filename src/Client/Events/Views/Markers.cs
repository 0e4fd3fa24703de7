/*
 * Declares events whose type is the whole message: they hold no data, so opposite outcomes, such
 * as a good and a bad match result, are separate classes instead of one class with a flag. The
 * namespaces group the events by area, and code that publishes one needs the using of its group.
 * The record at the end differs, as its two numbers let a receiver compare the new maximum with
 * the previous one.
 */
using Screens.Events;

// Events without parameters, except for the last one.
namespace Game.Client.Vellum.GameViewEvents
{
    /// <summary>
    /// The class alone says who took the flag. The opponent's case is the next class, and the two
    /// events about being close to winning are split in the same way.
    /// </summary>
    public sealed class GameViewEventCurrentPlayerTakeFlag : IGameEvent;
    public sealed class GameViewEventEnemyTakeFlag : IGameEvent;
    public sealed class GameViewEventEnemyCloseToWin : IGameEvent;
    public sealed class GameViewEventYouCloseToWin : IGameEvent;
    public sealed class GameViewEventGetCrown : IGameEvent;
    public sealed class GameViewEventLoseCrown : IGameEvent;
    public sealed class GameViewEventPlayerKillAssist : IGameEvent;
    public sealed class GameViewEventBattleInfo : IGameEvent;
    public sealed class GameViewEventBattleStart : IGameEvent;
    /// <summary>
    /// Carries no count, so a receiver that needs the remaining time has to get it from somewhere
    /// else.
    /// </summary>
    public sealed class GameViewEventMatchStartCountdownChanged : IGameEvent;
    public sealed class GameViewEventEquipmentReceived : IGameEvent;
    public sealed class GameViewEventCharacterGetUpgrade : IGameEvent;
    public sealed class GameViewEventQuestProgress : IGameEvent;
    public sealed class GameViewEventCompletedQuestProgress : IGameEvent;
    public sealed class GameviewEventCheckmark : IGameEvent;
    public sealed class GameViewEventStandardButtonClick : IGameEvent;
    public sealed class GameViewEventForwardButtonClick : IGameEvent;
    public sealed class GameViewEventBackButtonClick : IGameEvent;
    public sealed class GameViewEventUnknownButtonClick : IGameEvent;
    /// <summary>
    /// Has no postfix, unlike the events for battle, matchmaking and match result music, so it
    /// can't select a variant.
    /// </summary>
    public sealed class GameViewEventMusicInMeta : IGameEvent;
}

namespace Game.Client.Vellum.GameViewEvents.BattlePass
{
    public sealed class GameViewEventBattlePassCongratulationPopupAppear : IGameEvent;
    public sealed class GameViewEventBattlePassSeasonCompletedAppear : IGameEvent;
}

namespace Game.Client.Vellum.GameViewEvents.Championships
{
    /// <summary>
    /// The change, its beginning and its end are three separate classes, and none of them tells the
    /// old or the new place.
    /// </summary>
    public sealed class GameViewEventPlaceChange : IGameEvent;
    public sealed class GameViewEventPlaceChangeBegin : IGameEvent;
    public sealed class GameViewEventPlaceChangeEnd : IGameEvent;
}

namespace Game.Client.Vellum.GameViewEvents.MatchResult
{
    /// <summary>
    /// Good and bad are told apart by class, whereas GameViewEventMatchResult in the same namespace
    /// carries its stage as text.
    /// </summary>
    public sealed class GameViewEventMatchResultGood : IGameEvent;
    public sealed class GameViewEventMatchResultBad : IGameEvent;
    public sealed class GameViewEventMatchResultEnter : IGameEvent;
}

namespace Game.Client.Vellum.GameViewEvents.Rewards
{
    public sealed class GameViewEventGetCharacter : IGameEvent;
    public sealed class GameViewEventGetTreasury : IGameEvent;
}

namespace Game.Client.Vellum.GameViewEvents.Screens
{
    /// <summary>
    /// Inside Game.Client.Vellum.GameViewEvents the name Screens means this nested namespace. The
    /// using of Screens.Events therefore has to stay at the top of the file, outside the namespace
    /// blocks.
    /// </summary>
    public sealed class GameViewEventTreasuryViewEnabled : IGameEvent;
    public sealed class GameViewEventTreasuryFirstEmptyViewEnabled : IGameEvent;
    public sealed class GameViewEventTreasuryRefillButtonAppear : IGameEvent;
    public sealed class GameViewEventVipPassViewAppear : IGameEvent;
    public sealed class GameViewEventVipPassRewardViewAppear : IGameEvent;
    public sealed class GameViewEventCoopMatchmakingViewEnabled : IGameEvent;
    public sealed class GameViewEventMatchmakingCharacterLevel : IGameEvent;
    public sealed class GameViewEventMatchmakingEnemyLevelCount : IGameEvent;
    public sealed class GameViewEventMatchmakingEnemyLevelShine : IGameEvent;
    public sealed class GameViewEventMatchmakingHeader : IGameEvent;
    public sealed class GameViewEventSettingsViewEnabled : IGameEvent;
    public sealed class GameViewEventCustomizeViewEnabled : IGameEvent;
    public sealed class GameViewEventDailyRewardViewEnabled : IGameEvent;
}

namespace Game.Client.Vellum.GameViewEvents.System
{
    /// <summary>
    /// This namespace hides the global System for code inside Game.Client.Vellum.GameViewEvents. A
    /// qualified name such as System.Math needs the prefix global:: there.
    /// </summary>
    public sealed class GameViewEventFirstConnectionToServer : IGameEvent;
}

namespace Game.Client.Vellum.MainHud
{
    /// <summary>
    /// This namespace isn't nested in GameViewEvents, so it needs a using of its own.
    /// </summary>
    public sealed class GameViewEventPerkCooldownDone : IGameEvent;
}

namespace Game.Client.GameEvents
{
    /// <summary>Published when the player's highest reputation so far has risen, and with two equal values when the profile is loaded.</summary>
    public sealed record GameViewEventTrophyRoadChangeReputationMax(int TotalReputationMax, int PreviousTotalReputationMax) : IGameEvent;
}
