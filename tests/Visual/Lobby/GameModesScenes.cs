using Client.Features;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Modes;
using Lobby.GameModes;
using Lobby.TopControls;

namespace Visual.Lobby;

public sealed class ZoviModeSelectScene : LobbyScene
{
    public override void Open(VisualStage stage) => stage.Manager.ShowView<ZoviModeSelectViewModel>();
}

public sealed class ZoviModeInfoScene : LobbyScene
{
    public override void Open(VisualStage stage)
    {
        stage.Manager.ShowView<ZoviModeSelectViewModel>();
        stage.Manager.ShowView<ZoviModeInfoViewModel, ZoviModeInfoModel>()!.InitializeFromData(
            GameModeCode.CoopHotSpot, false, false, (DateTime.MaxValue, false), (ClientGmSlotUnlockConditionType.Reputation, 120));
    }
}

public sealed class TopControlsContainerScene : LobbyScene
{
    public override void Open(VisualStage stage) => stage.Manager.ShowView<TopControlsContainerViewModel>();
}
