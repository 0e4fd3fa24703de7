using System.Net;
using System.Net.Sockets;
using System.Text.Json;
using System.Text.Json.Serialization;
using Engine.Storage;
using Game.Common.Fight;

namespace GameServer.Serving;

/// <summary>
/// The line by which a server tells that it is ready. It also stands beside the store: a game finds the running server by
/// it, and a server that starts again takes the same ports, which its clients still know.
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

    /// <summary>Not if the line is that of an earlier server, while the next one is still starting.</summary>
    public async Task<bool> IsThereAsync()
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

    /// <summary>Whether it takes clients of this version. One that doesn't tells them to update, though it may be the older one.</summary>
    public async Task<bool> AcceptsUsAsync()
    {
        // It is on this machine, where no proxy leads.
        using var client = new HttpClient(new SocketsHttpHandler { UseProxy = false }) { Timeout = TimeSpan.FromSeconds(5) };
        client.DefaultRequestHeaders.Add("Protocol", BattleProtocol.Hash);
        try
        {
            using var answer = JsonDocument.Parse(await client.GetStringAsync(new Uri($"http://{Http}/server")));
            return !answer.RootElement.TryGetProperty("ErrorCode", out var code) || code.GetInt32() != ServerList.OldVersion;
        }
        catch (Exception exception) when (exception is HttpRequestException or TaskCanceledException or JsonException)
        {
            // It may just be ending.
            return true;
        }
    }

    public void Save()
    {
        // Never half written: another game may read it at this moment.
        var path = Path.Combine(Store, FileName);
        File.WriteAllText(path + ".new", ToString());
        SharedFile.Replace(path, path + ".new");
    }

    public override string ToString() => JsonSerializer.Serialize(this, JsonSerializerOptions.Web);

    /// <summary>Who listens on all addresses is found on this machine's own: Windows leads nowhere from the one that stands for all.</summary>
    private static string Reach(string address)
    {
        if (!IPEndPoint.TryParse(address, out var known))
            return address;
        if (known.Address.Equals(IPAddress.Any))
            known.Address = IPAddress.Loopback;
        else if (known.Address.Equals(IPAddress.IPv6Any))
            known.Address = IPAddress.IPv6Loopback;
        return known.ToString();
    }

    private static int GetPort(string address) => IPEndPoint.TryParse(address, out var known) ? known.Port : 0;
}
