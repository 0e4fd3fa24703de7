using Core.Coroutines;

namespace Lobby.Lessons;

/// <param name="waitDelay">In seconds, between two looks.</param>
public abstract class MetaTutorialUIElementAvailableStepConditionConfigBase(float waitDelay = 0.16f) : IMetaTutorialStepConditionConfig
{
    public float WaitDelay { get; } = waitDelay;
}

/// <summary>A control is there and shown. It may still be further along its list.</summary>
public abstract class MetaTutorialUIElementAvailableStepConditionBase<TConfig>(
    IMetaTutorialUIPathProvider paths, IMetaTutorialUIElementProvider elements, ICoroutineManager coroutineManager, TConfig config)
    : MetaTutorialCoroutineStepConditionBase<TConfig>(coroutineManager, config)
    where TConfig : MetaTutorialUIElementAvailableStepConditionConfigBase
{
    /// <summary>Found anew with each look.</summary>
    protected abstract string UIElementPath { get; }

    protected IMetaTutorialUIPathProvider UIPathProvider { get; } = paths;

    protected IMetaTutorialUIElementProvider UIElementProvider { get; } = elements;

    protected override IEnumerator<YieldData> CoroutineFunc()
    {
        string path;
        while (!UIElementProvider.GetUIElementVisibility(path = UIElementPath))
            yield return Config.WaitDelay;
        var result = PreviousResult ?? new MetaTutorialStepConditionResult();
        result.UIPath = path;
        InvokeOnReached(result);
    }
}

public sealed class MetaTutorialBackButtonAvailableStepConditionConfig : MetaTutorialUIElementAvailableStepConditionConfigBase;

[MetaTutorialStepCondition(typeof(MetaTutorialBackButtonAvailableStepConditionConfig))]
public sealed class MetaTutorialBackButtonAvailableStepCondition(
    IMetaTutorialUIPathProvider paths, IMetaTutorialUIElementProvider elements, ICoroutineManager coroutineManager, MetaTutorialBackButtonAvailableStepConditionConfig config)
    : MetaTutorialUIElementAvailableStepConditionBase<MetaTutorialBackButtonAvailableStepConditionConfig>(paths, elements, coroutineManager, config)
{
    protected override string UIElementPath => UIPathProvider.GetBackButtonPath();
}

public sealed class MetaTutorialTitleScreenArsenalButtonAvailableStepConditionConfig : MetaTutorialUIElementAvailableStepConditionConfigBase;

[MetaTutorialStepCondition(typeof(MetaTutorialTitleScreenArsenalButtonAvailableStepConditionConfig))]
public sealed class MetaTutorialTitleScreenArsenalButtonAvailableStepCondition(
    IMetaTutorialUIPathProvider paths, IMetaTutorialUIElementProvider elements, ICoroutineManager coroutineManager, MetaTutorialTitleScreenArsenalButtonAvailableStepConditionConfig config)
    : MetaTutorialUIElementAvailableStepConditionBase<MetaTutorialTitleScreenArsenalButtonAvailableStepConditionConfig>(paths, elements, coroutineManager, config)
{
    protected override string UIElementPath => UIPathProvider.GetTitleScreenArsenalButtonPath();
}

public sealed class MetaTutorialTitleScreenBattleButtonAvailableStepConditionConfig : MetaTutorialUIElementAvailableStepConditionConfigBase;

[MetaTutorialStepCondition(typeof(MetaTutorialTitleScreenBattleButtonAvailableStepConditionConfig))]
public sealed class MetaTutorialTitleScreenBattleButtonAvailableStepCondition(
    IMetaTutorialUIPathProvider paths, IMetaTutorialUIElementProvider elements, ICoroutineManager coroutineManager, MetaTutorialTitleScreenBattleButtonAvailableStepConditionConfig config)
    : MetaTutorialUIElementAvailableStepConditionBase<MetaTutorialTitleScreenBattleButtonAvailableStepConditionConfig>(paths, elements, coroutineManager, config)
{
    protected override string UIElementPath => UIPathProvider.GetTitleScreenBattleButtonPath();
}

public sealed class MetaTutorialTitleScreenBattlePassButtonAvailableStepConditionConfig : MetaTutorialUIElementAvailableStepConditionConfigBase;

