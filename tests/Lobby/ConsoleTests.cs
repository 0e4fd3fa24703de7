/*
 * Checks the developer console of the lobby by simulating keys and clicks in a host without a
 * window. The constructor builds the stage from the registrations of the scene and then
 * initializes the debug tools manager. Each test signs in with a role first, and then reads the
 * category names on screen, the settings, or the messages recorded by the fake server. The tests
 * that skip the screen ask the commands filter directly.
 */
using Autofac;
using Client.App;
using Client.Profile;
using Client.Server;
using Engine.Hosting;
using Engine.Input;
using Engine.Ui;
using Game.Client.DevTools;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Account;
using Game.Common.Entities.Room;
using Game.Common.Protocol;
using Lobby.App;
using Lobby.DevTools;
using Microsoft.Extensions.Logging.Abstractions;
using Visual.Lobby;

namespace Lobby.Tests;

public sealed class ConsoleTests : IDisposable
{
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly Scene _lobby = new();
    private readonly VisualStage _stage;

    public ConsoleTests()
    {
        // The stage takes the registrations, so it must exist before the manager can be resolved
        // and initialized.
        _stage = new VisualStage(_lobby.Register);
        ((IAppService)_lobby.Get<IDebugToolsManager>()).Initialize();
    }

    /// <summary>
    /// Lists the names of the enum values that are visible as text, in the order of the enum rather
    /// than of the layout. An empty string means that no category is on screen.
    /// </summary>
    private static string Categories => string.Join(' ', Enum.GetNames<DevToolCategory>().Where(ScreenInput.IsShown));

    private IDevToolSettings Settings => _lobby.Get<IDevToolSettings>();

    [Fact]
    public void PlayersCannotOpenTheConsole()
    {
        SignIn(UserRoleCode.User);
        _lobby.Get<IDebugToolsManager>().RequestDebugToggle();
        ScreenInput.Press(_host, Key.Backquote);
        ScreenInput.Press(_host, Key.F3);
        // The rejected request isn't remembered.
        SignIn(UserRoleCode.Moderator);
        // Gives a remembered request the time to open the console before the check that nothing is
        // shown.
        ScreenInput.Run(_host, 0.2f);
        Assert.Equal("", Categories);
        Assert.False(Settings.DebugInfo.HasAnyShowFlags || Settings.CommonState.HasAnyShowFlags);
        // The filter must reject the role by itself for every room type, whether or not the
        // console can be opened.
        Assert.All(Enum.GetValues<RoomTypeCode>(), room => Assert.Empty(Filter(room, UserRoleCode.User)));
    }

    [Fact]
    public void CommandsHideTheConsoleButTogglesDoNot()
    {
        SignIn(UserRoleCode.Moderator);
        ScreenInput.Press(_host, Key.Backquote);
        Assert.Equal("DebugInfo Common ServerApi MapAndLvl GameMode Meta Language", Categories);
        ScreenInput.Click(_host, "DebugInfo");
        ScreenInput.Click(_host, "FPS");
        Assert.True(Settings.DebugInfo.ShowFPS);
        // Another category replaces the list of tools, so the FPS toggle disappears. Until then
        // the console stayed open, since FPS is a toggle.
        ScreenInput.Click(_host, "ServerApi");
        Assert.False(ScreenInput.IsShown("FPS"));
        ScreenInput.Click(_host, "Boost Resources");
        Assert.Equal(CheatMetaGameCommandCode.BoostResources, Assert.IsType<PlayerMessage.CheatMetaGameC2S>(_lobby.Server.Sent[^1]).Command);
        // The console needs a moment to hide after a command.
        ScreenInput.Run(_host, 0.5f);
        Assert.Equal("", Categories);

        // The console is hidden, but still open.
        ScreenInput.Press(_host, Key.Backquote);
        Assert.Equal("", Categories);
        // The previous press closed the hidden console, so this one opens it again. The category
        // chosen before isn't restored, hence no "Boost Resources" below.
        ScreenInput.Press(_host, Key.Backquote);
        Assert.NotEqual("", Categories);
        Assert.False(ScreenInput.IsShown("Boost Resources"));
    }

    [Fact]
    public void ConsoleKeysAreIgnoredWhileTyping()
    {
        SignIn(UserRoleCode.Moderator);
        var field = new Engine.SceneObject("Field");
        field.Transform.SetParent(_stage.Canvas.Transform, keepWorld: false);
        var input = field.AddComponent<InputField>();
        // An active input field takes the keys, so neither the console nor the FPS counter may
        // react.
        input.Activate();
        ScreenInput.Press(_host, Key.Backquote);
        ScreenInput.Press(_host, Key.F3);
        Assert.Equal("", Categories);
        Assert.False(Settings.DebugInfo.HasAnyShowFlags);
        input.Deactivate();
        // The same key works once the field is inactive, which shows that the field was the reason
        // for ignoring it.
        ScreenInput.Press(_host, Key.F3);
        Assert.True(Settings.DebugInfo.ShowFPS);
    }

    [Fact]
    public void MatchCommandsAreOnlyOfferedInDeveloperMode()
    {
        SignIn(UserRoleCode.Admin);
        Assert.DoesNotContain(Filter(RoomTypeCode.Battle, UserRoleCode.Admin), static group => group.DevToolCategory == DevToolCategory.DevMode);
        // The arguments of the filter stay the same as above. Only the mode of the current room
        // changes, and that adds the group.
        _lobby.Enter(RoomTypeCode.Battle, GameModeCode.DevMode);
        var commands = Filter(RoomTypeCode.Battle, UserRoleCode.Admin).Single(static group => group.DevToolCategory == DevToolCategory.DevMode).Tools;
        Assert.Equal(Enum.GetNames<DevModeGameToolCommandCode>(), commands.Select(static tool => tool.Name));
        foreach (var command in commands)
            command.Use();
        // The commands were used in the order of the enum, so one message per value is expected in
        // that order.
        Assert.Equal(
            Enum.GetValues<DevModeGameToolCommandCode>(),
            _lobby.Server.Sent.OfType<PlayerMessage.CheatDevModeCommandC2S>().Select(static message => message.Command));
    }

    public void Dispose()
    {
        _stage.Dispose();
        _host.Dispose();
    }

    private void SignIn(UserRoleCode role) => _lobby.Get<IPrivateUserProfileData>().Initialize(1, role);

    private IReadOnlyList<CommandGroup> Filter(RoomTypeCode room, UserRoleCode role) => _lobby.Get<IDevToolsCommandsFilter>().GetCommandGroups(room, role);

    private sealed class Scene : DebugSettingsScene
    {
        public FakeServer Server { get; } = new();

        public override void Register(ContainerBuilder builder)
        {
            base.Register(builder);
            // Autofac resolves the last registration of a service by default, so this must come
            // after the base registrations.
            builder.RegisterInstance<IGameServerApi>(Server);
        }

        public void Enter(RoomTypeCode room, GameModeCode mode)
        {
            var descriptor = new RoomDescriptor(Guid.Empty, room, GameModeIdent.DefaultFor(mode), 0);
            // The factory for contexts returns null, so tests in this room can't rely on a
            // context.
            Room = new MetaRoom(new RoomExtendDescriptor.Meta { Descriptor = descriptor }, Server, new ContextsManager(static _ => null!), NullLogger.Instance);
        }
    }
}
