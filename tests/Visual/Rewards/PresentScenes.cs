using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Models.Stuff;
using Lobby.Gifts;
using Visual.Lobby;

namespace Visual.Rewards;

/// <summary>For somebody who was away.</summary>
public sealed class ComebackRewardScene : LobbyScene
{
    public override void Open(VisualStage stage)
    {
        var set = BaseDataFacade.Instance.StuffDefs.Values.First(static stuff => stuff.TypeId == StuffTypeCode.StuffSet);
        stage.Manager.ShowView<ComebackRewardViewModel, ComebackRewardModel>()!.SetRewards(
            [.. BaseDataFacade.Instance.StuffSetDefs[set.EntityId].Stuffs.Select(static part => new StuffRewardDescription { StuffId = part.StuffId, Amount = part.Amount })],
            new() { StuffId = set.Id, Amount = 1 });
    }
}

/// <summary>After the first matches.</summary>
public sealed class TutorialCompletedScene : LobbyScene
{
    public override void Open(VisualStage stage)
    {
        var chest = BaseDataFacade.Instance.StuffDefs.Values.First(static stuff => stuff is { TypeId: StuffTypeCode.Chest, EntityId: 2 });
        stage.Manager.ShowView<TutorialCompletedViewModel, TutorialCompletedModel>()!.SetRewards([new() { StuffId = chest.Id, Amount = 1 }]);
    }
}
