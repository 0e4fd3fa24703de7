/*
 * Clicks on and just beside the reward button of a mode card, and counts the claims that reach the
 * scene. The scene answers a claim itself and passes other requests on to its base class.
 */
using Engine;
using Engine.Hosting;
using Engine.Input;
using Engine.Ui;
using Game.Common.Protocol;
using Lobby.GameModes;
using Visual.Lobby;

namespace Lobby.Tests;

/// <summary>The cards of the game modes.</summary>
public sealed class ModeCardTests : IDisposable
{
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly Cards _lobby = new();
    private readonly VisualStage _stage;

    public ModeCardTests() => _stage = new VisualStage(_lobby.Register);

    [Theory]
    [InlineData(0.5f)]
    // Just beside the button, where a click on the card would select the mode and close the screen.
    [InlineData(1.04f)]
    public void ClicksBesideTheButtonTakeTheModeReward(float relativeX)
    {
        _stage.Manager.ShowView<ZoviModeSelectViewModel>();
        _host.Step(0.5f);
        // Both the text and the name must match, and Single fails if several buttons do.
        var button = SceneManager.FindComponents<Button>()
            .Single(static button => button.SceneObject.GetComponentsInChildren<Label>().Exists(static label => label.Text == "+50")
                && button.SceneObject.Name == "Reward");
        var area = button.RectTransform.WorldArea;
        // Lerp isn't limited to the range from 0 to 1, so 1.04 gives a point beyond the right edge
        // by 4% of the width.
        InputDevices.MoveMouse(button.SceneObject.GetComponentInParent<Canvas>()!.Camera!
            .WorldToScreen(new(float.Lerp(area.X, area.XMax, relativeX), button.RectTransform.Transform.Position.Y)));
        ScreenInput.Press(_host, Key.MouseLeft);
        for (var i = 0; i < 10; i++)
            _host.Step(0.05f);
        // Zero would mean that the card or nothing received the click, and two that one click
        // claimed twice.
        Assert.Equal(1, _lobby.Claims);
    }

    public void Dispose()
    {
        _stage.Dispose();
        _host.Dispose();
    }

    private sealed class Cards : LobbyScene
    {
        public int Claims { get; private set; }

        public override void Open(VisualStage stage)
        {
        }

        protected override RpcPlayerMessage? Answer(RpcPlayerMessage request)
        {
            if (request is not PlayerMessage.ClaimGmSlotRewardC2S)
                return base.Answer(request);
            Claims++;
            // The slot is renewed only tomorrow, so no further reward is due during the test.
            return new PlayerMessage.ClaimGmSlotRewardS2C { Status = StatusCode.Ok, UpdatedExpire = DateTime.UtcNow.AddDays(1) };
        }
    }
}
