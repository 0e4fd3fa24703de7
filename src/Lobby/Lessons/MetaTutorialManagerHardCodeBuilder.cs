/*
 * Describes the lessons as data: each is an ordered list of steps with a condition to begin, a
 * condition to end and an action that shows hint, finger and mask. BuildScenarios picks the method
 * for a lesson, and that method puts its steps together from the small helpers at the end of the
 * class. Scenario numbers the steps, and Step adds the usual end condition. Nothing runs here:
 * MetaTutorialManager passes the result to its scenario factory and waits for the conditions
 * there. In each lesson finalStep is smaller than the number of steps, so it doesn't mark the end
 * of the list.
 */
using System.Numerics;
using Client.Rewards;
using Client.Widgets.Paths;
using Lobby.Arsenal;
using Lobby.BattlePass;
using Lobby.Shop;
using Lobby.TitleScreen;
using Lobby.TrophyRoad;
using static Lobby.Lessons.ElementConditions;
using static Lobby.Lessons.MetaTutorialFingerDirectionType;
using static Lobby.Lessons.ScrollActions;
using Hint = Lobby.Lessons.MetaTutorialHintDirectionType;
using Side = Lobby.Lessons.MetaTutorialHintAnchor;

namespace Lobby.Lessons;

/// <summary>
/// The manager asks for one lesson at a time, for those that are left when it initializes and again
/// after it has given up on a lesson. It filters out null, so an unknown lesson is skipped and the
/// others still start.
/// </summary>
public interface IMetaTutorialScenarioBuilder
{
    /// <summary>Returns null for an unknown lesson.</summary>
    IMetaTutorialScenarioConfig? BuildScenarios(MetaTutorialSteps availableStep);
}

/// <summary>Defines the lessons of the lobby tutorial, step by step.</summary>
public sealed class MetaTutorialManagerHardCodeBuilder(ILogger log) : IMetaTutorialScenarioBuilder
{
    /// <summary>
    /// The node of the character on its info screen. Steps there pass it to WithAdditionalMask, so
    /// that the character is highlighted together with the button of the step.
    /// </summary>
    private const int ArsenalCharacterInfoScreenCharacterSkeltaUIPathNodeId = (int)UIPathNodeId.ArsenalCharacterInfoScreen_CharacterSkelta;
    /// <summary>
    /// The same for the title screen, where the character has a node of its own. OnBattleButton
    /// needs it.
    /// </summary>
    private const int TitleScreenCharacterSkeltaUIPathNodeId = (int)UIPathNodeId.TitleScreen_CharacterSkelta;
    /// <summary>
    /// Goes into the conditions for a screen that appears and for one that closes, so a change
    /// affects the steps that use Shown as well as those that use LeftByClick.
    /// </summary>
    private const float WaitDelay = 0.16f;

    /// <summary>
    /// The margin of the additional mask around the character. Both screens use the same value,
    /// with no offset, so a change here must suit the info screen and the title screen.
    /// </summary>
    private static readonly Vector2 AroundCharacter = new(250f, 450f);

    /// <summary>
    /// The number of the lesson serves as its id and, through Scenario, as its priority. The
    /// manager goes through the lessons in ascending priority, so when the conditions of two
    /// lessons are already met, the one with the lower number gets the first chance to begin.
    /// </summary>
    public IMetaTutorialScenarioConfig? BuildScenarios(MetaTutorialSteps availableStep)
    {
        // The manager compares this same number with the saved lessons. If a value of
        // MetaTutorialSteps changed, a finished lesson would no longer be recognized and could be
        // shown again.
        var id = (int)availableStep;
        // A new lesson needs its own arm here, and its value must also be among the available
        // steps in the manager's config, or it is never requested.
        var lesson = availableStep switch
        {
            MetaTutorialSteps.GetAndOpenChest => GetAndOpenChestScenario(id),
            MetaTutorialSteps.UpgradeCharacter => GetUpgradeCharacterScenario(id),
            MetaTutorialSteps.GetNewCharacterFromTR => GetNewCharacterFromTrophyRoadScenario(id),
            MetaTutorialSteps.ChangeCharacter => GetChangeCharacterScenario(id),
            MetaTutorialSteps.GetFreeReward => GetFreeRewardScenario(id),
            MetaTutorialSteps.FirstAbilityOptionSelect => FirstAbilityOptionSelect(id),
            _ => null,
        };
        // Logs instead of throwing, because the manager builds all lessons in one query before it
        // waits for any of them. An exception would end that query, and no lesson would start.
        if (lesson is null)
            log.Error($"Unknown meta tutorial step {availableStep}");
        return lesson;
    }

