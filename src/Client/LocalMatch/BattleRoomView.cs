/*
 * Runs a battle room from start to end in a LocalMatchView. Launch opens the view and starts
 * WaitForEnd, which watches it until the match is over and then asks the room controller for the
 * next room. OnDispose removes the view if it is still there.
 */
using Client.App;
using Client.Battle;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Engine;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Room;
using Game.Server.Definitions;
using Microsoft.Extensions.Logging;

namespace Client.LocalMatch;

/// <summary>A match on the server, in the plain window of <see cref="LocalMatchView"/>. The server is told when its first state has come.</summary>
[RoomView(RoomTypeCode.Battle)]
public sealed class BattleRoomView(
    BattleRoom room, RoomViewServices services, IRoomController roomController, ScreenResources resources, ILocalizer localizer, ILogger log)
    : RoomView<BattleRoom>(room, services, log)
{
    /// <summary>
    /// Null until Launch has gone past its first yield, so a room disposed before that has nothing
    /// to destroy.
    /// </summary>
    private LocalMatchView? _view;

    protected override IEnumerator<YieldData> Launch()
    {
        yield return 0f;
        _view = LocalMatchView.Show(Room, Describe(Room.GameMode), resources);
        CoroutineManager.RunCoroutine(WaitForEnd(_view), CoroutineTag);
    }

    protected override void OnDispose()
    {
        if (_view.IsAlive())
            _view!.SceneObject.DestroyNow();
    }

    private IEnumerator<YieldData> WaitForEnd(LocalMatchView view)
    {
        while (!view.IsOver)
            yield return 0f;
        // Reached once, after the view has reported the end. The player's wish is read only now:
        // another match leads to matchmaking, anything else to the meta room.
        roomController.RoomJoin(view.IsAgainWanted ? RoomTypeCode.MatchMaking : RoomTypeCode.Meta);
    }

    private HostMode Describe(GameModeCode mode)
    {
        // The middle part of the text keys: FlagCapture gives GAMEMODE_FLAG_NAME and
        // GAMEMODE_FLAG_DESCRIPTION. Modes not listed share the SOLO texts, while Mode still
        // carries the real one.
        var name = mode switch
        {
            GameModeCode.BattleForKroblesHardcore => "HARD",
            GameModeCode.FlagCapture => "FLAG",
            GameModeCode.CoopHotSpot => "COOPHOTSPOT",
            GameModeCode.CoopLama => "COOPLAMA",
            GameModeCode.CoopTrain => "COOPTRAIN",
            _ => "SOLO",
        };
        return new HostMode
        {
            Mode = mode,
            Name = localizer.Localize($"GAMEMODE_{name}_NAME"),
            Goal = localizer.Localize($"GAMEMODE_{name}_DESCRIPTION"),
        };
    }
}
