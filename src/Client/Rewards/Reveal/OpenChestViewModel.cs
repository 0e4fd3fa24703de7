/*
 * Drives the graphics, sounds and timing of one chest at a time, following the states of
 * OpenChestModel. Shown requests a skeleton and starts the appear animation; a click runs a
 * coroutine that opens the chest, waits and closes it. The model's events come back to
 * OnChestStateChange, which does the visible work, so the click handler itself changes no
 * graphics. The click flag links the click with the skeleton callback, since either can come
 * first.
 */
using Client.Rewards;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Core.Logging;
using Core.Rx;
using Core.Rx.IoC;
using Game.Client.UI.Models.Chests;
using Game.Client.Vellum.GameViewEvents;
using Microsoft.Extensions.Logging;
using Screens.Events;
using Screens.Skeletons;

namespace Game.Client.Vellum.UI.ViewModels.Chests;

/// <summary>A chest that opens when the player clicks on it.</summary>
public sealed partial class OpenChestViewModel(ICoroutineManager coroutineManager, ISkeltaSkeletonManager skeletons, OpenChestModel model, ILogger log)
    : SubViewModelBase<OpenChestModel, OpenChestViewModel>(model, log)
{
    private const string ChestResourceId = "skeltas_ui_chests";
    private const float ChestScale = 0.01f;

    // In seconds: the opening animation and a short pause.
    private const float WaitChestAnimationTime = 2.2f;

    private static readonly string[] ChestAppearAnimationSequence = ["appear", "idle"];
    private static readonly string[] ChestOpenAnimationSequence = ["open", "open_idle"];

    /// <summary>
    /// The idle loop events share this id, so those published on opening and on clearing refer to
    /// the loop that RunAppearAnimation started.
    /// </summary>
    private readonly object _chestIdleSoundEventSourceId = Guid.NewGuid();
    /// <summary>
    /// Passed to the notifier of each skeleton request. It is cleared between chests and disposed
    /// only with the view model.
    /// </summary>
    private readonly ICompositeDisposable _skeltaCompositeDisposable = RxExtensions.CreateCompositeDisposable();
    private StaticSkeltaSkeletonDescriptor? _descriptor;
    private CoroutineProcess? _currentRoutine;
    /// <summary>
    /// Set by the first click on a chest and reset when the next one is shown. Further clicks
    /// during the opening animation are ignored.
    /// </summary>
    private bool _openChestClickHandled;

    /// <summary>Whether a chest is visible. Until it is closed, clicks on the screen only open it.</summary>
    [Observable] public partial bool IsActive { get; private set; }

    [Observable] public partial ISkeltaSkeletonBuilderResult? ChestSkeltaSkeletonBuilderResult { get; private set; }

    [Observable] public partial string? ChestSkinName { get; private set; }

    [Observable] public partial IReadOnlyList<string>? ChestAnimationSequence { get; private set; }

    /// <summary>The sprite of the last chest that was opened, which contains the remaining rewards.</summary>
    [Observable] public partial string OpenedSprite { get; private set; } = "gift";

    public void ChestClickHandler()
    {
        if (_openChestClickHandled || !IsActive)
            return;
        _openChestClickHandled = true;
        _currentRoutine?.Kill();
        _currentRoutine = coroutineManager.RunCoroutine(OpenChestCoroutine());
    }

    protected override void OnInitialize()
    {
        Log.Info($"OpenChestViewModel.OnInitialize {Model.ChestSkinName}");
        // The subscription is tied to the lifetime of the model, so OnDispose doesn't need to end
        // it.
        Model.OnChestState.Subscribe(OnChestStateChange).AddTo(Model.CompositeDisposable);
        _openChestClickHandled = false;
    }

    protected override void OnDispose()
    {
        // Has to come before the disposal below, because ClearAnimations still clears the
        // composite.
        ClearAnimations();
        _skeltaCompositeDisposable.Dispose();
    }

    private IEnumerator<YieldData> OpenChestCoroutine()
    {
        Model.OpenChest();
        yield return WaitChestAnimationTime;
        // Has to stay the last step: Closed leads to ClearAnimations, which kills this very
        // coroutine.
        Model.CloseChest();
    }

    private void OnChestStateChange(OpenChestState state)
    {
        switch (state)
        {
            case OpenChestState.Shown:
                // Reset before the skeleton is requested, because RunAppearAnimation reads the
                // flag. If it were still set from the previous chest, the new one would start with
                // its opening animation.
                _openChestClickHandled = false;
                IsActive = true;
                UpdateChestSkeltaSkeletonBuilderResult(Model.ChestSkinName);
                break;
            case OpenChestState.Opened:
                RunOpenAnimation();
                break;
            // Closed and None both end here. ClearAnimations tolerates that nothing is running or
            // loaded, as after a chest that was rejected.
            default:
                IsActive = false;
                ClearAnimations();
                break;
        }
    }

    private void UpdateChestSkeltaSkeletonBuilderResult(string? skinName)
    {
        // Gives up the previous chest's skeleton first, since _descriptor can hold only one and
        // ReleaseGraphics needs the old value.
        ReleaseGraphics();
        _descriptor = StaticSkeltaSkeletonDescriptor.FromResourceId(ChestResourceId, isForUIs: true, ChestScale, fitInRect: false);
        // If the skeleton can't be created, the chest can still be opened. Otherwise the player would never get its contents.
        skeletons.Create(_descriptor, skeletons.GetNotifier(_skeltaCompositeDisposable)
            .OnSuccess((ISkeltaSkeletonBuilderResult result) => RunAppearAnimation(skinName, result))
            .OnFail(() => Log.Error("Unable to create skelta")));
    }

    private void RunAppearAnimation(string? skinName, ISkeltaSkeletonBuilderResult builderResult)
    {
        ChestSkinName = skinName;
        ChestSkeltaSkeletonBuilderResult = builderResult;
        // The player may have clicked before the skeleton was created.
        if (_openChestClickHandled)
        {
            ChestAnimationSequence = ChestOpenAnimationSequence;
            return;
        }
        // Reached only without an earlier click. After one, the appear event and the idle loop are
        // left out, since RunOpenAnimation has already published its own events.
        ChestAnimationSequence = ChestAppearAnimationSequence;
        new GameViewEventOpenChests(Model.ChestType, "Appear").Publish();
        new GameViewEventOpenChestLoop(_chestIdleSoundEventSourceId, Model.ChestType, "Idle", true, true, null).Publish();
    }

    private void RunOpenAnimation()
    {
        new GameViewEventOpenChestLoop(_chestIdleSoundEventSourceId).Publish();
        new GameViewEventOpenChests(Model.ChestType, "Open").Publish();
        ChestAnimationSequence = ChestOpenAnimationSequence;
        OpenedSprite = $"{Model.ChestType.GetSpriteName()}_open";
    }

    private void ClearAnimations()
    {
        _currentRoutine?.Kill();
        _currentRoutine = null;
        ReleaseGraphics();
        new GameViewEventOpenChestLoop(_chestIdleSoundEventSourceId).Publish();
    }

    private void ReleaseGraphics()
    {
        _skeltaCompositeDisposable.Clear();
        var result = ChestSkeltaSkeletonBuilderResult;
        // The property is emptied before the result is disposed, so whatever is bound to it
        // doesn't hold a disposed skeleton. The local variable keeps the reference for the
        // disposal.
        ChestSkeltaSkeletonBuilderResult = null;
        result?.Dispose();
        if (_descriptor is not null)
            skeletons.Release(_descriptor);
        _descriptor = null;
    }
}
