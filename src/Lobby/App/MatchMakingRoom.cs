/*
 * Defines the room for the matchmaking wait and a view for it. The view asks for its sounds,
 * starts the music, opens the screen that suits the game mode, and enters the room as its last
 * step.
 */
using Core.Coroutines;
using Game.Client.Vellum.GameViewEvents;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Room;
using Lobby.Matchmaking;

namespace Lobby.App;

/// <summary>The room in which players wait for a match.</summary>
[Room(RoomTypeCode.MatchMaking)]
public sealed class MatchMakingRoom(RoomExtendDescriptor descriptor, IGameServerApi gameServerApi, IContextsManager contextsManager, ILogger log)
    : BaseRoom(descriptor, gameServerApi, contextsManager, log)
{
    private static readonly HashSet<Type> SupportedContextsInternal = [typeof(MatchmakingContext), typeof(DecorationContext)];

    public override IReadOnlySet<Type> SupportedContexts => SupportedContextsInternal;

    /// <summary>
    /// The cast fails with an exception if the room was created with a descriptor of another kind.
    /// </summary>
    public RoomExtendDescriptor.MatchMaking Descriptor => (RoomExtendDescriptor.MatchMaking)BaseDescriptor;
}

[RoomView(RoomTypeCode.MatchMaking)]
public sealed class MatchMakingRoomView(MatchMakingRoom room, RoomViewServices services, IUIManager uiManager, ILogger log)
    : RoomView<MatchMakingRoom>(room, services, log)
{
    protected override IEnumerable<string> GetResources(ResourcesType type) =>
        type == ResourcesType.Sound ? ["sounds_meta_matchmaking", "sounds_music_matchmaking", "sounds_stickers"] : [];

    /// <summary>
    /// The screen is requested before RoomEnter, so that it is already there when the room becomes
    /// active. The two co-op modes have a screen of their own, and other modes share the default
    /// one.
    /// </summary>
    protected override IEnumerator<YieldData> LaunchCoroutine()
    {
        yield return 0f;
        new GameViewEventMatchmakingMusic(null).Publish();
        if (Room.GameMode is GameModeCode.CoopHotSpot or GameModeCode.CoopLama)
            uiManager.ShowView<CoopMatchmakingViewModel>();
        else
            uiManager.ShowView<MatchmakingViewModel>();
        yield return 0f;
        Room.RoomEnter();
    }
}
