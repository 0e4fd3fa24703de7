/*
 * Leads the player through what a new level brings. The model prepares up to two rewards in a
 * hidden slice and moves them one at a time into the visible collection: a newly unlocked slot
 * first, if there is one, then the improved attribute. CurrentState records the step, and a
 * further call to NextReward disposes the model. The view model turns clicks into those calls,
 * delays the step from slot to attribute, and publishes an analytics event when the reward's slot
 * type changes.
 */
using Client.Events.Analytics;
using Client.Skeletons;
using Client.Themes;
using Core.Coroutines;
using Engine.Graphics;
using Game.Client.Vellum.GameViewEvents;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Inventory;
using Screens.Formatting;
using Screens.Skeletons;

namespace Lobby.Arsenal;

/// <summary>The rewards of the level that a character has just reached, one after another.</summary>
public sealed partial class ArsenalUpgradeRewardModel(
    ModelCollection<ArsenalRoadOfUpgradeItemModel> collection, ModelCollection<ArsenalRoadOfUpgradeItemModel> slice, ILogger log)
    : ModelBase<ArsenalUpgradeRewardModel>(log)
{
    public enum State
    {
        /// <summary>
        /// Nothing has been shown yet. InitializeFromRxArsenalCharacter relies on starting from
        /// this state.
        /// </summary>
        None = 0,
        Equipment = 1,
        Attribute = 2,
    }

    /// <summary>The reward that is shown now.</summary>
    public ModelCollection<ArsenalRoadOfUpgradeItemModel> Collection => collection;

    public IRxArsenalCharacter? RxArsenalCharacter { get; private set; }

    [Observable] public partial int Level { get; private set; }

    [Observable] public partial int CharacterId { get; private set; }

    /// <summary>The slot of the reward that is shown now, or None for an attribute.</summary>
    [Observable] public partial InventoryItemType? ItemType { get; private set; }

    [Observable] public partial State CurrentState { get; private set; }

    /// <param name="character">The character, already at its new level.</param>
    public void InitializeFromRxArsenalCharacter(IRxArsenalCharacter character)
    {
        ArgumentNullException.ThrowIfNull(character);
        // Set before CharacterId, because the view model reacts to a change of the id by reading
        // the PlayerDescriptor of this character.
        RxArsenalCharacter = character;
        (Level, CharacterId) = (character.Level, character.Id);
        // Entry 0 is the step from level 0 to level 1, so a character that has just reached level
        // 1 reads entry 0. The level must be at least 1, or the index is negative.
        var upgrade = character.CharacterDef.UpgradesByLevels[character.Level - 1];
        // One item for the attribute, and a second one if the upgrade also unlocks a slot.
        slice.Initialize(upgrade.UnlockedSlot == InventoryItemType.None ? 1 : 2);
        // The attribute has index 0 although it is shown last. NextReward picks the items by these
        // fixed indexes, so both places must change together.
        slice[0].InitializeFromRxArsenalCharacter(character, upgrade, ArsenalRoadOfUpgradeItemModel.ForceRenderMode.Attribute);
        if (slice.Count > 1)
            slice[1].InitializeFromBaseInventoryItem(character.CharacterDef.GetDefaultItem(upgrade.UnlockedSlot), upgrade, isLocked: false);
        // Shows the first reward at once. This needs the state None: in the state Attribute the
        // same call would dispose the model.
        NextReward();
    }

    /// <summary>
    /// With a new slot the states run None, Equipment, Attribute, then Dispose. Without one,
    /// Equipment is skipped. The first case has to stand before the second, which also matches
    /// None.
    /// </summary>
    public void NextReward()
    {
        switch (CurrentState)
        {
            case State.None when slice.Count > 1:
                Show(slice[1], State.Equipment);
                break;
            case State.None or State.Equipment:
                Show(slice[0], State.Attribute);
                break;
            default:
                Dispose();
                break;
        }
    }

    protected override void OnDispose()
    {
        collection.Clear();
        slice.Clear();
    }

    private void Show(ArsenalRoadOfUpgradeItemModel reward, State state)
    {
        // The previous reward leaves first, so the collection never holds more than one item.
        if (collection.Count > 0)
            collection.RemoveAt(0);
        collection.Add(reward);
        ItemType = reward.InventoryItemType;
        CurrentState = state;
    }
}

