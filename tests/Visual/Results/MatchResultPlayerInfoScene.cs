using Client.Battle;
using Client.Results;

namespace Visual.Results;

/// <summary>"watched" shows what a video adds there.</summary>
public sealed class MatchResultPlayerInfoScene : ResultsScene
{
    public override void Open(VisualStage stage)
    {
        stage.Manager.ShowView<MatchResultPlayerInfoViewModelRevised>();
        if (Detail == "watched")
            Room!.RequestContext<IMatchBonusGiftContext>()!.RequestClaimBattleReward("1");
    }
}
