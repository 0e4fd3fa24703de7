/*
 * Starts a real server process again and again on the same store, lets two friends play and buy,
 * and kills it in the middle. Each Friend remembers what its client was told; after the next
 * start, ComeBackAsync compares this with the stored profile. A change whose answer got lost may
 * be there or not, but nothing confirmed may be missing. PlayAsync loops until the dying server
 * breaks the connection, and the exception leads to the next round.
 */
using System.Globalization;
using System.Net.Sockets;
using System.Threading.Channels;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Room;
using Game.Common.Protocol;

namespace GameServer.Tests;

/// <summary>
/// Kills the server at random moments while two friends play, get rewards and buy things. What their clients were told must still be true afterwards,
/// and everything else must be complete or have no effect.
/// </summary>
public sealed class KillTests : IDisposable
{
    // KROBLE_KILLS=100 takes five minutes.
    private static readonly int Kills = int.Parse(Environment.GetEnvironmentVariable("KROBLE_KILLS") ?? "4", CultureInfo.InvariantCulture);

    // One booster for 13 diamonds.
    private const int Booster = 1;
    /// <summary>
    /// What a booster counts for in the wealth, so it has to equal the price of the good.
    /// </summary>
    private const int Price = 13;

    private readonly string _store = Directory.CreateTempSubdirectory("kroble-server").FullName;

    [Fact]
    public async Task NothingIsLostOrPaidTwiceWhenTheServerIsKilled()
    {
        var friends = new[] { new Friend("first"), new Friend("second") };
        var matches = 0;
        // With 4 kills, rounds 0 to 4 run. The first has nothing to compare, and each later one
        // checks what the kill before it has left.
        for (var round = 0; round <= Kills; round++)
        {
            using var server = await ServerProcess.StartAsync(_store, "--role", "Moderator", "--speed", "500");
            foreach (var friend in friends)
                await friend.ComeBackAsync(server);
            // Both always play together, and get their rewards in one transaction.
            Assert.Equal(friends[0].Matches, friends[1].Matches);
            // The stored count may only grow from round to round.
            Assert.True(friends[0].Matches >= matches);
            matches = friends[0].Matches;

            // At a random moment, or right after the first of the two has got the results.
            var pay = new TaskCompletionSource();
            // Even rounds wait for the first results, odd ones for 50 to 2999 milliseconds.
            var killing = KillAsync(server, round % 2 == 0 ? pay.Task : Task.Delay(Random.Shared.Next(50, 3000), TestContext.Current.CancellationToken));
            try
            {
                // Only an exception ends this loop, normally because the killed server has closed
                // the connections. Failed assertions aren't caught below and fail the test.
                while (true)
                    await PlayAsync(friends, pay);
            }
            catch (Exception exception)
                when (exception is ChannelClosedException or IOException or SocketException or InvalidOperationException or InvalidCastException)
            {
                // On a busy machine, a match can end before both have joined, which returns them to the lobby.
                pay.TrySetResult();
                // If the match broke off before any results, an even round would wait here for
                // ever without the line above. Waiting also makes sure that the old process is
                // killed before the next one opens the store.
                await killing;
            }
        }
        // Without a finished match, the comparisons would have proved nothing about rewards.
        Assert.True(matches > 0);
    }

    public void Dispose() => Directory.Delete(_store, recursive: true);

    private static async Task KillAsync(ServerProcess server, Task moment)
    {
        await moment;
        // Up to 29 milliseconds more, so that the kill hits different moments around the payment.
        await Task.Delay(Random.Shared.Next(30));
        server.Kill();
    }

