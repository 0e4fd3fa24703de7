/*
 * Is ready to show its view while the tracker holds an unlocked slot, and no longer once that slot
 * is discarded.
 */
using Core.Coroutines;
using Lobby.App;

namespace Lobby.GameModes;

/// <summary>Shows the game modes that the player's reputation has unlocked.</summary>
public sealed class NewGameModesViewTrigger(IGmNewSlotTracker gmNewSlotTracker, IUIManager uiManager, ILogger log)
    : ViewTriggerBase<NewGameModesViewTrigger>(uiManager, log), IPatientViewTrigger
{
    public override IEnumerator<YieldData> ShowViewAsync() => WaitUntilClosed(UIManager.ShowView<ZoviModeNewViewModel, ZoviModeNewModel>());

    /// <summary>
    /// StartWith covers a slot that was unlocked before this subscription.
    /// </summary>
    protected override void OnInitialize() => gmNewSlotTracker.When(tracker => tracker.UnlockedGameModeSlot).StartWith(gmNewSlotTracker.UnlockedGameModeSlot)
        .Subscribe(slot => IsReadyToShow = slot is not null).AddTo(CompositeDisposable!);
}
