/*
 * Presents the VIP pass with its badges, gains and gifts, a figure of the player, and buttons for
 * buying the pass alone or both passes. Labels are formatted from the model when they are read,
 * while OnInitialize wires up what changes over time: the buttons, the gifts, the figure and the
 * results of purchases. Those subscriptions belong to the model's CompositeDisposable, and
 * OnDispose releases the gifts and the figure. A gift's view model holds one scene object, which
 * it swaps through the template processor.
 */
using Client.Events.Analytics;
using Client.Rewards;
using Client.Skeletons;
using Client.Themes;
using Core.Client.Vellum.UI.Extensions;
using Engine;
using Game.Common.Definitions.Models.BattlePass;
using Screens.Formatting;
using Screens.Skeletons;

namespace Lobby.Shop;

/// <summary>The page of the VIP pass, which explains each of its benefits.</summary>
public sealed partial class VipPassViewModel(
    IUIManager uiManager,
    ILocalizer localizer,
    ITopControlsController topControls,
    ISkeltaSkeletonManager skeletons,
    ITextEffectConfigs textEffects,
    ViewModelCollection<VipGiftViewModel, VipGiftModel> gifts,
    VipPassModel model,
    ISubViewModelFactory subViewModelFactory,
    ILogger log) : ViewModelWithSubViewModelBase<VipPassModel, VipPassViewModel>(model, subViewModelFactory, log)
{
    private PlayerFigure? _figure;

    [Observable] public partial ISkeltaSkeletonBuilderResult? PlayerSkeltaSkeletonBuilderResult { get; private set; }

    [Observable] public partial PurchaseButtonSubViewModel? PassButton { get; private set; }

    [Observable] public partial PurchaseButtonSubViewModel? BothPassesButton { get; private set; }

    public ViewModelCollection<VipGiftViewModel, VipGiftModel> Gifts => gifts;

    public string PlayerName => Model.PlayerName.Trim();

    /// <summary>The style in which other players see the name of a VIP.</summary>
    public ITextEffectTheme? PlayerNameTheme => textEffects.GetNameTheme(isVip: true);

    public string BadgeSprite => $"badge_vip_pass_{Model.BadgeLevel.ToStringInvariant()}";

    /// <summary>
    /// Built once, when the view model is constructed. The sprites are numbered from 1 by position,
    /// so steps of 1 and 3 passes give badge_vip_pass_1 with "1" and badge_vip_pass_2 with "3".
    /// </summary>
    public IReadOnlyList<VipBadge> Badges { get; } =
        [.. model.BadgeSteps.Select(static (passes, index) => new VipBadge($"badge_vip_pass_{(index + 1).ToStringInvariant()}", passes.ToStringInvariant()))];

    public string KroblesGain => $"+{Model.KroblesGain.ToStringInvariant()}";

    public string BpGain => $"+{Model.BpGain.ToStringInvariant()}";

    public bool IsVipPassActive => Model.IsVipPassActive;

    public bool AreBothPassesOffered => Model.AreBothPassesOffered;

    /// <summary>
    /// Counts a day that has begun as a whole one: 3,600 seconds left show 1 day, and 90,000
    /// seconds (25 hours) show 2.
    /// </summary>
    public string TimeLeft =>
        localizer.LocalizeAndFormat("VIP_PASS_TIME_LEFT_LABEL".ToLocalizedFormatString(TimeSpan.FromSeconds(Model.SecondsLeft).Days + 1));

    public string PassLabel => GetLabel("VIP_PASS_DAYS_LABEL", Model.PassPlan);

    public string BothPassesLabel => GetLabel("VIP_PASS_BOTH_DAYS_LABEL", Model.BothPassesPlan);

    protected override void OnInitialize()
    {
        BindSubViewModel(model => model.PassButton, viewModel => viewModel.PassButton);
        BindSubViewModel(model => model.BothPassesButton, viewModel => viewModel.BothPassesButton);
        gifts.Bind(Model.Gifts);
        // Must exist before the descriptor is followed, because ShowFigure skips a missing figure
        // without an error.
        _figure = new PlayerFigure(skeletons, Log, result => PlayerSkeltaSkeletonBuilderResult = result);
        Model.CompositeDisposable.Follow(Model, model => model.PlayerDescriptor, ShowFigure);
        // OfType drops a button that is null, so a pass without a purchase button needs no check
        // of its own.
        foreach (var button in new[] { Model.PassButton, Model.BothPassesButton }.OfType<PurchaseButtonSubModel>())
        {
            // GoodDef is read when a purchase starts, not when subscribing, so the event names the
            // good that the button holds at that moment.
            button.StartPurchasing.Subscribe(_ => GameEventEx.GameEventShopItemBuy(button.GoodDef!).Publish()).AddTo(Model.CompositeDisposable);
            button.RewardBundleReceived.Subscribe(
                bundle =>
                {
                    // A purchase may end without a bundle, in which case there is nothing to
                    // reveal. Errors take the other handler, which shows a notification.
                    if (bundle is not null)
                        uiManager.RevealRewards(bundle.Rewards);
                },
                _ => uiManager.NonCriticalErrorNotification()).AddTo(Model.CompositeDisposable);
        }
    }

    protected override void OnFocusedChanged(bool isFocused)
    {
        if (isFocused)
            topControls.SetState(TopControlsState.DefaultState);
    }

    protected override void OnDispose()
    {
        gifts.Unbind();
        ShowFigure(null);
    }

    /// <summary>
    /// A missing plan is formatted as 0 days, so the label can be read before the plans are known.
    /// </summary>
    private string GetLabel(string key, VipPassSubscriptionPlan? plan) => localizer.LocalizeAndFormat(key.ToLocalizedFormatString(plan?.Days ?? 0));

    private void ShowFigure(PlayerDescriptor? player)
    {
        // Cleared first, so that the previous figure isn't displayed until the callback given to
        // PlayerFigure delivers the new one. With null, as on disposal, the property stays empty
        // unless that callback runs.
        PlayerSkeltaSkeletonBuilderResult = null;
        _figure?.Show(player);
    }
}

public sealed partial class VipGiftViewModel(IStuffTemplateProcessor templates, ILocalizer localizer, VipGiftModel model, ILogger log)
    : ViewModelBase<VipGiftModel, VipGiftViewModel>(model, log)
{
    [Observable] public partial SceneObject? StuffTemplateInstance { get; private set; }

    public string Name => Model.StuffData?.GetLine(localizer) ?? "";

    protected override void OnInitialize() => Show(Model.StuffData);

    protected override void OnDispose() => Show(null);

    /// <summary>
    /// Hands over the current instance together with the new gift and keeps what comes back, so one
    /// property tracks the object through its life. OnDispose passes null as the gift to give the
    /// object up.
    /// </summary>
    private void Show(StuffData? gift) => StuffTemplateInstance = templates.Replace(StuffTemplateInstance, StuffContextType.Common, gift);
}

/// <summary>A badge, with the number of passes that it needs.</summary>
public sealed class VipBadge(string sprite, string count) : ReactiveObject
{
    public string Sprite => sprite;

    public string Count => count;
}
