/*
 * Follows the piggy bank in the lobby from filling to full. While it fills, a clock and a video
 * button are shown, and clicking the button brings up the offer to top it up. Then the profile is
 * changed to a full one, and both must be gone. The nested scene supplies either profile,
 * depending on its flag.
 */
using Engine;
using Engine.Hosting;
using Engine.Ui;
using Game.Common.Entities.Enums;
using Game.Common.Entities.Profile;
using Visual.Lobby;

namespace Client.Tests.Lobby;

public sealed class PiggyBankTests
{
    /// <summary>Until it is full there is a clock, and a video for those who can't wait.</summary>
    [Fact]
    public void TheLobbyTellsWhenItIsFull()
    {
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        var lobby = new Bank();
        using var stage = new VisualStage(lobby.Register);
        lobby.Open(stage);
        ScreenInput.Run(host, 1f);
        Assert.True(IsClockShown());
        ScreenInput.Click(host, FindVideo()!.RectTransform);
        ScreenInput.Run(host, 1f);
        Assert.True(ScreenInput.IsShown("Top it up"));

        // The flag alone changes nothing on screen, as it is read only when CreateProfile runs.
        lobby.IsFull = true;
        lobby.Gain(0, UserProfileChangeType.AdPoint);
        ScreenInput.Run(host, 1f);
        Assert.False(IsClockShown());
        Assert.Null(FindVideo());
    }

    private static bool IsClockShown() => Find<Label>().Any(static label => label.Text.StartsWith("Full in 0", StringComparison.Ordinal));

    /// <summary>
    /// Null means there is no such button; two of them would make SingleOrDefault throw and fail
    /// the test.
    /// </summary>
    private static Button? FindVideo() => Find<Button>().SingleOrDefault(static button => button.SceneObject.Name == "Fill");

    private static IEnumerable<T> Find<T>()
        where T : Component => SceneManager.Scenes.SelectMany(static scene => scene.Roots).SelectMany(static root => root.SceneObject.GetComponentsInChildren<T>());

    private sealed class Bank : TitleScreenScene
    {
        public bool IsFull { get; set; }

        protected override UserProfileEntry CreateProfile()
        {
            var profile = base.CreateProfile();
            if (IsFull)
                profile.Treasury = new() { Krobles = 600, Bp = 120 };
            return profile;
        }
    }
}
