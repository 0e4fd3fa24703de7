using System.Text.Json;
using Core.Logging;
using Microsoft.Extensions.Logging;
using Screens.Storage;

namespace Client.Features;

/// <param name="IsActive">Whether there are daily rewards.</param>
/// <param name="NextBigRewardStuffId">The next particularly valuable reward.</param>
public readonly record struct DailyLoginRewardInfo(bool IsActive, int NextBigRewardStuffId, int DaysToNextBigReward);

/// <summary>Stores the next particularly valuable daily reward for notifications.</summary>
public interface IDailyLoginRewardInfoIO
{
    /// <summary>Returns an inactive reward if nothing is stored.</summary>
    DailyLoginRewardInfo ReadDailyLoginRewardInfo();

    void WriteDailyLoginRewardInfo(DailyLoginRewardInfo info);
}

public sealed class PlayerPrefsDailyLoginRewardInfoIO(ILocalPlayerPrefs preferences, IJsonFacade json, ILogger log) : IDailyLoginRewardInfoIO
{
    private const string Key = "DailyRewardNextBigReward";

    public DailyLoginRewardInfo ReadDailyLoginRewardInfo()
    {
        try
        {
            return preferences.GetString(Key) is { Length: > 0 } text ? json.DeserializeObject<DailyLoginRewardInfo>(text) : default;
        }
        catch (JsonException exception)
        {
            log.Error($"Error during DailyLoginRewardInfo serialization: {exception.Message}");
            return default;
        }
    }

    public void WriteDailyLoginRewardInfo(DailyLoginRewardInfo info) => preferences.SetString(Key, json.SerializeObject(info));
}
