using Lobby.Gifts;
using Visual.Lobby;

namespace Visual.Rewards;

/// <summary>For somebody who was away.</summary>
public sealed class ComebackRewardScene : LobbyScene
{
    public override void Open(VisualStage stage)
    {
        var gift = GameData.Load().Host.Gifts.Comeback!;
        stage.Manager.ShowView<ComebackRewardViewModel, ComebackRewardModel>()!.SetRewards([gift], gift);
    }
}

/// <summary>After the first matches.</summary>
public sealed class TutorialCompletedScene : LobbyScene
{
    public override void Open(VisualStage stage)
    {
        stage.Manager.ShowView<TutorialCompletedViewModel, TutorialCompletedModel>()!.SetRewards([GameData.Load().Host.Gifts.Lessons!]);
    }
}
