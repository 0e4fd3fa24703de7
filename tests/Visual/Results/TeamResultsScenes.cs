using Client.Battle;
using Client.Results;
using Game.Common.Definitions.Models.GameModes;

namespace Visual.Results;

/// <summary>The results of a match in which the first two players were in one team, the others in another.</summary>
public abstract class TeamResultsScene : ResultsScene
{
    protected override IEnumerable<PlayerMatchResult> CreateResults() => base.CreateResults().Select(static result =>
        result with { TeamId = (byte)((result.Place + 1) / 2), Place = result.Place > 2 ? 3 : 1, Score = result.Place > 2 ? 2 : 5 });
}

public sealed class CoopMatchResultsScene : TeamResultsScene
{
    protected override GameModeCode Mode => GameModeCode.CoopHotSpot;

    public override void Open(VisualStage stage) => stage.Manager.ShowView<CoopMatchResultsViewModel>();
}

/// <summary>The results of a match in which all players were in one team.</summary>
public sealed class TrainMatchResultsScene : TeamResultsScene
{
    protected override GameModeCode Mode => GameModeCode.CoopTrain;

    public override void Open(VisualStage stage) => stage.Manager.ShowView<CoopMatchResultsViewModel>();

    protected override IEnumerable<PlayerMatchResult> CreateResults() => base.CreateResults().Select(static result => result with { TeamId = 1, Place = 1 });
}

public sealed class LamaMatchResultsScene : TeamResultsScene
{
    protected override GameModeCode Mode => GameModeCode.CoopLama;

    public override void Open(VisualStage stage) => stage.Manager.ShowView<LamaMatchResultsViewModel>();
}

public sealed class QuickMatchResultScene : ResultsScene
{
    public override float PictureTime => 1.2f;

    public override void Open(VisualStage stage) => stage.Manager.ShowView<QuickMatchResultViewModel>();
}
