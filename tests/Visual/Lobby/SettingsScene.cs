using Client.Platform;
using Lobby.Settings;

namespace Visual.Lobby;

/// <summary>The settings. The details "help" and "about" show other pages, "alone" a game without addresses for support.</summary>
public sealed class SettingsScene : LobbyScene
{
    protected override FeedbackConfig Feedback => Detail == "alone" ? new() : base.Feedback;

    public override void Open(VisualStage stage)
    {
        stage.Manager.ShowView<SettingsViewModel>();
        var settings = stage.Canvas.SceneObject.GetComponentInChildren<SettingsView>()!.ViewModel!;
        if (Detail == "help")
            settings.OpenSupportPage();
        else if (Detail == "about")
            settings.OpenAboutPage();
    }
}
