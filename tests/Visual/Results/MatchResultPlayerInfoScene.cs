using Client.Battle;
using Client.Results;

namespace Visual.Results;

/// <summary>The player's rewards. The detail "watched" includes those for a video.</summary>
public sealed class MatchResultPlayerInfoScene : ResultsScene
{
    public override void Open(VisualStage stage)
    {
        stage.Manager.ShowView<MatchResultPlayerInfoViewModelRevised>();
        if (Detail == "watched")
            Room!.RequestContext<IMatchBonusGiftContext>()!.RequestClaimBattleReward("1");
    }
}
