using System.Globalization;
using Core.Coroutines;
using Core.Rx.IoC;
using Game.Common.Definitions.Enums;
using Lobby.Gifts;
using Screens.Storage;

namespace Lobby.Quests;

/// <summary>Loads new quests when they are due, and replaces finished ones automatically for players with the VIP pass.</summary>
public interface IQuestAutoRerollService : IDisposable
{
    /// <summary>Starts the service when the player enters the lobby.</summary>
    void Initialize();
}

public sealed class QuestAutoRerollService(
    IRoomController roomController,
    IQuestManager questManager,
    IUserProfileController profile,
    ISeenEntitiesManager seenEntities,
    ILocalPlayerPrefs preferences,
    ITimerManager timerManager,
    ICoroutineManager coroutineManager,
    ILogger log) : IQuestAutoRerollService
{
    // Preference keys for the end date of the quests that the player has seen.
    private const string DailyQuestsSeen = "DailyQuestsSeen";
    private const string SeasonQuestsSeen = "SeasonQuestsSeen";

    // The clocks of client and server may differ, and a request that comes too early returns the old quests.
    private static readonly TimeSpan ClockTolerance = TimeSpan.FromSeconds(5);

    // In seconds.
    private const float PauseAfterFailure = 30f;

    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private readonly ICompositeDisposable _countdown = RxExtensions.CreateCompositeDisposable();
    private ICompositeDisposable? _compositeDisposable;
    private IQuestsContext? _quests;
    private IBonusGiftContext? _gifts;
    private bool _isRequesting;

    public void Initialize()
    {
        Dispose();
        if (roomController.Room is not { } room || room.RequestContext<IQuestsContext>() is not { } quests)
            return;
        _compositeDisposable = RxExtensions.CreateCompositeDisposable();
        _quests = quests;
        _gifts = room.RequestContext<IBonusGiftContext>();
        WaitForNextQuests();
        quests.OnQuestsUpdated.Subscribe(_ =>
        {
            MarkLockedAsSeen();
            TryReroll();
        }).AddTo(_compositeDisposable);
        profile.When(profile => profile.Licences).Subscribe(_ => TryReroll()).AddTo(_compositeDisposable);
        _gifts?.When(gifts => gifts.AdRewardsEntry).Subscribe(_ => TryReroll()).AddTo(_compositeDisposable);
        TryReroll();
    }

    public void Dispose()
    {
        coroutineManager.KillCoroutines(_coroutineTag);
        _compositeDisposable?.Dispose();
        _compositeDisposable = null;
        _countdown.Clear();
        _isRequesting = false;
    }

    /// <summary>Waits for the next quests. If they were due during a match, they are loaded at once.</summary>
    private void WaitForNextQuests()
    {
        _countdown.Clear();
        MakeNew(Category.DailyQuest, DailyQuestsSeen, questManager.NextDailyQuests);
        MakeNew(Category.SeasonQuest, SeasonQuestsSeen, questManager.NextSeasonQuests);
        MarkLockedAsSeen();
        var next = questManager.NextDailyQuests < questManager.NextSeasonQuests ? questManager.NextDailyQuests : questManager.NextSeasonQuests;
        var timer = timerManager.GetClientServerTimerWithMandatoryCall(next + ClockTolerance).AddTo(_countdown);
        timer.When(timer => timer.IsExpired).Where(static isExpired => isExpired).Subscribe(_ => RefreshQuests()).AddTo(_countdown);
    }

    private void RefreshQuests() => _quests!.RefreshQuests().Subscribe(
        _ => WaitForNextQuests(),
        error =>
        {
            log.Error("Unable to get the quests of the day", error);
            coroutineManager.ExecuteWithDelay(RefreshQuests, PauseAfterFailure, _coroutineTag);
        }).AddTo(_compositeDisposable!);

    /// <summary>Marks all quests as new after a change, since the same quest may come again on another day.</summary>
    private void MakeNew(Category category, string preference, DateTime until)
    {
        var day = until.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
        if (preferences.GetString(preference) == day)
            return;
        preferences.SetString(preference, day);
        seenEntities.Reset(category);
    }

    /// <summary>Marks quests as seen that need a pass which the player doesn't have, so that they get no markers.</summary>
    private void MarkLockedAsSeen()
    {
        foreach (var quest in questManager.Quests.Where(quest => quest.Info.IsLocked(profile)).ToArray())
            seenEntities.MarkAsSeen((Category)quest.Type, quest.Id);
    }

    private void TryReroll()
    {
        if (_isRequesting || _gifts?.HasVideoLeft(AdRewardPointCode.ExtraDailyQuest) != true || !HasRoom())
            return;
        _isRequesting = true;
        _gifts.GetAdvertisingVideoRewardsForQuestReroll("").Subscribe(
            result =>
            {
                _isRequesting = false;
                // A player who has just got the VIP pass may have finished several quests.
                if (result == AdRewardResultCode.Success)
                    TryReroll();
            },
            error =>
            {
                _isRequesting = false;
                log.Error("Unable to get another quest", error);
            }).AddTo(_compositeDisposable!);
    }

    private bool HasRoom() => profile.AvailableFeatures.Contains(FeatureCode.Quests)
        && profile.Licences.HasLicence(LicenceFlags.RoleVipPass)
        && questManager.HasRoomForDailyQuest;
}
