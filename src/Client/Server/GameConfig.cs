using System.Net;
using System.Net.Sockets;

namespace Client.Server;

/// <summary>Where the game is served.</summary>
/// <param name="DiscoveryUrl">Tells the game servers.</param>
/// <param name="ContentBaseUrl">Holds definitions, texts and pictures.</param>
/// <param name="AutoConnectServer">Handed on to whoever asks the discovery.</param>
public sealed record GameConfig(string DiscoveryUrl, string ContentBaseUrl, string AutoConnectServer = "")
{
    public string DiscoveryUrl { get; private set; } = DiscoveryUrl;

    public string ContentBaseUrl { get; private set; } = ContentBaseUrl;

    /// <summary>Nobody on another machine can get there, so nobody is invited.</summary>
    public bool IsAlone { get; init; }

    /// <summary>
    /// Servers of friends are asked by number: they send their players to the address at which they were asked, for behind a router they know none
    /// that leads there, and none knows what a name means outside.
    /// </summary>
    /// <param name="server">As <c>host:port</c>.</param>
    public static async Task<GameConfig> FindAsync(string server)
    {
        var asked = new Uri($"http://{server}");
        try
        {
            // Whoever listens to the newer numbers also hears these, but not the other way round.
            if (await Dns.GetHostAddressesAsync(asked.IdnHost, AddressFamily.InterNetwork) is [var number, ..])
                server = $"{number}:{asked.Port}";
        }
        catch (SocketException)
        {
            // The name leads nowhere now, as the player will read when the game connects.
        }
        return new GameConfig($"http://{server}", $"http://{server}");
    }

    /// <summary>The next attempt to connect goes there.</summary>
    public void MoveTo(string address) => (DiscoveryUrl, ContentBaseUrl) = (address, address);
}
