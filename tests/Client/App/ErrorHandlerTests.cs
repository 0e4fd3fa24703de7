/*
 * Checks which message ErrorHandler shows for an error and what happens when the player clicks or
 * closes it. The test class implements the services that the handler needs, and those for
 * restarting, leaving and the store note their calls in a list. A test passes in an exception,
 * takes the latest message box from a field, clicks its button and compares the list. Since the
 * localizer returns its key, titles are compared as keys.
 */
using Client.App;
using Client.Platform;
using Core.Client.UI;
using Core.Client.UI.Layers;
using Core.Client.UI.Models.MessageBox;
using Core.Client.Vellum.UI.Views.MessageBox;
using Microsoft.Extensions.Logging.Abstractions;

namespace Client.Tests.App;

public sealed class ErrorHandlerTests : IGameReset, IAppStoreTools, IUIDispatcher, IViewFactory, IModelFactory<MessageBoxButtonModel>, ILocalizer
{
    private readonly List<string> _calls = [];
    private readonly ErrorHandler _handler;
    /// <summary>
    /// The box created last. A new message replaces it, so a test that needs the earlier one must
    /// keep its own reference.
    /// </summary>
    private MessageBoxViewModel? _box;
    /// <summary>
    /// The action dispatched last. It doesn't run by itself, so a test calls it to move on to the
    /// next frame.
    /// </summary>
    private Action? _nextFrame;
    private bool _canShow = true;

    public ErrorHandlerTests() =>
        _handler = new ErrorHandler(this, new UIManager(this, NullLogger.Instance), this, this, NullLogger.Instance);

    /// <summary>
    /// The handler isn't expected to use this event, so a subscription would fail the test.
    /// </summary>
    public event Action? OnHardReset
    {
        add => throw new NotSupportedException();
        remove => throw new NotSupportedException();
    }

    [Theory]
    [InlineData(AppExceptionCode.Definitions_DownloadFailed, "ERROR_FATAL_TITLE", "disconnect, reset")]
    [InlineData(AppExceptionCode.Network_PingTimeoutByDisconnectDuration, "ERROR_REQUEST_TIMEOUT_TITLE", "disconnect, reset")]
    [InlineData(AppExceptionCode.Discovery_ApplicationIsOutOfDate, "ERROR_SERVERDISCOVERY_OLDCLIENT_TITLE", "store")]
    [InlineData(AppExceptionCode.ForceToDefaultRoom_CriticalPing, "ERROR_PVP_ERROR_TITLE", "exit, lobby, reset")]
    public void EachErrorShowsOneMessageWithTheRightAction(AppExceptionCode code, string title, string story)
    {
        _handler.Handle(new AppException(code));
        // The player already sees an error, so this one is ignored.
        _handler.Handle(new AppException(AppExceptionCode.Network_DisconnectedFromServer));
        // Still the title of the first error, which shows that the second one opened no box.
        Assert.Equal(title, _box!.Title);
        _box.Buttons[0].ClickHandler();
        Assert.Equal(story, string.Join(", ", _calls));

        // After the click the handler accepts errors again, so this one gets its own box.
        _handler.Handle(new AppException(AppExceptionCode.Discovery_NoServersWereFound));
        Assert.Equal("ERROR_SERVERDISCOVERY_NO_SERVERS_TITLE", _box.Title);
    }

    [Fact]
    public void TheUpdateMessageReappearsAfterAVisitToTheStore()
    {
        _handler.Handle(new AppException(AppExceptionCode.Discovery_ApplicationIsOutOfDate));
        var first = _box!;
        // Escape must not open the store.
        Assert.False(first.Buttons[0].IsOnlyWay);
        first.Buttons[0].ClickHandler();
        // The click only dispatched the new message, because the old box is still closing. Running
        // the action creates it.
        _nextFrame!();
        Assert.NotSame(first, _box);
        // As if the player had closed the message.
        _box!.Model.Dispose();
        // Closing the box neither opens the store again nor restarts the game.
        Assert.Equal(["store"], _calls);
    }

    /// <summary>The server sends the player back into a match that still runs.</summary>
    [Fact]
    public void ASecondFailureToEnterTheSameRoomLeadsToTheLobby()
    {
        // The first failure for "match" reconnects, and the second in a row goes to the lobby.
        // After that the count starts over, so the third reconnects again, as does the first
        // failure for "lobby".
        foreach (var room in new[] { "match", "match", "match", "lobby" })
        {
            _handler.Handle(new AppException(AppExceptionCode.Resources_Room_DownloadFailed, room, null));
            _box!.Buttons[0].ClickHandler();
            _calls.Add("|");
        }
        Assert.Equal("disconnect reset | exit lobby reset | disconnect reset | disconnect reset |", string.Join(' ', _calls));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void TheGameRestartsEvenIfTheErrorMessageIsClosedOrCannotBeShown(bool canShow)
    {
        _canShow = canShow;
        _handler.Handle(new AppException(AppExceptionCode.Network_DisconnectedFromServer));
        if (canShow)
            _box!.Model.Dispose();
        // Without a box there is no button to wait for, so the restart follows at once. Otherwise
        // closing the box has the same effect as a click.
        Assert.Equal(["disconnect", "reset"], _calls);
    }

    /// <summary>
    /// Returns false, as GameReset does without a connection. The expected calls therefore go on to
    /// a reset after "lobby".
    /// </summary>
    public bool GoToDefaultRoom()
    {
        _calls.Add("lobby");
        return false;
    }

    void IGameReset.ExitRoom() => _calls.Add("exit");

    void IGameReset.ExitRoomAndDisconnect() => _calls.Add("disconnect");

    void IGameReset.HardReset() => _calls.Add("reset");

    void IAppStoreTools.GoToStore() => _calls.Add("store");

    void IUIDispatcher.Dispatch(Action action) => _nextFrame = action;

    public string Localize(string? key) => key ?? "";

    TViewModel? IViewFactory.CreateView<TViewModel>()
        where TViewModel : class
    {
        // Null tells the handler that no message could be shown.
        if (!_canShow)
            return null;
        var model = new MessageBoxModel(new ModelCollection<MessageBoxButtonModel>(this), NullLogger.Instance);
        // The box creates its button views through this same factory, using the overload that
        // takes a model.
        _box = new MessageBoxViewModel(
            model, new ViewModelCollection<MessageBoxButtonViewModel, MessageBoxButtonModel>(null, this), this, NullLogger.Instance);
        _box.SetLayer(new LayerInfo("boxes_1", 1, false));
        return _box as TViewModel;
    }

    TViewModel? IViewFactory.CreateView<TViewModel, TModel>(TModel model)
        where TViewModel : class =>
        new MessageBoxButtonViewModel(NullLogger.Instance, (MessageBoxButtonModel)(IModel)model, this) as TViewModel;

    MessageBoxButtonModel IModelFactory<MessageBoxButtonModel>.Create() => new(NullLogger.Instance);
}
