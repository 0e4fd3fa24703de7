using System.Text.Json.Serialization;

namespace GameServer.Serving;

/// <summary>The answer of the discovery.</summary>
internal sealed record ServerList(int BoxId, bool IsAutoConnect, int ErrorCode, IReadOnlyList<ServerList.Host> Hosts)
{
    /// <summary>The error of clients that need an update.</summary>
    public const int OldVersion = 2;

    /// <summary>What players agree to here, for clients that come from elsewhere.</summary>
    public string PolicyUrl { get; init; } = "";

    /// <inheritdoc cref="PolicyUrl"/>
    public string TermsUrl { get; init; } = "";

    internal sealed record Host(string Name, string Ip, int Port, Content Content);

    internal sealed record Content(string ContentDir, int ResourcesVersion, int DefinitionsVersion, int LocaleVersion);
}

[JsonSerializable(typeof(ServerList))]
internal sealed partial class DiscoveryFormat : JsonSerializerContext;
