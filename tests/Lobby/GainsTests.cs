/*
 * Follows received krobles from the profile change to the counter, and checks the number of flying
 * icons and the text of the counter at chosen moments. The scene changes the profile, the scoring
 * manager plays the flight, and the host is advanced in short frames. Times matter: the checks
 * after 0.8 seconds expect the icons to be on their way while the counter still has its old value.
 */
using Autofac;
using Client.Features;
using Client.Widgets;
using Client.Widgets.Scoring;
using Engine.Hosting;
using Engine.Ui;
using Game.Common.Entities.Enums;
using Lobby.GameModes;
using Lobby.Shop;
using Screens.Widgets.Flights;
using Visual.Lobby;

namespace Lobby.Tests;

/// <summary>Received krobles and diamonds fly to the bar at the top of the lobby, which counts them when they arrive.</summary>
public sealed class GainsTests : IDisposable
{
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly TitleScreenScene _lobby = new();
    private readonly VisualStage _stage;
    private IScoringManager _scoring = null!;
    private ITopControlsController _topControls = null!;

    /// <summary>
    /// Registration is wrapped to add a callback that fetches both services as soon as the
    /// container is built.
    /// </summary>
    public GainsTests() => _stage = new VisualStage(builder =>
    {
        _lobby.Register(builder);
        builder.RegisterBuildCallback(container =>
            (_scoring, _topControls) = (container.Resolve<IScoringManager>(), container.Resolve<ITopControlsController>()));
    });

    [Fact]
    public void KroblesAreCountedWhenTheyReachTheCounter()
    {
        // Must be set before the scene is opened. It leads to a gain of 150, from 1240 to 1390.
        _lobby.Detail = "150";
        _lobby.Open(_stage);
        Run(0.8f);
        Assert.Equal((12, "1240"), (CountIcons(), Krobles));
        var seen = new List<int>();
        for (var i = 0; i < 80; i++)
        {
            Run(0.02f);
            seen.Add(int.Parse(Krobles));
        }
        // Equal to its sorted copy, so the counter never went down. The next check rules out a
        // single jump to the final value.
        Assert.Equal(seen.Order(), seen);
        Assert.True(seen.Distinct().Count() > 10);
        Run(1f);
        Assert.Equal((0, "1390"), (CountIcons(), Krobles));

        // The next time there is nothing new to animate.
        Assert.False(_scoring.Play(ScoringContext.TitleScreen, null, final: true));
    }

    [Fact]
    public void CounterIsCorrectAfterAnInterruptedAnimation()
    {
        _lobby.Open(_stage);
        // A loss isn't animated: the counter shows 1200 at once.
        _lobby.Gain(-40, UserProfileChangeType.Undefined);
        Run(0.05f);
        Assert.Equal("1200", Krobles);

        _lobby.Gain(300, UserProfileChangeType.Quest);
        var isDone = false;
        Assert.True(_scoring.Play(ScoringContext.TitleScreen, () => isDone = true, final: true));
        Run(0.8f);
        Assert.Equal((20, "1200"), (CountIcons(), Krobles));
        // Stopping removes the icons and shows the full amount, but doesn't run the callback, so
        // isDone stays false.
        _scoring.StopAll();
        Run(1f);
        Assert.Equal((0, "1500", false), (CountIcons(), Krobles, isDone));

        // The screen from which the icons should start isn't open.
        _lobby.Gain(50, UserProfileChangeType.GameModeSlot);
        // Play returns false as there is nothing to animate, yet the callback runs and the counter
        // gets the new amount.
        Assert.False(_scoring.Play(ScoringContext.ZoviModeScreen, () => isDone = true, final: true));
        Run(1f);
        Assert.Equal((0, "1550", true), (CountIcons(), Krobles, isDone));
    }

    /// <summary>Some buttons lead through the lobby to another screen.</summary>
    [Fact]
    public void KroblesWaitUntilThePlayerStaysInTheLobby()
    {
        _lobby.Open(_stage);
        _stage.Manager.ShowView<ShopViewModel>();
        Run(0.1f);
        _lobby.Gain(300, UserProfileChangeType.Quest);
        // No frame passes between closing the shop and opening the next screen, so the lobby is
        // only passed through and the icons must wait.
        _stage.Manager.CloseLastView();
        _stage.Manager.ShowView<ZoviModeSelectViewModel>();
        Run(0.8f);
        Assert.Equal(0, CountIcons());
        _stage.Manager.CloseLastView();
        Run(0.8f);
        Assert.Equal(20, CountIcons());
    }

    [Fact]
    public void ModeRewardsFlyToTheCounterOfTheirScreen()
    {
        _lobby.Open(_stage);
        _stage.Manager.ShowView<ZoviModeSelectViewModel>();
        Run(0.1f);
        var purse = TransformDescriptorProcessor.FindTransform("Modes;Purse").SceneObject;
        Assert.True(purse.IsActive);
        // This kind of change belongs to the mode screen, whose own purse goes from 1240 to 1290.
        _lobby.Gain(50, UserProfileChangeType.GameModeSlot);
        Assert.True(_scoring.Play(ScoringContext.ZoviModeScreen, null, final: true));
        Run(0.8f);
        Assert.Equal((8, "1240"), (CountIcons(), Amount()));
        Run(2f);
        Assert.Equal((0, "1290"), (CountIcons(), Amount()));

        string Amount() => purse.Transform.Find("Amount")!.SceneObject.GetComponent<Label>()!.Text!;
    }

    [Fact]
    public void OtherScreensShowTheFullAmountImmediately()
    {
        _lobby.Open(_stage);
        _lobby.Gain(300, UserProfileChangeType.Quest);
        Run(0.1f);
        Assert.Equal("1240", Krobles);
        // Play isn't called in this test. The change of state is what brings the counter up to
        // date.
        _topControls.SetState(TopControlsState.DefaultState);
        Run(1f);
        Assert.Equal("1540", Krobles);

        _lobby.Gain(60, UserProfileChangeType.Quest);
        Run(0.1f);
        // The shop reads the balance itself, so it has 1540 + 60 without waiting for an animation.
        Assert.Equal(1600, _stage.Manager.ShowView<ShopViewModel, ShopModel>()!.SoftCurrency);
    }

    public void Dispose()
    {
        _stage.Dispose();
        _host.Dispose();
    }

    private string Krobles => TransformDescriptorProcessor.FindTransform("TopControls;Owned/SoftCurrencyPanel/Amount").SceneObject.GetComponent<Label>()!.Text!;

    /// <summary>
    /// Flying icons are the children of this layer, so zero means that all have arrived or were
    /// removed.
    /// </summary>
    private int CountIcons() => _stage.Canvas.Transform.Find($"{WidgetsModule.Layer}/FlyOuts/Icons")!.Children.Count;

    private void Run(float time)
    {
        // Advances in frames of 0.02 seconds instead of one big step, so animations run as in the
        // game. A time of 0.05 takes three frames.
        for (var passed = 0f; passed < time; passed += 0.02f)
            _host.Step(0.02f);
    }
}
