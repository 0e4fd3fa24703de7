using Client.Profile;
using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Client.Rewards;

/// <summary>The level of the treasury while its upgrades are presented one by one. The profile already contains all of them.</summary>
public interface ITreasuryRevealSnapshotService
{
    void AddUpgradeLevel(int upgradeAmount);

    /// <summary>Returns the level with the upgrades that have been presented so far, or the current level if there is no snapshot.</summary>
    int GetLevelWithAllUpgrades();

    void MakeSnapshot();

    void ResetSnapshot();
}

public sealed class TreasuryRevealSnapshotService(IUserProfileController profile, ILogger log) : ITreasuryRevealSnapshotService
{
    private int? _snapshotLevel;
    private int _upgrades;

    private int CurrentLevel => profile.Treasury?.Level ?? 0;

    public void AddUpgradeLevel(int upgradeAmount)
    {
        if (_snapshotLevel is null)
            log.Error("Add snapshot upgrade level was called before making snapshot or after reset");
        else
            _upgrades += upgradeAmount;
    }

    public int GetLevelWithAllUpgrades()
    {
        if (_snapshotLevel is not { } level)
        {
            log.Error("Snapshots upgrade sum was called before making snapshot or after reset");
            return CurrentLevel;
        }
        if (CurrentLevel >= level + _upgrades)
            return level + _upgrades;
        log.Error("Current treasury level is lesser than level on snapshot moment with all upgrades");
        return CurrentLevel;
    }

    public void MakeSnapshot() => (_snapshotLevel, _upgrades) = (CurrentLevel, 0);

    public void ResetSnapshot() => (_snapshotLevel, _upgrades) = (null, 0);
}
