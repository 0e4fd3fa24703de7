using Client.App;
using Game.Common.Definitions.Models.GameModes;

namespace Visual.Loading;

/// <summary>The loading screen. The detail "newcomers" shows it as before the first matches after the tutorial.</summary>
public sealed class LoadingScene : VisualScene
{
    public override void Open(VisualStage stage)
    {
        using IPreloaderController controller = Detail == "newcomers"
            ? new PreloaderBattleNewbieController(GameModeCode.BattleNewbieLocation0)
            : new PreloaderDefaultController();
        var screen = stage.Manager.ShowView<LoadingViewModel, LoadingModel>()!;
        screen.Look = controller.Look;
        screen.ElementVisible = controller.ElementVisible;
        screen.IsProgressShown = true;
        screen.Text = "Sweeping up the playground...";
        screen.Progress = 0.45f;
    }
}
