/*
 * Keeps one record, a flag and a time, as JSON text under a single preference key. Writing
 * replaces the record, and reading returns false if the text is missing, isn't valid JSON or has
 * no readable time.
 */
using System.Globalization;
using System.Text.Json;
using Core.Logging;
using Microsoft.Extensions.Logging;
using Screens.Storage;

namespace Client.Features;

/// <summary>Stores the end of the championship, or of the pause before the next one, for notifications.</summary>
public interface IChampionshipInfoIO
{
    /// <param name="expireTime">In UTC.</param>
    bool TryReadChampionshipInfo(out bool isRunning, out DateTime expireTime);

    void WriteChampionshipInfo(bool isRunning, DateTime expireTime);

    void Reset();
}

public sealed class PlayerPrefsChampionshipInfoIO(ILocalPlayerPrefs preferences, IJsonFacade json, ILogger log) : IChampionshipInfoIO
{
    private const string Key = "ChampionshipExpireTime";

    public bool TryReadChampionshipInfo(out bool isRunning, out DateTime expireTime)
    {
        (isRunning, expireTime) = (false, default);
        if (preferences.GetString(Key) is not { Length: > 0 } text)
            return false;
        try
        {
            var info = json.DeserializeObject<ChampionshipInfo>(text);
            // The flag is set only after the time was parsed, so a failed read leaves false and
            // the default time.
            if (!DateTime.TryParse(info.ExpireTime, CultureInfo.InvariantCulture, out expireTime))
                return false;
            isRunning = info.IsRunning;
            return true;
        }
        catch (JsonException exception)
        {
            log.Error($"Error during ChampionshipInfo serialization: {exception.Message}");
            return false;
        }
    }

    /// <summary>
    /// The invariant culture keeps the text readable after the device's language changes. The
    /// format drops fractions of a second and the kind of time, so the caller has to pass UTC and
    /// treat the result as UTC.
    /// </summary>
    public void WriteChampionshipInfo(bool isRunning, DateTime expireTime) =>
        preferences.SetString(Key, json.SerializeObject(new ChampionshipInfo(isRunning, expireTime.ToString(CultureInfo.InvariantCulture))));

    public void Reset() => preferences.DeleteKey(Key);

    private readonly record struct ChampionshipInfo(bool IsRunning, string? ExpireTime);
}
