using System.Net;
using Game.Common.Fight;
using GameServer.Connections;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Server.Kestrel.Core;

namespace GameServer.Serving;

/// <summary>What the network sees: discovery and content over HTTP, the game over TCP.</summary>
internal sealed class NetworkFace : IAsyncDisposable
{
    // Far more than one machine can play with; each costs some memory before it has said anything.
    private const int MostConnections = 4000;
    private const int MostOfAddress = 1000;

    private readonly WebApplication _application;

    private NetworkFace(WebApplication application, int httpPort, int tcpPort) => (_application, HttpPort, TcpPort) = (application, httpPort, tcpPort);

    public int HttpPort { get; }

    public int TcpPort { get; }

    /// <summary>Ports that are 0 are chosen freely.</summary>
    /// <exception cref="IOException">One of them is taken.</exception>
    public static async Task<NetworkFace> OpenAsync(IPAddress address, int httpPort, int tcpPort, GameWorld world)
    {
        ListenOptions? http = null;
        ListenOptions? tcp = null;
        var shares = new AddressShare(MostOfAddress);
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel =>
        {
            kestrel.AddServerHeader = false;
            kestrel.Limits.MaxConcurrentConnections = MostConnections;
            // Nobody sends anything here.
            kestrel.Limits.MaxRequestBodySize = 0;
            kestrel.ConfigureEndpointDefaults(options => options.Use(next => connection => ServeAsync(connection, next, shares)));
            // One after the other: whoever is led to the game by the first answer must find it there.
            kestrel.Listen(address, tcpPort, options => (tcp = options).Run(connection => new GameConnectionHandler(world).RunAsync(connection)));
            kestrel.Listen(address, httpPort, options => http = options);
        });
        var application = builder.Build();
        application.Run(context => AnswerAsync(context, world, tcp!.IPEndPoint!.Port));
        await application.StartAsync();
        return new NetworkFace(application, http!.IPEndPoint!.Port, tcp!.IPEndPoint!.Port);
    }

    public async ValueTask DisposeAsync()
    {
        using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(1));
        await _application.StopAsync(patience.Token);
        await _application.DisposeAsync();
    }

    private static async Task ServeAsync(ConnectionContext connection, ConnectionDelegate next, AddressShare shares)
    {
        var address = ((IPEndPoint)connection.RemoteEndPoint!).Address;
        try
        {
            if (shares.TryTake(address))
                await next(connection);
        }
        finally
        {
            shares.GiveBack(address);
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

    /// <summary>Clients of another version are told to update at once, instead of being refused later without a reason.</summary>
    private static ServerList DescribeServer(HttpContext context, GameWorld world, int tcpPort) =>
        context.Request.Headers["Protocol"].ToString() is { Length: > 0 } protocol && protocol != BattleProtocol.Hash
            ? new(BoxId: 1, IsAutoConnect: true, ServerList.OldVersion, [])
            : DescribeHere(context, world, tcpPort);

    /// <summary>The address by which this client has reached us leads it here again. Behind a router or in a data centre it is none of ours.</summary>
    private static IPAddress GetReachedAddress(HttpContext context)
    {
        // A link-local one leads nowhere without its network card, which clients leave out.
        var address = IPAddress.TryParse(context.Request.Host.Host, out var asked) && !asked.IsIPv6LinkLocal ? asked : context.Connection.LocalIpAddress!;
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
