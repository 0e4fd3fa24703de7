/*
 * Holds the chest that is being presented and announces its progress. ShowChestStuff checks the
 * raw stuff data, copies it into the properties and emits Shown; OpenChest and CloseChest then
 * emit the later states. Data that fails a check leads straight to Closed, so subscribers waiting
 * for the end of a chest can still move on. The model doesn't enforce the order of the states; its
 * callers do.
 */
using Client.Events.Analytics;
using Client.Rewards;
using Core.Client.UI;
using Core.Logging;
using Core.Rx;
using Core.Rx.IoC;
using Game.Common.Definitions.Models.Chests;
using Microsoft.Extensions.Logging;
using Screens.Events;

namespace Game.Client.UI.Models.Chests;

public enum OpenChestState
{
    /// <summary>
    /// The value of State until OnInitialize sets it to Closed.
    /// </summary>
    None = 0,
    Shown = 1,
    Opened = 2,
    Closed = 3,
}

/// <summary>The current chest. Chests are shown, opened and closed one after another.</summary>
public sealed partial class OpenChestModel(ILogger log) : SubModelBase<OpenChestModel>(log)
{
    /// <summary>
    /// Created in OnInitialize, so OnChestState can be subscribed to only after that.
    /// </summary>
    private ISubject<OpenChestState> _onChestState = null!;

    [Observable] public partial int ChestId { get; private set; }

    [Observable] public partial ChestType ChestType { get; private set; }

    /// <summary>All chests share a skeleton, and differ by its skin.</summary>
    [Observable] public partial string? ChestSkinName { get; private set; }

    public IObservable<OpenChestState> OnChestState => _onChestState;

    public OpenChestState State { get; private set; }

    /// <summary>Shows a chest. Anything that isn't a valid chest counts as closed at once.</summary>
    public void ShowChestStuff(StuffData? chestStuff)
    {
        if (!TryExtractChestData(chestStuff))
        {
            // Emits Closed although Shown was not emitted for this chest. The reward series relies
            // on it to go on to the next reward.
            CloseChest();
            return;
        }
        Log.Info($"OnOpenChestHandler: {ChestId}");
        new GameEventChestOpened(ChestId).Publish();
        ChangeChestState(OpenChestState.Shown);
    }

    public void OpenChest() => ChangeChestState(OpenChestState.Opened);

    public void CloseChest() => ChangeChestState(OpenChestState.Closed);

    protected override void OnInitialize()
    {
        ChestId = 0;
        ChestType = ChestType.Regular;
        ChestSkinName = null;
        _onChestState = RxExtensions.CreateSubject<OpenChestState>().AddTo(CompositeDisposable);
        // Assigned directly, without an emission: no chest has been shown yet, and a Closed event
        // would mean that one is over.
        State = OpenChestState.Closed;
    }

    private bool TryExtractChestData(StuffData? chestStuff)
    {
        // The pattern covers three cases at once: no stuff, no data dictionary and an empty one.
        if (chestStuff is not { Data.Count: > 0 })
            return Reject("Cannot initialize chest model cause data is empty");
        if (chestStuff.Type is not ClientStuffType.Chest and not ClientStuffType.ChestCustomize)
            return Reject($"Cannot initialize chest model from stuff type: {chestStuff.Type}");
        var data = chestStuff.Data;
        if (!data.TryGetValue("Id", out var id) || !data.TryGetValue("ChestType", out var type) || !data.TryGetValue("ChestSkinName", out var skin))
            return Reject("Cannot initialize chest model cause not all data present in stuff data");
        if (id is not int chestId)
            return Reject("Cannot initialize chest model Id is stuff data is not int");
        // Values are stored as soon as they pass their check, so after a rejection the properties
        // may belong partly to the new chest. They describe one chest only if the method returns
        // true.
        ChestId = chestId;
        if (type is not ChestType chestType)
            return Reject("Cannot initialize chest model Id is stuff data is not ChestType");
        ChestType = chestType;
        // A key that is present with a null value also ends here, since null doesn't match the
        // string pattern.
        if (skin is not string skinName)
            return Reject("Cannot initialize chest model Id is stuff data is not string");
        ChestSkinName = skinName;
        return true;

        bool Reject(string why)
        {
            Log.Error(why);
            return false;
        }
    }

    private void ChangeChestState(OpenChestState state)
    {
        // State is set before the emission, so a subscriber that reads it sees the value it was
        // just given.
        State = state;
        _onChestState.OnNext(state);
    }
}
