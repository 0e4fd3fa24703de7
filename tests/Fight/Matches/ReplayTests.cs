/*
 * Checks that matches can be repeated exactly and that sent statistics do not change afterwards.
 * Play runs a match with two joined users and some bots, feeds it random sticks from Move and
 * returns one hash per tick. Two runs with equal seeds must give equal lists, and a different seed
 * must give a different end. All randomness of the input comes from one generator, so the number
 * and order of its draws are part of the result.
 */
using System.Security.Cryptography;
using Game.Common.Base;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Common.Fight.Generated;
using Game.Common.Fight.Input;
using Game.Common.Fight.StatsTracker;
using Game.Common.Protocol;

namespace Fight.Tests.Matches;

public class ReplayTests
{
    private const int Ticks = 400;
    private const int Users = 2;

    /// <summary>A match depends only on its seed and its input, and not on time, other random numbers or the order of objects in memory.</summary>
    [Theory]
    [MemberData(nameof(GameModeTests.Modes), MemberType = typeof(GameModeTests))]
    public void TheSameSeedAndInputGiveTheSameMatchInEveryTick(GameModeCode mode, GameModeConfigBase config)
    {
        var match = Play(mode, config, 1, 5);
        var again = Play(mode, config, 1, 5);
        // Comparing tick by tick names the first tick that differs, which is where to look for the
        // cause.
        for (var tick = 0; tick < match.Count; tick++)
            Assert.True(match[tick] == again[tick], $"the matches differ in tick {tick}");
        Assert.Equal(match.Count, again.Count);
        // The last hash must change with the match seed and with the input seed. Otherwise equal
        // lists could just mean that the hash misses the state or that the input is ignored.
        Assert.NotEqual(match[^1], Play(mode, config, 2, 5)[^1]);
        Assert.NotEqual(match[^1], Play(mode, config, 1, 6)[^1]);
    }

    /// <summary>The lists of earlier ticks are reused, but a client may receive a tick late.</summary>
    [Fact]
    public void StatisticsOfATickStayUnchangedWhileTheyCanBeSent()
    {
        using var match = new TestMatch(GameModeCode.BattleForKrobles, bots: 4, location: TestGame.Location);
        // Holds text and not the lists, because a reused list would change together with what is
        // stored here.
        var numbersBySignal = new Dictionary<int, string>();
        for (var tick = 0; tick < Ticks; tick++)
        {
            match.Run(1);
            // Asks for all events that the dispatcher still keeps, so the same signal is seen
            // again in later ticks and compared with its first content.
            foreach (var signal in match.Match.Core.Dispatcher.GetEventsSince(-1).OfType<SignalNetEvent<List<GameEntityStat>>>())
            {
                var numbers = string.Join(' ', signal.Arguments.Select(static stat => $"{stat.OwnerEntityId}:{stat.Delta}"));
                if (!numbersBySignal.TryAdd(signal.Number, numbers))
                    Assert.Equal(numbersBySignal[signal.Number], numbers);
            }
        }
        // More different contents than saved frames means that the match ran long enough for old
        // lists to be reused.
        Assert.True(numbersBySignal.Values.Distinct().Count() > Dispatcher.MAXFramesSaved);
    }

    /// <summary>Returns a hash of the whole replicated state for each tick.</summary>
    internal static List<string> Play(GameModeCode mode, GameModeConfigBase config, long seed, int inputSeed)
    {
        using var match = new TestMatch(mode, players: Users, bots: 4, config: config, location: TestGame.Location, seed: seed);
        var core = match.Match.Core;
        var converter = new EntityDtoConverter();
        var sticks = new Rnd(inputSeed);
        // ToArray makes each user join once. Without it, every pass of the loop below would run
        // the query again and join again.
        var users = match.Players.Take(Users).Select(player => (player.Profile!.Input!, match.Host.Join(player.PlayerNetId, static _ => { }))).ToArray();
        var hashes = new List<string>();
        // A match that ends early gives fewer than 400 hashes.
        while (hashes.Count < Ticks && !match.Host.IsOver)
        {
            // Input is received before the tick runs. Both users draw from the same generator, so
            // their order must stay fixed.
            foreach (var (input, connection) in users)
                connection.Receive(new PlayerMessage.ReadyMsg { NetControllersEventDtos = Move(input.Node.Id, sticks) });
            match.Run(1);
            using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
            // Only entities that are replicated count. They are hashed in the order of the domain,
            // so a changed order also changes the hash.
            foreach (var entity in core.Domain.All<IEntity>().Where(core.Container.NeedsContainerNetEvent))
                hash.AppendData(Proto.ToBytes(converter.ToDto(entity)));
            hashes.Add(Convert.ToHexString(hash.GetHashAndReset()));
        }
        return hashes;
    }

    /// <summary>
    /// Makes one user's changes for a tick. Each call draws equally often, whatever the values are,
    /// so the later draws do not shift.
    /// </summary>
    private static NetEventDtoBase[] Move(int inputId, Rnd sticks)
    {
        // Drawn once and used for two of the properties, so that they agree with each other.
        var isShooting = sticks.Value < 0.5f;
        MemberNetEventDto[] changes =
        [
            new FcVector2Dto { PropertyId = 3, NewValue = sticks.InsideRect(new Rect(-0.7f, -0.7f, 1.4f, 1.4f)) },
            new FcVector2Dto { PropertyId = 5, NewValue = sticks.InsideRect(new Rect(-0.7f, -0.7f, 1.4f, 1.4f)) },
            new FcActiveAttackAxisDto { PropertyId = 6, NewValue = sticks.Value < 0.1f ? ActiveAttackAxis.Rage : ActiveAttackAxis.Main },
            new FcInputAxisStateDto { PropertyId = 7, NewValue = isShooting ? InputAxisState.ManualShootHold : InputAxisState.None },
            new FcInputAxisStateDto { PropertyId = 8, NewValue = sticks.Value < 0.05f ? InputAxisState.AutoShoot : InputAxisState.None },
            new FcBooleanDto { PropertyId = 9, NewValue = isShooting },
        ];
        // The sender and the type are the same for all changes. Without the sender's node id they
        // would not be tied to this user's input.
        foreach (var change in changes)
            (change.SenderNodeId, change.PropertyTypeId) = (inputId, EntityTypeCode.Input);
        return changes;
    }
}
