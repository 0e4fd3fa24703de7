/*
 * Shows the results view with the match that ResultsScene prepares.
 */
using Client.Results;

namespace Visual.Results;

public sealed class MatchResultsScene : ResultsScene
{
    public override void Open(VisualStage stage) => stage.Manager.ShowView<MatchResultsViewModel>();
}
