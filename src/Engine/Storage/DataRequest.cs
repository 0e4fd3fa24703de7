using System.Net;
using System.Text;

namespace Engine.Storage;

/// <summary>Reads a file or downloads from a web address in the background.</summary>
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
        // New connections notice when the address of a server has changed.
        PooledConnectionLifetime = TimeSpan.FromMinutes(5),
    })
    {
        Timeout = Timeout.InfiniteTimeSpan,
    };

    private readonly CancellationTokenSource _cancellation = new();

    private readonly TimeSpan? _stallTimeout;

    private DataRequest(string address, TimeSpan? stallTimeout) => (Address, _stallTimeout) = (address, stallTimeout);

    public string Address { get; }

    /// <summary>The error message; null on success and while the request is running.</summary>
    public string? Error { get; private set; }

    /// <summary>The status code of the web server; null for files and without a reply.</summary>
    public HttpStatusCode? Status { get; private set; }

    /// <summary>The content; empty until it is complete.</summary>
    public byte[] Data { get; private set; } = [];

    public string Text => Encoding.UTF8.GetString(Data);

    /// <summary>A task for code on other threads. It completes with the request and never fails.</summary>
    public Task Ended { get; private set; } = Task.CompletedTask;

    /// <param name="address">A web address, or the path of a file.</param>
    /// <param name="headers">Headers for the web server.</param>
    /// <param name="timeout">The maximum duration of the whole request.</param>
    /// <param name="stallTimeout">The maximum time without progress: a better limit for large files. It replaces the other timeout.</param>
    public static DataRequest Get(
        string address, IReadOnlyDictionary<string, string>? headers = null, TimeSpan? timeout = null, TimeSpan? stallTimeout = null)
    {
        var request = new DataRequest(address, stallTimeout);
        if (timeout is { } limit)
            request._cancellation.CancelAfter(limit);
        request.Ended = Task.Run(() => request.RunAsync(headers));
        return request;
    }

    /// <summary>Cancels the request if it is still running.</summary>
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
            Error = $"{Address} took too long or was cancelled.";
        }
        catch (Exception error)
        {
            // Every exception becomes the result of the request.
            Error = error.Message;
        }
        // Set last, because other threads read the result as soon as it is set.
        IsDone = true;
    }

    private async Task<byte[]> DownloadAsync(Uri uri, IReadOnlyDictionary<string, string>? headers)
    {
        using var message = new HttpRequestMessage(HttpMethod.Get, uri);
        foreach (var (name, value) in headers ?? new Dictionary<string, string>())
            message.Headers.TryAddWithoutValidation(name, value);
        RestartStallTimeout();
        using var response = await Client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, _cancellation.Token);
        Status = response.StatusCode;
        if (!response.IsSuccessStatusCode)
            throw new HttpRequestException($"{uri} answered {(int)response.StatusCode} {response.ReasonPhrase}.");
        await using var stream = await response.Content.ReadAsStreamAsync(_cancellation.Token);
        return await ReadAsync(stream, response.Content.Headers.ContentLength ?? 0);
    }

    private void RestartStallTimeout()
    {
        if (_stallTimeout is { } stallTimeout)
            _cancellation.CancelAfter(stallTimeout);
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
            RestartStallTimeout();
            content.Write(chunk, 0, count);
            if (expected > 0)
                Progress = Math.Min(1f, (float)content.Length / expected);
        }
        return content.ToArray();
    }

    /// <summary>The proxy of the system, except for addresses on this machine: an external proxy can't reach the local server.</summary>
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
