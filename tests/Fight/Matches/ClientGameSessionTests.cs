/*
 * Drives a client match without a network. The test class is itself the link that the match gets:
 * it keeps the handlers that the match subscribes and the messages that it sends. Receive calls
 * the stored handler for server events, Step runs one update of the core loop, and the tests then
 * read the last applied frame or the sent messages. xUnit creates a new instance per test, so
 * neither collection carries over to the next one.
 */
using Core.Coroutines;
using Game.Client;
using Game.Client.Fight;
using Game.Common.Entities;
using Game.Common.Fight.Input;
using Game.Common.Fight.PvpCore;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging.Abstractions;

namespace Fight.Tests.Matches;

public sealed class ClientGameSessionTests : IMatchLink, IDisposable
{
    private readonly CoroutineManagerBase _coroutines = new(4, 1000, NullLogger.Instance);
    private readonly Dictionary<Type, Action<PlayerMessage>> _handlers = [];
    private readonly List<PlayerMessage> _sent = [];
    private readonly ClientMatch _match;

    public ClientGameSessionTests()
    {
        TestGame.Load();
        // The match gets this object before its constructor has ended. That works because field
        // initializers run first, so both collections exist as soon as the match subscribes or
        // sends.
        _match = new ClientMatch(new ClientMatchSetup { UserId = 1, NetPlayerId = 1, LocationId = TestGame.Empty }, this, _coroutines);
    }

    private int LastApplied => _match.Core.Domain.NetPlayerManager.CurrentNetPlayer!.LastSyncedFrameIdx;

    public void Dispose()
    {
        _match.Dispose();
        _coroutines.Dispose();
    }

    /// <summary>The buffer holds two messages, so five that arrive at once are applied in several steps.</summary>
    [Fact]
    public void BufferedMessagesAreSpreadOverSeveralSteps()
    {
        for (var i = 1; i <= 5; i++)
            Receive(i);
        Assert.Equal(0, LastApplied);
        Step();
        // The first step applies 1 to 3 and leaves the two messages that the buffer may hold. The
        // next applies only 4, so 5 remains, and 6 fills the buffer up again before 5 is applied.
        Assert.Equal(3, LastApplied);
        Step();
        Assert.Equal(4, LastApplied);
        Receive(6);
        Step();
        Assert.Equal(5, LastApplied);

        // Message 6 is still buffered and 7 arrives after the stop, yet the applied frame must
        // stay at 5.
        _match.Session.StopProcessing();
        Receive(7);
        Step();
        Assert.Equal(5, LastApplied);
    }

    /// <summary>If it did, a client that loads slowly would show everything late for the whole match.</summary>
    [Fact]
    public void TheBufferDoesNotKeepMessagesOfTicksThatTheClientHasMissed()
    {
        _match.Start(0);
        Receive(1);
        _match.Update(100);
        for (var i = 2; i <= 4; i++)
            Receive(i);
        // A single update jumps from 100 to 400. All four messages must be applied by it, where
        // normal buffering would keep 3 and 4 back.
        _match.Update(400);
        Assert.Equal(4, LastApplied);
    }

    [Fact]
    public void OnlyChangesAreSentToTheServer()
    {
        _match.Start(0);
        Assert.True(Assert.IsType<PlayerMessage.ReadyMsg>(Assert.Single(_sent)).IsReadyForState);
        Step();
        Assert.Single(_sent);
        var input = _match.Core.Container.Create<InputDTO>(static input => input.OwnerId = 1);
        Step();
        // Drops what the creation of the input has caused, so that the next check sees the message
        // for WalkAxis alone.
        _sent.Clear();
        input.WalkAxis = new(1f, 0f);
        Step();
        var ready = Assert.IsType<PlayerMessage.ReadyMsg>(Assert.Single(_sent));
        Assert.False(ready.IsReadyForState);
        Assert.Equal(input.Node.Id, Assert.Single(ready.NetControllersEventDtos!)!.SenderNodeId);
    }

    [Fact]
    public void AChangeWithoutARecordDoesNotBlockOthers()
    {
        var input = _match.Core.Container.Create<InputDTO>(static input => input.OwnerId = 1);
        Step();
        _sent.Clear();
        var errors = MatchLog.CollectErrors();
        var joint = Metatype.Of(input).PropertyJointsByNames[nameof(InputDTO.WalkAxis)];
        // Dispatched by hand, with no change of the property behind it. It must cost one logged
        // error, while the real change that follows is still sent as a single event.
        _match.Core.Dispatcher.NetDispatch(new FieldChangedNetEvent<Half>(input.Node.Id, joint, default));
        input.WalkAxis = new(1f, 0f);
        Step();
        Assert.Single(Assert.IsType<PlayerMessage.ReadyMsg>(Assert.Single(_sent)).NetControllersEventDtos!);
        Assert.Single(errors);
    }

    [Fact]
    public void AnEntityThatThrowsInEveryStepDoesNotBlockOthers()
    {
        var errors = MatchLog.CollectErrors();
        _match.Core.Container.Create<Failing>();
        var input = _match.Core.Container.Create<InputDTO>(static input => input.OwnerId = 1);
        for (var step = 1; step <= 3; step++)
        {
            _sent.Clear();
            // The input has to take over this new frame id in each step, which shows that it is
            // still calculated although another entity throws.
            _match.Core.Container.CurrentFrameId = step;
            Step();
            Assert.Single(_sent);
            Assert.Equal(step, input.FrameIdx);
        }
        // Three steps throw three times, but the error is logged once.
        Assert.Single(errors);
    }

    IDisposable IMatchLink.Subscribe<TMessage>(Action<TMessage> handler)
    {
        // The cast lets handlers of different message types share one dictionary. A second
        // subscription for the same type would throw in Add.
        _handlers.Add(typeof(TMessage), message => handler((TMessage)message));
        return new Subscription();
    }

    void IMatchLink.Send(PlayerMessage message) => _sent.Add(message);

    private void Receive(int frame) =>
        _handlers[typeof(PlayerMessage.EventsMsg)](new PlayerMessage.EventsMsg { Events = [], LastSyncedFrameIdx = frame });

    private void Step() => _match.Core.LoopProvider.Update();

    private sealed class Failing : Entity, IPredictionClientInput
    {
        public void CalculateInput() => throw new InvalidOperationException();
    }

    private sealed class Subscription : IDisposable
    {
        public void Dispose()
        {
        }
    }
}
