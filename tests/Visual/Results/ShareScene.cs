using Client.Results;
using Client.Sharing;

namespace Visual.Results;

/// <summary>The card of a match. The path of a picture file as detail keeps what "Share" gives away.</summary>
public sealed class ShareScene : ResultsScene
{
    public override float PictureTime => 1.5f;

    public override void Open(VisualStage stage) => stage.Manager.ShowView<ShareViewModel, ShareModel>()!.SetShareDataModel<MatchResultShareSubModel>();
}
