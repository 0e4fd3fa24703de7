/*
 * Runs a small HTTP server for tests that download bundles. A test creates a zip with Zip,
 * describes it for the catalogue with Describe, and makes it available with Answer. A background
 * loop then serves requests one after another and records them until the host is disposed. The
 * test and the loop share the answers and the request list, and one lock guards both.
 */
using System.IO.Compression;
using System.Net;
using System.Security.Cryptography;
using System.Text;
using Engine.Assets;
using Screens.Resources;

namespace Screens.Tests.Resources;

/// <summary>Serves bundles over HTTP on this machine, and records the requests.</summary>
internal sealed class ContentHost : IDisposable
{
    private const string Kind = "note";
    private readonly HttpListener _listener;
    private readonly Dictionary<string, (int Status, byte[] Content)> _answers = [];
    private readonly List<string> _requests = [];

    /// <summary>
    /// Registers the reader once per process, before the first host or bundle is created, so that
    /// entries ending in ".note" load as Note objects.
    /// </summary>
    static ContentHost() => AssetReaders.Add(Kind, static (_, _, bytes) => new Note(Encoding.UTF8.GetString(bytes)));

    public ContentHost()
    {
        // Starts at a random port and moves up by one until a listener starts, which lets several
        // hosts run side by side.
        for (var port = Random.Shared.Next(20000, 60000); ; port++)
        {
            Url = $"http://localhost:{port}/";
            // A listener that failed to start can't be used again.
            _listener = new();
            _listener.Prefixes.Add(Url);
            try
            {
                _listener.Start();
                break;
            }
            catch (HttpListenerException)
            {
                // The port is in use.
            }
        }
        _ = Task.Run(ServeAsync);
    }

    public string Url { get; }

    /// <summary>The requested paths with their query strings, in the order of the requests.</summary>
    public string[] Requests
    {
        get
        {
            // Returns a copy, because the server may add requests while the caller reads.
            lock (_requests)
                return [.. _requests];
        }
    }

    /// <summary>Creates a bundle with a <see cref="Note"/> for each name.</summary>
    public static byte[] Zip(params string[] names)
    {
        using var bytes = new MemoryStream();
        // The archive writes its directory when it is disposed, so this block must end before the
        // bytes are taken. The stream stays open for that.
        using (var archive = new ZipArchive(bytes, ZipArchiveMode.Create, leaveOpen: true))
        {
            foreach (var name in names)
            {
                var entry = archive.CreateEntry($"{name}.{Kind}");
                // With a fixed time, equal content always gives equal bytes.
                entry.LastWriteTime = DateTimeOffset.UnixEpoch.AddYears(10);
                using var content = entry.Open();
                content.Write(Encoding.UTF8.GetBytes($"{name}!"));
            }
        }
        return bytes.ToArray();
    }

    /// <summary>
    /// Uses the current platform and the default language, so a resolver on this machine finds the
    /// file. The hash is the first 32 of 64 hex digits of the SHA-256 of the content, so changed
    /// content gets a new hash.
    /// </summary>
    public static PhysicalFile Describe(long id, string url, byte[] content, params long[] dependencies)
    {
        var file = new PhysicalFile(
            id, url, ResourceResolver.GetName(ResourceResolver.CurrentPlatform), "default",
            Convert.ToHexStringLower(SHA256.HashData(content))[..32], "", content.Length);
        file.AddDependencies(dependencies);
        return file;
    }

    /// <summary>
    /// The path starts with a slash and has no query string. A second call for the same path
    /// replaces the answer, even while the server is running.
    /// </summary>
    public void Answer(string path, byte[] content, int status = 200)
    {
        lock (_requests)
            _answers[path] = (status, content);
    }

    /// <summary>
    /// Closing makes the pending wait for a request throw, which ends the serving loop.
    /// </summary>
    public void Dispose() => _listener.Close();

    private async Task ServeAsync()
    {
        while (_listener.IsListening)
        {
            HttpListenerContext context;
            try
            {
                context = await _listener.GetContextAsync();
            }
            catch (Exception error) when (error is HttpListenerException or ObjectDisposedException)
            {
                return;
            }
            (int Status, byte[] Content) answer;
            lock (_requests)
            {
                // Recorded with the query but looked up without it: "/a?rv=5" gets the answer for
                // "/a". An unknown path gives 404 with an empty body.
                _requests.Add(context.Request.Url!.PathAndQuery);
                answer = _answers.GetValueOrDefault(context.Request.Url!.AbsolutePath, (404, []));
            }
            context.Response.StatusCode = answer.Status;
            await context.Response.OutputStream.WriteAsync(answer.Content);
            context.Response.Close();
        }
    }
}

/// <summary>An asset that records whether it was disposed.</summary>
internal sealed class Note(string text) : IDisposable
{
    public string Text => text;

    public bool IsDisposed { get; private set; }

    public void Dispose() => IsDisposed = true;
}
