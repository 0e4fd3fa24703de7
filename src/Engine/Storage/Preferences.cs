using System.Text.Json;

namespace Engine.Storage;

/// <summary>
/// Small values that outlive the program, in one readable file. What is set reaches the file shortly afterwards; a crash on the way
/// leaves the file as it was. Usable from any thread, and by two programs at once: each writes what it has changed itself. The file is for
/// its user alone.
/// </summary>
public sealed class Preferences : IDisposable
{
    // Several changes in a row are written once.
    private static readonly TimeSpan Delay = TimeSpan.FromSeconds(0.5);

    private readonly string? _path;
    private readonly Timer _timer;
    private readonly Lock _writing = new();
    private readonly SortedDictionary<string, JsonElement> _values;

    // What has not been written yet; none for keys that are gone.
    private Dictionary<string, JsonElement?> _changes = [];

    private bool _hasFailed;

    /// <param name="path">Without one, nothing outlives the program.</param>
    public Preferences(string? path = null)
    {
        _path = path;
        _values = path is null ? [] : TryRead(path);
        _timer = new Timer(_ => Save());
    }

    public string GetString(string key, string defaultValue = "") =>
        TryGet(key, out var value) && value.ValueKind == JsonValueKind.String ? value.GetString()! : defaultValue;

    public int GetInt(string key, int defaultValue = 0) =>
        TryGet(key, out var value) && value.ValueKind == JsonValueKind.Number && value.TryGetInt32(out var number) ? number : defaultValue;

    public void SetString(string key, string value) => Set(key, JsonSerializer.SerializeToElement(value));

    public void SetInt(string key, int value) => Set(key, JsonSerializer.SerializeToElement(value));

    /// <summary>Of two programs that begin at once with something new, the second takes what the first has written.</summary>
    public string GetOrAddString(string key, string value)
    {
        if (_path is not null)
        {
            var isRead = false;
            try
            {
                Save();
                lock (_writing)
                {
                    // Whoever waits for a turn in vain knows at least what is there.
                    value = FindFirst(_path);
                    isRead = true;
                    using var turn = TakeTurn(_path);
                    value = FindFirst(_path);
                    Write(_path, Merge(_path, new() { [key] = JsonSerializer.SerializeToElement(value) }));
                }
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                EngineLog.Error(typeof(Preferences), $"{_path} can't be written", error);
                if (!isRead && File.Exists(_path))
                {
                    // It may hold another one, which counts again when it can be read.
                    lock (_values)
                        _values[key] = JsonSerializer.SerializeToElement(value);
                    return value;
                }
            }
        }
        SetString(key, value);
        return value;

        string FindFirst(string path) =>
            Read(path).TryGetValue(key, out var known) && known.ValueKind == JsonValueKind.String && known.GetString() is { Length: > 0 } first ? first : value;
    }

    /// <summary>Takes what another program has written since. What can't be read stays as it is.</summary>
    public void Refresh(string key)
    {
        if (_path is null)
            return;
        lock (_writing)
        {
            try
            {
                var isKnown = Read(_path).TryGetValue(key, out var value);
                lock (_values)
                {
                    // What has been changed here is still to be written.
                    if (isKnown && !_changes.ContainsKey(key))
                        _values[key] = value;
                }
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                EngineLog.Error(typeof(Preferences), $"{_path} can't be read", error);
            }
        }
    }

    public bool Contains(string key) => TryGet(key, out _);

    public void Remove(string key)
    {
        lock (_values)
        {
            if (_values.Remove(key))
                Change(key, null);
        }
    }

    /// <summary>Writes what hasn't been written yet before the call returns.</summary>
    public void Save()
    {
        lock (_writing)
        {
            Dictionary<string, JsonElement?> changes;
            lock (_values)
            {
                if (_changes.Count == 0)
                    return;
                (changes, _changes) = (_changes, []);
            }

            try
            {
                using var turn = TakeTurn(_path!);
                Write(_path!, Merge(_path!, changes));
                _hasFailed = false;
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                if (!_hasFailed)
                    EngineLog.Error(typeof(Preferences), $"{_path} can't be written", error);
                _hasFailed = true;
                lock (_values)
                {
                    foreach (var (key, value) in changes)
                        _changes.TryAdd(key, value);
                    // Whoever holds the file will let go of it.
                    _timer.Change(Delay, Timeout.InfiniteTimeSpan);
                }
            }
        }
    }

