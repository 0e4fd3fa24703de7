/*
 * Offers the list of stickers and passes them between the player and the server. ShowSticker only
 * sends a message; a sticker is announced through StickerShown when the server's own message
 * arrives, with the id of its sender. The list is filled in OnInitialize and emptied in OnDispose.
 */
using System.Collections.ObjectModel;
using Client.App;
using Client.Server;
using Core.Rx;
using Core.Rx.IoC;
using Game.Common.Definitions.Enums;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging;

namespace Client.Widgets;

/// <summary>Base class of contexts in which players wait together and can send each other stickers.</summary>
public abstract class StickerContextBase<TSelf>(IGameServerApi gameServerApi, IRoomController roomController, ILogger log)
    : ContextBase<TSelf>(gameServerApi, roomController, log)
    where TSelf : class, IReactiveObject<TSelf>
{
    private readonly ISubject<MatchmakingStickerShowData> _stickerShown = RxExtensions.CreateSubject<MatchmakingStickerShowData>();

    public ObservableCollection<MatchmakingStickerData> Stickers { get; } = [];

    public IObservable<MatchmakingStickerShowData> StickerShown => _stickerShown;

    public void ShowSticker(MatchmakingStickerCode stickerId) => GameServerApi.Message(new PlayerMessage.ShowStickerC2S { StickerId = stickerId });

    protected override void OnInitialize()
    {
        // The subscription belongs to CompositeDisposable, which must therefore exist before this
        // method runs.
        GameServerApi.Subscribe<PlayerMessage.ShowStickerS2C>(sticker =>
            _stickerShown.OnNext(new MatchmakingStickerShowData(sticker.UserId, sticker.StickerId))).AddTo(CompositeDisposable!);
        foreach (var sticker in MatchmakingStickerData.CreateAll())
            Stickers.Add(sticker);
    }

    protected override void OnDispose()
    {
        // Without this, another OnInitialize on the same instance would list each sticker twice.
        Stickers.Clear();
        _stickerShown.Dispose();
    }
}
