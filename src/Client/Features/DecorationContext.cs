using Client.App;
using Client.Server;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Microsoft.Extensions.Logging;

namespace Client.Features;

/// <summary>What screens need that show the badges of players.</summary>
public interface IDecorationContext : IReactiveObject<IDecorationContext>, ICommunicationContext
{
    /// <summary>From where on a badge has which level.</summary>
    BadgesModel? Badges { get; }
}

public sealed partial class DecorationContext(IGameServerApi gameServerApi, IRoomController roomController, ILogger log)
    : ContextBase<IDecorationContext>(gameServerApi, roomController, log), IDecorationContext
{
    [Observable] public partial BadgesModel? Badges { get; private set; }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        Badges = BaseDataFacade.Instance.BadgesModel;
    }
}
