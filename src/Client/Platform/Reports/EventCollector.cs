using System.Text;
using System.Threading.Channels;
using Core.Logging;
using Engine.Storage;
using Microsoft.Extensions.Logging;
using Screens.Storage;

namespace Client.Platform;

/// <summary>
/// Speaks to a service that collects events: lines of JSON are sent to its address, and the player finds the same lines in a file of his own.
/// </summary>
internal sealed class EventCollector : IDisposable
{
    // What is sent often fits into one parcel.
    private static readonly TimeSpan Interval = TimeSpan.FromSeconds(5);

    private const int MostLinesAtOnce = 200;
    private const int MostWaiting = 2000;
    private const long MostFileSize = 4 << 20;

    private static readonly HttpClient Client = new() { Timeout = TimeSpan.FromSeconds(10) };

    private readonly Channel<string> _lines = Channel.CreateBounded<string>(
        new BoundedChannelOptions(MostWaiting) { FullMode = BoundedChannelFullMode.DropOldest, SingleReader = true });

    private readonly CancellationTokenSource _ending = new();
    private readonly IJsonFacade _json;
    private readonly ILogger _log;
    private readonly string _path;
    private readonly Uri _address;
    private readonly string _key;
    private readonly Task _sending;

    /// <param name="service">Names the file.</param>
    /// <param name="address">Of the service.</param>
    /// <param name="key">Of the game there.</param>
    public EventCollector(string service, string address, string key, IJsonFacade json, ILogger log)
    {
        (_address, _key, _json, _log) = (new Uri(address), key, json, log);
        _path = Path.Combine(Directory.CreateDirectory(Path.Combine(UserFolder.Path, "collected")).FullName, $"{service}.jsonl");
        if (new FileInfo(_path) is { Exists: true, Length: > MostFileSize })
            File.Delete(_path);
        _sending = Task.Run(SendAsync);
    }

    /// <summary>Never waits and never fails.</summary>
    public void Add(string name, object? values = null) =>
        _lines.Writer.TryWrite(_json.SerializeObject(new { time = DateTime.UtcNow, name, values }));

    /// <summary>What is still waiting goes into the file, and to the service if that is quick.</summary>
    public void Dispose()
    {
        _lines.Writer.TryComplete();
        _ending.Cancel();
        _sending.Wait(TimeSpan.FromSeconds(1));
        _ending.Dispose();
    }

    private async Task SendAsync()
    {
        var hasFailed = false;
        var parcel = new List<string>();
        while (await _lines.Reader.WaitToReadAsync())
        {
            await Task.Delay(Interval, _ending.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            parcel.Clear();
            while (parcel.Count < MostLinesAtOnce && _lines.Reader.TryRead(out var line))
                parcel.Add(line);
            try
            {
                await File.AppendAllLinesAsync(_path, parcel);
                using var request = new HttpRequestMessage(HttpMethod.Post, _address)
                {
                    Content = new StringContent(string.Join('\n', parcel), Encoding.UTF8, "application/x-ndjson"),
                };
                request.Headers.TryAddWithoutValidation("Authorization", $"Bearer {_key}");
                using var response = await Client.SendAsync(request);
                response.EnsureSuccessStatusCode();
                hasFailed = false;
            }
            catch (Exception exception)
            {
                // The game must not notice. Once is enough for a machine without a network.
                if (!hasFailed)
                    _log.Warn($"{_address.Host} does not take events: {exception.Message}");
                hasFailed = true;
            }
        }
    }
}
