namespace Client.Server;

/// <summary>Where the game is served.</summary>
/// <param name="DiscoveryUrl">Tells the game servers.</param>
/// <param name="ContentBaseUrl">Holds definitions, texts and pictures.</param>
/// <param name="AutoConnectServer">Handed on to whoever asks the discovery.</param>
public sealed record GameConfig(string DiscoveryUrl, string ContentBaseUrl, string AutoConnectServer = "")
{
    /// <summary>Nobody on another machine can get there, so nobody is invited.</summary>
    public bool IsAlone { get; init; }
}
