using System.Text;
using System.Threading.Channels;
using Core.Logging;
using Engine.Storage;
using Microsoft.Extensions.Logging;
using Screens.Storage;

namespace Client.Platform;

/// <summary>Sends events as lines of JSON to a service, and writes the same lines to a local file, so that players can read what is sent.</summary>
internal sealed class EventCollector : IDisposable
{
    // Events are collected for this time, and then sent in one request.
    private static readonly TimeSpan Interval = TimeSpan.FromSeconds(5);

    private const int MaxBatchSize = 200;
    private const int QueueCapacity = 2000;
    private const long MaxFileSize = 4 << 20;

    private static readonly HttpClient Client = new() { Timeout = TimeSpan.FromSeconds(10) };

    private readonly Channel<string> _lines = Channel.CreateBounded<string>(
        new BoundedChannelOptions(QueueCapacity) { FullMode = BoundedChannelFullMode.DropOldest, SingleReader = true });

    private readonly CancellationTokenSource _cancellation = new();
    private readonly IJsonFacade _json;
    private readonly ILogger _log;
    private readonly string _path;
    private readonly Uri _address;
    private readonly string _key;
    private readonly Task _sending;

    /// <param name="service">The name of the local file.</param>
    /// <param name="address">The URL that receives the events.</param>
    /// <param name="key">The game's key for the service.</param>
    public EventCollector(string service, string address, string key, IJsonFacade json, ILogger log)
    {
        _address = new Uri(address);
        _key = key;
        _json = json;
        _log = log;
        _path = Path.Combine(Directory.CreateDirectory(Path.Combine(UserFolder.Path, "collected")).FullName, $"{service}.jsonl");
        if (new FileInfo(_path) is { Exists: true, Length: > MaxFileSize })
            File.Delete(_path);
        _sending = Task.Run(SendAsync);
    }

    /// <summary>Queues an event without waiting. If the queue is full, the oldest event is dropped.</summary>
    public void Add(string name, object? values = null) =>
        _lines.Writer.TryWrite(_json.SerializeObject(new { time = DateTime.UtcNow, name, values }));

    /// <summary>Writes the remaining events to the file, and sends them if that takes less than a second.</summary>
    public void Dispose()
    {
        _lines.Writer.TryComplete();
        _cancellation.Cancel();
        _sending.Wait(TimeSpan.FromSeconds(1));
        _cancellation.Dispose();
    }

    private async Task SendAsync()
    {
        var hasFailed = false;
        var batch = new List<string>();
        while (await _lines.Reader.WaitToReadAsync())
        {
            await Task.Delay(Interval, _cancellation.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            batch.Clear();
            while (batch.Count < MaxBatchSize && _lines.Reader.TryRead(out var line))
                batch.Add(line);
            try
            {
                await File.AppendAllLinesAsync(_path, batch);
                using var request = new HttpRequestMessage(HttpMethod.Post, _address)
                {
                    Content = new StringContent(string.Join('\n', batch), Encoding.UTF8, "application/x-ndjson"),
                };
                request.Headers.TryAddWithoutValidation("Authorization", $"Bearer {_key}");
                using var response = await Client.SendAsync(request);
                response.EnsureSuccessStatusCode();
                hasFailed = false;
            }
            catch (Exception exception)
            {
                // Errors must not affect the game. Without a network, only the first one is logged.
                if (!hasFailed)
                    _log.Warn($"{_address.Host} doesn't accept events: {exception.Message}");
                hasFailed = true;
            }
        }
    }
}
