using Lobby.Matchmaking;

namespace Visual.Lobby;

public sealed class MatchmakingScene : LobbyScene
{
    public override void Open(VisualStage stage) => stage.Manager.ShowView<MatchmakingViewModel>();
}
