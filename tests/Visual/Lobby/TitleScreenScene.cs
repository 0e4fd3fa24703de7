using Lobby.TitleScreen;

namespace Visual.Lobby;

public sealed class TitleScreenScene : LobbyScene
{
    public override void Open(VisualStage stage) => stage.Manager.ShowView<TitleScreenViewModel>();
}