[MetaTutorialStepCondition(typeof(MetaTutorialTitleScreenBattlePassButtonAvailableStepConditionConfig))]
public sealed class MetaTutorialTitleScreenBattlePassButtonAvailableStepCondition(
    IMetaTutorialUIPathProvider paths, IMetaTutorialUIElementProvider elements, ICoroutineManager coroutineManager, MetaTutorialTitleScreenBattlePassButtonAvailableStepConditionConfig config)
    : MetaTutorialUIElementAvailableStepConditionBase<MetaTutorialTitleScreenBattlePassButtonAvailableStepConditionConfig>(paths, elements, coroutineManager, config)
{
    protected override string UIElementPath => UIPathProvider.GetTitleScreenBattlePAssButtonPath();
}

public sealed class MetaTutorialTitleScreenChestButtonAvailableStepConditionConfig : MetaTutorialUIElementAvailableStepConditionConfigBase;

[MetaTutorialStepCondition(typeof(MetaTutorialTitleScreenChestButtonAvailableStepConditionConfig))]
public sealed class MetaTutorialTitleScreenChestButtonAvailableStepCondition(
    IMetaTutorialUIPathProvider paths, IMetaTutorialUIElementProvider elements, ICoroutineManager coroutineManager, MetaTutorialTitleScreenChestButtonAvailableStepConditionConfig config)
    : MetaTutorialUIElementAvailableStepConditionBase<MetaTutorialTitleScreenChestButtonAvailableStepConditionConfig>(paths, elements, coroutineManager, config)
{
    protected override string UIElementPath => UIPathProvider.GetTitleScreenChestsButtonPath();
}

public sealed class MetaTutorialTitleScreenShopButtonAvailableConditionConfig : MetaTutorialUIElementAvailableStepConditionConfigBase;

[MetaTutorialStepCondition(typeof(MetaTutorialTitleScreenShopButtonAvailableConditionConfig))]
public sealed class MetaTutorialTitleScreenShopButtonAvailableCondition(
    IMetaTutorialUIPathProvider paths, IMetaTutorialUIElementProvider elements, ICoroutineManager coroutineManager, MetaTutorialTitleScreenShopButtonAvailableConditionConfig config)
    : MetaTutorialUIElementAvailableStepConditionBase<MetaTutorialTitleScreenShopButtonAvailableConditionConfig>(paths, elements, coroutineManager, config)
{
    protected override string UIElementPath => UIPathProvider.GetTitleScreenShopButtonPath();
}

public sealed class MetaTutorialTitleScreenTrophyRoadButtonAvailableStepConditionConfig : MetaTutorialUIElementAvailableStepConditionConfigBase;

[MetaTutorialStepCondition(typeof(MetaTutorialTitleScreenTrophyRoadButtonAvailableStepConditionConfig))]
public sealed class MetaTutorialTitleScreenTrophyRoadButtonAvailableStepCondition(
    IMetaTutorialUIPathProvider paths, IMetaTutorialUIElementProvider elements, ICoroutineManager coroutineManager, MetaTutorialTitleScreenTrophyRoadButtonAvailableStepConditionConfig config)
    : MetaTutorialUIElementAvailableStepConditionBase<MetaTutorialTitleScreenTrophyRoadButtonAvailableStepConditionConfig>(paths, elements, coroutineManager, config)
{
    protected override string UIElementPath => UIPathProvider.GetTitleScreenTrophyRoadButtonPath();
}

public sealed class MetaTutorialRewardSeriesScreenNextRewardButtonAvailableStepConditionConfig : MetaTutorialUIElementAvailableStepConditionConfigBase;

[MetaTutorialStepCondition(typeof(MetaTutorialRewardSeriesScreenNextRewardButtonAvailableStepConditionConfig))]
public sealed class MetaTutorialRewardSeriesScreenNextRewardButtonAvailableStepCondition(
    IMetaTutorialUIPathProvider paths, IMetaTutorialUIElementProvider elements, ICoroutineManager coroutineManager, MetaTutorialRewardSeriesScreenNextRewardButtonAvailableStepConditionConfig config)
    : MetaTutorialUIElementAvailableStepConditionBase<MetaTutorialRewardSeriesScreenNextRewardButtonAvailableStepConditionConfig>(paths, elements, coroutineManager, config)
{
    protected override string UIElementPath => UIPathProvider.GetRewardsScreenNextRewardButton();
}

public sealed class MetaTutorialRewardSeriesListOfRewardsAvailableStepConditionConfig : MetaTutorialUIElementAvailableStepConditionConfigBase;

