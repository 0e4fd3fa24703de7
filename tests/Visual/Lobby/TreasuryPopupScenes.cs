using Lobby.Treasury;

namespace Visual.Lobby;

public sealed class TreasuryScene : LobbyScene
{
    public override void Open(VisualStage stage) => stage.Manager.ShowView<TreasuryViewModel>();
}

public sealed class TreasuryAdRewardScene : LobbyScene
{
    public override float PictureTime => 5f;

    public override void Open(VisualStage stage) => stage.Manager.ShowView<TreasuryAdRewardViewModel>();
}
