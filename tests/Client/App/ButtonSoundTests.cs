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
        using var ears = RxExtensions.CreateCompositeDisposable();
        var heard = new List<string>();
        ears.Subscribe<GameViewEventStandardButtonClick>(_ => heard.Add("standard"), GameEventQueue.Immediately);
        ears.Subscribe<GameViewEventBackButtonClick>(_ => heard.Add("back"), GameEventQueue.Immediately);
        ears.Subscribe<GameViewEventForwardButtonClick>(_ => heard.Add("forward"), GameEventQueue.Immediately);
        Button.Clicked += ButtonSounds.OnClicked;
        try
        {
            var owner = new SceneObject("Button");
            owner.SetActive(false);
            var button = owner.AddComponent<Button>();
            owner.SetActive(true);
            button.OnSubmit(null!);
            button.Key = Key.Escape;
            button.OnSubmit(null!);
            button.IsWaiting = true;
            button.OnSubmit(null!);
            (button.IsWaiting, button.IsSilent) = (false, true);
            button.OnSubmit(null!);
            button.IsSilent = false;
            owner.SetActive(false);
            owner.AddComponent<GameEventOnButtonClickNoParams>().EventType = nameof(GameViewEventForwardButtonClick);
            owner.SetActive(true);
            button.OnSubmit(null!);
            Assert.Equal(["standard", "back", "forward"], heard);
        }
        finally
        {
            Button.Clicked -= ButtonSounds.OnClicked;
        }
    }
}
