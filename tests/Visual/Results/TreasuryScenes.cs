/*
 * Shows the two screens for an emptied treasury. Both scenes put fewer krobles into it than were
 * collected, so ResultsScene pays out all of them.
 */
using Client.Results;

namespace Visual.Results;

public sealed class TreasuryEmptyScene : ResultsScene
{
    public override float PictureTime => 1f;

    /// <summary>
    /// The base value of 120 alone uses up the 100, which leaves 0.
    /// </summary>
    protected override (int Krobles, int Treasury) Kroble => (120, 100);

    public override void Open(VisualStage stage) => stage.Manager.ShowView<TreasuryEmptyViewModel>();
}

public sealed class TreasuryFirstEmptyScene : ResultsScene
{
    public override float PictureTime => 1f;

    protected override (int Krobles, int Treasury) Kroble => (120, 100);

    protected override bool IsFirstEmptied => true;

    public override void Open(VisualStage stage) => stage.Manager.ShowView<TreasuryFirstEmptyViewModel, TreasuryFirstEmptyModel>()!.InitFromPlayerResult();
}
