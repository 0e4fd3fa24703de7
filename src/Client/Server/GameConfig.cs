using System.Net;
using System.Net.Sockets;

namespace Client.Server;

/// <summary>The addresses of the servers.</summary>
/// <param name="DiscoveryUrl">The service that lists the game servers.</param>
/// <param name="ContentBaseUrl">The server with definitions, texts and pictures.</param>
/// <param name="AutoConnectServer">A part of the name of a preferred server. Has no effect, because the client ignores it.</param>
public sealed record GameConfig(string DiscoveryUrl, string ContentBaseUrl, string AutoConnectServer = "")
{
    public string DiscoveryUrl { get; private set; } = DiscoveryUrl;

    public string ContentBaseUrl { get; private set; } = ContentBaseUrl;

    /// <summary>Whether other machines can't reach the server, so that nobody can be invited.</summary>
    public bool IsAlone { get; init; }

    /// <summary>
    /// Resolves the name of a friend's server to an IP address. The server tells players to connect to the address at which it was asked, but only if
    /// that is an IP address. Otherwise it returns its local one, which can't be reached from outside if the server is behind a router.
    /// </summary>
    /// <param name="server">The server as <c>host:port</c>.</param>
    public static async Task<GameConfig> FindAsync(string server)
    {
        var serverUri = new Uri($"http://{server}");
        try
        {
            // IPv4, because servers that listen on IPv6 also accept IPv4, but not vice versa.
            if (await Dns.GetHostAddressesAsync(serverUri.IdnHost, AddressFamily.InterNetwork) is [var number, ..])
                server = $"{number}:{serverUri.Port}";
        }
        catch (SocketException)
        {
            // The name can't be resolved. The player sees the error when the game tries to connect.
        }
        return new GameConfig($"http://{server}", $"http://{server}");
    }

    /// <summary>Sets the address for the next connection.</summary>
    public void MoveTo(string address) => (DiscoveryUrl, ContentBaseUrl) = (address, address);
}
