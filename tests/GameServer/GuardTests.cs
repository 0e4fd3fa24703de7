/*
 * Runs an InnerServer and sends it what a proper client wouldn't: a forbidden command, meaningless
 * bytes, a flood of pings, a wrong version. xUnit awaits InitializeAsync before each case and
 * DisposeAsync after it, so each case has its own server and store. The first test keeps a second
 * client connected throughout, to see that others aren't affected. The other test goes through the
 * handshake by hand, because SignInAsync would send a matching identity.
 */
using System.Threading.Channels;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Account;
using Game.Common.Protocol;

namespace GameServer.Tests;

/// <summary>Tests that clients that break the protocol are disconnected, without any effect on others.</summary>
public sealed class GuardTests : IAsyncLifetime
{
    private readonly string _store = Directory.CreateTempSubdirectory("kroble-server").FullName;
    private InnerServer _server = null!;

    public async ValueTask InitializeAsync() => _server = await InnerServer.StartAsync(_store);

    [Theory]
    [InlineData("a developer's command")]
    [InlineData("bytes that mean nothing")]
    [InlineData("a flood")]
    public async Task CheatingClientsAreDisconnectedAndGainNothing(string trick)
    {
        // Stays connected during the whole trick; the last line of the test asks over this same
        // connection.
        using var friend = await TestClient.SignInAsync(_server, "friend");
        using (var cheat = await TestClient.SignInAsync(_server, "cheat"))
        {
            switch (trick)
            {
                case "a developer's command":
                    cheat.Send(new PlayerMessage.CheatMetaGameC2S { Command = CheatMetaGameCommandCode.BoostResources });
                    break;
                case "bytes that mean nothing":
                    // The cast keeps only the lowest eight bits: 7 * 37 = 259 becomes 3. The bytes
                    // are the same in each run, so a failure can be repeated.
                    cheat.SendBytes([.. Enumerable.Range(0, 200).Select(static number => (byte)(number * 37))]);
                    break;
                default:
                    // Pings are answered at once. Other requests would wait for a busy server, which slows the flood down.
                    cheat.SendBytes(
                        [.. Enumerable.Repeat(new PlayerMessageProtoFormatter().Format(new PlayerMessage.PingDtoA2A()), 1000)
                            .SelectMany(static packet => packet)]);
                    break;
            }
            try
            {
                Assert.Equal(ServerErrorCode.BadBehavior, (await cheat.ReceiveAsync<PlayerMessage.ServerErrorF2C>()).Code);
            }
            catch (ChannelClosedException)
            {
                // The connection may be closed before the last message has arrived.
            }
        }
        // The same token leads to the same account, so its profile shows whether the trick has
        // gained anything.
        using var again = await TestClient.SignInAsync(_server, "cheat");
        Assert.Equal(0, (await again.RequestAsync(new PlayerMessage.GetProfileC2S())).Profile!.Resources[ResourceType.GoldKrobles]);
        Assert.Equal(friend.UserId, (await friend.RequestAsync(new PlayerMessage.GetProfileC2S())).Profile!.Id);
    }

    [Fact]
    public async Task OnlyClientsOfTheSameVersionCanSignIn()
    {
        // Starts from a valid identity and spoils two fields, so that nothing else can be the
        // cause of the refusal.
        var identity = await _server.DiscoverAsync();
        (identity.BattleProtocolHash, identity.LocaleVersion) = ("another", 1);
        using var client = await TestClient.ConnectAsync(_server);
        // The status is a set of flags: both mistakes have to be reported in one answer.
        Assert.Equal(IdentityStatusCode.BattleProtocolNotValid | IdentityStatusCode.LocaleNotValid, (await client.RequestAsync(identity)).Status);
        // A refused identity leaves the connection open, but signing in on it is out of order and
        // ends in an error.
        client.Send(new PlayerMessage.AuthC2S { AuthType = AccountTypeCode.Device, Token = "device" });
        Assert.Equal(ServerErrorCode.ConnectionStateBroken, (await client.ReceiveAsync<PlayerMessage.ServerErrorF2C>()).Code);

        // Older clients are told to update even earlier, by the server discovery.
        using var web = new HttpClient();
        web.DefaultRequestHeaders.Add("Protocol", "another");
        // The empty list of hosts leaves the client no address to connect to.
        Assert.Contains("\"ErrorCode\":2,\"Hosts\":[]", await web.GetStringAsync(new Uri(_server.Http, "/server"), TestContext.Current.CancellationToken));
    }

    public async ValueTask DisposeAsync()
    {
        // The server keeps its files in the store, so it has to be shut down before the folder is
        // deleted.
        await _server.DisposeAsync();
        Directory.Delete(_store, recursive: true);
    }
}