[MetaTutorialStepCondition(typeof(MetaTutorialRewardSeriesListOfRewardsAvailableStepConditionConfig))]
public sealed class MetaTutorialRewardSeriesListOfRewardsAvailableStepCondition(
    IMetaTutorialUIPathProvider paths, IMetaTutorialUIElementProvider elements, ICoroutineManager coroutineManager, MetaTutorialRewardSeriesListOfRewardsAvailableStepConditionConfig config)
    : MetaTutorialUIElementAvailableStepConditionBase<MetaTutorialRewardSeriesListOfRewardsAvailableStepConditionConfig>(paths, elements, coroutineManager, config)
{
    protected override string UIElementPath => UIPathProvider.GetRewardsScreenListOfRewards();
}

public sealed class MetaTutorialOpenChestScreenChestButtonAvailableStepConditionConfig : MetaTutorialUIElementAvailableStepConditionConfigBase;

[MetaTutorialStepCondition(typeof(MetaTutorialOpenChestScreenChestButtonAvailableStepConditionConfig))]
public sealed class MetaTutorialOpenChestScreenChestButtonAvailableStepCondition(
    IMetaTutorialUIPathProvider paths, IMetaTutorialUIElementProvider elements, ICoroutineManager coroutineManager, MetaTutorialOpenChestScreenChestButtonAvailableStepConditionConfig config)
    : MetaTutorialUIElementAvailableStepConditionBase<MetaTutorialOpenChestScreenChestButtonAvailableStepConditionConfig>(paths, elements, coroutineManager, config)
{
    protected override string UIElementPath => UIPathProvider.GetRewardsScreenNextRewardButton();
}

public sealed class MetaTutorialOpenChestScreenCollectButtonAvailableStepConditionConfig : MetaTutorialUIElementAvailableStepConditionConfigBase;

[MetaTutorialStepCondition(typeof(MetaTutorialOpenChestScreenCollectButtonAvailableStepConditionConfig))]
public sealed class MetaTutorialOpenChestScreenCollectButtonAvailableStepCondition(
    IMetaTutorialUIPathProvider paths, IMetaTutorialUIElementProvider elements, ICoroutineManager coroutineManager, MetaTutorialOpenChestScreenCollectButtonAvailableStepConditionConfig config)
    : MetaTutorialUIElementAvailableStepConditionBase<MetaTutorialOpenChestScreenCollectButtonAvailableStepConditionConfig>(paths, elements, coroutineManager, config)
{
    protected override string UIElementPath => UIPathProvider.GetRewardsScreenNextRewardButton();
}

public sealed class MetaTutorialSingleRewardScreenRewardButtonAvailableStepConditionConfig : MetaTutorialUIElementAvailableStepConditionConfigBase;

[MetaTutorialStepCondition(typeof(MetaTutorialSingleRewardScreenRewardButtonAvailableStepConditionConfig))]
public sealed class MetaTutorialSingleRewardScreenRewardButtonAvailableStepCondition(
    IMetaTutorialUIPathProvider paths, IMetaTutorialUIElementProvider elements, ICoroutineManager coroutineManager, MetaTutorialSingleRewardScreenRewardButtonAvailableStepConditionConfig config)
    : MetaTutorialUIElementAvailableStepConditionBase<MetaTutorialSingleRewardScreenRewardButtonAvailableStepConditionConfig>(paths, elements, coroutineManager, config)
{
    protected override string UIElementPath => UIPathProvider.GetRewardsScreenNextRewardButton();
}

public sealed class MetaTutorialShopScreenFreeRewardButtonAvailableConditionConfig : MetaTutorialUIElementAvailableStepConditionConfigBase;

[MetaTutorialStepCondition(typeof(MetaTutorialShopScreenFreeRewardButtonAvailableConditionConfig))]
public sealed class MetaTutorialShopScreenFreeRewardButtonAvailableCondition(
    IMetaTutorialUIPathProvider paths, IMetaTutorialUIElementProvider elements, ICoroutineManager coroutineManager, MetaTutorialShopScreenFreeRewardButtonAvailableConditionConfig config)
    : MetaTutorialUIElementAvailableStepConditionBase<MetaTutorialShopScreenFreeRewardButtonAvailableConditionConfig>(paths, elements, coroutineManager, config)
{
    protected override string UIElementPath => UIPathProvider.GetShopScreenFreeRewardButtonPath(0);
}

public sealed class MetaTutorialBattlePassScreenChestButtonAvailableStepConditionConfig : MetaTutorialUIElementAvailableStepConditionConfigBase;

