using System.Net;
using System.Text;

namespace Engine.Storage;

/// <summary>Gets the bytes of a file or of a web address while the game goes on.</summary>
/// <example><code>
/// using var request = DataRequest.Get("https://example.org/defs/data.raw", timeout: TimeSpan.FromSeconds(5));
/// while (!request.IsDone)
/// {
///     bar.Value = request.Progress;
///     yield return Wait.Frame;
/// }
/// if (request.Error is null)
///     Use(request.Data);
/// </code></example>
public sealed class DataRequest : Operation, IDisposable
{
    private const int ChunkSize = 1 << 16;

    private static readonly HttpClient Client = new(new SocketsHttpHandler
    {
        AutomaticDecompression = DecompressionMethods.All,
        Proxy = new OutsideProxy(),
        // Servers move.
        PooledConnectionLifetime = TimeSpan.FromMinutes(5),
    })
    {
        Timeout = Timeout.InfiniteTimeSpan,
    };

    private readonly CancellationTokenSource _cancellation = new();

    private readonly TimeSpan? _patience;

    private DataRequest(string address, TimeSpan? patience) => (Address, _patience) = (address, patience);

    public string Address { get; }

    /// <summary>What went wrong, in words; none when all went well, and as long as it goes on.</summary>
    public string? Error { get; private set; }

    /// <summary>The answer of the web server; none for files, and when there was no answer. Only then it's worth trying again.</summary>
    public HttpStatusCode? Status { get; private set; }

    /// <summary>Empty until everything is there.</summary>
    public byte[] Data { get; private set; } = [];

    public string Text => Encoding.UTF8.GetString(Data);

    /// <summary>For code on other threads; it never fails.</summary>
    public Task Ended { get; private set; } = Task.CompletedTask;

    /// <param name="address">A web address, or the path of a file.</param>
    /// <param name="headers">For the web server.</param>
    /// <param name="timeout">How long it may take in all.</param>
    /// <param name="patience">Instead, for large files: how long it may stand still.</param>
    public static DataRequest Get(
        string address, IReadOnlyDictionary<string, string>? headers = null, TimeSpan? timeout = null, TimeSpan? patience = null)
    {
        var request = new DataRequest(address, patience);
        if (timeout is { } limit)
            request._cancellation.CancelAfter(limit);
        request.Ended = Task.Run(() => request.RunAsync(headers));
        return request;
    }

    /// <summary>Ends it if it still goes on.</summary>
    public void Dispose() => _cancellation.Cancel();

    private async Task RunAsync(IReadOnlyDictionary<string, string>? headers)
    {
        try
        {
            Data = Uri.TryCreate(Address, UriKind.Absolute, out var uri) && uri.Scheme.StartsWith("http", StringComparison.Ordinal)
                ? await DownloadAsync(uri, headers)
                : await ReadFileAsync(uri is { IsFile: true } ? uri.LocalPath : Address);
            Progress = 1f;
        }
        catch (OperationCanceledException)
        {
            Error = $"{Address} took too long or was given up.";
        }
        catch (Exception error)
        {
            // Whatever goes wrong is the result of the request.
            Error = error.Message;
        }
        // Last: whoever sees it reads the result.
        IsDone = true;
    }

    private async Task<byte[]> DownloadAsync(Uri uri, IReadOnlyDictionary<string, string>? headers)
    {
        using var message = new HttpRequestMessage(HttpMethod.Get, uri);
        foreach (var (name, value) in headers ?? new Dictionary<string, string>())
            message.Headers.TryAddWithoutValidation(name, value);
        BePatient();
        using var response = await Client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, _cancellation.Token);
        Status = response.StatusCode;
        if (!response.IsSuccessStatusCode)
            throw new HttpRequestException($"{uri} answered {(int)response.StatusCode} {response.ReasonPhrase}.");
        await using var stream = await response.Content.ReadAsStreamAsync(_cancellation.Token);
        return await ReadAsync(stream, response.Content.Headers.ContentLength ?? 0);
    }

    private void BePatient()
    {
        if (_patience is { } patience)
            _cancellation.CancelAfter(patience);
    }

    private async Task<byte[]> ReadFileAsync(string path)
    {
        await using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read, ChunkSize, useAsync: true);
        return await ReadAsync(file, file.Length);
    }

    private async Task<byte[]> ReadAsync(Stream stream, long expected)
    {
        using var content = new MemoryStream((int)Math.Clamp(expected, 0, 1 << 24));
        var chunk = new byte[ChunkSize];
        for (int count; (count = await stream.ReadAsync(chunk, _cancellation.Token)) > 0;)
        {
            BePatient();
            content.Write(chunk, 0, count);
            if (expected > 0)
                Progress = Math.Min(1f, (float)content.Length / expected);
        }
        return content.ToArray();
    }

    /// <summary>That of the system, for all but this machine: none from outside reaches the server that runs here.</summary>
    private sealed class OutsideProxy : IWebProxy
    {
        public ICredentials? Credentials
        {
            get => HttpClient.DefaultProxy.Credentials;
            set => HttpClient.DefaultProxy.Credentials = value;
        }

        public Uri? GetProxy(Uri destination) => HttpClient.DefaultProxy.GetProxy(destination);

        public bool IsBypassed(Uri host) => host.IsLoopback || HttpClient.DefaultProxy.IsBypassed(host);
    }
}
