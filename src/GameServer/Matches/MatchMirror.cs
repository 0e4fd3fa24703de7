/*
 * Keeps a second, client-side copy of a running match and compares it with the original. The
 * constructor joins the host as a spectator, builds a client core from the match's own parameters
 * and requests a first full snapshot. The host answers during its ticks, where the link's handlers
 * only post the work to the copy's loop, and Step then applies it. So each round is a tick of the
 * host, then Step, then FindDifferences.
 */
using Core.Coroutines;
using Game.Client.Fight;
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Generated;
using Game.Common.Fight.PvpCore;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging.Abstractions;

namespace GameServer.Matches;

/// <summary>A spectator's copy of a match, which applies updates at once instead of buffering them.</summary>
public sealed class MatchMirror : IDisposable
{
    private readonly MatchHost _host;
    private readonly CoroutineManagerBase _coroutines = new(4, 1000, NullLogger.Instance);
    private readonly ClientCore _core;
    private readonly Session _session;

    public MatchMirror(MatchHost host)
    {
        ArgumentNullException.ThrowIfNull(host);
        _host = host;
        Link = InMemoryLink.Watch(host);
        var parameters = host.Match.Core.Domain.Get<MatchStaticParameters>()!;
        _core = new ClientCore(
            new ClientMatchSetup
            {
                UserId = long.MaxValue,
                NetPlayerId = NetPlayerManager.ObserverNetPlayerId,
                LocationId = parameters.LocationId,
                Config = parameters.Config,
                IsReplay = true,
            },
            _coroutines);
        _session = new Session(_core.Core, this);
        // Comes after the session has subscribed, so that the reply finds a handler. The host
        // sends no snapshot while the match waits to start, and leaves at least 10 frames between
        // two: after one at frame 50, a request at 53 is answered at 60.
        AskForState();
    }

    public InMemoryLink Link { get; }

    public int FullStateBytes => _session.FullStateBytes;

    /// <summary>Which events are applied. The others are lost until the next full snapshot.</summary>
    public Predicate<NetEventDtoBase> Hears { get; set; } = static _ => true;

    /// <summary>Requests a full snapshot.</summary>
    public void AskForState() => Link.Send(new PlayerMessage.ReadyMsg { NetControllersEventDtos = [], IsReadyForState = true });

    /// <summary>Applies the received updates. Call it after each tick of the match.</summary>
    public void Step() => _core.Core.LoopProvider.Update();

    /// <summary>The copy of the match.</summary>
    public ZariDoro Core => _core.Core;

    /// <summary>
    /// Empty also before the first snapshot has arrived, when there is nothing to compare yet.
    /// </summary>
    public IReadOnlyList<string> FindDifferences() =>
        _session.FullStateBytes == 0 ? [] : [.. MirrorComparison.FindDifferences(_host.Match.Core, _core.Core)];

    public void Dispose()
    {
        _session.Dispose();
        _core.Dispose();
        _coroutines.Dispose();
    }

    private sealed class Session : ClientGameSessionBase
    {
        private readonly ListNetEventDtoProtoFormatter _formatter = new();
        private readonly NetPlayer _server;

        public Session(ZariDoro core, MatchMirror mirror)
            : base(core, new NetEventDtoConverter(), new EntityDtoConverter())
        {
            _server = core.Domain.NetPlayerManager.GetNetPlayerByNetPlayerId(NetPlayerManager.ServerNetPlayerId);
            mirror.Link.Subscribe<PlayerMessage.StateMsg>(state =>
            {
                // Unless the link is held, handlers run right after the link has stored the
                // packet's size, so this is the size of the snapshot itself.
                FullStateBytes = mirror.Link.LastPacketSize;
                core.LoopProvider.Post(() => ApplyState(state, _server));
            });
            mirror.Link.Subscribe<PlayerMessage.EventsMsg>(events =>
            {
                // Taken on arrival, so a filter set before Step affects only later messages.
                var hears = mirror.Hears;
                core.LoopProvider.Post(() => ApplyEventsFromServer(
                    [.. _formatter.ReadEvents(events.Events, events.EventsCount).Where(record => hears(record))], _server));
            });
        }

        public int FullStateBytes { get; private set; }

        /// <summary>
        /// Doesn't run the core logic as the host's session does, and only tidies the dispatcher.
        /// </summary>
        public override void OnUpdate(int frameId)
        {
            Core.Dispatcher.ClearOldEvents();
            Core.Dispatcher.CleanSubscriptions();
        }
    }
}
