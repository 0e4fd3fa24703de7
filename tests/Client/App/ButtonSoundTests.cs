/*
 * Submits one button in several states and checks which click event ButtonSounds publishes for
 * each. Subscriptions turn the three events into words in a list, and a single assertion at the
 * end compares the whole sequence, so a submit that should be silent shows up as a surplus word.
 */
using Client.App;
using Core.Client.Vellum.UI.Components;
using Core.Rx;
using Engine;
using Engine.Hosting;
using Engine.Input;
using Engine.Ui;
using Game.Client.Vellum.GameViewEvents;
using Screens.Events;

namespace Client.Tests.App;

public sealed class ButtonSoundTests
{
    [Fact]
    public void EachButtonPlaysOneClickSound()
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        using var subscriptions = RxExtensions.CreateCompositeDisposable();
        var sounds = new List<string>();
        // Delivered immediately, so the list is complete without running a frame.
        subscriptions.Subscribe<GameViewEventStandardButtonClick>(_ => sounds.Add("standard"), GameEventQueue.Immediately);
        subscriptions.Subscribe<GameViewEventBackButtonClick>(_ => sounds.Add("back"), GameEventQueue.Immediately);
        subscriptions.Subscribe<GameViewEventForwardButtonClick>(_ => sounds.Add("forward"), GameEventQueue.Immediately);
        Button.Clicked += ButtonSounds.OnClicked;
        try
        {
            var owner = new SceneObject("Button");
            owner.SetActive(false);
            var button = owner.AddComponent<Button>();
            owner.SetActive(true);
            button.OnSubmit(null!);
            // With Escape as its key, the button counts as a back button.
            button.Key = Key.Escape;
            button.OnSubmit(null!);
            // A waiting button adds no sound, and neither does a silent one below.
            button.IsWaiting = true;
            button.OnSubmit(null!);
            (button.IsWaiting, button.IsSilent) = (false, true);
            button.OnSubmit(null!);
            button.IsSilent = false;
            owner.SetActive(false);
            // Added while the object is inactive, so that EventType is set before the component
            // becomes active. Its event then replaces the back sound, although the key is still
            // Escape.
            owner.AddComponent<GameEventOnButtonClickNoParams>().EventType = nameof(GameViewEventForwardButtonClick);
            owner.SetActive(true);
            button.OnSubmit(null!);
            Assert.Equal(["standard", "back", "forward"], sounds);
        }
        finally
        {
            // The event is static, so a handler left behind would also react to buttons of other
            // tests.
            Button.Clicked -= ButtonSounds.OnClicked;
        }
    }
}
