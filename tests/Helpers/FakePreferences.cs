/*
 * Keeps preferences in memory, with one dictionary for strings, numbers and flags, so setting a
 * key replaces its value whatever type it had.
 */
using Screens.Storage;

namespace Helpers;

public sealed class FakePreferences : ILocalPlayerPrefs
{
    private readonly Dictionary<string, object> _values = [];

    public void SetString(string key, string value) => _values[key] = value;

    /// <summary>
    /// A missing key and a value of another type both give the fallback.
    /// </summary>
    public string GetString(string key) => _values.GetValueOrDefault(key) as string ?? "";

    public string GetOrAddString(string key, string value)
    {
        // A stored string of length zero counts as missing and is replaced.
        if (GetString(key).Length == 0)
            SetString(key, value);
        return GetString(key);
    }

    public void SetBool(string key, bool value) => SetInt(key, value ? 1 : 0);

    /// <summary>
    /// Flags are stored as 1 or 0, so GetInt can read them too.
    /// </summary>
    public bool GetBool(string key, bool defaultValue = false) => GetInt(key, defaultValue ? 1 : 0) > 0;

    public void SetInt(string key, int value) => _values[key] = value;

    public int GetInt(string key, int defaultValue = 0) => _values.GetValueOrDefault(key) as int? ?? defaultValue;

    public bool Exists(string key) => _values.ContainsKey(key);

    public void DeleteKey(string key) => _values.Remove(key);

    public void Refresh(string key)
    {
    }
}
