/*
 * Combines reputation changes with the current slots to find a slot whose unlock amount the change
 * has crossed. UnlockedGameModeSlot holds it until DiscardUnlockedGameModeSlot clears it and
 * remembers the change, so that later lists of slots don't bring it back. Initialize starts the
 * subscription behind this, and Dispose ends it but keeps the remembered change.
 */
using Core.Rx.IoC;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Modes;
using Game.Common.Entities.Profile;

namespace Lobby.GameModes;

/// <summary>Remembers the game mode slot that the player's reputation has unlocked, until the player has seen it.</summary>
public interface IGmNewSlotTracker : IReactiveObject<IGmNewSlotTracker>, IProfileFeature
{
    GameModeSlotDto? UnlockedGameModeSlot { get; }

    void DiscardUnlockedGameModeSlot();
}

public sealed partial class GmNewSlotTracker(IGameModeController gameModes) : ReactiveObject<IGmNewSlotTracker>, IGmNewSlotTracker
{
    private ICompositeDisposable? _compositeDisposable;
    private ResourceChangeData? _lastChange;
    private ResourceChangeData? _shownChange;

    [Observable] public partial GameModeSlotDto? UnlockedGameModeSlot { get; private set; }

    public void Initialize(IUserProfileController userProfile)
    {
        Dispose();
        _compositeDisposable = RxExtensions.CreateCompositeDisposable();
        // CombineLatest yields nothing until both sides have a value, so StartWith supplies the
        // slots that are already loaded.
        userProfile.ResourceChange
            .CombineLatest(
                gameModes.When(modes => modes.GameModeSlots).StartWith(gameModes.GameModeSlots), static (change, slots) => (change, slots))
            .Subscribe(latest => OnDataChanged(latest.change, latest.slots)).AddTo(_compositeDisposable);
    }

    public void DiscardUnlockedGameModeSlot()
    {
        // Without an unlocked slot the change is not marked as shown, so a later list of slots can
        // still match it.
        if (UnlockedGameModeSlot is null)
            return;
        UnlockedGameModeSlot = null;
        _shownChange = _lastChange;
    }

    public void Dispose()
    {
        _compositeDisposable?.Dispose();
        _compositeDisposable = null;
    }

    private void OnDataChanged(ResourceChangeData change, IReadOnlyList<GameModeSlotDto> slots)
    {
        // Every new list of slots repeats the last change.
        if (change.ResourceType != ResourceType.TotalReputationMax || change == _shownChange)
            return;
        _lastChange = change;
        // For a change from 90 to 120, a slot with an amount of 100 or 120 matches, but one with
        // 90 had been reached before. Without a match the previous slot is kept.
        UnlockedGameModeSlot = slots.FirstOrDefault(slot => slot.UnlockCondition == ClientGmSlotUnlockConditionType.Reputation
            && change.OldValue < slot.UnlockAmount && slot.UnlockAmount <= change.NewValue) ?? UnlockedGameModeSlot;
    }
}
