using Autofac;
using Client.Rewards;
using Core.Coroutines;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Stuff;
using Visual.Lobby;

namespace Visual.Rewards;

/// <summary>A screen that shows rewards.</summary>
public abstract class GivenThingsScene : LobbyScene
{
    private IStuffExtractorService _stuffs = null!;
    private IStuffExtractorFactory _extractors = null!;

    protected ICoroutineManager Coroutines { get; private set; } = null!;

    public override void Register(ContainerBuilder builder)
    {
        base.Register(builder);
        builder.RegisterBuildCallback(container =>
        {
            _stuffs = container.Resolve<IStuffExtractorService>();
            _extractors = container.Resolve<IStuffExtractorFactory>();
            Coroutines = container.Resolve<ICoroutineManager>();
        });
    }

    /// <summary>Returns a chest with its content, as the server sends it.</summary>
    protected StuffRewardDescription[] CreateChest() =>
    [
        Give(ClientStuffType.Chest, 1), Give(ClientStuffType.Resources_Krobles, 160), Give(ClientStuffType.CharactersCard, 8),
        Give(ClientStuffType.InventorySkin, 1), Give(ClientStuffType.Resources_GoldKrobles, 8), Give(ClientStuffType.InventoryGraveCards, 1),
    ];

    /// <summary>Returns the first reward of a type. Some modes and licences have no name, because they are never given.</summary>
    protected StuffRewardDescription Give(ClientStuffType kind, int amount) => new()
    {
        StuffId = BaseDataFacade.Instance.StuffDefs.Values.OrderBy(static stuff => stuff.Id)
            .First(stuff => Find(stuff) is { } data && data.Type == kind && (data.LabelLocalizationKey is "" or [not (>= '0' and <= '9'), ..])).Id,
        Amount = amount,
    };

    /// <summary>Returns cards of the first character that the player doesn't have yet.</summary>
    protected StuffRewardDescription GiveCardsOfStranger() => new()
    {
        StuffId = BaseDataFacade.Instance.StuffDefs.Values.OrderBy(static stuff => stuff.Id)
            .First(stuff => Find(stuff) is { Type: ClientStuffType.CharactersCard } data && data.Data["LevelProgressBarLabel"] is "").Id,
        Amount = 5,
    };

    /// <summary>Returns the first reward with a rarity.</summary>
    protected StuffRewardDescription Give(RarenessCode rareness) => new()
    {
        StuffId = BaseDataFacade.Instance.StuffDefs.Values.OrderBy(static stuff => stuff.Id)
            .First(stuff => Find(stuff)?.Rareness == rareness).Id,
        Amount = 1,
    };

    private StuffData? Find(StuffDef stuff) =>
        stuff.TypeId == StuffTypeCode.StuffSet || _extractors.GetExtractor(stuff.TypeId) is null ? null : _stuffs.GetData(stuff.Id, 1);
}
