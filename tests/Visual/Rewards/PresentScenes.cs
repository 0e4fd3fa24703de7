using Lobby.Gifts;
using Visual.Lobby;

namespace Visual.Rewards;

/// <summary>The reward for returning players.</summary>
public sealed class ComebackRewardScene : LobbyScene
{
    public override void Open(VisualStage stage)
    {
        var gift = GameData.Load().Host.Gifts.Comeback!;
        stage.Manager.ShowView<ComebackRewardViewModel, ComebackRewardModel>()!.SetRewards([gift], gift);
    }
}

/// <summary>The reward after the first matches. The detail "chest" shows the content of an opened chest.</summary>
public sealed class TutorialCompletedScene : GivenThingsScene
{
    public override void Open(VisualStage stage)
    {
        stage.Manager.ShowView<TutorialCompletedViewModel, TutorialCompletedModel>()!.SetRewards(
            Detail == "chest" ? CreateChest() : [GameData.Load().Host.Gifts.Lessons!]);
    }
}

/// <summary>The window for promo codes and codes of friends.</summary>
public sealed class PromocodeScene : LobbyScene
{
    public override void Open(VisualStage stage) => stage.Manager.ShowView<PromocodeViewModel>();
}
