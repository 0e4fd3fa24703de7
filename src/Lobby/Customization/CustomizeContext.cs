using Core.Rx.IoC;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Models.Inventory;

namespace Lobby.Customization;

/// <summary>The items that characters can wear and carry, and requests to change them. The changes arrive with the profile.</summary>
public interface ICustomizeContext : IReactiveObject<ICustomizeContext>, ICommunicationContext
{
    InventorySharedModel InventoryModel { get; }

    IReadOnlyDictionary<int, StuffDef> StuffDefs { get; }

    IReadOnlyDictionary<int, CharacterDef> CharacterDefs { get; }

    IReadOnlyDictionary<int, PerkDef> PerkDefs { get; }

    IReadOnlyDictionary<int, WeaponDef> WeaponDefs { get; }

    IReadOnlyDictionary<int, CustomizationCollectionDef> CollectionDefs { get; }

    /// <summary>
    /// Changes what a character wears and carries. Emits once whether the server has accepted the request, or an error. Subscribe immediately, and
    /// handle the error too.
    /// </summary>
    /// <param name="changedItems">The items to change, without the others.</param>
    /// <param name="targetCharacterId">The character that gets them.</param>
    IObservable<bool> SaveSelectedItems(IReadOnlyDictionary<InventoryItemType, int> changedItems, int targetCharacterId);

    /// <summary>Unlocks an item with its cards, or upgrades it. Emits the same as <see cref="SaveSelectedItems"/>.</summary>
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
        // There is no owner if the room has already ended, in which case the last changes must still be saved.
        if (CompositeDisposable is { } owner)
        {
            result.AddTo(owner);
            handle?.AddTo(owner);
        }
        return result;
    }
}
