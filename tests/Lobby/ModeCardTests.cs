using Autofac;
using Client.Features;
using Engine.Hosting;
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

    [Fact]
    public void WhoeverHasTakenItsPresentHasSeenTheGame()
    {
        _stage.Manager.ShowView<ZoviModeSelectViewModel>();
        _host.Step(0.5f);
        Assert.Empty(Seen);
        ScreenInput.Click(_host, "+50");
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