    private static async Task PlayAsync(Friend[] friends, TaskCompletionSource pay)
    {
        foreach (var friend in friends)
        {
            await friend.Client.JoinAsync<RoomExtendDescriptor.Meta>(RoomTypeCode.Meta);
            await friend.Client.EnterAsync();
        }
        // Without a token, the request creates a team; with the token from the answer, the second
        // friend joins it.
        var team = await friends[0].Client.RequestAsync(new PlayerMessage.TeamInviteCreateOrJoinC2S());
        await friends[1].Client.RequestAsync(new PlayerMessage.TeamInviteCreateOrJoinC2S { TeamInviteToken = team.TeamInviteToken });
        foreach (var friend in friends)
            await friend.Client.RequestAsync(new PlayerMessage.TeamInviteSetStatusC2S { Status = TeamInviteMemberStatus.OnTeamScreenReady });
        foreach (var friend in friends)
        {
            await friend.Client.JoinAsync<RoomExtendDescriptor.PVP>(RoomTypeCode.Battle);
            friend.Client.Send(new PlayerMessage.ReadyMsg { NetControllersEventDtos = [], IsReadyForState = true });
            await friend.Client.EnterAsync();
        }
        foreach (var friend in friends)
        {
            // Buying goes on until the results are there, so that a kill can also interrupt a
            // purchase.
            while (!friend.TakeResults())
                await friend.BuyAsync();
            // Has an effect only for the first friend; the second call finds the task completed.
            pay.TrySetResult();
        }
    }

    private sealed class Friend(string token)
    {
        private int _krobles;
        private int _boosters;
        /// <summary>
        /// Diamonds plus 13 for each booster, which a purchase doesn't change: 1000 diamonds and 2
        /// boosters make 1026, and so do 987 and 3. Zero means that nothing has been counted yet.
        /// </summary>
        private int _wealth;

        public TestClient Client { get; private set; } = null!;

        public int Matches { get; private set; }

        /// <summary>Compares the stored profile with what the client was told.</summary>
        public async Task ComeBackAsync(ServerProcess server)
        {
            Client?.Dispose();
            Client = await TestClient.SignInAsync(server, token);
            var counts = await CountAsync();
            if (_wealth != 0)
            {
                // Paying without getting the booster, or the reverse, would change this sum by 13.
                Assert.Equal(_wealth, counts.Wealth);
                // One more than known is fine: the server stored the purchase, but was killed
                // before its answer arrived. The same goes for the results of a match below.
                Assert.InRange(counts.Boosters - _boosters, 0, 1);
                Assert.InRange(counts.Matches - Matches, 0, 1);
                // Without an unknown match, the Krobles must be exact. Otherwise the client never
                // learnt the size of the reward, so they may only be higher.
                if (counts.Matches == Matches)
                    Assert.Equal(_krobles, counts.Krobles);
                else
                    Assert.True(counts.Krobles >= _krobles);
            }
            // Refills the diamonds for the next purchases. The count has to come afterwards, as it
            // becomes the new basis for comparison.
            Client.Send(new PlayerMessage.CheatMetaGameC2S { Command = CheatMetaGameCommandCode.BoostResources });
            (_krobles, Matches, _boosters, _wealth) = await CountAsync();
        }

        public async Task BuyAsync()
        {
            Assert.Equal(StatusCode.Ok, (await Client.RequestAsync(new PlayerMessage.InAppPurchaseInternalC2S { GoodId = Booster })).Status);
            // Counted only after the server has confirmed the purchase.
            _boosters++;
            await Task.Delay(10);
        }

        public bool TakeResults()
        {
            // Returns false while no results have arrived, and the caller goes on buying.
            if (Client.Take<PlayerMessage.MatchResultsS2C>(static _ => true) is not { } results)
                return false;
            Matches++;
            _krobles += results.Reward!.DetailedActual!.Krobles!.Total;
            return true;
        }

        private async Task<(int Krobles, int Matches, int Boosters, int Wealth)> CountAsync()
        {
            var totals = (await Client.RequestAsync(new PlayerMessage.GetProfileC2S())).Profile!.Resources;
            var boosters = totals[ResourceType.BattleBoosterKroblesPercentLvl1];
            return (totals[ResourceType.Krobles], totals[ResourceType.BattleCount], boosters, totals[ResourceType.GoldKrobles] + Price * boosters);
        }
    }
}
