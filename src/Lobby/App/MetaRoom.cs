/*
 * Describes the lobby room and runs the steps that lead into it. The view's coroutine checks the
 * privacy policy, then permissions and settings, resets and starts the services of the visit,
 * prepares the popups and finally enters the room. OnDispose ends those services again, also when
 * the coroutine stopped before it had started them.
 */
using Client.App.Notices;
using Client.Platform;
using Core.Coroutines;
using Game.Client.Vellum.GameViewEvents;
using Game.Common.Entities.Room;
using Lobby.Arsenal;
using Lobby.BattlePass;
using Lobby.Championships;
using Lobby.Customization;
using Lobby.DailyReward;
using Lobby.GameModes;
using Lobby.Gifts;
using Lobby.Lessons;
using Lobby.Profile;
using Lobby.Purchases;
using Lobby.Quests;
using Lobby.Shop;
using Lobby.Teams;
using Lobby.TitleScreen;
using Lobby.Treasury;
using Lobby.TrophyRoad;
using Screens.Resources;

namespace Lobby.App;

/// <summary>The lobby.</summary>
[Room(RoomTypeCode.Meta)]
public sealed class MetaRoom(RoomExtendDescriptor descriptor, IGameServerApi gameServerApi, IContextsManager contextsManager, ILogger log)
    : BaseRoom(descriptor, gameServerApi, contextsManager, log)
{
    private static readonly HashSet<Type> SupportedContextsInternal =
        [
            typeof(TitleScreenContext), typeof(EditProfileContext), typeof(ZoviModeContext), typeof(TrophyRoadContext), typeof(OfferContext),
            typeof(BattlePassContext), typeof(ArsenalContext), typeof(TreasuryContext), typeof(CustomizeContext), typeof(ShopContext),
            typeof(DailyLoginRewardContext), typeof(GroupByInvitationContext), typeof(QuestsContext), typeof(BonusGiftContext),
            typeof(ChampionshipContext), typeof(DecorationContext),
        ];

    public override IReadOnlySet<Type> SupportedContexts => SupportedContextsInternal;
}

[RoomView(RoomTypeCode.Meta)]
public sealed class MetaRoomView(
    MetaRoom room,
    RoomViewServices services,
    IUIManager uiManager,
    IPrivacyPolicyApplier privacyPolicy,
    IDevicePermissionsManager permissions,
    IScriptableConfigFactory settings,
    IGameModeController gameModes,
    IQuestManager quests,
    IQuestAutoRerollService questRerolls,
    IViewTriggerSystem popups,
    IMetaTutorialManager lessons,
    IAtlasProvider atlases,
    ILogger log) : RoomView<MetaRoom>(room, services, log)
{
    /// <summary>
    /// Kept so that OnDispose can end the loading halfway. It stays null until the coroutine
    /// reaches that step.
    /// </summary>
    private IEnumerator<YieldData>? _settingsLoading;

    protected override void OnInitialize() => new GameViewEventMusicInMeta().Publish();

    protected override void OnDispose()
    {
        _settingsLoading?.Dispose();
        privacyPolicy.CancelVerification();
        // The popup system is a singleton that outlives this view. Dispose empties its triggers,
        // and Initialize creates new ones on the next visit.
        popups.Dispose();
        lessons.Reset();
        gameModes.Dispose();
        questRerolls.Dispose();
    }

    protected override IEnumerable<string> GetResources(ResourcesType type) =>
        type switch
        {
            ResourcesType.General => atlases.GetAllAtlases(),
            ResourcesType.Sound => ["sounds_meta_chests", "sounds_titlescreen", "sounds_stickers"],
            _ => [],
        };

    protected override IEnumerator<YieldData> LaunchCoroutine()
    {
        yield return 0f;
        yield return YieldData.Join(privacyPolicy.Verify());
        // After a rejection the error handler takes over. The coroutine ends here, so the services
        // below aren't started and the room isn't entered.
        if (!privacyPolicy.IsAccepted)
        {
            Services.ErrorHandler.Handle(new AppException(AppExceptionCode.Auth_PrivacyPolicyRejected));
            yield break;
        }
        yield return YieldData.Join(permissions.Validate(DevicePermissionType.Notifications));
        yield return YieldData.Join(_settingsLoading = settings.Initialize());
        // This has to come before the popups run, because TitleScreenViewTrigger initializes the
        // lessons when it opens the title screen.
        lessons.Reset();
        quests.Reset();
        gameModes.Initialize();
        questRerolls.Initialize();
        uiManager.ShowView<RequestHandlerViewModel>();
        popups.Initialize();
        // Joined, because UpdateAsync shows only the triggers that PrepareAsync has queued.
        yield return YieldData.Join(popups.PrepareAsync());
        // Not joined, because this coroutine waits for the player to finish with one view after
        // another, and RoomEnter would be held up until then.
        CoroutineManager.RunCoroutine(popups.UpdateAsync(), CoroutineTag);
        yield return 0f;
        Room.RoomEnter();
    }
}
