/*
 * Runs data requests against a small HTTP server in the same process and checks their progress,
 * result and errors. The constructor starts the listener on a free port, and AnswerAsync passes
 * each request to Answer, which chooses the reply by path. Some replies wait for _mayContinue, so
 * a test can hold a request halfway until it sets the event. UntilAsync polls until the request
 * has reached the expected state.
 */
using System.Net;
using System.Text;
using Engine.Storage;

namespace Engine.Tests.Storage;

public sealed class DataRequestTests : IDisposable
{
    /// <summary>
    /// The bytes count up and wrap after 255, so that missing or shifted parts would show in a
    /// comparison.
    /// </summary>
    private static readonly byte[] Content = [.. Enumerable.Range(0, 300_000).Select(i => (byte)i)];

    private readonly HttpListener _listener;
    /// <summary>
    /// Once set, it stays set, so all later replies of the same test go through without waiting.
    /// </summary>
    private readonly ManualResetEventSlim _mayContinue = new();
    private readonly string _address;

    public DataRequestTests()
    {
        // Begins at a random port and tries the next one as long as the listener can't start, so
        // that test runs side by side seldom meet.
        var port = Random.Shared.Next(20_000, 60_000);
        while (true)
        {
            try
            {
                // A listener that couldn't start can't be used again.
                _listener = new();
                _listener.Prefixes.Add($"http://127.0.0.1:{port}/");
                _listener.Start();
                break;
            }
            catch (HttpListenerException)
            {
                _listener = new();
                port++;
            }
        }
        _address = $"http://127.0.0.1:{port}/";
        _ = Task.Run(AnswerAsync);
    }

    public void Dispose()
    {
        // Releases replies that still wait before the listener closes. Their threads would
        // otherwise stay blocked.
        _mayContinue.Set();
        _listener.Close();
    }

    [Fact]
    public async Task WebRequestsReportTheirProgressAndContent()
    {
        using var request = DataRequest.Get(_address + "half", new Dictionary<string, string> { ["Platform"] = "Desktop" });
        await UntilAsync(() => request.Progress >= 0.5f);
        Assert.False(request.IsDone);
        // The server holds back the second half, so the progress can't go on to 1 before the event
        // is set.
        Assert.InRange(request.Progress, 0.5f, 0.6f);
        _mayContinue.Set();
        await UntilAsync(() => request.IsDone);
        Assert.Equal((null, 1f, HttpStatusCode.OK), (request.Error, request.Progress, request.Status));
        Assert.Equal(Content, request.Data);

        using var echo = DataRequest.Get(_address + "echo", new Dictionary<string, string> { ["Platform"] = "Desktop" });
        await UntilAsync(() => echo.IsDone);
        Assert.Equal("Desktop", echo.Text);
    }

    /// <summary>The proxies of schools and offices can't reach the server on this machine.</summary>
    [Fact]
    public async Task RequestsToThisMachineBypassTheProxy()
    {
        var usual = HttpClient.DefaultProxy;
        // Nothing is expected to answer at this port, so a request that used the proxy would fail.
        HttpClient.DefaultProxy = new WebProxy("http://127.0.0.1:1");
        try
        {
            using var request = DataRequest.Get(_address + "echo", new Dictionary<string, string> { ["Platform"] = "Desktop" });
            await UntilAsync(() => request.IsDone);
            Assert.Equal((null, "Desktop"), (request.Error, request.Text));
        }
        finally
        {
            // The default proxy applies to the whole process, so it must be restored even if an
            // assertion fails.
            HttpClient.DefaultProxy = usual;
        }
    }

    /// <summary>
    /// The status is null if no reply came before the failure. For "half" it is OK, because the
    /// headers arrived before the content stalled.
    /// </summary>
    [Theory]
    [InlineData("missing", "404", HttpStatusCode.NotFound)]
    [InlineData("silent", "too long", null)]
    [InlineData("half", "too long", HttpStatusCode.OK)]
    [InlineData("disposed", "cancelled", null)]
    [InlineData("nobody", "refused", null)]
    [InlineData("no file", "find file", null)]
    public async Task FailuresAreReportedAsTheResult(string path, string error, HttpStatusCode? status)
    {
        var address = path switch
        {
            "nobody" => "http://127.0.0.1:1/",
            "no file" => Path.Combine(Path.GetTempPath(), "no such file"),
            _ => _address + path,
        };
        using var request = path == "half"
            // Long enough for a busy machine to send the first half.
            ? DataRequest.Get(address, stallTimeout: TimeSpan.FromSeconds(5))
            : DataRequest.Get(address, timeout: TimeSpan.FromSeconds(path == "silent" ? 0.2 : 20));
        if (path == "disposed")
            request.Dispose();
        await UntilAsync(() => request.IsDone);
        Assert.Contains(error, request.Error);
        Assert.Equal(status, request.Status);
        // Also holds for "half", where part of the content had arrived: incomplete data is not
        // handed out.
        Assert.Empty(request.Data);
    }

    [Fact]
    public async Task FilesAreReadByPathAndByUri()
    {
        var path = Path.GetTempFileName();
        await File.WriteAllBytesAsync(path, Content, TestContext.Current.CancellationToken);
        // The same file is named once by its plain path and once by a file URI.
        foreach (var address in new[] { path, new Uri(path).AbsoluteUri })
        {
            using var request = DataRequest.Get(address);
            await UntilAsync(() => request.IsDone);
            Assert.Null(request.Error);
            Assert.Equal(Content, request.Data);
        }
        File.Delete(path);
    }

    private static async Task UntilAsync(Func<bool> condition)
    {
        // Waits for roughly a minute at least before giving up, so that a stuck request fails the
        // assertion instead of hanging the run.
        for (var i = 0; i < 6000 && !condition(); i++)
            await Task.Delay(10, TestContext.Current.CancellationToken);
        Assert.True(condition());
    }

    private async Task AnswerAsync()
    {
        while (_listener.IsListening)
        {
            var context = await _listener.GetContextAsync();
            // Each request gets its own task, because Answer may block on the event and would keep
            // later requests waiting.
            _ = Task.Run(() => Answer(context));
        }
    }

    private void Answer(HttpListenerContext context)
    {
        var response = context.Response;
        switch (context.Request.Url!.AbsolutePath)
        {
            case "/half":
                // Announces the full length, from which the client can tell that it has half. The
                // flush below sends that half before the wait.
                response.ContentLength64 = Content.Length;
                response.OutputStream.Write(Content, 0, Content.Length / 2);
                response.OutputStream.Flush();
                _mayContinue.Wait();
                response.OutputStream.Write(Content, Content.Length / 2, Content.Length - Content.Length / 2);
                break;
            case "/echo":
                response.OutputStream.Write(Encoding.UTF8.GetBytes(context.Request.Headers["Platform"]!));
                break;
            case "/missing":
                response.StatusCode = 404;
                break;
            default:
                // Paths such as "silent" and "disposed" get neither headers nor content until the
                // event is set.
                _mayContinue.Wait();
                break;
        }
        response.Close();
    }
}
