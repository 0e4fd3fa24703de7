/*
 * Runs the matchmaking wait for the newbie battle modes named in the attribute. It asks for the
 * tutorial's sounds, passes resource ids through NewcomerResources, starts the music with a
 * tutorial suffix and leaves the rest to a preloader.
 */
using Core.Coroutines;
using Game.Client.Vellum.GameViewEvents;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Room;

namespace Lobby.App;

/// <summary>The queue for the first matches of new players. A loading screen with a hint replaces the matchmaking screen.</summary>
[RoomView(
    RoomTypeCode.MatchMaking, GameModeCode.BattleNewbieLocation0, GameModeCode.BattleNewbieLocation1, GameModeCode.BattleNewbieLocation2)]
public sealed class NewbieMatchMakingRoomView(MatchMakingRoom room, RoomViewServices services, ILogger log)
    : RoomView<MatchMakingRoom>(room, services, log)
{
    protected override IEnumerable<string> GetResources(ResourcesType type) =>
        type == ResourcesType.Sound ? ["tutorials_initialtutorial_sounds_interactivetutorial"] : [];

    protected override string ResourceIdConverter(string id) => NewcomerResources.Convert(id);

    protected override IEnumerator<YieldData> LaunchCoroutine()
    {
        yield return 0f;
        new GameViewEventMatchmakingMusic("_Tutorial").Publish();
        // RoomEnter is handed over as a callback and not called here, so the preloader decides
        // when the room is entered. MatchMakingRoomView calls it directly.
        Services.Preloader.PushPreloader(new PreloaderBattleNewbieController(Room.GameMode), Room.RoomEnter, updateViewOnError: false);
        yield return 0f;
    }
}
