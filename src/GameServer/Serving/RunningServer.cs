using System.Net;
using System.Net.Sockets;
using System.Text.Json;
using System.Text.Json.Serialization;
using Engine.Storage;
using Game.Common.Fight;

namespace GameServer.Serving;

/// <summary>
/// The addresses of a server, which it prints as JSON when it is ready. They are also saved beside the player database: a second server sends the
/// game that has started it to the running one, and a restarted server uses its previous ports again, so that its clients can reconnect.
/// </summary>
internal sealed record RunningServer(string Http, string Tcp, string Store)
{
    private const string FileName = "server.json";

    public static RunningServer? Find(string store)
    {
        try
        {
            return JsonSerializer.Deserialize<RunningServer>(File.ReadAllText(Path.Combine(store, FileName)), JsonSerializerOptions.Web) is { } line
                ? line with { Http = Reach(line.Http), Tcp = Reach(line.Tcp) }
                : null;
        }
        catch (Exception exception) when (exception is IOException or JsonException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    [JsonIgnore]
    public int HttpPort => GetPort(Http);

    [JsonIgnore]
    public int TcpPort => GetPort(Tcp);

    /// <summary>Whether the server accepts connections. It doesn't if the file is from an earlier one, and the next one is still starting.</summary>
    public async Task<bool> IsRunningAsync()
    {
        using var line = new TcpClient();
        try
        {
            await line.ConnectAsync(IPEndPoint.Parse(Tcp));
            return true;
        }
        catch (Exception exception) when (exception is SocketException or FormatException)
        {
            return false;
        }
    }

    /// <summary>Whether the server accepts clients of this version. Others are told to update, even if the server is the older one.</summary>
    public async Task<bool> AcceptsUsAsync()
    {
        // The server is on this machine, which proxies don't reach.
        using var client = new HttpClient(new SocketsHttpHandler { UseProxy = false }) { Timeout = TimeSpan.FromSeconds(5) };
        client.DefaultRequestHeaders.Add("Protocol", BattleProtocol.Hash);
        try
        {
            using var answer = JsonDocument.Parse(await client.GetStringAsync(new Uri($"http://{Http}/server")));
            return !answer.RootElement.TryGetProperty("ErrorCode", out var code) || code.GetInt32() != ServerList.OldVersion;
        }
        catch (Exception exception) when (exception is HttpRequestException or TaskCanceledException or JsonException)
        {
            // The server may be shutting down.
            return true;
        }
    }

    public void Save()
    {
        // The file is replaced as a whole, because another server may read it at any time.
        var path = Path.Combine(Store, FileName);
        File.WriteAllText(path + ".new", ToString());
        SharedFile.Replace(path, path + ".new");
    }

    public override string ToString() => JsonSerializer.Serialize(this, JsonSerializerOptions.Web);

    /// <summary>Replaces the address that means "all addresses" with that of this machine, because Windows can't connect to the former.</summary>
    private static string Reach(string address)
    {
        if (!IPEndPoint.TryParse(address, out var endPoint))
            return address;
        if (endPoint.Address.Equals(IPAddress.Any))
            endPoint.Address = IPAddress.Loopback;
        else if (endPoint.Address.Equals(IPAddress.IPv6Any))
            endPoint.Address = IPAddress.IPv6Loopback;
        return endPoint.ToString();
    }

    private static int GetPort(string address) => IPEndPoint.TryParse(address, out var endPoint) ? endPoint.Port : 0;
}
