using Client.App;
using Client.Features;
using Client.Profile;
using Client.Server;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Logging;
using Core.Reactive;
using Core.Rx;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Treasury;
using Game.Common.Entities.Treasury;
using Lobby.GameModes;
using Lobby.Treasury;
using Microsoft.Extensions.Logging;
using Screens.Storage;
using ITimer = Client.Server.ITimer;

namespace Lobby.TitleScreen;

/// <summary>The mode that the next match will have, and what the treasury can still pay for it.</summary>
public sealed partial class TitleScreenZoviGameModeSubModel(
    IRoomController roomController,
    IUserProfileController profile,
    ITimerManager timerManager,
    IGameModeController gameModes,
    ILocalPlayerPrefs prefs,
    ILogger log) : SubModelBase<TitleScreenZoviGameModeSubModel>(log)
{
    // Of the modes that were there when the player last looked at them.
    private const string SeenModes = "AvailableGmHashSum";

    private ITreasuryContext? _treasury;
    private IZoviModeContext? _modes;
    private ITimer? _timer;

    [Observable] public partial GameModeCode CurrentGameMode { get; private set; }

    [Observable] public partial int SecondsToRefill { get; private set; }

    [Observable] public partial int Krobles { get; private set; }

    [Observable] public partial int KroblesCapacity { get; private set; }

    [Observable] public partial int Bp { get; private set; }

    [Observable] public partial int BpCapacity { get; private set; }

    [Observable] public partial int AmountOfMultiplesAvailable { get; private set; }

    [Observable] public partial IncreasedRewardLevel CurrentModeRewardLevel { get; private set; }

    [Observable] public partial bool IsNewGameModeAvailable { get; private set; }

    [Observable] public partial int PreviousGmHashSum { get; private set; }

    [Observable] public partial int CurrentGmHashSum { get; private set; }

    public void ResetNewGameModeMarker()
    {
        IsNewGameModeAvailable = false;
        prefs.SetInt(SeenModes, CurrentGmHashSum);
        PreviousGmHashSum = CurrentGmHashSum;
    }

    protected override void OnInitialize()
    {
        var room = roomController.Room ?? throw new InvalidOperationException("There is no room");
        (_treasury, _modes) = (room.RequestContext<ITreasuryContext>(), room.RequestContext<IZoviModeContext>());
        if (_treasury is null || _modes is null)
            return;
        profile.When(profile => profile.Treasury).Subscribe(_ => UpdateTreasury()).AddTo(CompositeDisposable);
        profile.When(profile => profile.Licences).Subscribe(_ => UpdateTreasury()).AddTo(CompositeDisposable);
        gameModes.When(modes => modes.CurrentGameMode).Subscribe(_ => UpdateTreasury()).AddTo(CompositeDisposable);
        _modes.When(modes => modes.ZoviGameModes).Subscribe(_ => UpdateTreasury()).AddTo(CompositeDisposable);
        PreviousGmHashSum = prefs.GetInt(SeenModes, 0);
        gameModes.When(modes => modes.AvailableGameModes).StartWith(gameModes.AvailableGameModes).Subscribe(modes =>
        {
            CurrentGmHashSum = modes.Where(static mode => !mode.IsTutorialOrNewbieMode()).Sum(static mode => (int)mode);
            IsNewGameModeAvailable = PreviousGmHashSum != CurrentGmHashSum;
            UpdateTreasury();
        }).AddTo(CompositeDisposable);
    }

    protected override void OnDispose() => _timer?.Dispose();

    private void UpdateTreasury()
    {
        CurrentGameMode = gameModes.CurrentGameMode;
        if (profile.Treasury is not { } entry || _treasury!.TreasuryDef is not { } definition)
            return;
        if (entry.Level >= definition.Levels.Count)
        {
            Log.Error($"There is no treasury of level {entry.Level}");
            return;
        }
        var isVip = profile.Licences.HasLicence(LicenceFlags.RoleVipPass);
        (Krobles, KroblesCapacity) = (entry.Krobles, definition.GetKroblesCapacity(entry.Level, entry.BoosterLevel, isVip));
        (Bp, BpCapacity) = (entry.Bp, definition.GetBpCapacity(entry.Level, isVip));
        UpdateRefillingTimer(entry, definition);
        AmountOfMultiplesAvailable = _modes!.ZoviGameModes.Values
            .Count(mode => !mode.IsHidden && gameModes.AvailableGameModes.Contains(mode.Mode) && entry.GameModes.GetValueOrDefault(mode.Mode));
        CurrentModeRewardLevel = definition.GetRewardLevel(entry, CurrentGameMode);
    }

    private void UpdateRefillingTimer(TreasuryEntry entry, TreasuryDef definition)
    {
        _timer?.Dispose();
        _timer = null;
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

public sealed partial class TitleScreenZoviGameModeSubViewModel(
    TitleScreenZoviGameModeSubModel model, ILogger log, ILocalizer localizer, IUIManager uiManager)
    : SubViewModelBase<TitleScreenZoviGameModeSubModel, TitleScreenZoviGameModeSubViewModel>(model, log)
{
    public string ModeNameLabel => Model.CurrentGameMode.HasTexts()
        ? localizer.Localize(Model.CurrentGameMode.ToTextKey("NAME"))
        : Model.CurrentGameMode.ToString();

    public string GameModeIcon => Model.CurrentGameMode.ToIcon();

    public bool IsMultiplyActive => Model.CurrentModeRewardLevel != IncreasedRewardLevel.None;

    public string? MultiplyIcon => IsMultiplyActive ? $"multiply_{(int)Model.CurrentModeRewardLevel}" : null;

    public float ProgressBarKrobleFillValue => (float)Model.Krobles / Math.Max(1, Model.KroblesCapacity);

    public float ProgressBarBattlePointFillValue => (float)Model.Bp / Math.Max(1, Model.BpCapacity);

    public bool IsNotificationActive => Model.AmountOfMultiplesAvailable > 0 || Model.IsNewGameModeAvailable;

    public void ZoviGameModeClickHandler()
    {
        uiManager.ShowView<ZoviModeSelectViewModel>();
        Model.ResetNewGameModeMarker();
    }
}
