using Core.Client.Vellum.UI.Components;
using Engine.Input;
using Engine.Ui;
using Game.Client.Vellum.GameViewEvents;
using Screens.Events;

namespace Client.App;

/// <summary>Lets all buttons be heard. Those with an event of their own sound as that does.</summary>
public static class ButtonSounds
{
    public static void OnClicked(Button button)
    {
        ArgumentNullException.ThrowIfNull(button);
        if (button.IsSilent || button.SceneObject.GetComponent<GameEventComponentBase>() is not null)
            return;
        if (button.Key == Key.Escape)
            new GameViewEventBackButtonClick().Publish();
        else
            new GameViewEventStandardButtonClick().Publish();
    }
}
