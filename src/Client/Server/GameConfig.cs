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

    /// <summary>The next attempt to connect goes there.</summary>
    public void MoveTo(string address) => (DiscoveryUrl, ContentBaseUrl) = (address, address);
}
