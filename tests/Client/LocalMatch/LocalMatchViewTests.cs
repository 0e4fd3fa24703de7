/*
 * Plays a local match through its view and checks walking, leaving and starting again. The
 * constructor registers the view types and shows a first match; the tests then press keys, step
 * the host and read the walk axis or look for the message box. Time comes from a clock that the
 * tests move by hand, and the match, clock and host are advanced together while a view opens.
 */
using Client.LocalMatch;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Client.Vellum.UI.Views.MessageBox;
using Core.Coroutines;
using Core.Rx;
using Engine;
using Engine.Coroutines;
using Engine.Hosting;
using Engine.Input;
using Engine.Views;
using Fight.Tests.Matches;
using Game.Common.Definitions.Models.GameModes;
using Game.Server.Definitions;
using GameServer.Matches;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Tests;

namespace Client.Tests.LocalMatch;

public sealed class LocalMatchViewTests : IDisposable
{
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly TestMatch _match = new(GameModeCode.DevMode, players: 1);
    private readonly VellumCoroutineManager _coroutines = new(null, 4, 1000, NullLogger.Instance);
    private readonly Clock _clock = new();
    private LocalMatchView _view;

    public LocalMatchViewTests()
    {
        ViewTypes.Add(typeof(LocalMatchView).Assembly);
        _view = Show();
    }

    private bool IsAsked => SceneManager.ActiveScene.Roots.Any(static root => root.SceneObject.GetComponentInChildren<View<MessageBoxViewModel>>() is not null);

    /// <summary>
    /// Read from the facade's current input, so it shows what the player sends and not where he
    /// stands.
    /// </summary>
    private Game.Common.Base.Vector2 Walk => _view.Facade.GetCurrentInput().Entity!.WalkAxis;

    [Fact]
    public void A_player_who_wants_to_leave_is_asked_first_and_stands_still_meanwhile()
    {
        InputDevices.Press(Key.W);
        _host.Step(0.02f);
        Assert.NotEqual(default, Walk);

        Tap(Key.Escape);
        Assert.True(IsAsked);
        Assert.Equal(default, Walk);

        // W has been held since the start, so walking resumes by itself once the question is
        // closed.
        Tap(Key.Escape);
        Assert.False(IsAsked);
        Assert.NotEqual(default, Walk);

        Tap(Key.Escape);
        Assert.False(_view.IsOver);
        // Keys returns each key as its own text, so the button is found by its localization key.
        ScreenInput.Click(_host, "BUTTON_YES_TEXT");
        _host.Step(0.02f);
        Assert.True(_view.IsOver);
    }

    [Fact]
    public void Another_match_follows()
    {
        // The first view is destroyed at once, so that only the new one answers the keys. The
        // match and the coroutine manager are kept and used again.
        _view.SceneObject.DestroyNow();
        _view = Show();
        InputDevices.Press(Key.W);
        _host.Step(0.02f);
        Assert.NotEqual(default, Walk);
        Tap(Key.Escape);
        Assert.True(IsAsked);
    }

    public void Dispose()
    {
        InputDevices.ReleaseAll();
        // The view goes before the coroutines, match and host it was given, with one step in
        // between.
        _view.SceneObject.DestroyNow();
        _host.Step(0f);
        _coroutines.Dispose();
        _match.Dispose();
        _host.Dispose();
    }

    /// <summary>Opens the match and waits until it is played.</summary>
    private LocalMatchView Show()
    {
        var view = LocalMatchView.Show(
            _match.Host.Descriptor,
            1,
            InMemoryLink.Join(_match.Host, 1),
            new HostMode { Name = "Test" },
            new ScreenResources(ViewLibrary.Load(Path.Combine(AppContext.BaseDirectory, "views")), new Keys(), new RxFacade()),
            _coroutines,
            _clock);
        // Five rounds of 0.1 seconds. The match runs first, so the view has something new to take
        // in when the host steps.
        for (var i = 0; i < 5; i++)
        {
            _match.Run(1);
            _clock.Now += TimeSpan.FromSeconds(0.1);
            _host.Step(0.1f);
        }
        return view;
    }

    private void Tap(Key key)
    {
        InputDevices.Press(key);
        InputDevices.Release(key);
        // The second step gives a message box that was opened or closed in the first one a further
        // frame before it is looked for.
        _host.Step(0.02f);
        _host.Step(0.02f);
    }

    private sealed class Clock : TimeProvider
    {
        /// <summary>
        /// Stands still at the start of 2020 unless it is set, so a match gets no time from the
        /// real clock.
        /// </summary>
        public DateTimeOffset Now { get; set; } = DateTimeOffset.UnixEpoch.AddYears(50);

        public override DateTimeOffset GetUtcNow() => Now;
    }

    private sealed class Keys : ILocalizer
    {
        public string Localize(string? key) => key ?? "";
    }
}