    /// <summary>Returns a lesson that only logs its steps.</summary>
    public IMetaTutorialScenarioConfig GetFakeScenario(int priority)
    {
        // The id is fixed, so the priority is what tells two of these lessons apart in the log.
        // With priority 5, the first step logs "tutorial with priority 5 was began!", and the next
        // two log the same text with "saved" and "ended". The 1 after the priority is the final
        // step, as in Scenario.
        return new MetaTutorialHardCodeScenarioConfig(-666, priority, 1, [CreateLogStep(1, "began"), CreateLogStep(2, "saved"), CreateLogStep(3, "ended")]);

        // These steps end after a delay and not by a click, so the lesson runs through without the
        // player and needs no control on the screen. The constructor takes begin, end, action,
        // while the helper Step takes begin, action, end. Both conditions have the same type, so
        // the compiler doesn't notice if they are swapped.
        MetaTutorialHardCodeStepConfig CreateLogStep(int step, string outcome) => new(
            step,
            new MetaTutorialReachedStepConditionConfig(),
            new MetaTutorialDelayStepConditionConfig(3f),
            new MetaTutorialLogStepActionConfig($"tutorial with priority {priority} was {outcome}!"));
    }

    /// <summary>The player takes and opens the first chest of the season.</summary>
    private static MetaTutorialHardCodeScenarioConfig GetAndOpenChestScenario(int id) => Scenario(
        id,
        finalStep: 1,
        Step(
            All(new MetaTutorialTitleScreenBattlePassChestAvailableStepConditionConfig(), MetaTutorialTitleScreenBattlePassButtonAvailableStepCondition),
            Show().WithHint(Hint.Right, Side.Right, "META_TUTORIAL_FIRST_CHEST_AVAILABLE", new(110f, 0f)).WithFinger(Left, new(205f, 30f))
                .WithMask(MetaTutorialMaskType.Rectangle, new(-2.6f, 3.1f), new(39f, 31f))),
        Step(
            All(
                Shown<BattlePassView>(),
                new MetaTutorialBattlePassScreenChestAvailableStepConditionConfig(),
                MetaTutorialBattlePassScreenChestButtonAvailableStepCondition),
            new MetaTutorialSequenceStepActionConfig(
                MetaTutorialBattlePassScreenForceScrollToTierStepAction,
                Show().WithHint(Hint.Right, Side.Right, "META_TUTORIAL_CLICK_ON_FIRST_CHEST", new(0f, 133f)).WithFinger(Left, new(100f, 133f))
                    .WithMask(MetaTutorialMaskType.Rectangle, Vector2.Zero, new(15f, 15f)))),
        Step(
            All(Shown<RewardSeriesView>(), MetaTutorialRewardSeriesScreenNextRewardButtonAvailableStepCondition),
            OnRewards("META_TUTORIAL_OPEN_IT_FASTER", new(-500f, -60f))),
        Step(
            All(Shown<RewardSeriesView>(), MetaTutorialRewardSeriesScreenNextRewardButtonAvailableStepCondition),
            OnRewards("META_TUTORIAL_GET_CHARACTER_CARDS", new(-1000f, -20f))),
        Step(
            All(Shown<RewardSeriesView>(), MetaTutorialRewardSeriesScreenNextRewardButtonAvailableStepCondition),
            OnRewards("META_TUTORIAL_GET_KROBLES", new(-1000f, -20f))),
        Step(
            All(Shown<RewardSeriesView>(), MetaTutorialRewardSeriesListOfRewardsAvailableStepCondition),
            OnRewards("META_TUTORIAL_COLLECT_ALL", new(-510f, -10f)),
            new MetaTutorialRewardSeriesNextRewardsClickedStepConditionConfig()),
        Step(MetaTutorialBackButtonAvailableStepCondition, OnBackButton().LastStep()));

