namespace Lobby.Lessons;

// Each brings into sight what its step points at, and holds the list there until the step is over.

public sealed class MetaTutorialArsenalScreenForceScrollToSelectCharacterStepActionConfig : IMetaTutorialStepActionConfig;

[MetaTutorialStepAction(typeof(MetaTutorialArsenalScreenForceScrollToSelectCharacterStepActionConfig))]
public sealed class MetaTutorialArsenalScreenForceScrollToSelectCharacterStepAction(IMetaTutorialUIElementProvider elements, MetaTutorialArsenalScreenForceScrollToSelectCharacterStepActionConfig config)
    : MetaTutorialStepActionBase<MetaTutorialArsenalScreenForceScrollToSelectCharacterStepActionConfig>(config)
{
    protected override void OnExecute(IMetaTutorialStepConditionResult? result) =>
        elements.ArsenalScreenForceScrollToCharacter((result as MetaTutorialCharacterUpgradeAvailableStepConditionResult)?.CharacterOrder ?? -1);

    protected override void OnReset() => elements.ArsenalScreenRestoreScrollBehaviour();
}

public sealed class MetaTutorialArsenalScreenForceScrollToUpgradeCharacterStepActionConfig : IMetaTutorialStepActionConfig;

[MetaTutorialStepAction(typeof(MetaTutorialArsenalScreenForceScrollToUpgradeCharacterStepActionConfig))]
public sealed class MetaTutorialArsenalScreenForceScrollToUpgradeCharacterStepAction(IMetaTutorialUIElementProvider elements, MetaTutorialArsenalScreenForceScrollToUpgradeCharacterStepActionConfig config)
    : MetaTutorialStepActionBase<MetaTutorialArsenalScreenForceScrollToUpgradeCharacterStepActionConfig>(config)
{
    protected override void OnExecute(IMetaTutorialStepConditionResult? result) =>
        elements.ArsenalScreenForceScrollToCharacter((result as MetaTutorialCharacterUpgradeAvailableStepConditionResult)?.CharacterOrder ?? -1);

    protected override void OnReset() => elements.ArsenalScreenRestoreScrollBehaviour();
}

public sealed class MetaTutorialBattlePassScreenForceScrollToTierStepActionConfig : IMetaTutorialStepActionConfig;

[MetaTutorialStepAction(typeof(MetaTutorialBattlePassScreenForceScrollToTierStepActionConfig))]
public sealed class MetaTutorialBattlePassScreenForceScrollToTierStepAction(IMetaTutorialUIElementProvider elements, MetaTutorialBattlePassScreenForceScrollToTierStepActionConfig config)
    : MetaTutorialStepActionBase<MetaTutorialBattlePassScreenForceScrollToTierStepActionConfig>(config)
{
    protected override void OnExecute(IMetaTutorialStepConditionResult? result) =>
        elements.BattlePassScreenForceScrollToReward((result as MetaTutorialBattlePassScreenChestAvailableStepConditionResult)?.TierIndex ?? -1);

    protected override void OnReset() => elements.BattlePassScreenRestoreScrollBehaviour();
}

public sealed class MetaTutorialTrophyRoadScreenForceScrollToNewWeaponStepActionConfig : IMetaTutorialStepActionConfig;

[MetaTutorialStepAction(typeof(MetaTutorialTrophyRoadScreenForceScrollToNewWeaponStepActionConfig))]
public sealed class MetaTutorialTrophyRoadScreenForceScrollToNewWeaponStepAction(IMetaTutorialUIElementProvider elements, MetaTutorialTrophyRoadScreenForceScrollToNewWeaponStepActionConfig config)
    : MetaTutorialStepActionBase<MetaTutorialTrophyRoadScreenForceScrollToNewWeaponStepActionConfig>(config)
{
    protected override void OnExecute(IMetaTutorialStepConditionResult? result) =>
        elements.TrophyRoadScreenForceScrollToReward((result as MetaTutorialNewCharacterInTrophyRoadAvailableStepConditionResult)?.GoalIndex ?? 0);

    protected override void OnReset() => elements.TrophyRoadScreenRestoreScrollBehaviour();
}

public sealed class MetaTutorialShopScreenForceScrollToDailyRewardStepActionConfig : IMetaTutorialStepActionConfig;

[MetaTutorialStepAction(typeof(MetaTutorialShopScreenForceScrollToDailyRewardStepActionConfig))]
public sealed class MetaTutorialShopScreenForceScrollToDailyRewardStepAction(IMetaTutorialUIElementProvider elements, MetaTutorialShopScreenForceScrollToDailyRewardStepActionConfig config)
    : MetaTutorialStepActionBase<MetaTutorialShopScreenForceScrollToDailyRewardStepActionConfig>(config)
{
    protected override void OnExecute(IMetaTutorialStepConditionResult? result) =>
        elements.ShopScreenForceScrollToDailyReward();

    protected override void OnReset() => elements.ShopScreenRestoreScrollBehaviour();
}
