using System.Net;
using Game.Common.Fight;
using GameServer.Connections;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Server.Kestrel.Core;

namespace GameServer.Serving;

/// <summary>The network endpoints of the server: discovery and content over HTTP, the game over TCP.</summary>
internal sealed class NetworkListener : IAsyncDisposable
{
    // As many as one machine has served in load tests. There is a limit, because even silent connections take some memory.
    private const int MaxConnections = 4000;
    private const int MaxConnectionsPerAddress = 1000;

    private readonly WebApplication _application;

    private NetworkListener(WebApplication application, int httpPort, int tcpPort)
    {
        _application = application;
        HttpPort = httpPort;
        TcpPort = tcpPort;
    }

    public int HttpPort { get; }

    public int TcpPort { get; }

    /// <summary>Starts to listen. For a port that is 0, a free one is chosen.</summary>
    /// <exception cref="IOException">A port is already in use.</exception>
    public static async Task<NetworkListener> OpenAsync(IPAddress address, int httpPort, int tcpPort, GameWorld world)
    {
        ListenOptions? http = null;
        ListenOptions? tcp = null;
        var quota = new AddressQuota(MaxConnectionsPerAddress);
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel =>
        {
            kestrel.AddServerHeader = false;
            kestrel.Limits.MaxConcurrentConnections = MaxConnections;
            // No request has a body.
            kestrel.Limits.MaxRequestBodySize = 0;
            kestrel.ConfigureEndpointDefaults(options => options.Use(next => connection => ServeAsync(connection, next, quota)));
            // The TCP port is opened first, because clients connect to it as soon as the HTTP port has sent them there.
            kestrel.Listen(address, tcpPort, options => (tcp = options).Run(connection => new GameConnectionHandler(world).RunAsync(connection)));
            kestrel.Listen(address, httpPort, options => http = options);
        });
        var application = builder.Build();
        application.Run(context => AnswerAsync(context, world, tcp!.IPEndPoint!.Port));
        await application.StartAsync();
        return new NetworkListener(application, http!.IPEndPoint!.Port, tcp!.IPEndPoint!.Port);
    }

    public async ValueTask DisposeAsync()
    {
        using var timeout = new CancellationTokenSource(TimeSpan.FromSeconds(1));
        await _application.StopAsync(timeout.Token);
        await _application.DisposeAsync();
    }

    private static async Task ServeAsync(ConnectionContext connection, ConnectionDelegate next, AddressQuota quota)
    {
        var address = ((IPEndPoint)connection.RemoteEndPoint!).Address;
        try
        {
            if (quota.TryTake(address))
                await next(connection);
        }
        finally
        {
            quota.GiveBack(address);
        }
    }

    private static Task AnswerAsync(HttpContext context, GameWorld world, int tcpPort)
    {
        var files = world.Files;
        var address = context.Request.Path.Value ?? "";
        if (address == "/server")
            return context.Response.WriteAsJsonAsync(DescribeServer(context, world, tcpPort), DiscoveryFormat.Default.ServerList);
        if (files.FindContent(address) is { } content)
        {
            context.Response.ContentLength = content.Length;
            return context.Response.Body.WriteAsync(content).AsTask();
        }
        if (files.FindBundle(address, context.Request.Query["p"].ToString(), context.Request.Query["l"].ToString()) is { } bundle)
            return context.Response.SendFileAsync(bundle);
        context.Response.StatusCode = StatusCodes.Status404NotFound;
        return Task.CompletedTask;
    }

    /// <summary>
    /// Describes the server. Clients of another version are told to update right away, instead of being rejected later without a reason.
    /// </summary>
    private static ServerList DescribeServer(HttpContext context, GameWorld world, int tcpPort) =>
        context.Request.Headers["Protocol"].ToString() is { Length: > 0 } protocol && protocol != BattleProtocol.Hash
            ? new(BoxId: 1, IsAutoConnect: true, ServerList.OldVersion, [])
            : DescribeHere(context, world, tcpPort);

    /// <summary>
    /// Returns the IP address that the client has used, which also works for the game. Behind a router, it isn't an address of this machine. If the
    /// client has used a name, returns the local address.
    /// </summary>
    private static IPAddress GetReachedAddress(HttpContext context)
    {
        // Link-local addresses only work with the name of a network interface, which clients leave out.
        var address = IPAddress.TryParse(context.Request.Host.Host, out var requested) && !requested.IsIPv6LinkLocal
            ? requested
            : context.Connection.LocalIpAddress!;
        return address.IsIPv4MappedToIPv6 ? address.MapToIPv4() : address;
    }

    private static ServerList DescribeHere(HttpContext context, GameWorld world, int tcpPort) => new(
        BoxId: 1,
        IsAutoConnect: true,
        ErrorCode: 0,
        Hosts:
        [
            new(
                "local", GetReachedAddress(context).ToString(), tcpPort,
                new("", world.Files.ResourcesVersion, world.Files.DefinitionsVersion, world.Files.LocaleVersion)),
        ])
    {
        PolicyUrl = world.Policy.PolicyUrl,
        TermsUrl = world.Policy.TermsUrl,
    };
}
