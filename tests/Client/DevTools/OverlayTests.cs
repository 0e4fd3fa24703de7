/*
 * Lets the developer overlay of real battle rooms draw into a Recorder and checks what its
 * switches change. The constructor enters a room and updates the overlay once. The tests then flip
 * flags in the shared _settings, directly or through the registered toggles, update again and look
 * at the recorded output. Describe turns that output into text, so any visible change gives a
 * different string. The facade is shared too, and serves the core of the room last given to
 * CreateOverlay.
 */
using Autofac;
using Client.Battle;
using Client.Platform;
using Client.Server;
using Client.Tests.Battle;
using Client.Tests.Tutorial;
using Core.Coroutines;
using Engine.Storage;
using Game.Client.DevTools;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Base;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Account;
using Game.Common.Entities.Room;
using Game.Common.Fight.Input;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.InteractiveObjects;
using Lobby.DevTools;
using Microsoft.Extensions.Logging;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Storage;

namespace Client.Tests.DevTools;

public sealed class OverlayTests : IDisposable
{
    private readonly TestMatch _match = new(GameModeCode.DevMode, players: 1, bots: 1, location: TestGame.Location);
    private readonly TestRoom _room;
    private readonly RxZaridoroFacade _facade = new();
    private readonly CoroutineManagerBase _coroutines = new(4, 1000, NullLogger.Instance);
    private readonly Recorder _drawer = new();
    private readonly DevToolSettings _settings = new();
    private readonly PVPDebugToolDrawer _overlay;

    public OverlayTests()
    {
        _room = new TestRoom(_match).Enter();
        // Developers may open the overlay before there are any players.
        _overlay = CreateOverlay(_room.Room);
        _overlay.Initialize();
        _overlay.Update();
    }

    [Fact]
    public void EveryDeveloperSwitchShowsAndHidesSomething()
    {
        // A switch can only show something that exists, so the match gets a trap and an enemy, and
        // the ticks below bring them to the client.
        _match.Match.Core.Container.GetSingleton<IInteractiveObjectFacade>().LeaveTrap(
            BaseDataFacade.Instance.TrapDefs.Values.First().Name!, new Vector2(1f, 1f), 1, 1000);
        _match.Spawn(EnemyBehaviorTypes.CommonEnemy, new Vector2(2f, 2f));
        _room.Run(5);
        var input = _facade.GetCurrentInput();
        // Nobody plays here, so an aimed perk is entered by hand to give the overlay some input to
        // show.
        input.SetPerkAxis(new Vector2(1f, 0f));
        input.SetPerkAxisState(InputAxisState.GoodAiming);

        var switches = FindSwitches();
        // An exact count, so that a switch lost from the registration doesn't just go untested. It
        // has to change whenever a switch is added or removed.
        Assert.Equal(36, switches.Length);
        foreach (var tool in switches)
            tool.Use();
        // Only one kind of entities is refreshed per frame.
        for (var i = 0; i < 10; i++)
            _overlay.Update();
        var all = Describe();
        Assert.All(switches, tool =>
        {
            // Off and on again, so each switch is tried while the others are on. A detail that is
            // drawn only together with another one can thus still show its effect.
            tool.Use();
            Assert.True(all != Describe(), $"{tool.Name} shows nothing");
            tool.Use();
        });
        // Every switch is back on, so the text must be the same as before the loop.
        Assert.Equal(all, Describe());

        _overlay.Dispose();
        // The drawer outlives the overlay, and would go on showing the last shapes if disposal
        // didn't reset it.
        Assert.False(_drawer.DrawGrid);
        Assert.Null(_drawer.DebugDrawables);
    }