    /// <summary>The player upgrades a character and tries it in a match.</summary>
    private static MetaTutorialHardCodeScenarioConfig GetUpgradeCharacterScenario(int id) => Scenario(
        id,
        finalStep: 3,
        Step(
            All(
                Done(MetaTutorialSteps.GetAndOpenChest),
                new MetaTutorialCharacterUpgradeAvailableStepConditionConfig(),
                MetaTutorialTitleScreenArsenalButtonAvailableStepCondition),
            OnArsenalButton("META_TUTORIAL_IT_IS_ARSENAL_BUTTON").WithFinger(Left, new(90f, -15f))),
        Step(
            All(
                Shown<ArsenalView>(),
                new MetaTutorialCharacterUpgradeAvailableStepConditionConfig(),
                MetaTutorialArsenalScreenUpgradeCharacterButtonAvailableStepCondition),
            new MetaTutorialSequenceStepActionConfig(
                MetaTutorialArsenalScreenForceScrollToUpgradeCharacterStepAction,
                Show().WithFinger(Right, Vector2.Zero).WithMask(MetaTutorialMaskType.ArsenalBoard, new(-6.4f, 4f), new(153f, 81f)))),
        Step(
            All(Shown<ArsenalCharacterInfoView>(), MetaTutorialArsenalCharacterInfoUpgradeButtonAvailableStepCondition),
            Show().WithHint(Hint.Left, Side.Right, "META_TUTORIAL_CLICK_ON_CHARACTER", new(170f, 0f)).WithFinger(Right, new(-124f, 53.5f))
                .WithMask(MetaTutorialMaskType.Button, new(-4.2f, 5.1f), new(50f, 0f))
                .WithAdditionalMask(MetaTutorialMaskType.Circle, ArsenalCharacterInfoScreenCharacterSkeltaUIPathNodeId, Vector2.Zero, AroundCharacter)),
        Step(
            All(Shown<ArsenalUpgradeRewardView>(), MetaTutorialArsenalUpgradeRewardScreenButtonAvailableStepCondition),
            Show().WithFinger(Right, Vector2.Zero).WithMask(MetaTutorialMaskType.Circle, Vector2.Zero, new(-510f, -10f)),
            LeftByClick<ArsenalUpgradeRewardView>()),
        Step(
            MetaTutorialBackButtonAvailableStepCondition,
            OnBackButton().WithAdditionalMask(
                MetaTutorialMaskType.Circle, ArsenalCharacterInfoScreenCharacterSkeltaUIPathNodeId, Vector2.Zero, AroundCharacter)),
        Step(MetaTutorialBackButtonAvailableStepCondition, OnBackButton()),
        Step(OnTitleScreen(), OnBattleButton("META_TUTORIAL_LETS_CHECK_IN_BATTLE")));

    /// <summary>The player takes the first character from the trophy road.</summary>
    private static MetaTutorialHardCodeScenarioConfig GetNewCharacterFromTrophyRoadScenario(int id) => Scenario(
        id,
        finalStep: 1,
        Step(
            All(
                new MetaTutorialNewCharacterInTrophyRoadAvailableStepConditionConfig(),
                MetaTutorialTitleScreenTrophyRoadButtonAvailableStepCondition),
            Show().WithHint(Hint.Right, Side.Right, "META_TUTORIAL_TROPHY_ROAD_NEW_CHARACTER", Vector2.Zero).WithFinger(Left, Vector2.Zero)
                .WithMask(MetaTutorialMaskType.Button, new(-3.4f, 5.8f), new(70f, 15f))),
        Step(
            All(
                Shown<TrophyRoadView>(),
                new MetaTutorialNewCharacterInTrophyRoadAvailableStepConditionConfig(),
                MetaTutorialTrophyRoadScreenRewardButtonAvailableStepCondition),
            new MetaTutorialSequenceStepActionConfig(
                MetaTutorialTrophyRoadScreenForceScrollToNewWeaponStepAction,
                Show().WithHint(Hint.Right, Side.Right, "META_TUTORIAL_CLICK_ON_YOUR_CHARACTER", Vector2.Zero).WithFinger(Left, Vector2.Zero)
                    // The character stands above its button.
                    .WithMask(MetaTutorialMaskType.Circle, new(-10.7f, 110f), new(150f, 200f)))),
        Step(
            All(Shown<RewardSeriesView>(), MetaTutorialRewardSeriesScreenNextRewardButtonAvailableStepCondition),
            OnRewards("META_TUTORIAL_TAKE_THE_CHARACTER_QUICKLY", new(-500f, -10f)),
            LeftByClick<RewardSeriesView>()),
        Step(MetaTutorialBackButtonAvailableStepCondition, OnBackButton().LastStep()));