/// <summary>The screen after an upgrade. A click leads from a new slot to the better attribute after a short delay, or closes the screen.</summary>
public sealed partial class ArsenalUpgradeRewardViewModel(
    ViewModelCollection<ArsenalRoadOfUpgradeItemViewModel, ArsenalRoadOfUpgradeItemModel> viewModelCollection,
    ITopControlsController topControls,
    ILocalizer localizer,
    IColorThemeConfigs themes,
    ICoroutineManager coroutineManager,
    ISkeltaSkeletonManager skeletons,
    ArsenalUpgradeRewardModel model,
    ILogger log) : ViewModelBase<ArsenalUpgradeRewardModel, ArsenalUpgradeRewardViewModel>(model, log)
{
    private const float NextRewardDelay = 0.3f;

    /// <summary>
    /// Groups this screen's coroutines, so that OnDispose can stop a delay that is still running.
    /// </summary>
    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    /// <summary>
    /// The colours come from one fixed rareness, whatever the reward is.
    /// </summary>
    private readonly ColorTheme _theme = themes.GetThemeForRareness(RarenessCode.VeryRare);
    private PlayerFigure? _figure;

    public ViewModelCollection<ArsenalRoadOfUpgradeItemViewModel, ArsenalRoadOfUpgradeItemModel> ViewModelCollection => viewModelCollection;

    public string HeaderLabel => $"{localizer.Localize($"CHARACTER_{Model.CharacterId.ToStringInvariant()}_NAME")} "
        + $"<color=#FEDC34>{localizer.Localize("LEVEL_LABEL")} {Level}</color>";

    /// <summary>
    /// The stored level counts from 0, so a character that has just reached level 1 reads "2".
    /// </summary>
    public string Level => (Model.Level + 1).ToStringInvariant();

    public string BackgroundColorSprite => "background_reward_purple";

    public Color GlowSpriteColor => _theme.RewardGlowSprite;

    public Color LightSpriteColor => _theme.RewardLightSprite;

    public Color VignetteSpriteColor => _theme.RewardVignetteSprite;

    public Color BoardSpriteColor => _theme.RewardBoardTextSprite;

    /// <summary>
    /// True while the delay after a slot reward runs.
    /// </summary>
    [Observable] public partial bool IsClickButtonBlocked { get; private set; }

    [Observable] public partial ISkeltaSkeletonBuilderResult? PlayerSkeltaSkeletonBuilderResult { get; private set; }

    public IReadOnlyList<string> PlayerAnimationNames { get; } = ["start_menu_jump", "start_menu_look", "start_menu_idle2"];

    public void NextReward()
    {
        // During the delay the state is still Equipment, so a second click would start a second
        // coroutine. The first would then show the attribute and the second would close the screen
        // straight after it.
        if (IsClickButtonBlocked)
            return;
        // Only the step from slot to attribute waits. In the state Attribute the model is called
        // directly and disposes itself.
        if (Model.CurrentState == ArsenalUpgradeRewardModel.State.Equipment)
            coroutineManager.RunCoroutine(NextRewardWithDelay(NextRewardDelay), _coroutineTag);
        else
            Model.NextReward();
    }

    protected override void OnInitialize()
    {
        viewModelCollection.Bind(Model.Collection);
        topControls.SetState(TopControlsState.None);
        _figure = new PlayerFigure(skeletons, Log, result => PlayerSkeltaSkeletonBuilderResult = result);
        Model.When(model => model.CharacterId).Subscribe(_ => _figure.Show(Model.RxArsenalCharacter?.PlayerDescriptor)).AddTo(Model.CompositeDisposable);
        // The model changes ItemType with each new kind of reward, so this reports a slot unlock
        // and the attribute upgrade after it separately.
        Model.When(model => model.ItemType).Subscribe(OnSlotTypeChanged).AddTo(Model.CompositeDisposable);
    }

    protected override void OnDispose()
    {
        PlayerSkeltaSkeletonBuilderResult = null;
        _figure?.Show(null);
        viewModelCollection.Unbind();
        // Without this, a click shortly before closing could still advance the model after its
        // disposal.
        coroutineManager.KillCoroutines(_coroutineTag);
        topControls.SetState(TopControlsState.DefaultState);
    }

    private void OnSlotTypeChanged(InventoryItemType? type)
    {
        // Null and None both mean an attribute. Other values are slots and are reported with the
        // character's id and the slot's number.
        if (type is null or InventoryItemType.None)
            new GameViewEventCharacterGetUpgrade().Publish();
        else
            new GameViewEventCharacterSlotUnlock(Model.CharacterId, (int)type).Publish();
    }

    private IEnumerator<YieldData> NextRewardWithDelay(float delay)
    {
        IsClickButtonBlocked = true;
        yield return delay;
        // Unblocked before the model advances, so that the attribute reward can be clicked as soon
        // as it appears.
        IsClickButtonBlocked = false;
        Model.NextReward();
    }
}

/// <summary>A class of its own, so that the lobby tutorial can find the view by its type.</summary>
public sealed class ArsenalUpgradeRewardView : ViewBase<ArsenalUpgradeRewardViewModel>;
