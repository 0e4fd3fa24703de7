/*
 * Runs a small HTTP server on the loopback address, so that tests can see what a client really
 * sends. The constructor looks for a port and starts the answering loop without awaiting it. The
 * loop handles one request at a time and queues its headers and body, which TakeAsync hands out in
 * order of arrival. Closing the listener ends the loop.
 */
using System.Net;
using System.Threading.Channels;

namespace Client.Tests.Platform;

/// <summary>A web service on this machine that records all requests.</summary>
internal sealed class HttpCollector : IDisposable
{
    private readonly HttpListener _listener = new();
    private readonly Channel<(string Headers, string Body)> _requests = Channel.CreateUnbounded<(string, string)>();

    /// <param name="status">The status code of all replies.</param>
    public HttpCollector(int status = 200)
    {
        // Another program may take a free port before this one does, so several are tried.
        for (var port = 20000 + (Environment.ProcessId % 10000); ; port++)
        {
            try
            {
                // Process 123456 starts at port 23456, so test processes running side by side
                // rarely compete for the same one.
                Address = $"http://127.0.0.1:{port}/";
                _listener.Prefixes.Add(Address);
                _listener.Start();
                break;
            }
            catch (HttpListenerException)
            {
                // A new listener also drops the prefix of the port that was refused.
                _listener = new HttpListener();
            }
        }
        _ = AnswerAsync(status);
    }

    public string Address { get; }

    /// <summary>
    /// The limit turns a request that never arrives into a failed test instead of a hanging one.
    /// </summary>
    public async Task<(string Headers, string Body)> TakeAsync() =>
        await _requests.Reader.ReadAsync(TestContext.Current.CancellationToken).AsTask().WaitAsync(TimeSpan.FromSeconds(30));

    public void Dispose() => _listener.Close();

    private async Task AnswerAsync(int status)
    {
        while (_listener.IsListening)
        {
            try
            {
                var context = await _listener.GetContextAsync();
                using var reader = new StreamReader(context.Request.InputStream);
                var body = await reader.ReadToEndAsync();
                context.Response.StatusCode = status;
                context.Response.Close("not now"u8.ToArray(), willBlock: false);
                _requests.Writer.TryWrite((context.Request.Headers.ToString()!, body));
            }
            catch (Exception error) when (error is HttpListenerException or ObjectDisposedException)
            {
                // Closing the listener makes the pending wait throw, which is the normal end of
                // the loop.
                return;
            }
        }
    }
}
