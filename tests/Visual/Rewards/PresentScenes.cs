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

/// <summary>After the first matches; with "chest" one that was opened, as it is listed then.</summary>
public sealed class TutorialCompletedScene : GivenThingsScene
{
    public override void Open(VisualStage stage)
    {
        stage.Manager.ShowView<TutorialCompletedViewModel, TutorialCompletedModel>()!.SetRewards(
            Detail == "chest" ? CreateChest() : [GameData.Load().Host.Gifts.Lessons!]);
    }
}

/// <summary>For the code of a friend.</summary>
public sealed class PromocodeScene : LobbyScene
{
    public override void Open(VisualStage stage) => stage.Manager.ShowView<PromocodeViewModel>();
}