    /// <summary>The player selects the new character for a match.</summary>
    private static MetaTutorialHardCodeScenarioConfig GetChangeCharacterScenario(int id) => Scenario(
        id,
        finalStep: 2,
        Step(
            All(
                Done(MetaTutorialSteps.GetNewCharacterFromTR),
                new MetaTutorialGotNewCharacterFromTrophyRoadStepConditionConfig(),
                MetaTutorialTitleScreenArsenalButtonAvailableStepCondition,
                new MetaTutorialOfferWantToBeShownStepConditionConfig()),
            OnArsenalButton("META_TUTORIAL_LETS_GO_TO_ARSENAL").WithFinger(Left, new(90f, -15f))),
        Step(
            All(
                Shown<ArsenalView>(),
                new MetaTutorialGotNewCharacterFromTrophyRoadStepConditionConfig(),
                MetaTutorialArsenalScreenSelectCharacterButtonAvailableStepCondition),
            new MetaTutorialSequenceStepActionConfig(
                MetaTutorialArsenalScreenForceScrollToSelectCharacterStepAction,
                Show().WithHint(Hint.Right, Side.Right, "META_TUTORIAL_CHOOSE_NEW_CHARACTER", new(-1.5f, -10.5f)).WithFinger(Left, new(-1f, -1f))
                    .WithMask(MetaTutorialMaskType.ArsenalBoard, new(-4.4f, 6.5f), new(127f, 45f)))),
        Step(
            All(Shown<ArsenalCharacterInfoView>(), MetaTutorialArsenalItemScreenSelectButtonAvailableStepCondition),
            Show().WithHint(Hint.Left, Side.Left, "META_TUTORIAL_SELECT_IT_QUICKLY", Vector2.Zero).WithFinger(Left, Vector2.Zero)
                .WithMask(MetaTutorialMaskType.Button, new(-4.2f, 5.3f), new(47.5f, 0f))
                .WithAdditionalMask(MetaTutorialMaskType.Circle, ArsenalCharacterInfoScreenCharacterSkeltaUIPathNodeId, Vector2.Zero, AroundCharacter)),
        Step(OnTitleScreen(), OnBattleButton("META_TUTORIAL_LETS_TRY_IT_IN_BATTLE")));

    /// <summary>The player takes the daily present in the shop.</summary>
    private static MetaTutorialHardCodeScenarioConfig GetFreeRewardScenario(int id) => Scenario(
        id,
        finalStep: 2,
        Step(
            All(
                Done(MetaTutorialSteps.ChangeCharacter),
                new MetaTutorialFreeRewardAvailableStepConditionConfig(),
                new MetaTutorialOfferWantToBeShownStepConditionConfig(),
                Shown<TitleScreenView>(),
                MetaTutorialTitleScreenShopButtonAvailableCondition),
            Show().WithHint(Hint.Right, Side.Right, "META_TUTORIAL_SHOP_FREE_REWARD", Vector2.Zero).WithFinger(Left, Vector2.Zero)
                .WithMask(MetaTutorialMaskType.Button, new(-3.4f, 5.8f), new(70f, 15f)).LastStep()),
        Step(
            All(Shown<ShopView>(), MetaTutorialShopScreenFreeRewardButtonAvailableCondition),
            new MetaTutorialSequenceStepActionConfig(
                MetaTutorialShopScreenForceScrollToDailyRewardStepAction,
                Show().WithHint(Hint.Right, Side.Right, "META_TUTORIAL_SHOP_FREE_REWARD_CLICK", new(1.5f, -1.5f)).WithFinger(Left, new(-1f, -1f))
                    .WithMask(MetaTutorialMaskType.Rectangle, new(-2f, 0f), Vector2.Zero))),
        Step(
            All(Shown<RewardSeriesView>()),
            new MetaTutorialSequenceStepActionConfig(Show().WithMask(MetaTutorialMaskType.None, Vector2.Zero, Vector2.Zero).LastStep()),
            new MetaTutorialReachedStepConditionConfig()));

