using Core.Rx.IoC;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Modes;
using Game.Common.Entities.Profile;

namespace Lobby.GameModes;

/// <summary>Remembers the slot that the player's reputation has just opened, until he has been told.</summary>
public interface IGmNewSlotTracker : IReactiveObject<IGmNewSlotTracker>, IProfileFeature
{
    GameModeSlotDto? UnlockedGameModeSlot { get; }

    void DiscardUnlockedGameModeSlot();
}

public sealed partial class GmNewSlotTracker(IGameModeController gameModes) : ReactiveObject<IGmNewSlotTracker>, IGmNewSlotTracker
{
    private ICompositeDisposable? _compositeDisposable;
    private ResourceChangeData? _lastChange;
    private ResourceChangeData? _toldChange;

    [Observable] public partial GameModeSlotDto? UnlockedGameModeSlot { get; private set; }

    public void Initialize(IUserProfileController userProfile)
    {
        Dispose();
        _compositeDisposable = RxExtensions.CreateCompositeDisposable();
        userProfile.ResourceChange
            .CombineLatest(
                gameModes.When(modes => modes.GameModeSlots).StartWith(gameModes.GameModeSlots), static (change, slots) => (change, slots))
            .Subscribe(latest => OnDataChanged(latest.change, latest.slots)).AddTo(_compositeDisposable);
    }

    public void DiscardUnlockedGameModeSlot()
    {
        if (UnlockedGameModeSlot is null)
            return;
        UnlockedGameModeSlot = null;
        _toldChange = _lastChange;
    }

    public void Dispose()
    {
        _compositeDisposable?.Dispose();
        _compositeDisposable = null;
    }

    private void OnDataChanged(ResourceChangeData change, IReadOnlyList<GameModeSlotDto> slots)
    {
        // The same change comes again with every new list of slots.
        if (change.ResourceType != ResourceType.TotalReputationMax || change == _toldChange)
            return;
        _lastChange = change;
        UnlockedGameModeSlot = slots.FirstOrDefault(slot => slot.UnlockCondition == ClientGmSlotUnlockConditionType.Reputation
            && change.OldValue < slot.UnlockAmount && slot.UnlockAmount <= change.NewValue) ?? UnlockedGameModeSlot;
    }
}
