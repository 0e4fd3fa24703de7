/*
 * Checks what a client learns before it connects: the address in the "/server" answer, and the
 * files under "/cdn/resources". The first test asks a running InnerServer over HTTP with a chosen
 * Host header. The second needs no server: it follows one file from the served catalogue through
 * ResourceResolver to a path on the disk. Both work in the temporary folder _store, which Dispose
 * deletes after each case.
 */
using System.IO.Compression;
using System.Text.Json;
using ContentBuilder.Assets;
using Game.Server.Definitions;
using GameServer.Serving;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Resources;

namespace GameServer.Tests;

public sealed class DiscoveryTests : IDisposable
{
    private readonly string _store = Directory.CreateTempSubdirectory("kroble-server").FullName;

    /// <summary>Behind a router or in a data centre, clients can't reach the server's own address.</summary>
    [Theory]
    [InlineData("203.0.113.7:7000", "203.0.113.7")]
    [InlineData("[2001:db8::7]:7000", "2001:db8::7")]
    [InlineData("example.org:7000", "127.0.0.1")]
    [InlineData("[fe80::7]:7000", "127.0.0.1")]
    public async Task ClientsGetTheAddressByWhichTheyHaveReachedTheServer(string requestedHost, string expected)
    {
        await using var server = await InnerServer.StartAsync(_store);
        using var web = new HttpClient();
        // The request still goes to the loopback address; only the header names another host. An
        // IP literal comes back without its port and brackets, while a name or the link-local
        // fe80::7 gives 127.0.0.1.
        web.DefaultRequestHeaders.Host = requestedHost;
        var answer = await web.GetStringAsync(new Uri(server.Http, "/server"), TestContext.Current.CancellationToken);
        using var servers = JsonDocument.Parse(answer);
        Assert.Equal(expected, servers.RootElement.GetProperty("Hosts")[0].GetProperty("Ip").GetString());
    }

    /// <summary>The server only compiles bundles for its own system.</summary>
    [Theory]
    [InlineData(RuntimePlatform.Linux)]
    [InlineData(RuntimePlatform.Windows)]
    [InlineData(RuntimePlatform.MacOS)]
    public void PlayersOfAllSystemsFindTheBundles(RuntimePlatform platform)
    {
        File.WriteAllText(Path.Combine(_store, GameContent.DefinitionsFile), "");
        File.WriteAllText(Path.Combine(_store, GameContent.TextsFile), "");
        var resources = Directory.CreateDirectory(Path.Combine(_store, AssetCompiler.Folder)).FullName;
        // The entry carries the server's own platform, whatever platform the case then asks for.
        PhysicalFile[] compiled = [new(7, "toys", AssetCompiler.Platform, AssetCompiler.Locale, "hash", "pack", 1)];
        File.WriteAllText(Path.Combine(resources, AssetCompiler.PhysicalFiles), JsonSerializer.Serialize(compiled, JsonSerializerOptions.Web));
        var served = new ServedFiles(_store);

        using var archive = new ZipArchive(new MemoryStream(served.FindContent("/cdn/resources/data.zip")!));
        using var list = archive.GetEntry(AssetCompiler.PhysicalFiles)!.Open();
        var catalogue = new TestDataFacade();
        catalogue.Initialize(JsonSerializer.Deserialize<PhysicalFile[]>(list, JsonSerializerOptions.Web)!, []);
        Assert.True(new ResourceResolver(catalogue, NullLogger.Instance, platform).TryResolveFile(7, out var file));
        // No bundle is written, so only the path is compared. It must lie in the folder of the
        // server's platform, even if the request names another one.
        Assert.Equal(
            Path.Combine(resources, AssetCompiler.Platform, "toys.default"), served.FindBundle($"/cdn/resources/{file.Url}", file.Platform, file.Locale));
    }

    public void Dispose() => Directory.Delete(_store, recursive: true);
}
