namespace Client.Server;

/// <summary>The content that a game server uses.</summary>
public sealed record ConfigContent
{
    /// <summary>Empty if the server uses the common content.</summary>
    public string ContentDir { get; init; } = "";

    public int ResourcesVersion { get; init; }

    public int DefinitionsVersion { get; init; }

    public int LocaleVersion { get; init; }
}

/// <summary>A game server to connect to.</summary>
public sealed record ConfigHost
{
    public string Name { get; init; } = "";

    /// <summary>An IP address, not a host name.</summary>
    public string Ip { get; init; } = "";

    public int Port { get; init; }

    public ConfigContent? Content { get; init; }

    public EndpointPayload ToEndpoint() => new(Ip, Port);

    public override string ToString() =>
        $"Host[{Name}]: {Ip}:{Port} ContentDir: {Content?.ContentDir} RV: {Content?.ResourcesVersion} DV: {Content?.DefinitionsVersion}";
}

public sealed record EndpointPayload(string Ip, int Port)
{
    public override string ToString() => $"[EP {Ip}:{Port}]";
}
