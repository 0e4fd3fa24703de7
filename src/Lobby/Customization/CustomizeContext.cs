using Core.Rx.IoC;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Models.Inventory;

namespace Lobby.Customization;

/// <summary>What characters can wear and carry, and the requests about it. What they change arrives with the profile.</summary>
public interface ICustomizeContext : IReactiveObject<ICustomizeContext>, ICommunicationContext
{
    InventorySharedModel InventoryModel { get; }

    IReadOnlyDictionary<int, StuffDef> StuffDefs { get; }

    IReadOnlyDictionary<int, CharacterDef> CharacterDefs { get; }

    IReadOnlyDictionary<int, PerkDef> PerkDefs { get; }

    IReadOnlyDictionary<int, WeaponDef> WeaponDefs { get; }

    IReadOnlyDictionary<int, CustomizationCollectionDef> CollectionDefs { get; }

    /// <summary>Gives once whether the server has agreed, or one error: subscribe at once, and for both.</summary>
    /// <param name="changedItems">Only what is to change.</param>
    /// <param name="targetCharacterId">Who is to have it.</param>
    IObservable<bool> SaveSelectedItems(IReadOnlyDictionary<InventoryItemType, int> changedItems, int targetCharacterId);

    /// <summary>Puts an item together from its cards, or takes it a level up. Gives the same.</summary>
    IObservable<bool> UpgradeItem(int itemID);
}

public sealed class CustomizeContext(IGameServerApi gameServerApi, IRoomController roomController, ILogger log)
    : ContextBase<ICustomizeContext>(gameServerApi, roomController, log), ICustomizeContext
{
    public InventorySharedModel InventoryModel => BaseDataFacade.Instance.InventoryModel;

    public IReadOnlyDictionary<int, StuffDef> StuffDefs => BaseDataFacade.Instance.StuffDefs;

    public IReadOnlyDictionary<int, CharacterDef> CharacterDefs => BaseDataFacade.Instance.CharacterDefs;

    public IReadOnlyDictionary<int, PerkDef> PerkDefs => BaseDataFacade.Instance.PerkDefs;

    public IReadOnlyDictionary<int, WeaponDef> WeaponDefs => BaseDataFacade.Instance.WeaponDefs;

    public IReadOnlyDictionary<int, CustomizationCollectionDef> CollectionDefs => BaseDataFacade.Instance.CustomizationCollectionDefs;

    public IObservable<bool> SaveSelectedItems(IReadOnlyDictionary<InventoryItemType, int> changedItems, int targetCharacterId) => Send(
        new PlayerMessage.SelectInventoryC2S { SelectedItems = new(changedItems), TargetCharacterId = targetCharacterId },
        static reply => reply.StatusCode);

    public IObservable<bool> UpgradeItem(int itemID) =>
        Send(new PlayerMessage.UpgradeInventoryItemC2S { ItemId = itemID }, static reply => reply.StatusCode);

    private ISubject<bool> Send<TReply>(RpcRequestPlayerMessage<TReply> request, Func<TReply, StatusCode> read)
        where TReply : RpcPlayerMessage
    {
        var result = RxExtensions.CreateSubject<bool>();
        var handle = GameServerApi.Request(request).SetBlocking(true).Send(
            reply =>
            {
                result.OnNext(read(reply) == StatusCode.Ok);
                result.Dispose();
            },
            result.OnError);
        // The last change is saved when the room has ended already.
        if (CompositeDisposable is { } ending)
        {
            result.AddTo(ending);
            handle?.AddTo(ending);
        }
        return result;
    }
}
