using Client.App;

namespace Visual.Loading;

public sealed class LoadingScene : VisualScene
{
    public override void Open(VisualStage stage)
    {
        var screen = stage.Manager.ShowView<LoadingViewModel, LoadingModel>()!;
        (screen.IsProgressShown, screen.Text, screen.Progress) = (true, "Sweeping up the playground...", 0.6f);
    }
}
