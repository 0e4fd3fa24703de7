using System.Globalization;
using Client.App;
using Client.Events.Analytics;
using Client.Features;
using Client.Profile;
using Client.Server;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Logging;
using Core.Reactive;
using Core.Rx;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Modes;
using Lobby.Treasury;
using Microsoft.Extensions.Logging;
using Screens.Events;
using ITimer = Client.Server.ITimer;

namespace Lobby.GameModes;

/// <summary>All modes, and the treasury that pays for them.</summary>
public sealed partial class ZoviModeSelectModel(
    IRoomController roomController,
    IUserProfileController profile,
    ITimerManager timerManager,
    IGameModeController gameModes,
    ModelCollection<ZoviModeItemModel> cards,
    ILogger log) : ModelBase<ZoviModeSelectModel>(log)
{
    private ITreasuryContext? _treasury;
    private ITimer? _timer;

    [Observable] public partial int TreasuryLevel { get; private set; }

    [Observable] public partial int SecondsToRefill { get; private set; }

    [Observable] public partial int Krobles { get; private set; }

    [Observable] public partial int KroblesCapacity { get; private set; }

    [Observable] public partial int KroblesRefillAmount { get; private set; }

    [Observable] public partial int Bp { get; private set; }

    [Observable] public partial int BpCapacity { get; private set; }

    [Observable] public partial int BpRefillAmount { get; private set; }

    public ModelCollection<ZoviModeItemModel> GameModes => cards;

    protected override void OnInitialize()
    {
        _treasury = roomController.Room?.RequestContext<ITreasuryContext>();
        gameModes.When(modes => modes.GameModeSlots).StartWith(gameModes.GameModeSlots).Subscribe(UpdateGameModeSlots).AddTo(CompositeDisposable);
        profile.When(profile => profile.Treasury).StartWith(profile.Treasury).Subscribe(_ => UpdateTreasury()).AddTo(CompositeDisposable);
        profile.When(profile => profile.Licences).Subscribe(_ => UpdateTreasury()).AddTo(CompositeDisposable);
    }

    protected override void OnDispose()
    {
        _timer?.Dispose();
        cards.Clear();
    }

    private void UpdateGameModeSlots(IReadOnlyList<GameModeSlotDto> slots)
    {
        cards.Clear();
        foreach (var slot in slots)
        {
            cards.AddNew().InitializeFromData(slot);
            if (!slot.ShowAllGameModes)
                continue;
            foreach (var scheduled in (slot.NextModes ?? []).OfType<GameModeSlotScheduleItemDto>())
                cards.AddNew().InitializeFromData(slot, scheduled);
        }
    }

    private void UpdateTreasury()
    {
        if (_treasury?.TreasuryDef is not { } definition || profile.Treasury is not { } entry)
            return;
        if (entry.Level >= definition.Levels.Count)
        {
            Log.Error($"There is no treasury of level {entry.Level}");
            return;
        }
        var isVip = profile.Licences.HasLicence(LicenceFlags.RoleVipPass);
        TreasuryLevel = entry.Level;
        (Krobles, KroblesCapacity) = (entry.Krobles, definition.GetKroblesCapacity(entry.Level, entry.BoosterLevel, isVip));
        KroblesRefillAmount = definition.GetKroblesRefill(entry.Level, entry.BoosterLevel, isVip);
        (Bp, BpCapacity, BpRefillAmount) = (entry.Bp, definition.GetBpCapacity(entry.Level, isVip), definition.Levels[entry.Level].RefillBp);
        _timer?.Dispose();
        if (entry.IsRefillingStarted)
            Follow(timerManager.GetClientServerTimerWithMandatoryCall(entry.StartRefillingTime + definition.RefillTimeout));
        else
            SecondsToRefill = 0;
    }

    private void Follow(ITimer timer)
    {
        _timer?.Dispose();
        _timer = timer;
        timer.When(timer => timer.TimeLeftInSeconds).StartWith(timer.TimeLeftInSeconds).Subscribe(seconds => SecondsToRefill = seconds)
            .AddTo(CompositeDisposable);
        timer.When(timer => timer.IsExpired).Where(static isExpired => isExpired).Subscribe(_ => AskForRefill()).AddTo(CompositeDisposable);
    }

    private void AskForRefill() => _treasury!.UpdateTreasuryByTimer().Subscribe(
        answer =>
        {
            if (answer.NeedRestartTimer)
                Follow(timerManager.GetCountdownClientTimer(answer.TimeUntilUpdate));
        },
        error => Log.Error("Unable to refill the treasury", error)).AddTo(CompositeDisposable);
}

public sealed partial class ZoviModeSelectViewModel(
    ZoviModeSelectModel model,
    ViewModelCollection<ZoviModeItemViewModel, ZoviModeItemModel> cards,
    ITopControlsController topControls,
    IUIManager uiManager,
    ILocalizer localizer,
    ILogger log) : ViewModelBase<ZoviModeSelectModel, ZoviModeSelectViewModel>(model, log)
{
    public ViewModelCollection<ZoviModeItemViewModel, ZoviModeItemModel> GameModes => cards;

    public string TreasuryLevelLabel => (Model.TreasuryLevel + 1).ToString(CultureInfo.InvariantCulture);

    public bool IsTimerStarts => Model.SecondsToRefill > 0;

    public string TimerValueLabel => Countdown.Format(Model.SecondsToRefill, localizer);

    public string CurrentBattlePointLabel => ToLabel(Model.Bp);

    public string BattlePointCapacityLabel => $"/{Model.BpCapacity.ToString(CultureInfo.InvariantCulture)}";

    public float ProgressBarBattlePointFillValue => Fill(Model.Bp, Model.BpCapacity);

    /// <summary>As it will be after the next filling.</summary>
    public float ProgressBarBattlePointRefillValue => Fill(Model.Bp + Model.BpRefillAmount, Model.BpCapacity);

    public string CurrentKrobleLabel => ToLabel(Model.Krobles);

    public string KrobleCapacityLabel => $"/{Model.KroblesCapacity.ToString(CultureInfo.InvariantCulture)}";

    public float ProgressBarKrobleFillValue => Fill(Model.Krobles, Model.KroblesCapacity);

    /// <inheritdoc cref="ProgressBarBattlePointRefillValue"/>
    public float ProgressBarKrobleRefillValue => Fill(Model.Krobles + Model.KroblesRefillAmount, Model.KroblesCapacity);

    public void TreasuryClickHandler() => uiManager.ShowView<TreasuryViewModel>();

    protected override void OnInitialize()
    {
        cards.Bind(Model.GameModes);
        new GameViewEventZoviModeSelectViewAppear(
            [.. Model.GameModes.Where(static card => card.IsGameModeAvailable && !card.IsGameModeScheduled).Select(static card => (int)card.Mode)]).Publish();
    }

    protected override void OnFocusedChanged(bool isFocused)
    {
        if (isFocused)
            topControls.SetState(TopControlsState.DefaultState);
    }

    protected override void OnDispose() => cards.Unbind();

    private static float Fill(int amount, int capacity) => (float)amount / Math.Max(1, capacity);

    private string ToLabel(int amount) =>
        amount < 1 ? $"<color=#DF0546>{localizer.Localize("EMPTY_LABEL")}" : amount.ToString(CultureInfo.InvariantCulture);
}
