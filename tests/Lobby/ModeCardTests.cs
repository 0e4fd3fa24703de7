using Autofac;
using Client.Features;
using Engine;
using Engine.Hosting;
using Engine.Input;
using Engine.Ui;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Enums;
using Game.Common.Protocol;
using Lobby.GameModes;
using Visual;
using Visual.Lobby;

namespace Lobby.Tests;

/// <summary>What lies on the cards of games.</summary>
public sealed class ModeCardTests : IDisposable
{
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly VisualStage _stage;
    private ISeenEntitiesManager _seen = null!;

    public ModeCardTests() => _stage = new VisualStage(builder =>
    {
        new Cards().Register(builder);
        builder.RegisterBuildCallback(container => _seen = container.Resolve<ISeenEntitiesManager>());
    });

    private IEnumerable<GameModeCode> Seen => Enum.GetValues<GameModeCode>().Where(mode => _seen.WasSeen(Category.GameMode, (int)mode));

    [Theory]
    [InlineData(0.5f)]
    // Just beside the button, where a click on the card would choose the game and close the page.
    [InlineData(1.04f)]
    public void WhoeverHasTakenItsPresentHasSeenTheGame(float place)
    {
        _stage.Manager.ShowView<ZoviModeSelectViewModel>();
        _host.Step(0.5f);
        Assert.Empty(Seen);
        var button = SceneManager.Scenes.SelectMany(static scene => scene.Roots).SelectMany(static root => root.SceneObject.GetComponentsInChildren<Button>())
            .Single(static button => button.SceneObject.GetComponentsInChildren<Label>().Exists(static label => label.Text == "+50") && button.SceneObject.Name == "Reward");
        var area = button.RectTransform.WorldArea;
        InputDevices.MoveMouse(button.SceneObject.GetComponentInParent<Canvas>()!.Camera!
            .WorldToScreen(new(float.Lerp(area.X, area.XMax, place), button.RectTransform.Transform.Position.Y)));
        ScreenInput.Press(_host, Key.MouseLeft);
        for (var i = 0; i < 10; i++)
            _host.Step(0.05f);
        Assert.Single(Seen);
    }

    public void Dispose()
    {
        _stage.Dispose();
        _host.Dispose();
    }

    private sealed class Cards : LobbyScene
    {
        public override void Open(VisualStage stage)
        {
        }

        protected override RpcPlayerMessage? Answer(RpcPlayerMessage request) => request is PlayerMessage.ClaimGmSlotRewardC2S
            ? new PlayerMessage.ClaimGmSlotRewardS2C { Status = StatusCode.Ok, UpdatedExpire = DateTime.UtcNow.AddDays(1) }
            : base.Answer(request);
    }
}
