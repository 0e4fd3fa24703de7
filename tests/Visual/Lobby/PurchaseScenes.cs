using Core.Client.UI;
using Game.Common.Definitions.Enums;
using Lobby.Purchases;

namespace Visual.Lobby;

public sealed class NotEnoughCurrencyScene : LobbyScene
{
    public override void Open(VisualStage stage) =>
        stage.Manager.ShowView<NotEnoughCurrencyViewModel, NotEnoughCurrencyModel>()!.InitializeFromData(60, ResourceType.GoldKrobles);
}
