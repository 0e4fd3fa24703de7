/*
 * Sets up flag matches by replacing two parts of the normal battle room view: the game view and
 * the binder that creates the entity views.
 */
using Client.App;
using Client.Battle;
using Client.Features;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Entities.Room;
using KrobleView;
using KrobleView.MatchView;
using Microsoft.Extensions.Logging;

namespace Game.Client.Vellum.Fight.Room;

/// <summary>Shows matches for the flag, which have no collectors.</summary>
[RoomView(RoomTypeCode.Battle, GameModeCode.FlagCapture)]
public sealed class FlagCaptureRoomView(
    BattleRoom room, BattleViewServices services, IRoomController roomController, IQuestManager questManager, ILogger log)
    : BattleNormalRoomView(room, services, roomController, questManager, log)
{
    /// <summary>
    /// Takes the place of the game view that the base class would otherwise choose for the room.
    /// </summary>
    protected override GameViewBase CreateGameView(ViewManager viewManager) => viewManager.CreateSingleton<FlagCaptureGameView>();

    protected override EntityViewBinderBase CreateBinder(Container container) => container.Create<FlagCaptureRoomViewBinder>();
}

/// <summary>
/// Adds no rules of its own, so a flag match shows just the entities that the inherited rules bind.
/// </summary>
public sealed class FlagCaptureRoomViewBinder : BattleMatchRoomViewBinder;
