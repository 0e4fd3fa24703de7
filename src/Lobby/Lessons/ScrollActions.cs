namespace Lobby.Lessons;

/// <param name="scroll">To what the condition of the step has found.</param>
/// <param name="restore">Lets the player scroll again.</param>
public sealed class MetaTutorialForceScrollStepActionConfig(
    Action<IMetaTutorialUIElementProvider, IMetaTutorialStepConditionResult?> scroll, Action<IMetaTutorialUIElementProvider> restore)
    : IMetaTutorialStepActionConfig
{
    public Action<IMetaTutorialUIElementProvider, IMetaTutorialStepConditionResult?> Scroll => scroll;

    public Action<IMetaTutorialUIElementProvider> Restore => restore;
}

/// <summary>Brings into sight what its step points at, and holds the list there until the step is over.</summary>
[MetaTutorialStepAction(typeof(MetaTutorialForceScrollStepActionConfig))]
public sealed class MetaTutorialForceScrollStepAction(IMetaTutorialUIElementProvider elements, MetaTutorialForceScrollStepActionConfig config)
    : MetaTutorialStepActionBase
{
    protected override void OnExecute(IMetaTutorialStepConditionResult? result) => config.Scroll(elements, result);

    protected override void OnReset() => config.Restore(elements);
}

/// <summary>The lists that lessons can scroll.</summary>
internal static class ScrollActions
{
    public static readonly MetaTutorialForceScrollStepActionConfig
        MetaTutorialArsenalScreenForceScrollToSelectCharacterStepAction = new(
            static (elements, found) => elements.ArsenalScreenForceScrollToCharacter(
                (found as MetaTutorialCharacterUpgradeAvailableStepConditionResult)?.CharacterOrder ?? -1),
            static elements => elements.ArsenalScreenRestoreScrollBehaviour()),
        MetaTutorialArsenalScreenForceScrollToUpgradeCharacterStepAction = MetaTutorialArsenalScreenForceScrollToSelectCharacterStepAction,
        MetaTutorialBattlePassScreenForceScrollToTierStepAction = new(
            static (elements, found) => elements.BattlePassScreenForceScrollToReward(
                (found as MetaTutorialBattlePassScreenChestAvailableStepConditionResult)?.TierIndex ?? -1),
            static elements => elements.BattlePassScreenRestoreScrollBehaviour()),
        MetaTutorialTrophyRoadScreenForceScrollToNewWeaponStepAction = new(
            static (elements, found) => elements.TrophyRoadScreenForceScrollToReward(
                (found as MetaTutorialNewCharacterInTrophyRoadAvailableStepConditionResult)?.GoalIndex ?? 0),
            static elements => elements.TrophyRoadScreenRestoreScrollBehaviour()),
        MetaTutorialShopScreenForceScrollToDailyRewardStepAction = new(
            static (elements, _) => elements.ShopScreenForceScrollToDailyReward(),
            static elements => elements.ShopScreenRestoreScrollBehaviour());
}
