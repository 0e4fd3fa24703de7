using System.Net.Http.Json;
using System.Text.Json;
using Game.Common.Definitions.Models;
using Game.Common.Fight;
using Game.Common.Protocol;

namespace Helpers;

/// <summary>The addresses of a server for test clients, wherever it runs.</summary>
public abstract class TestServer(Uri http, int tcpPort)
{
    private static readonly HttpClient Client = new();

    private string? _definitionHash;

    public Uri Http { get; } = http;

    public int TcpPort { get; } = tcpPort;

    /// <summary>Returns the identity of a client with the same version and content as the server.</summary>
    public async Task<PlayerMessage.ClientIdentityC2F> DiscoverAsync()
    {
        var discovered = await Client.GetFromJsonAsync<JsonElement>(new Uri(Http, "/server"));
        var content = discovered.GetProperty("Hosts")[0].GetProperty("Content");
        _definitionHash ??= Proto.FromBytes<DefinitionsDto>(await Client.GetByteArrayAsync(new Uri(Http, "/cdn/defs/data.raw")))!.Hash;
        return new()
        {
            BattleProtocolHash = BattleProtocol.Hash,
            DefinitionHash = _definitionHash,
            DefinitionVersion = content.GetProperty("DefinitionsVersion").GetInt32(),
            LocaleVersion = content.GetProperty("LocaleVersion").GetInt32(),
            ResourceVersion = content.GetProperty("ResourcesVersion").GetInt32(),
        };
    }
}
