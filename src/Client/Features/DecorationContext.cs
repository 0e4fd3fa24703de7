/*
 * Adds the badge thresholds to the shared behaviour of ContextBase, which receives all three
 * constructor arguments. The thresholds are taken from the loaded definitions during
 * initialization, not in the constructor.
 */
using Client.App;
using Client.Server;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Microsoft.Extensions.Logging;

namespace Client.Features;

/// <summary>Provides the data for screens that show players' badges.</summary>
public interface IDecorationContext : IReactiveObject<IDecorationContext>, ICommunicationContext
{
    /// <summary>The thresholds of the badge levels.</summary>
    BadgesModel? Badges { get; }
}

public sealed partial class DecorationContext(IGameServerApi gameServerApi, IRoomController roomController, ILogger log)
    : ContextBase<IDecorationContext>(gameServerApi, roomController, log), IDecorationContext
{
    /// <summary>
    /// Null until OnInitialize has run, so screens have to cope with missing thresholds.
    /// </summary>
    [Observable] public partial BadgesModel? Badges { get; private set; }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        Badges = BaseDataFacade.Instance.BadgesModel;
    }
}