    /// <summary>The player equips a new item for the first time.</summary>
    private static MetaTutorialHardCodeScenarioConfig FirstAbilityOptionSelect(int id) => Scenario(
        id,
        finalStep: 3,
        Step(
            All(
                Done(MetaTutorialSteps.GetFreeReward),
                new MetaTutorialGotNewEquipmentAvailableConditionConfig(),
                new MetaTutorialOfferWantToBeShownStepConditionConfig(),
                Shown<TitleScreenView>(),
                MetaTutorialTitleScreenArsenalButtonAvailableStepCondition),
            OnArsenalButton("META_TUTORIAL_EQUIP_AVAILABLE").WithFinger(Left, Vector2.Zero)),
        Step(
            All(
                Shown<ArsenalView>(),
                new MetaTutorialGotNewEquipmentAvailableConditionConfig(),
                MetaTutorialArsenalScreenSelectCharacterButtonAvailableStepCondition),
            new MetaTutorialSequenceStepActionConfig(
                MetaTutorialArsenalScreenForceScrollToSelectCharacterStepAction,
                Show().WithHint(Hint.Right, Side.Right, "META_TUTORIAL_EQUIP_AVAILABLE_CHARACTER", new(0.5f, -1.5f)).WithFinger(Left, Vector2.Zero)
                    .WithMask(MetaTutorialMaskType.ArsenalBoard, new(-4.4f, 6.5f), new(127f, 45f)))),
        Step(
            // The item is searched again, since the step must point at its slot and not at the slot unlocked last.
            All(
                Shown<ArsenalCharacterInfoView>(),
                new MetaTutorialGotNewEquipmentAvailableConditionConfig(),
                MetaTutorialArsenalCharacterInfoNewAbilityButtonStepCondition),
            Show().WithHint(Hint.Left, Side.Left, "META_TUTORIAL_SELECT_ABILITY", new(150f, 0f)).WithFinger(Left, Vector2.Zero)
                .WithMask(MetaTutorialMaskType.Circle, new(-4.2f, 5.1f), new(50f, 0f))
                .WithAdditionalMask(MetaTutorialMaskType.Circle, ArsenalCharacterInfoScreenCharacterSkeltaUIPathNodeId, Vector2.Zero, AroundCharacter)),
        Step(
            All(Shown<ArsenalPerkInfoView>(), MetaTutorialArsenalPerkSelectStepCondition),
            Show().WithHint(Hint.Left, Side.Left, "META_TUTORIAL_SELECT_UPGRADE", new(100f, 0f)).WithFinger(Left, Vector2.Zero)
                .WithMask(MetaTutorialMaskType.Button, new(-4.2f, 5.1f), new(50f, 0f)).LastStep()));

    /// <summary>Creates a lesson. The ids of its steps count from 1.</summary>
    private static MetaTutorialHardCodeScenarioConfig Scenario(
        int id,
        int finalStep,
        params (IMetaTutorialStepConditionConfig Begin, IMetaTutorialStepConditionConfig End, IMetaTutorialStepActionConfig Action)[] steps) =>
        new(
            id,
            Priority: id,
            finalStep,
            [.. steps.Select(static (step, index) => new MetaTutorialHardCodeStepConfig(index + 1, step.Begin, step.End, step.Action))]);

    /// <param name="begin">The condition that starts the step.</param>
    /// <param name="action">What the step shows.</param>
    /// <param name="end">The condition that ends the step. By default a click on the control that the first condition has found.</param>
    private static (IMetaTutorialStepConditionConfig Begin, IMetaTutorialStepConditionConfig End, IMetaTutorialStepActionConfig Action) Step(
        IMetaTutorialStepConditionConfig begin, IMetaTutorialStepActionConfig action, IMetaTutorialStepConditionConfig? end = null) =>
        (begin, end ?? new MetaTutorialButtonClickedStepConditionConfig(null), action);

    /// <summary>
    /// Joins conditions into one sequence. The first step of a lesson should use it even for a
    /// single condition: before a lesson starts, the manager checks with StillHolds whether its
    /// begin condition is still met, and it does so only for a sequence.
    /// </summary>
    private static MetaTutorialSequenceStepConditionConfig All(params IMetaTutorialStepConditionConfig[] conditions) => new(conditions);

