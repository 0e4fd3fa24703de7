/*
 * Turns the state of RewardSeriesModel into what the screen shows, and decides when a click may
 * continue. NextReward hands a click to the active chest, delays it or passes it to the model; the
 * model's changes return through OnStateChanged, OnRewardChanged and UpdateBackground. A chest
 * that closes also moves the model on, without a click. Timed pauses share one coroutine slot and
 * the IsClickButtonBlocked flag, so they have to be started through Run.
 */
using Client.Features;
using Client.Themes;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Core.Rx;
using Engine;
using Engine.Graphics;
using Game.Client.UI.Models.Chests;
using Game.Client.Vellum.GameViewEvents;
using Game.Client.Vellum.GameViewEvents.Snapshots;
using Game.Client.Vellum.UI.ViewModels.Chests;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Chests;
using Microsoft.Extensions.Logging;
using Screens.Events;
using Screens.Formatting;
using Screens.Resources;

namespace Client.Rewards;

/// <summary>Shows the rewards. A click anywhere continues, but only after a short delay.</summary>
public sealed partial class RewardSeriesViewModel(
    IStuffTemplateProcessor templates,
    ICoroutineManager coroutineManager,
    IStuffTemplateConfigs delays,
    IColorThemeConfigs themes,
    ITopControlsController topControls,
    ViewModelCollection<SmallRewardViewModel, SmallRewardModel> sumAllRewards,
    RewardSeriesModel model,
    ISubViewModelFactory subViewModelFactory,
    IResourcesLocator resources,
    IAtlasProvider atlases,
    ILogger log) : ViewModelWithSubViewModelBase<RewardSeriesModel, RewardSeriesViewModel>(model, subViewModelFactory, log)
{
    /// <summary>
    /// Configured delays up to this value count as none: 0.01 continues at once, while 0.5 blocks
    /// clicks for half a second.
    /// </summary>
    private const float MinDelay = 0.01f;
    private const float SummaryDelay = 1f;

    /// <summary>
    /// Marks the coroutines of this screen, so that OnDispose can kill them together.
    /// </summary>
    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private CoroutineProcess? _timedRoutine;

    /// <summary>The visible part of the view, which is named after the state.</summary>
    [Observable] public partial string ContentStates { get; private set; } = "";

    [Observable] public partial SceneObject? StuffTemplateInstance { get; private set; }

    [Observable] public partial bool IsClickButtonBlocked { get; private set; }

    [Observable] public partial Sprite? BackgroundColorSprite { get; private set; }

    [Observable] public partial Color GlowSpriteColor { get; private set; }

    [Observable] public partial Color LightSpriteColor { get; private set; }

    [Observable] public partial Color VignetteSpriteColor { get; private set; }

    [Observable] public partial Color BoardSpriteColor { get; private set; }

    [Observable] public partial OpenChestViewModel? OpenChestSubViewModel { get; private set; }

    public ViewModelCollection<SmallRewardViewModel, SmallRewardModel> SumAllRewards => sumAllRewards;

    public bool IsLightSpriteActive => Model.Rareness is not RarenessCode.None and not RarenessCode.Regular;

    /// <summary>
    /// The line's count includes its chest. With a chest and three rewards the line has 4 entries:
    /// the first reward shows the counter with 2 left, the last hides it with 0 left. A line of two
    /// has no counter.
    /// </summary>
    public bool IsCounterActive =>
        Model.CurrentState == RewardSeriesModel.State.SingleReward && Model.RewardsInCurrentLine > 2 && Model.RewardsLeft > 0;

    public bool IsGetAllButtonActive => Model.IsCollectAllAvailable;

    public bool IsLast => Model.IsLast;

    public string RewardsLeft => Model.RewardsLeft.ToStringInvariant();

    public void NextReward()
    {
        if (IsClickButtonBlocked)
            return;
        // While a chest is active, a click belongs to it. Moving the model on here would skip its
        // opening; the chest does that itself when it closes.
        if (OpenChestSubViewModel is { IsActive: true } chest)
        {
            chest.ChestClickHandler();
            return;
        }
        // The summary leaves CurrentReward at the last reward shown. Without the check of the
        // state, leaving the summary would wait for that reward's end delay.
        if (Model.CurrentState != RewardSeriesModel.State.ListOfRewards && Model.CurrentReward is { } reward
            && delays.GetRewardEndDelayForClientStuffType(reward.Type) is > MinDelay and var delay)
        {
            Run(ContinueLater(delay));
            return;
        }
        Model.NextReward();
    }

    /// <summary>
    /// Doesn't look at IsClickButtonBlocked, so skipping also works during a pause.
    /// </summary>
    public void GetAllRewards() => Model.ShowAllRewards();

    protected override void OnInitialize()
    {
        new GameViewEventChestSnapshot(true).Publish();
        BindSubViewModel(model => model.OpenChestSubModel, viewModel => viewModel.OpenChestSubViewModel);
        Model.CompositeDisposable.Follow(Model, model => model.CurrentState, OnStateChanged);
        sumAllRewards.Bind(Model.SumAllRewards);
        Model.CompositeDisposable.Follow(Model, model => model.CurrentReward, OnRewardChanged);
        Model.OpenChestSubModel?.OnChestState.Subscribe(OnChestStateChanged).AddTo(Model.CompositeDisposable);
        // The background follows RewardChange instead of a single property, because it depends on
        // both the reward and the rareness, and the model emits only after setting both.
        Model.RewardChange.Where(static isOver => !isOver).Subscribe(_ => UpdateBackground()).AddTo(Model.CompositeDisposable);
    }

    protected override void OnFocusedChanged(bool isFocused)
    {
        // Applied whenever the screen gains focus, so it takes effect again after another view had
        // the focus.
        if (isFocused)
            topControls.SetState(TopControlsState.None);
    }

    protected override void OnDispose()
    {
        new GameViewEventStandardButtonClick().Publish();
        new GameViewEventChestSnapshot(false).Publish();
        // A pending ContinueLater would otherwise call NextReward on the model after the screen is
        // gone.
        coroutineManager.KillCoroutines(_coroutineTag);
        sumAllRewards.Unbind();
        ShowTemplate(null);
    }

    private void OnStateChanged(RewardSeriesModel.State state)
    {
        if (state == RewardSeriesModel.State.ListOfRewards)
        {
            // Replaces a pending pause, so a delayed NextReward can't end the summary, and keeps
            // hasty clicks from closing it during the first second.
            Run(Block(SummaryDelay));
            new GameViewEventOpenChests(ChestType.Regular, "Final").Publish();
        }
        // The enum name becomes part of the state name, as in "SingleReward-State". Renaming a
        // member also changes what the view has to match.
        ContentStates = state == RewardSeriesModel.State.None ? "" : $"{state}-State";
    }

    private void OnRewardChanged(StuffData? reward)
    {
        ShowTemplate(null);
        if (reward is null)
            return;
        // Ends the previous reward's pause and unblocks clicks, even if the new reward has no
        // start delay.
        Run(null);
        if (delays.GetRewardStartDelayForClientStuffType(reward.Type) is > MinDelay and var delay)
            Run(Block(delay));
        switch (reward.Type)
        {
            case ClientStuffType.Chest or ClientStuffType.ChestCustomize:
                // Has to be the last step for a chest. If its data is rejected, Closed makes the
                // model show the next reward within this call, and any code after it would act on
                // a reward that is already over.
                Model.OpenChestSubModel?.ShowChestStuff(reward);
                return;
            case ClientStuffType.InventoryPerk or ClientStuffType.InventoryWeapon or ClientStuffType.InventoryRageWeapon:
                new GameViewEventEquipmentReceived().Publish();
                break;
            case ClientStuffType.InventorySkin or ClientStuffType.Character or ClientStuffType.TreasuryLevel:
                break;
            default:
                new GameViewEventOpenChests(ChestType.Regular, "Loot").Publish();
                break;
        }
        ShowTemplate(reward);
    }

    private void OnChestStateChanged(OpenChestState state)
    {
        switch (state)
        {
            case OpenChestState.Opened:
                // The current pause would otherwise unblock clicks while the chest opens.
                Run(null);
                // No timer ends this block. It is lifted when closing the chest brings the next
                // reward, whose OnRewardChanged calls Run; a summary replaces it with its own
                // pause.
                IsClickButtonBlocked = true;
                break;
            case OpenChestState.Shown:
                IsClickButtonBlocked = false;
                break;
            // The condition matters when the player skips: ShowAllRewards sets ListOfRewards
            // before it closes the chest. Without it, NextReward would find no lines left and end
            // the presentation instead of showing the summary.
            case OpenChestState.Closed when Model.CurrentState == RewardSeriesModel.State.ChestSkelta:
                Model.NextReward();
                break;
        }
    }

    /// <summary>
    /// Passes the current instance to Replace each time and stores the new one, so the property
    /// keeps track of a single template. Null leaves the screen without a reward.
    /// </summary>
    private void ShowTemplate(StuffData? reward) =>
        StuffTemplateInstance = templates.Replace(StuffTemplateInstance, StuffContextType.BigReward, reward);

    private void UpdateBackground()
    {
        if (Model.CurrentReward is not { } reward)
            return;
        var theme = themes.GetTheme(reward.Type, Model.Rareness);
        GlowSpriteColor = theme.RewardGlowSprite;
        LightSpriteColor = theme.RewardLightSprite;
        VignetteSpriteColor = theme.RewardVignetteSprite;
        BoardSpriteColor = theme.RewardBoardTextSprite;
        // The switch binds more tightly than the plus, so only the colour is chosen:
        // Resources_GoldKrobles gives "background_reward_green". Listed types ignore rareness. For
        // others the summary, which sets Regular, turns a Legendary "yellow" into "darkblue".
        BackgroundColorSprite = resources.GetSprite(atlases.RewardSeriesScreenAtlas, "background_reward_" + reward.Type switch
        {
            ClientStuffType.Resources_Krobles or ClientStuffType.Resources_KrobleMultipliers => "purple",
            ClientStuffType.Resources_GoldKrobles => "green",
            ClientStuffType.Resources_BpMultipliers => "yellow",
            ClientStuffType.Resources_Booster_Insurance => "darkblue",
            ClientStuffType.ChestCustomize => "lightblue",
            _ => Model.Rareness switch
            {
                RarenessCode.Uncommon => "green",
                RarenessCode.VeryRare => "purple",
                RarenessCode.Legendary => "yellow",
                _ => "darkblue",
            },
        });
    }

    /// <summary>Replaces the running coroutine. Clicks are unblocked, because the replaced one can't do that any more.</summary>
    private void Run(IEnumerator<YieldData>? routine)
    {
        _timedRoutine?.Kill();
        _timedRoutine = null;
        // Cleared before the new routine starts, since that routine sets the flag itself and a
        // later reset would undo its block.
        IsClickButtonBlocked = false;
        if (routine is not null)
            _timedRoutine = coroutineManager.RunCoroutine(routine, _coroutineTag);
    }

    private IEnumerator<YieldData> Block(float seconds)
    {
        IsClickButtonBlocked = true;
        yield return seconds;
        IsClickButtonBlocked = false;
    }

    private IEnumerator<YieldData> ContinueLater(float seconds)
    {
        IsClickButtonBlocked = true;
        yield return seconds;
        // Unblocked before the model continues, because the next reward may start a block of its
        // own. NextReward comes last, as showing a reward calls Run, which kills this coroutine.
        IsClickButtonBlocked = false;
        Model.NextReward();
    }
}

/// <summary>The tutorial finds the screen by this class.</summary>
public sealed class RewardSeriesView : ViewBase<RewardSeriesViewModel>;
