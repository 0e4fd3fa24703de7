using Client.Results;

namespace Visual.Results;

public sealed class MatchResultPlayerInfoScene : ResultsScene
{
    public override void Open(VisualStage stage) => stage.Manager.ShowView<MatchResultPlayerInfoViewModelRevised>();
}
