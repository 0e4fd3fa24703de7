/*
 * Lets a lesson wait until a certain control can be used, and tells the next condition where it
 * is. A config holds a function that finds the path, and the condition polls that path in a
 * coroutine until the control is visible, then completes with it. ElementConditions lists ready
 * configs for the controls of the lobby screens. Some of them read an index or type from the
 * result of the previous condition, so they belong right behind the condition that yields such a
 * result.
 */
using Core.Coroutines;

namespace Lobby.Lessons;

/// <param name="FindPath">Returns the path of the control, which may depend on the previous result.</param>
public sealed record MetaTutorialUIElementAvailableStepConditionConfig(
    Func<IMetaTutorialUIPathProvider, IMetaTutorialStepConditionResult?, string> FindPath) : IMetaTutorialStepConditionConfig;

/// <summary>Met when a control exists and is active. It may still be outside the visible part of its list.</summary>
[MetaTutorialStepCondition(typeof(MetaTutorialUIElementAvailableStepConditionConfig))]
public sealed class MetaTutorialUIElementAvailableStepCondition(
    IMetaTutorialUIPathProvider paths,
    IMetaTutorialUIElementProvider elements,
    ICoroutineManager coroutineManager,
    MetaTutorialUIElementAvailableStepConditionConfig config) : MetaTutorialCoroutineStepConditionBase(coroutineManager)
{
    // The polling interval in seconds.
    private const float WaitDelay = 0.16f;

    /// <summary>
    /// Checks before the first delay, so a control that is already visible completes the condition
    /// without waiting.
    /// </summary>
    protected override IEnumerator<YieldData> CoroutineFunc()
    {
        string path;
        // The path is computed anew for each check, because the provider may return another one as
        // the screen changes. The assignment inside the call keeps the very path that passed the
        // check for Complete.
        while (!elements.GetUIElementVisibility(path = config.FindPath(paths, PreviousResult)))
            yield return WaitDelay;
        Complete(path);
    }
}

/// <summary>Conditions for the controls that lessons wait for.</summary>
internal static class ElementConditions
{
    /// <summary>
    /// Configs keep no state, so steps can share them. Where a path depends on the previous result,
    /// a missing result or one of another type selects the fallback: TierIndex 3 asks for the
    /// button of tier 3, no result for tier 0. The fallback is 0 for the trophy road goal too, -1
    /// for the character order and null for the equipment type. Several names are aliases of an
    /// earlier field, so changing that field changes them all. Static fields are initialized from
    /// top to bottom, so an alias placed above its source would be null.
    /// </summary>
    public static readonly MetaTutorialUIElementAvailableStepConditionConfig
        MetaTutorialBackButtonAvailableStepCondition = new(static (paths, _) => paths.GetBackButtonPath()),
        MetaTutorialTitleScreenArsenalButtonAvailableStepCondition = new(static (paths, _) => paths.GetTitleScreenArsenalButtonPath()),
        MetaTutorialTitleScreenBattleButtonAvailableStepCondition = new(static (paths, _) => paths.GetTitleScreenBattleButtonPath()),
        MetaTutorialTitleScreenBattlePassButtonAvailableStepCondition = new(static (paths, _) => paths.GetTitleScreenBattlePAssButtonPath()),
        MetaTutorialTitleScreenChestButtonAvailableStepCondition = new(static (paths, _) => paths.GetTitleScreenChestsButtonPath()),
        MetaTutorialTitleScreenShopButtonAvailableCondition = new(static (paths, _) => paths.GetTitleScreenShopButtonPath()),
        MetaTutorialTitleScreenTrophyRoadButtonAvailableStepCondition = new(static (paths, _) => paths.GetTitleScreenTrophyRoadButtonPath()),
        MetaTutorialRewardSeriesScreenNextRewardButtonAvailableStepCondition = new(static (paths, _) => paths.GetRewardsScreenNextRewardButton()),
        MetaTutorialRewardSeriesListOfRewardsAvailableStepCondition = new(static (paths, _) => paths.GetRewardsScreenListOfRewards()),
        MetaTutorialOpenChestScreenChestButtonAvailableStepCondition = MetaTutorialRewardSeriesScreenNextRewardButtonAvailableStepCondition,
        MetaTutorialOpenChestScreenCollectButtonAvailableStepCondition = MetaTutorialRewardSeriesScreenNextRewardButtonAvailableStepCondition,
        MetaTutorialSingleRewardScreenRewardButtonAvailableStepCondition = MetaTutorialRewardSeriesScreenNextRewardButtonAvailableStepCondition,
        MetaTutorialShopScreenFreeRewardButtonAvailableCondition = new(static (paths, _) => paths.GetShopScreenFreeRewardButtonPath(0)),
        MetaTutorialBattlePassScreenChestButtonAvailableStepCondition = new(static (paths, result) => paths.GetBattlePassScreenTierFreeRewardButton(
            (result as MetaTutorialBattlePassScreenChestAvailableStepConditionResult)?.TierIndex ?? 0)),
        MetaTutorialTrophyRoadScreenRewardButtonAvailableStepCondition = new(static (paths, result) => paths.GetTrophyRoadScreenRewardButtonPath(
            (result as MetaTutorialNewCharacterInTrophyRoadAvailableStepConditionResult)?.GoalIndex ?? 0)),
        MetaTutorialArsenalScreenSelectCharacterButtonAvailableStepCondition = new(static (paths, result) => paths.GetArsenalScreenCharacterButtonPath(
            (result as MetaTutorialCharacterUpgradeAvailableStepConditionResult)?.CharacterOrder ?? -1)),
        MetaTutorialArsenalScreenUpgradeCharacterButtonAvailableStepCondition = MetaTutorialArsenalScreenSelectCharacterButtonAvailableStepCondition,
        MetaTutorialArsenalCharacterInfoUpgradeButtonAvailableStepCondition = new(static (paths, _) =>
            paths.GetArsenalCharacterInfoScreenUpgradeButtonPath()),
        MetaTutorialArsenalItemScreenSelectButtonAvailableStepCondition = new(static (paths, _) =>
            paths.GetArsenalCharacterInfoScreenSelectButtonPath()),
        MetaTutorialArsenalUpgradeRewardScreenButtonAvailableStepCondition = new(static (paths, _) =>
            paths.GetArsenalUpgradeCharacterScreenUpgradeButtonPath()),
        MetaTutorialArsenalCharacterInfoNewAbilityButtonStepCondition = new(static (paths, result) => paths.GetArsenalCharacterInfoScreenNewAbilityButtonPath(
            (result as MetaTutorialGotNewEquipmentAvailableConditionResult)?.EquipmentType)),
        MetaTutorialArsenalPerkSelectStepCondition = new(static (paths, _) => paths.GetArsenalSelectUpgradeButtonPath());
}