[MetaTutorialStepCondition(typeof(MetaTutorialBattlePassScreenChestButtonAvailableStepConditionConfig))]
public sealed class MetaTutorialBattlePassScreenChestButtonAvailableStepCondition(
    IMetaTutorialUIPathProvider paths, IMetaTutorialUIElementProvider elements, ICoroutineManager coroutineManager, MetaTutorialBattlePassScreenChestButtonAvailableStepConditionConfig config)
    : MetaTutorialUIElementAvailableStepConditionBase<MetaTutorialBattlePassScreenChestButtonAvailableStepConditionConfig>(paths, elements, coroutineManager, config)
{
    protected override string UIElementPath => UIPathProvider.GetBattlePassScreenTierFreeRewardButton(
        (PreviousResult as MetaTutorialBattlePassScreenChestAvailableStepConditionResult)?.TierIndex ?? 0);
}

public sealed class MetaTutorialTrophyRoadScreenRewardButtonAvailableStepConditionConfig : MetaTutorialUIElementAvailableStepConditionConfigBase;

[MetaTutorialStepCondition(typeof(MetaTutorialTrophyRoadScreenRewardButtonAvailableStepConditionConfig))]
public sealed class MetaTutorialTrophyRoadScreenRewardButtonAvailableStepCondition(
    IMetaTutorialUIPathProvider paths, IMetaTutorialUIElementProvider elements, ICoroutineManager coroutineManager, MetaTutorialTrophyRoadScreenRewardButtonAvailableStepConditionConfig config)
    : MetaTutorialUIElementAvailableStepConditionBase<MetaTutorialTrophyRoadScreenRewardButtonAvailableStepConditionConfig>(paths, elements, coroutineManager, config)
{
    protected override string UIElementPath => UIPathProvider.GetTrophyRoadScreenRewardButtonPath(
        (PreviousResult as MetaTutorialNewCharacterInTrophyRoadAvailableStepConditionResult)?.GoalIndex ?? 0);
}

public sealed class MetaTutorialArsenalScreenSelectCharacterButtonAvailableStepConditionConfig : MetaTutorialUIElementAvailableStepConditionConfigBase;

[MetaTutorialStepCondition(typeof(MetaTutorialArsenalScreenSelectCharacterButtonAvailableStepConditionConfig))]
public sealed class MetaTutorialArsenalScreenSelectCharacterButtonAvailableStepCondition(
    IMetaTutorialUIPathProvider paths, IMetaTutorialUIElementProvider elements, ICoroutineManager coroutineManager, MetaTutorialArsenalScreenSelectCharacterButtonAvailableStepConditionConfig config)
    : MetaTutorialUIElementAvailableStepConditionBase<MetaTutorialArsenalScreenSelectCharacterButtonAvailableStepConditionConfig>(paths, elements, coroutineManager, config)
{
    protected override string UIElementPath => UIPathProvider.GetArsenalScreenCharacterButtonPath(
        (PreviousResult as MetaTutorialCharacterUpgradeAvailableStepConditionResult)?.CharacterOrder ?? -1);
}

public sealed class MetaTutorialArsenalScreenUpgradeCharacterButtonAvailableStepConditionConfig : MetaTutorialUIElementAvailableStepConditionConfigBase;

[MetaTutorialStepCondition(typeof(MetaTutorialArsenalScreenUpgradeCharacterButtonAvailableStepConditionConfig))]
public sealed class MetaTutorialArsenalScreenUpgradeCharacterButtonAvailableStepCondition(
    IMetaTutorialUIPathProvider paths, IMetaTutorialUIElementProvider elements, ICoroutineManager coroutineManager, MetaTutorialArsenalScreenUpgradeCharacterButtonAvailableStepConditionConfig config)
    : MetaTutorialUIElementAvailableStepConditionBase<MetaTutorialArsenalScreenUpgradeCharacterButtonAvailableStepConditionConfig>(paths, elements, coroutineManager, config)
{
    protected override string UIElementPath => UIPathProvider.GetArsenalScreenCharacterButtonPath(
        (PreviousResult as MetaTutorialCharacterUpgradeAvailableStepConditionResult)?.CharacterOrder ?? -1);
}

public sealed class MetaTutorialArsenalCharacterInfoUpgradeButtonAvailableStepConditionConfig : MetaTutorialUIElementAvailableStepConditionConfigBase;

