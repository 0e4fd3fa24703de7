/*
 * Builds the three ad video events from typed arguments, so that callers can't pass arbitrary
 * placement, screen or action values. Placement and action are sent as member names, the screen as
 * its number.
 */
namespace Client.Events.Analytics;

/// <summary>Creates the events of rewarded videos.</summary>
public static class GameEventAdEx
{
    public enum Placement
    {
        Booster = 0,
        Treasury = 1,
        DailyQuestReroll = 2,
        Store = 3,
    }

    public static GameEventAdVideoStarted GameEventAdVideoStarted(
        Placement placement, ScreenType screen, ActionName action, int stuffId, int amount) =>
        new(placement.ToString(), (int)screen, action.ToString(), stuffId, amount);

    public static GameEventAdVideoFinished GameEventAdVideoFinished(
        Placement placement, ScreenType screen, ActionName action, int rewardId, int amount) =>
        new(placement.ToString(), (int)screen, action.ToString(), rewardId, amount);

    /// <summary>
    /// An error without a reward is reported with 0 for both the stuff id and the amount.
    /// </summary>
    public static GameEventAdVideoError GameEventAdVideoError(Placement placement, ScreenType screen, int errorCode) =>
        GameEventAdVideoErrorWithReward(placement, screen, 0, 0, errorCode);

    /// <summary>
    /// The error code comes last here but third in the record; all three are ints, so a mix-up
    /// would compile.
    /// </summary>
    public static GameEventAdVideoError GameEventAdVideoErrorWithReward(
        Placement placement, ScreenType screen, int stuffId, int amount, int errorCode) =>
        new(placement.ToString(), (int)screen, errorCode, stuffId, amount);
}
