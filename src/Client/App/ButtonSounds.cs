using Core.Client.Vellum.UI.Components;
using Engine.Input;
using Engine.Ui;
using Game.Client.Vellum.GameViewEvents;
using Screens.Events;

namespace Client.App;

/// <summary>Publishes the click sound of every button, except those that are silent or have a game event of their own.</summary>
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
