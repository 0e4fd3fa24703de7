using Autofac;
using Client.App;
using Client.Platform;
using Client.Profile;
using Client.Server;
using Core.Reactive;
using Game.Client.DevTools;
using Game.Common.Entities.Account;
using Lobby.DevTools;

namespace Visual.Lobby;

/// <summary>The developers' console in the lobby. The detail is the category to open.</summary>
public class DebugSettingsScene : LobbyScene
{
    /// <summary>
    /// Stays null until the build callback in Register has run, so Get works from then on.
    /// </summary>
    private ILifetimeScope _container = null!;

    public T Get<T>()
        where T : notnull => _container.Resolve<T>();

    public override void Register(ContainerBuilder builder)
    {
        base.Register(builder);
        // Registered after the base services, because Autofac resolves a service to its latest
        // registration by default.
        builder.RegisterInstance<IPingHandler>(new SteadyPing());
        builder.RegisterInstance<ILocaleTables>(new LocalizerStub());
        builder.RegisterBuildCallback(container => _container = container);
    }

    public override void Open(VisualStage stage)
    {
        Get<IPrivateUserProfileData>().Initialize(1, UserRoleCode.Admin);
        Get<IDevToolSettings>().DebugInfo.ShowFPS = true;
        // The manager is started through its IAppService interface, ahead of the view whose
        // categories are searched below.
        var manager = Get<IDebugToolsManager>();
        ((IAppService)manager).Initialize();
        var model = stage.Manager.ShowView<DebugSettingsViewModel, DebugSettingsModel>()!;
        // A missing detail selects DebugInfo; a name that matches no category selects nothing.
        model.Categories.FirstOrDefault(category => category.Name == (Detail ?? nameof(DevToolCategory.DebugInfo)))?.OnSelectHandler();
    }

    /// <summary>
    /// Reports a good connection with fixed values, so the ping looks the same in repeated
    /// pictures. The methods are empty because there is no state to start or reset.
    /// </summary>
    private sealed class SteadyPing : ReactiveObject<IPingHandler>, IPingHandler
    {
        public bool IsInitialized => true;

        public bool IsBadConnection => false;

        public bool IsCriticalPing => false;

        public int BadConnectionDurationMs => 0;

        public int PingValueMs => 24;

        public void Initialize()
        {
        }

        public void Reset()
        {
        }

        public void Dispose()
        {
        }
    }
}