    public void Dispose()
    {
        _timer.Dispose();
        Save();
    }

    private static readonly JsonSerializerOptions Indented = new() { WriteIndented = true };

    private static SortedDictionary<string, JsonElement> TryRead(string path)
    {
        try
        {
            return Read(path);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            EngineLog.Error(typeof(Preferences), $"{path} can't be read, the program starts without it", error);
            return new(StringComparer.Ordinal);
        }
    }

    /// <summary>Fails when the file is there and can't be read: whoever wrote it anew then would lose all that is in it.</summary>
    private static SortedDictionary<string, JsonElement> Read(string path)
    {
        var values = new SortedDictionary<string, JsonElement>(StringComparer.Ordinal);
        while (File.Exists(path))
        {
            try
            {
                foreach (var (key, value) in JsonSerializer.Deserialize<Dictionary<string, JsonElement>>(SharedFile.Read(path)) ?? [])
                    values[key] = value;
                break;
            }
            // Whoever has played as an administrator once may not read the file that this has left, but still his copy.
            catch (Exception error) when (error is JsonException || (error is UnauthorizedAccessException && CanRead(GetCopy(path))))
            {
                var copy = GetCopy(path);
                EngineLog.Error(typeof(Preferences), $"{path} is broken, the program goes on with {(File.Exists(copy) ? "its copy" : "nothing of it")}", error);
                // Kept for whoever wants to mend it.
                var broken = path + ".broken";
                if (File.Exists(copy))
                    File.Replace(copy, path, broken);
                else
                    File.Move(path, broken, overwrite: true);
            }
        }
        return values;
    }

    private bool TryGet(string key, out JsonElement value)
    {
        lock (_values)
            return _values.TryGetValue(key, out value);
    }

    private void Set(string key, JsonElement value)
    {
        lock (_values)
        {
            // Otherwise whoever repeats what it is would undo what another program has written.
            if (_values.TryGetValue(key, out var known) && JsonElement.DeepEquals(known, value))
                return;
            _values[key] = value;
            Change(key, value);
        }
    }

    private void Change(string key, JsonElement? value)
    {
        if (_path is null)
            return;
        _changes[key] = value;
        _timer.Change(Delay, Timeout.InfiniteTimeSpan);
    }

    /// <summary>Another program may have written since the file was read.</summary>
    private static byte[] Merge(string path, Dictionary<string, JsonElement?> changes)
    {
        var values = Read(path);
        foreach (var (key, value) in changes)
        {
            if (value is { } changed)
                values[key] = changed;
            else
                values.Remove(key);
        }
        return JsonSerializer.SerializeToUtf8Bytes(values, Indented);
    }

    private static FileStream TakeTurn(string path) =>
        SharedFile.WaitFor(path + ".lock", static path => new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None));

    /// <summary>Without what stands in the file, nobody gets back to all that he has won.</summary>
    private static string GetCopy(string path) => path + ".copy";

    private static bool CanRead(string path)
    {
        try
        {
            using var file = File.OpenRead(path);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <summary>The file is replaced in one step by a complete one, which has reached the disk.</summary>
    private static void Write(string path, byte[] content)
    {
        var newPath = path + ".new";
        using (var file = Create(newPath))
        {
            file.Write(content);
            file.Flush(flushToDisk: true);
        }
        SharedFile.Replace(path, newPath);
        try
        {
            using var copy = Create(GetCopy(path));
            copy.Write(content);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // The file itself is complete, so nothing has to be written again.
            EngineLog.Error(typeof(Preferences), $"{path} can't be copied", error);
        }
    }

    private static FileStream Create(string path)
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        return new FileStream(path, options);
    }
}
