/*
 * Opens the request for a rating or the offer of a VIP pass, on top of the finished match from
 * ResultsScene.
 */
using Client.RateUs;
using Client.VipPass;

namespace Visual.Results;

/// <summary>The request for a rating. The details "1" and "3" show what follows this number of stars.</summary>
public sealed class RateUsScene : ResultsScene
{
    public override float PictureTime => 1f;

    public override void Open(VisualStage stage)
    {
        var model = stage.Manager.ShowView<RateUsViewModel, RateUsModel>()!;
        // ResultsScene reads the same detail as the own place, so "1" also makes the player the
        // winner.
        if (Detail == "1")
            model.HandleNegativeFeedback(TimeSpan.FromHours(1));
        else if (Detail == "3")
            model.HandleNeutralFeedback(TimeSpan.FromHours(1), changeState: true);
    }
}

public sealed class VipPassOfferBattleScene : ResultsScene
{
    public override float PictureTime => 1f;

    public override void Open(VisualStage stage) => stage.Manager.ShowView<VipPassOfferBattleViewModel>();
}
