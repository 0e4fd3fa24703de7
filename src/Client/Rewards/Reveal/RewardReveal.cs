using Core.Client.UI;
using Core.Rx;
using Game.Common.Definitions.Models.Stuff;

namespace Client.Rewards;

public static class RewardReveal
{
    /// <summary>Shows the player what he has got.</summary>
    /// <param name="uiManager">Opens the screen.</param>
    /// <param name="rewards">As the server has given them.</param>
    /// <param name="whenOver">After the last one, also when there is nothing to show.</param>
    /// <param name="canSkip">The player may go to the end at once.</param>
    public static void RevealRewards(
        this IUIManager uiManager, IReadOnlyList<StuffRewardDescription> rewards, Action? whenOver = null, bool canSkip = false)
    {
        ArgumentNullException.ThrowIfNull(uiManager);
        if (uiManager.ShowView<RewardSeriesViewModel, RewardSeriesModel>() is not { } reveal)
        {
            whenOver?.Invoke();
            return;
        }
        reveal.RewardChange.Where(static isOver => isOver).Subscribe(_ => whenOver?.Invoke()).AddTo(reveal.CompositeDisposable);
        reveal.SetRewards(rewards, showCollectAllBtn: canSkip, hideAllRewardsWindow: false);
    }

    /// <summary>What a set consists of, or the thing itself. Nothing for what nobody can show.</summary>
    public static IEnumerable<StuffData> GetParts(this IStuffExtractorService stuffs, StuffRewardDescription? reward)
    {
        ArgumentNullException.ThrowIfNull(stuffs);
        return stuffs.GetData(reward) switch
        {
            null => [],
            { Type: ClientStuffType.StuffSet } set => (set.Data.GetValueOrDefault("SetData") as StuffData?[] ?? []).OfType<StuffData>(),
            var thing => [thing],
        };
    }
}
