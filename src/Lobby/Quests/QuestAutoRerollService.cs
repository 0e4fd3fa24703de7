using System.Globalization;
using Core.Rx.IoC;
using Game.Common.Definitions.Enums;
using Lobby.Gifts;
using Screens.Storage;

namespace Lobby.Quests;

/// <summary>Sees to it that quests change with the day, and that VIPs get another one for each that is done, without any video.</summary>
public interface IQuestAutoRerollService : IDisposable
{
    /// <summary>Begins with a visit to the lobby.</summary>
    void Initialize();
}

public sealed class QuestAutoRerollService(
    IRoomController roomController,
    IQuestManager questManager,
    IUserProfileController profile,
    ISeenEntitiesManager seenEntities,
    ILocalPlayerPrefs preferences,
    ITimerManager timerManager,
    ILogger log) : IQuestAutoRerollService
{
    // Until when those hold that the player has seen.
    private const string DailyQuestsSeen = "DailyQuestsSeen";
    private const string SeasonQuestsSeen = "SeasonQuestsSeen";

    // Clocks drift apart in a long evening, and who asks too early is told those of yesterday.
    private static readonly TimeSpan ClockTolerance = TimeSpan.FromSeconds(5);

    private readonly ICompositeDisposable _countdown = RxExtensions.CreateCompositeDisposable();
    private ICompositeDisposable? _compositeDisposable;
    private IQuestsContext? _quests;
    private IBonusGiftContext? _gifts;
    private bool _isAsking;

    public void Initialize()
    {
        Dispose();
        if (roomController.Room is not { } room || room.RequestContext<IQuestsContext>() is not { } quests)
            return;
        (_compositeDisposable, _quests, _gifts) = (RxExtensions.CreateCompositeDisposable(), quests, room.RequestContext<IBonusGiftContext>());
        WaitForNextQuests();
        quests.OnQuestsUpdated.Subscribe(_ =>
        {
            PassOverLocked();
            TryReroll();
        }).AddTo(_compositeDisposable);
        profile.When(profile => profile.Licences).Subscribe(_ => TryReroll()).AddTo(_compositeDisposable);
        _gifts?.When(gifts => gifts.AdRewardsEntry).Subscribe(_ => TryReroll()).AddTo(_compositeDisposable);
        TryReroll();
    }

    public void Dispose()
    {
        _compositeDisposable?.Dispose();
        _compositeDisposable = null;
        _countdown.Clear();
        _isAsking = false;
    }

    /// <summary>The day may also have changed during a match: then they come at once.</summary>
    private void WaitForNextQuests()
    {
        _countdown.Clear();
        MakeNew(Category.DailyQuest, DailyQuestsSeen, questManager.NextDailyQuests);
        MakeNew(Category.SeasonQuest, SeasonQuestsSeen, questManager.NextSeasonQuests);
        PassOverLocked();
        var next = questManager.NextDailyQuests < questManager.NextSeasonQuests ? questManager.NextDailyQuests : questManager.NextSeasonQuests;
        var timer = timerManager.GetClientServerTimerWithMandatoryCall(next + ClockTolerance).AddTo(_countdown);
        timer.When(timer => timer.IsExpired).Where(static isExpired => isExpired)
            .Subscribe(_ => _quests!.RefreshQuests().Subscribe(_ => WaitForNextQuests(), error => log.Error("Unable to get the quests of the day", error))
                .AddTo(_compositeDisposable!))
            .AddTo(_countdown);
    }

    /// <summary>The same quest may come on another day.</summary>
    private void MakeNew(Category category, string preference, DateTime until)
    {
        var day = until.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
        if (preferences.GetString(preference) == day)
            return;
        preferences.SetString(preference, day);
        seenEntities.Reset(category);
    }

    /// <summary>Nobody is called to look at what only a pass opens that he hasn't.</summary>
    private void PassOverLocked()
    {
        foreach (var quest in questManager.Quests.Where(quest => quest.Info.IsLocked(profile)).ToArray())
            seenEntities.MarkAsSeen((Category)quest.Type, quest.Id);
    }

    private void TryReroll()
    {
        if (_isAsking || _gifts?.HasVideoLeft(AdRewardPointCode.ExtraDailyQuest) != true || !HasRoom())
            return;
        _isAsking = true;
        _gifts.GetAdvertisingVideoRewardsForQuestReroll("").Subscribe(
            result =>
            {
                _isAsking = false;
                // Whoever has just become VIP may have done several.
                if (result == AdRewardResultCode.Success)
                    TryReroll();
            },
            error =>
            {
                _isAsking = false;
                log.Error("Unable to get another quest", error);
            }).AddTo(_compositeDisposable!);
    }

    private bool HasRoom() => profile.AvailableFeatures.Contains(FeatureCode.Quests)
        && profile.Licences.HasLicence(LicenceFlags.RoleVipPass)
        && questManager.HasRoomForDailyQuest;
}
