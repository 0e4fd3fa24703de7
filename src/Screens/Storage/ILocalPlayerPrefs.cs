using Engine.Storage;

namespace Screens.Storage;

/// <summary>Settings that are stored on this machine for the current user.</summary>
public interface ILocalPlayerPrefs
{
    void SetString(string key, string value);

    /// <summary>Returns an empty string if there is no value.</summary>
    string GetString(string key);

    /// <summary>Returns the stored value, or stores the given one. If two programs do this at the same time, both get the same value.</summary>
    string GetOrAddString(string key, string value);

    void SetBool(string key, bool value);

    bool GetBool(string key, bool defaultValue = false);

    void SetInt(string key, int value);

    int GetInt(string key, int defaultValue = 0);

    bool Exists(string key);

    void DeleteKey(string key);

    /// <summary>Reloads a value that another program may have changed.</summary>
    void Refresh(string key);
}

/// <summary>Stores settings in <see cref="Preferences"/>, with booleans as 1 and 0.</summary>
public sealed class VellumLocalPlayerPrefs(Preferences preferences) : ILocalPlayerPrefs
{
    public void SetString(string key, string value) => preferences.SetString(key, value);

    public string GetString(string key) => preferences.GetString(key);

    public string GetOrAddString(string key, string value) => preferences.GetOrAddString(key, value);

    public void SetBool(string key, bool value) => SetInt(key, value ? 1 : 0);

    public bool GetBool(string key, bool defaultValue = false) => GetInt(key, defaultValue ? 1 : 0) > 0;

    public void SetInt(string key, int value) => preferences.SetInt(key, value);

    public int GetInt(string key, int defaultValue = 0) => preferences.GetInt(key, defaultValue);

    public bool Exists(string key) => preferences.Contains(key);

    public void DeleteKey(string key) => preferences.Remove(key);

    public void Refresh(string key) => preferences.Refresh(key);
}
