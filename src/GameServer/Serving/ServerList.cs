using System.Text.Json.Serialization;

namespace GameServer.Serving;

/// <summary>The reply of the server discovery.</summary>
internal sealed record ServerList(int BoxId, bool IsAutoConnect, int ErrorCode, IReadOnlyList<ServerList.Host> Hosts)
{
    /// <summary>The error code for clients that have to be updated.</summary>
    public const int OldVersion = 2;

    /// <summary>The URL of the server's privacy policy, for clients from elsewhere, which have their own settings.</summary>
    public string PolicyUrl { get; init; } = "";

    /// <summary>The URL of the server's terms of use. Empty if there are none.</summary>
    public string TermsUrl { get; init; } = "";

    internal sealed record Host(string Name, string Ip, int Port, Content Content);

    internal sealed record Content(string ContentDir, int ResourcesVersion, int DefinitionsVersion, int LocaleVersion);
}

[JsonSerializable(typeof(ServerList))]
internal sealed partial class DiscoveryFormat : JsonSerializerContext;
