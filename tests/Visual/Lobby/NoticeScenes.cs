/*
 * Shows two notices over the lobby, a plain message and the one for a slow request, for which the
 * scene raises the count of the operation blocker.
 */
using Autofac;
using Client.App.Notices;
using Client.Platform;
using Client.Server;

namespace Visual.Lobby;

public sealed class InfoMessageScene : LobbyScene
{
    public override void Open(VisualStage stage) => stage.Manager.ShowInfoMessage("You have not got enough diamonds.");
}

/// <summary>The notice that a request takes long.</summary>
public sealed class RequestHandlerScene : LobbyScene
{
    private IAsyncOperationBlocker? _blocker;

    public override float PictureTime => 2f;

    /// <summary>
    /// Registers after the base class, as Autofac uses the latest registration. The callback then
    /// gets the single blocker that the views share.
    /// </summary>
    public override void Register(ContainerBuilder builder)
    {
        base.Register(builder);
        builder.RegisterType<VellumUIDispatcherAdapter>().As<IUIDispatcher>();
        builder.RegisterType<ConnectionAdapter>();
        builder.RegisterType<GameStateMachine>().As<IGameStateMachine>().SingleInstance();
        builder.RegisterType<AsyncOperationBlocker>().As<IAsyncOperationBlocker>().SingleInstance();
        builder.RegisterBuildCallback(container => _blocker = container.Resolve<IAsyncOperationBlocker>());
    }

    public override void Open(VisualStage stage)
    {
        stage.Manager.ShowView<RequestHandlerViewModel>();
        // Nothing here lowers the count again, so the operation still counts as running when the
        // picture is taken.
        _blocker!.IncrementBlockCount(AsyncOperationBlockerCode.RateUsDelay);
    }
}
