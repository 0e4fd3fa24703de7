/*
 * Describes how a lesson step moves a list to its target and gives control back afterwards. Each
 * config pairs two delegates: when the step executes, the action calls the first with the UI
 * elements and the result of the step's condition, and on reset it calls the second with the
 * elements alone. The shared configs translate a condition's result into an index for one screen,
 * so the conditions and the UI don't need to know each other.
 */
namespace Lobby.Lessons;

/// <param name="scroll">Scrolls to the result of the step's condition.</param>
/// <param name="restore">Lets the player scroll again.</param>
public sealed class MetaTutorialForceScrollStepActionConfig(
    Action<IMetaTutorialUIElementProvider, IMetaTutorialStepConditionResult?> scroll, Action<IMetaTutorialUIElementProvider> restore)
    : IMetaTutorialStepActionConfig
{
    public Action<IMetaTutorialUIElementProvider, IMetaTutorialStepConditionResult?> Scroll => scroll;

    public Action<IMetaTutorialUIElementProvider> Restore => restore;
}

/// <summary>Scrolls to the control of a step, and locks the list until the step ends.</summary>
[MetaTutorialStepAction(typeof(MetaTutorialForceScrollStepActionConfig))]
public sealed class MetaTutorialForceScrollStepAction(IMetaTutorialUIElementProvider elements, MetaTutorialForceScrollStepActionConfig config)
    : MetaTutorialStepActionBase
{
    protected override void OnExecute(IMetaTutorialStepConditionResult? result) => config.Scroll(elements, result);

    protected override void OnReset() => config.Restore(elements);
}

/// <summary>Scroll actions for the lists that lessons use.</summary>
internal static class ScrollActions
{
    /// <summary>
    /// Static initialisers run in textual order, so the first field must stay above the second,
    /// which copies its reference and would otherwise be null. A result that is null or of another
    /// type makes the cast give null, and the fallback is used: -1 for a character or a tier, 0 for
    /// a trophy road goal. The shop has a single target and ignores the result.
    /// </summary>
    public static readonly MetaTutorialForceScrollStepActionConfig
        MetaTutorialArsenalScreenForceScrollToSelectCharacterStepAction = new(
            static (elements, result) => elements.ArsenalScreenForceScrollToCharacter(
                (result as MetaTutorialCharacterUpgradeAvailableStepConditionResult)?.CharacterOrder ?? -1),
            static elements => elements.ArsenalScreenRestoreScrollBehaviour()),
        MetaTutorialArsenalScreenForceScrollToUpgradeCharacterStepAction = MetaTutorialArsenalScreenForceScrollToSelectCharacterStepAction,
        MetaTutorialBattlePassScreenForceScrollToTierStepAction = new(
            static (elements, result) => elements.BattlePassScreenForceScrollToReward(
                (result as MetaTutorialBattlePassScreenChestAvailableStepConditionResult)?.TierIndex ?? -1),
            static elements => elements.BattlePassScreenRestoreScrollBehaviour()),
        MetaTutorialTrophyRoadScreenForceScrollToNewWeaponStepAction = new(
            static (elements, result) => elements.TrophyRoadScreenForceScrollToReward(
                (result as MetaTutorialNewCharacterInTrophyRoadAvailableStepConditionResult)?.GoalIndex ?? 0),
            static elements => elements.TrophyRoadScreenRestoreScrollBehaviour()),
        MetaTutorialShopScreenForceScrollToDailyRewardStepAction = new(
            static (elements, _) => elements.ShopScreenForceScrollToDailyReward(),
            static elements => elements.ShopScreenRestoreScrollBehaviour());
}
