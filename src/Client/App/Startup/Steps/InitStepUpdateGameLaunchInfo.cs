/*
 * Keeps a persistent start counter and tells whether this is the first start. OnStart adds one
 * whenever it runs, so Once matters for a correct count.
 */
using Client.Events.Analytics;
using Screens.Events;
using Screens.Storage;

namespace Client.App;

/// <summary>Counts how often the program was started.</summary>
[InitStepOrder(1, typeof(InitStepGameNotifications))]
public sealed class InitStepUpdateGameLaunchInfo(ILocalPlayerPrefs preferences) : InitStepBase
{
    private const string GameStartCountKey = "GameStartCount";

    public override bool Once => true;

    protected override void OnStart()
    {
        // A negative stored value counts as 0. A stored 0 becomes 1 and is a first start; a stored
        // 4 becomes 5 and isn't.
        var count = Math.Max(0, preferences.GetInt(GameStartCountKey));
        preferences.SetInt(GameStartCountKey, count + 1);
        if (count == 0)
            new GameViewEventFirstGameStart().Publish();
        Done(new Result(count == 0));
    }

    public sealed record Result(bool IsFirstStart);
}
