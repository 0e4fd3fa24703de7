/*
 * Shows the amounts in the treasury on a screen that can be closed after a delay. The model reads
 * the amounts once, when it initializes, and doesn't follow later changes. The view model turns
 * them into texts and fill values, and runs a coroutine that enables the close button.
 */
using Core.Coroutines;
using Game.Common.Definitions.Enums;
using Screens.Formatting;

namespace Lobby.Treasury;

/// <summary>The contents of the treasury after a video has refilled it.</summary>
public sealed partial class TreasuryAdRewardModel(IUserProfileController profile, IRoomController roomController, ILogger log)
    : ModelBase<TreasuryAdRewardModel>(log)
{
    [Observable] public partial int Bp { get; private set; }

    /// <summary>
    /// Starts at 1, as does KroblesCapacity, because the view model divides by it. If OnInitialize
    /// finds no data, the fill is 0 / 1 = 0 rather than NaN.
    /// </summary>
    [Observable] public partial int BpCapacity { get; private set; } = 1;

    [Observable] public partial int Krobles { get; private set; }

    [Observable] public partial int KroblesCapacity { get; private set; } = 1;

    protected override void OnInitialize()
    {
        // Without an entry, a room, a treasury context or any levels, the initial values stay, and
        // the screen shows an empty treasury.
        if (profile.Treasury is not { } entry || roomController.Room?.RequestContext<ITreasuryContext>()?.TreasuryDef is not { Levels.Count: > 0 } definition)
            return;
        (Krobles, KroblesCapacity, _, Bp, BpCapacity, _) = definition.GetSums(entry, profile.Licences.HasLicence(LicenceFlags.RoleVipPass));
    }
}

public sealed partial class TreasuryAdRewardViewModel(ICoroutineManager coroutineManager, TreasuryAdRewardModel model, ILogger log)
    : ViewModelBase<TreasuryAdRewardModel, TreasuryAdRewardViewModel>(model, log)
{
    // Prevents players from closing the screen before they have seen it.
    private const float CloseButtonDelay = 4f;

    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();

    public string BattlePointInTreasury => Model.Bp.ToStringInvariant();

    public float BattlePointFill => (float)Model.Bp / Model.BpCapacity;

    public string KrobleInTreasury => Model.Krobles.ToStringInvariant();

    public float KrobleFill => (float)Model.Krobles / Model.KroblesCapacity;

    [Observable] public partial bool IsCloseButtonAvailable { get; private set; }

    public void CloseClickHandler() => CloseScreen();

    protected override void OnInitialize() => coroutineManager.RunCoroutine(CloseButtonAwaiter(CloseButtonDelay), _coroutineTag);

    /// <summary>
    /// Stops the wait if the screen goes away early, so that the coroutine doesn't change a
    /// disposed view model.
    /// </summary>
    protected override void OnDispose() => coroutineManager.KillCoroutines(_coroutineTag);

    private IEnumerator<YieldData> CloseButtonAwaiter(float delay)
    {
        IsCloseButtonAvailable = false;
        yield return delay;
        IsCloseButtonAvailable = true;
    }
}
