using Client.Hud.Flag;
using Client.Hud.Main;
using Client.Hud.Messages;
using Client.Hud.Overlays;
using Screens.Events;

namespace Visual.Hud;

public sealed class MainHUDScene : MatchScene
{
    public override void Open(VisualStage stage)
    {
        var model = stage.Manager.ShowView<MainHUDViewModel, MainHUDModel>()!;
        (model.Cursor, model.IsVisible) = (this, true);
        model.Players.First().UserBadges!.UpdateUserBadgesInfo(Badges);
    }
}

/// <summary>With 40 as detail, as the flag is only there.</summary>
public sealed class MainHUDToSplitScene : MatchScene
{
    public override void Open(VisualStage stage)
    {
        var model = stage.Manager.ShowView<MainHUDToSplitViewModel, MainHUDToSplitModel>()!;
        (model.Cursor, model.IsVisible) = (this, true);
    }
}

public sealed class MainHUDVignetteScene : MatchScene
{
    public override void Open(VisualStage stage) => stage.Manager.ShowView<MainHUDVignetteViewModel, MainHUDVignetteModel>();
}

public sealed class MainHUDHatredScene : MatchScene
{
    public override void Open(VisualStage stage) =>
        stage.Manager.ShowView<MainHUDHatredViewModel, MainHUDHatredModel>()!.InitFromProfile(2, null, 8);
}

public sealed class MainHUDMessageContainerScene : MatchScene
{
    public override void Open(VisualStage stage)
    {
        stage.Manager.ShowView<MainHUDMessageContainerViewModel, MainHUDMessageContainerModel>();
        var leader = Facade.GetProfile(2)!;
        GameEventMainHUDMessage.OtherPlayerGetKrobles(leader.Name, leader.PlayerDescriptor, Badges).Publish();
    }
}

public sealed class StartingMatchScene : MatchScene
{
    public override void Open(VisualStage stage) => stage.Manager.ShowView<StartingMatchViewModel, StartingMatchModel>()!.Start();
}