    [Fact]
    public void TheGridIsDrawnWithoutAnyShapes()
    {
        _room.Run(5);
        _settings.CommonState.ShowGrid = true;
        _overlay.Update();
        Assert.True(_drawer.DrawGrid);
        // Without a switch for shapes the drawer gets null, not an empty collection.
        Assert.Null(_drawer.DebugDrawables);

        // A shape exists as long as its entity does, but is only drawn while it is switched on.
        _settings.CommonState.ShowObstacles = true;
        _overlay.Update();
        // Copied now, because later updates may change what the property returns. After switching
        // off and on, the same drawables are expected again.
        var before = _drawer.DebugDrawables!.ToArray();
        _settings.CommonState.ShowObstacles = false;
        _overlay.Update();
        _settings.CommonState.ShowObstacles = true;
        _overlay.Update();
        Assert.Equal(before, _drawer.DebugDrawables);
    }

    [Fact]
    public void CollidersOfTheScriptedMatchAreDrawnWithTheirNames()
    {
        using var match = new ScriptedMatch(GameModeCode.Tutorial, SimulatedBehavior.FollowsTheHints);
        // Points the shared facade to the core of the scripted match, away from the room of the
        // constructor.
        using var overlay = CreateOverlay(match.Room);
        for (var i = 0; i < 10; i++)
            match.Frame();
        _settings.CommonState.ShowObstacles = true;
        overlay.Update();
        foreach (var drawable in _drawer.DebugDrawables!)
            drawable.Draw(_drawer);
        // Filters by the end of the text, since the switch may also draw obstacles that aren't
        // named after a collider.
        Assert.Equal(8, _drawer.Take().Count(static shape => shape.Text.EndsWith("Collider", StringComparison.Ordinal)));
    }

    public void Dispose()
    {
        // The facade refers to the room's core and the room is linked to the match, so they are
        // disposed in this order.
        _facade.Dispose();
        _room.Dispose();
        _match.Dispose();
        _coroutines.Dispose();
    }

    private PVPDebugToolDrawer CreateOverlay(BaseBattleRoom room)
    {
        _facade.SetCore(room.Core!);
        var server = new FakeServer();
        var preferences = new VellumLocalPlayerPrefs(new Preferences());
        var services = new DebugToolServices(
            _settings,
            new PingHandler(_coroutines, server, null!, NullLogger.Instance),
            server,
            new AsyncOperationBlocker(null!, _coroutines, NullLogger.Instance),
            new ClientIdentity(preferences));
        return new PVPDebugToolDrawer(services, _drawer, _facade, room);
    }

    /// <summary>The services for other tools are missing here, which must not hide the switches.</summary>
    private IDevToolToggle[] FindSwitches()
    {
        var builder = new ContainerBuilder();
        builder.RegisterInstance<ILogger>(NullLogger.Instance);
        // Has to be the object that the overlay reads, otherwise the toggles would change flags
        // without any effect on the drawing.
        builder.RegisterInstance<IDevToolSettings>(_settings);
        builder.RegisterModule<DevToolsModule>();
        using var container = builder.Build();
        // The spread runs the query right here, while the container is still open.
        return [
            .. container.Resolve<IDevToolsCommandsFilter>().GetCommandGroups(RoomTypeCode.Battle, UserRoleCode.Moderator)
                .SelectMany(static group => group.Tools).OfType<IDevToolToggle>(),
        ];
    }

    /// <summary>
    /// Updates the overlay first, so that changed flags take effect, and empties the recorder at
    /// the end, so each text covers one frame. Lines with the frame rate become a fixed word: their
    /// presence still counts, their value doesn't.
    /// </summary>
    private string Describe()
    {
        _overlay.Update();
        var lines = new List<string> { $"{_drawer.DrawGrid}" };
        // The frame rate depends on the machine.
        _overlay.DrawInfoWindow(line => lines.Add(line.StartsWith("fps", StringComparison.Ordinal) ? "fps" : line));
        // Needs at least one switch for shapes to be on, because the collection is null otherwise.
        foreach (var drawable in _drawer.DebugDrawables!)
            drawable.Draw(_drawer);
        lines.AddRange(_drawer.Take().Select(static shape => $"{shape.Color} {string.Join(' ', shape.Polygon.Points)} {shape.Text}"));
        return string.Join('\n', lines);
    }
}
