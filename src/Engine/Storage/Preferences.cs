using System.Text.Json;

namespace Engine.Storage;

/// <summary>
/// Small values that are stored in a readable file. Changes are written after a short delay, and a crash meanwhile leaves the file as it was.
/// Thread-safe, and usable by several programs at once, because each only writes its own changes. Only the user can access the file.
/// </summary>
public sealed class Preferences : IDisposable
{
    // With a delay, several changes in a row are written together.
    private static readonly TimeSpan WriteDelay = TimeSpan.FromSeconds(0.5);

    private readonly string? _path;
    private readonly Timer _timer;
    private readonly Lock _writing = new();
    private readonly SortedDictionary<string, JsonElement> _values;

    // The changes that haven't been written yet; null for removed keys.
    private Dictionary<string, JsonElement?> _changes = [];

    private bool _hasFailed;

    /// <param name="path">The file; null means that nothing is stored.</param>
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

    /// <summary>
    /// Returns the stored value, or stores the given one. If two programs do this at the same time, both get the value of the first.
    /// </summary>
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
                    // Read before the lock is taken, so that the stored value is known even if that fails.
                    value = FindFirst(Read(_path));
                    isRead = true;
                    using var fileLock = TakeLock(_path);
                    value = FindFirst(Read(_path));
                    Write(_path, new() { [key] = JsonSerializer.SerializeToElement(value) });
                }
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                EngineLog.Error(typeof(Preferences), $"{_path} can't be written", error);
                if (!isRead)
                {
                    // The file may contain another value, which must not be overwritten. It is used again when the file can be read.
                    lock (_values)
                        _values[key] = JsonSerializer.SerializeToElement(value);
                    return value;
                }
            }
        }
        SetString(key, value);
        return value;

        string FindFirst(SortedDictionary<string, JsonElement> values) =>
            values.TryGetValue(key, out var known) && known.ValueKind == JsonValueKind.String && known.GetString() is { Length: > 0 } first ? first : value;
    }

    /// <summary>Reloads a value that another program may have changed. If the file can't be read, the value stays as it is.</summary>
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
                    // Changes that this program still has to write take precedence.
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

    /// <summary>Writes all pending changes before it returns.</summary>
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
                using var fileLock = TakeLock(_path!);
                Write(_path!, changes);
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
                    // Retried later, because another program may be using the file.
                    _timer.Change(WriteDelay, Timeout.InfiniteTimeSpan);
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

    /// <summary>
    /// Reads the file, or its copy if the file is missing or damaged. Throws if the values can't be read at the moment: if they counted as missing, the
    /// next write would replace them.
    /// </summary>
    private static SortedDictionary<string, JsonElement> Read(string path)
    {
        UnauthorizedAccessException? denied = null;
        // If the copy is incomplete only because another program is writing it, the file is intact again.
        foreach (var file in (string[])[path, GetCopyPath(path), path])
        {
            if (!File.Exists(file))
                continue;
            try
            {
                return Parse(file);
            }
            catch (Exception error) when (error is JsonException or FileNotFoundException || !File.Exists(file))
            {
                // The next write keeps the damaged file under another name. While another program does so, the file is missing for a moment.
            }
            catch (UnauthorizedAccessException error)
            {
                // If the game was once run as administrator, the user may not be allowed to read the file, but still the copy.
                denied = error;
            }
        }
        return denied is null ? new(StringComparer.Ordinal) : throw denied;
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
            // Setting the same value again isn't a change, because it could undo a change by another program.
            if (_values.TryGetValue(key, out var stored) && JsonElement.DeepEquals(stored, value))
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
        _timer.Change(WriteDelay, Timeout.InfiniteTimeSpan);
    }

    private static FileStream TakeLock(string path) =>
        SharedFile.OpenWithRetries(path + ".lock", static path => new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None));

    /// <summary>Returns the path of the backup copy. Without the content of the file, players can't return to their accounts.</summary>
    private static string GetCopyPath(string path) => path + ".copy";

    /// <exception cref="JsonException">The file is damaged.</exception>
    private static SortedDictionary<string, JsonElement> Parse(string path)
    {
        var values = JsonSerializer.Deserialize<Dictionary<string, JsonElement>>(SharedFile.Read(path)) ?? [];
        try
        {
            // Invalid characters in texts are only noticed when the texts are read.
            foreach (var value in values.Values)
                _ = value.ToString();
        }
        catch (InvalidOperationException error)
        {
            throw new JsonException($"{path} contains invalid characters", error);
        }
        return new(values, StringComparer.Ordinal);
    }

    /// <summary>Applies the changes to the current content of the file, which another program may have written. The caller has the lock.</summary>
    private static void Write(string path, Dictionary<string, JsonElement?> changes)
    {
        var values = Read(path);
        foreach (var (key, value) in changes)
        {
            if (value is { } changed)
                values[key] = changed;
            else
                values.Remove(key);
        }
        var content = JsonSerializer.SerializeToUtf8Bytes(values, Indented);
        // A complete new file is on the disk before it replaces the old one atomically.
        var newPath = path + ".new";
        // If the game has crashed as administrator, the user may not write its new file, but delete it.
        File.Delete(newPath);
        using (var file = Create(newPath))
        {
            file.Write(content);
            file.Flush(flushToDisk: true);
        }
        KeepDamaged(path);
        SharedFile.Replace(path, newPath);
        try
        {
            // Overwritten instead of replaced, so that it still belongs to the user after the game was run as administrator.
            using var copy = Create(GetCopyPath(path));
            copy.Write(content);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // The file itself is complete, so the changes don't have to be written again.
            EngineLog.Error(typeof(Preferences), $"{path} can't be copied", error);
        }
    }

    /// <summary>Renames the file if it is damaged, and the copy if neither is intact: the account may still be found in them.</summary>
    private static void KeepDamaged(string path)
    {
        foreach (var file in (string[])[path, GetCopyPath(path)])
        {
            if (!File.Exists(file))
                continue;
            try
            {
                Parse(file);
                return;
            }
            catch (Exception error) when (error is JsonException or UnauthorizedAccessException)
            {
                var broken = file + ".broken";
                EngineLog.Error(typeof(Preferences), $"{file} can't be read, it is kept as {broken}", error);
                SharedFile.Replace(broken, file);
            }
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