[MetaTutorialStepCondition(typeof(MetaTutorialArsenalCharacterInfoUpgradeButtonAvailableStepConditionConfig))]
public sealed class MetaTutorialArsenalCharacterInfoUpgradeButtonAvailableStepCondition(
    IMetaTutorialUIPathProvider paths, IMetaTutorialUIElementProvider elements, ICoroutineManager coroutineManager, MetaTutorialArsenalCharacterInfoUpgradeButtonAvailableStepConditionConfig config)
    : MetaTutorialUIElementAvailableStepConditionBase<MetaTutorialArsenalCharacterInfoUpgradeButtonAvailableStepConditionConfig>(paths, elements, coroutineManager, config)
{
    protected override string UIElementPath => UIPathProvider.GetArsenalCharacterInfoScreenUpgradeButtonPath();
}

public sealed class MetaTutorialArsenalItemScreenSelectButtonAvailableStepConditionConfig : MetaTutorialUIElementAvailableStepConditionConfigBase;

[MetaTutorialStepCondition(typeof(MetaTutorialArsenalItemScreenSelectButtonAvailableStepConditionConfig))]
public sealed class MetaTutorialArsenalItemScreenSelectButtonAvailableStepCondition(
    IMetaTutorialUIPathProvider paths, IMetaTutorialUIElementProvider elements, ICoroutineManager coroutineManager, MetaTutorialArsenalItemScreenSelectButtonAvailableStepConditionConfig config)
    : MetaTutorialUIElementAvailableStepConditionBase<MetaTutorialArsenalItemScreenSelectButtonAvailableStepConditionConfig>(paths, elements, coroutineManager, config)
{
    protected override string UIElementPath => UIPathProvider.GetArsenalCharacterInfoScreenSelectButtonPath();
}

public sealed class MetaTutorialArsenalUpgradeRewardScreenButtonAvailableStepConditionConfig : MetaTutorialUIElementAvailableStepConditionConfigBase;

[MetaTutorialStepCondition(typeof(MetaTutorialArsenalUpgradeRewardScreenButtonAvailableStepConditionConfig))]
public sealed class MetaTutorialArsenalUpgradeRewardScreenButtonAvailableStepCondition(
    IMetaTutorialUIPathProvider paths, IMetaTutorialUIElementProvider elements, ICoroutineManager coroutineManager, MetaTutorialArsenalUpgradeRewardScreenButtonAvailableStepConditionConfig config)
    : MetaTutorialUIElementAvailableStepConditionBase<MetaTutorialArsenalUpgradeRewardScreenButtonAvailableStepConditionConfig>(paths, elements, coroutineManager, config)
{
    protected override string UIElementPath => UIPathProvider.GetArsenalUpgradeCharacterScreenUpgradeButtonPath();
}

public sealed class MetaTutorialArsenalCharacterInfoNewAbilityButtonStepConditionConfig : MetaTutorialUIElementAvailableStepConditionConfigBase;

[MetaTutorialStepCondition(typeof(MetaTutorialArsenalCharacterInfoNewAbilityButtonStepConditionConfig))]
public sealed class MetaTutorialArsenalCharacterInfoNewAbilityButtonStepCondition(
    IMetaTutorialUIPathProvider paths, IMetaTutorialUIElementProvider elements, ICoroutineManager coroutineManager, MetaTutorialArsenalCharacterInfoNewAbilityButtonStepConditionConfig config)
    : MetaTutorialUIElementAvailableStepConditionBase<MetaTutorialArsenalCharacterInfoNewAbilityButtonStepConditionConfig>(paths, elements, coroutineManager, config)
{
    protected override string UIElementPath => UIPathProvider.GetArsenalCharacterInfoScreenNewAbilityButtonPath(
        (PreviousResult as MetaTutorialGotNewEquipmentAvailableConditionResult)?.EquipmentType);
}

public sealed class MetaTutorialArsenalPerkSelectStepConditionConfig : MetaTutorialUIElementAvailableStepConditionConfigBase;

[MetaTutorialStepCondition(typeof(MetaTutorialArsenalPerkSelectStepConditionConfig))]
public sealed class MetaTutorialArsenalPerkSelectStepCondition(
    IMetaTutorialUIPathProvider paths, IMetaTutorialUIElementProvider elements, ICoroutineManager coroutineManager, MetaTutorialArsenalPerkSelectStepConditionConfig config)
    : MetaTutorialUIElementAvailableStepConditionBase<MetaTutorialArsenalPerkSelectStepConditionConfig>(paths, elements, coroutineManager, config)
{
    protected override string UIElementPath => UIPathProvider.GetArsenalSelectUpgradeButtonPath();
}