    /// <summary>
    /// Several steps in a row can wait for the same view, such as the four on RewardSeriesView in
    /// GetAndOpenChestScenario. The condition therefore has to accept a screen that was already
    /// open when the step began.
    /// </summary>
    private static MetaTutorialScreenAppearStepConditionConfig Shown<TView>() => new(typeof(TView), WaitDelay);

    /// <summary>A click that closes the screen. If a level or present brings several rewards, it takes more than one click.</summary>
    private static MetaTutorialSequenceStepConditionConfig LeftByClick<TView>() =>
        All(new MetaTutorialButtonClickedStepConditionConfig(null), new MetaTutorialScreenClosedStepConditionConfig(typeof(TView), WaitDelay));

    /// <summary>
    /// Ties a lesson to an earlier one, which priority alone can't do, since it only sets the order
    /// of lessons that wait. The upgrade follows the chest. The change of character follows the
    /// trophy road, then come the free reward and the new equipment. The cast gives the same number
    /// that BuildScenarios uses as the id.
    /// </summary>
    private static MetaTutorialScenarioDoneStepConditionConfig Done(MetaTutorialSteps lesson) => new((int)lesson);

    /// <summary>
    /// Starts with an empty visual, to which the step adds only the parts it needs. The step that
    /// points at the upgrade in the arsenal, for example, has a finger and a mask but no hint.
    /// </summary>
    private static MetaTutorialVisualStepActionConfig Show() => new();

    /// <summary>
    /// Steps on the reward screen differ in their text and margin. The margins are negative, such
    /// as (-1000, -20), so they take away from the size of the control instead of adding space
    /// around it. The end condition is left to the caller, because some of these steps need more
    /// than the default click.
    /// </summary>
    private static MetaTutorialVisualStepActionConfig OnRewards(string hint, Vector2 margin) =>
        Show().WithHint(Hint.Right, Side.Right, hint, Vector2.Zero).WithFinger(Left, Vector2.Zero).WithMask(MetaTutorialMaskType.Circle, Vector2.Zero, margin);

    /// <summary>
    /// Has no hint, only finger and mask. GetUpgradeCharacterScenario uses it twice in a row, to
    /// leave the info screen and then the arsenal. LastStep isn't included, so a lesson that ends
    /// with this button must add it.
    /// </summary>
    private static MetaTutorialVisualStepActionConfig OnBackButton() =>
        Show().WithFinger(Left, Vector2.Zero).WithMask(MetaTutorialMaskType.Rectangle, new(-1f, 3.5f), new(0f, 15f));

    /// <summary>
    /// Opens three of the lessons, each with its own text. The finger is missing here because its
    /// offset differs: callers add it, at (90, -15) or without an offset.
    /// </summary>
    private static MetaTutorialVisualStepActionConfig OnArsenalButton(string hint) =>
        Show().WithHint(Hint.Right, Side.Right, hint, new(-30f, 0f)).WithMask(MetaTutorialMaskType.Rectangle, new(-5.7f, 3.3f), new(27f, 10.5f));

    /// <summary>
    /// Begins the step that OnBattleButton shows. The button condition must be part of it, since
    /// the step ends by default with a click on the control that its begin condition has found.
    /// </summary>
    private static MetaTutorialSequenceStepConditionConfig OnTitleScreen() =>
        All(Shown<TitleScreenView>(), MetaTutorialTitleScreenBattleButtonAvailableStepCondition);

    /// <summary>
    /// Already includes LastStep, unlike OnBackButton, so it belongs at the end of a lesson. The
    /// finger is moved 120 to the left of the button and points right, towards it. The character
    /// gets a mask of its own, so that it is highlighted along with the button.
    /// </summary>
    private static MetaTutorialVisualStepActionConfig OnBattleButton(string hint) =>
        Show().WithHint(Hint.Left, Side.Left, hint, Vector2.Zero).WithFinger(Right, new(-120f, 20f))
            .WithMask(MetaTutorialMaskType.Button, new(-3.2f, 5.9f), new(53f, -3f))
            .WithAdditionalMask(MetaTutorialMaskType.Circle, TitleScreenCharacterSkeltaUIPathNodeId, Vector2.Zero, AroundCharacter).LastStep();
}
