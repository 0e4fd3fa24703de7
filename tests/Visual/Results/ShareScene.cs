using Client.Results;
using Client.Sharing;

namespace Visual.Results;

/// <summary>The card for sharing a match. The detail is a path at which the shared picture is saved.</summary>
public sealed class ShareScene : ResultsScene
{
    public override float PictureTime => 1.5f;

    public override void Open(VisualStage stage) => stage.Manager.ShowView<ShareViewModel, ShareModel>()!.SetShareDataModel<MatchResultShareSubModel>();
}
