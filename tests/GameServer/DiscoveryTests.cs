using System.Text.Json;

namespace GameServer.Tests;

public sealed class DiscoveryTests : IDisposable
{
    private readonly string _store = Directory.CreateTempSubdirectory("kroble-server").FullName;

    /// <summary>Behind a router or in a data centre, clients can't reach the server's own address.</summary>
    [Theory]
    [InlineData("203.0.113.7:7000", "203.0.113.7")]
    [InlineData("[2001:db8::7]:7000", "2001:db8::7")]
    [InlineData("example.org:7000", "127.0.0.1")]
    [InlineData("[fe80::7]:7000", "127.0.0.1")]
    public async Task ClientsGetTheAddressByWhichTheyHaveReachedTheServer(string requestedHost, string expected)
    {
        await using var server = await InnerServer.StartAsync(_store);
        using var web = new HttpClient();
        web.DefaultRequestHeaders.Host = requestedHost;
        var answer = await web.GetStringAsync(new Uri(server.Http, "/server"), TestContext.Current.CancellationToken);
        using var servers = JsonDocument.Parse(answer);
        Assert.Equal(expected, servers.RootElement.GetProperty("Hosts")[0].GetProperty("Ip").GetString());
    }

    public void Dispose() => Directory.Delete(_store, recursive: true);
}
