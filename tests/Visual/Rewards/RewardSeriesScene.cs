using Autofac;
using Client.Rewards;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Models.Stuff;
using Visual.Lobby;

namespace Visual.Rewards;

/// <summary>
/// A chest with what was in it. A number goes on so many times: "1" opens the chest, "2" shows the first thing; "all" shows everything,
/// and any name of a kind of thing ("InventorySkin") one of it alone.
/// </summary>
public sealed class RewardSeriesScene : LobbyScene
{
    private IStuffExtractorService _stuffs = null!;
    private IStuffExtractorFactory _extractors = null!;

    public override float PictureTime => 2.2f;

    public override void Register(ContainerBuilder builder)
    {
        base.Register(builder);
        builder.RegisterBuildCallback(container =>
            (_stuffs, _extractors) = (container.Resolve<IStuffExtractorService>(), container.Resolve<IStuffExtractorFactory>()));
    }

    public override void Open(VisualStage stage)
    {
        var model = stage.Manager.ShowView<RewardSeriesViewModel, RewardSeriesModel>()!;
        if (Enum.TryParse<ClientStuffType>(Detail, out var kind) && !char.IsAsciiDigit(Detail![0]))
        {
            var stuff = BaseDataFacade.Instance.StuffDefs.Values.OrderBy(static stuff => stuff.Id).Last(stuff => Find(stuff)?.Type == kind);
            model.SetRewards([new() { StuffId = stuff.Id, Amount = 1 }], showCollectAllBtn: false, hideAllRewardsWindow: false);
            return;
        }
        model.SetRewards(CreateChest(), showCollectAllBtn: true, hideAllRewardsWindow: false);
        if (Detail == "all")
            model.ShowAllRewards();
        for (var i = 0; int.TryParse(Detail, out var steps) && i < steps; i++)
            model.NextReward();
    }

    /// <summary>As the server gives it.</summary>
    private StuffRewardDescription[] CreateChest() =>
    [
        Give(ClientStuffType.Chest, 1), Give(ClientStuffType.Resources_Krobles, 160), Give(ClientStuffType.CharactersCard, 8),
        Give(ClientStuffType.InventorySkin, 1), Give(ClientStuffType.Resources_GoldKrobles, 8), Give(ClientStuffType.InventoryGraveCards, 1),
    ];

    private StuffRewardDescription Give(ClientStuffType kind, int amount) => new()
    {
        StuffId = BaseDataFacade.Instance.StuffDefs.Values.OrderBy(static stuff => stuff.Id).First(stuff => Find(stuff)?.Type == kind).Id,
        Amount = amount,
    };

    private StuffData? Find(StuffDef stuff) => stuff.TypeId == StuffTypeCode.StuffSet || _extractors.GetExtractor(stuff.TypeId) is null ? null : _stuffs.GetData(stuff.Id, 1);
}
