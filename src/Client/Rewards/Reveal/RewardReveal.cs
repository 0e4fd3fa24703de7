using Core.Client.UI;
using Core.Rx;
using Game.Common.Definitions.Models.Stuff;

namespace Client.Rewards;

public static class RewardReveal
{
    /// <summary>Shows the rewards that the player has received.</summary>
    /// <param name="rewards">The rewards, in the order in which the server has sent them.</param>
    /// <param name="whenOver">Called after the last reward, also if there is nothing to show.</param>
    /// <param name="canSkip">Whether the player may skip to the end.</param>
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

    /// <summary>Returns the contents of a set, or the reward itself. Rewards that can't be displayed are left out.</summary>
    public static IEnumerable<StuffData> GetParts(this IStuffExtractorService stuffs, StuffRewardDescription? reward)
    {
        ArgumentNullException.ThrowIfNull(stuffs);
        return stuffs.GetData(reward) switch
        {
            null => [],
            { Type: ClientStuffType.StuffSet } set => (set.Data.GetValueOrDefault("SetData") as StuffData?[] ?? []).OfType<StuffData>(),
            var item => [item],
        };
    }
}
