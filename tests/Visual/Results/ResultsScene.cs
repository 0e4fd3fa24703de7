/*
 * Builds a finished match without a server, so that derived scenes only need to open a view.
 * Register creates the profile, the quests and a room, fills the container, and then plays the end
 * of the match: quest updates first, then EndMatch with results, reward and treasury. Derived
 * scenes change the match by overriding the virtual members. The scene itself stands in for the
 * room controller, the link to the match and the feedback manager, and keeps what the tests may
 * ask for, such as joined rooms and the shared text.
 */
using Autofac;
using Client.App;
using Client.Battle;
using Client.Features;
using Client.Platform;
using Client.Profile;
using Client.Results;
using Client.Server;
using Client.Widgets;
using Core.Client.UI;
using Core.Coroutines;
using Engine.Coroutines;
using Engine.Storage;
using Game.Client;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Badges;
using Game.Common.Entities.MatchResult;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Quest;
using Game.Common.Entities.Room;
using Game.Common.Entities.Treasury;
using Game.Common.Protocol;
using Lobby.TopControls;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Events;
using Screens.Skeletons;
using Screens.Storage;
using Screens.Widgets.Tweens;
using Visual.Lobby;
using Visual.Matches;

namespace Visual.Results;

/// <summary>
/// A screen after a match in which the own player came second. The detail is another place, the character of the winner, or "safe" for a match in
/// which no insurance was needed.
/// </summary>
public abstract class ResultsScene : VisualScene, IRoomController, IMatchLink, IShareFeedbackManager
{
    /// <summary>
    /// The handler that Subscribe caught. Register calls it to deliver quest updates as if a server
    /// had sent them.
    /// </summary>
    private Action<PlayerMessage.QuestUpdatedS2C>? _questUpdated;
    private KeptShares? _shares;

    /// <summary>
    /// Null until Register has created it, so scenes may use it in Open but not before.
    /// </summary>
    public BaseRoom? Room { get; private set; }

    /// <summary>The rooms that the player has joined from this screen.</summary>
    public List<RoomTypeCode> Joined { get; } = [];

    /// <summary>
    /// Used for the descriptor of the room and again for EndMatch, so that both agree on the mode.
    /// </summary>
    protected virtual GameModeCode Mode => GameModeCode.BattleForKrobles;

    protected virtual GameModeConfigBase? Config => null;

    /// <summary>The collected krobles, and the krobles in the treasury that pays them.</summary>
    protected virtual (int Krobles, int Treasury) Kroble => (120, 300);

    /// <summary>
    /// Only marks the reward. Whether the treasury really runs out follows from Kroble.
    /// </summary>
    protected virtual bool IsFirstEmptied => false;

    /// <summary>The numbers of videos that were watched today: for a bonus in the next matches, and for the treasury.</summary>
    protected virtual (int Bonus, int Treasury) VideosWatched => default;

    /// <summary>Whether the player has a bonus for watching a video. The detail "video" has the same effect.</summary>
    public bool HasSeenVideo { get; init; }

    /// <summary>Whether the player has a VIP pass.</summary>
    public bool IsVip { get; init; }

    /// <summary>Whether the player was in a team of friends.</summary>
    public bool IsByInvitation { get; init; }

    /// <summary>The time until everything has been counted. The detail "begin" shows the beginning.</summary>
    public override float PictureTime => Detail == "begin" ? 1f : 16f;

    /// <summary>
    /// Details that aren't numbers, such as "safe" or the name of a character, leave the player in
    /// second place.
    /// </summary>
    private int OwnPlace => int.TryParse(Detail, out var place) ? place : 2;

    /// <summary>
    /// Runs again for every new stage, on the same scene object, so all services and the room are
    /// created afresh here. Detail and the init properties have to be set before.
    /// </summary>
    public override void Register(ContainerBuilder builder)
    {
        // Comes first, because quests, characters and rewards are looked up in the definitions
        // further down.
        GameData.Load();
        var coroutines = new VellumCoroutineManager(null, 16, 600, NullLogger.Instance);
        GameEventSystemExtensions.Initialize(() => new GameEventBus(coroutines));
        // Requests are answered by the method Answer. The last argument runs an action 0.05
        // seconds later on the coroutines, so it needs the coroutines to advance.
        var api = new MatchServerApi(this, Answer, action => coroutines.ExecuteWithDelay(action, 0.05f));
        var preferences = new VellumLocalPlayerPrefs(new Preferences());
        var profile = new UserProfileController(
            api, new AnalyticSystem(),
            new SeenEntitiesManager(new SeenEntitiesPrefsIO(preferences, new JsonAdapter(), NullLogger.Instance)),
            preferences, NullLogger.Instance);
        // Everything about the player comes from this one entry. A VIP has a licence that ends
        // three days from now, anyone else has none, and the counts of watched videos are stored
        // per reward point.
        profile.Initialize(new UserProfileEntry
        {
            Id = 1,
            Name = "Sleepyhead",
            IsMetaTutorialSkipped = true,
            Resources = new() { [ResourceType.KrobleMultipliers] = 38 },
            Licences = IsVip ? new() { [LicenceFlags.RoleVipPass] = DateTime.UtcNow.AddDays(3) } : [],
            AdRewards = new()
            {
                Points = new()
                {
                    [AdRewardPointCode.BattleBonus] = new() { UsedCount = VideosWatched.Bonus },
                    [AdRewardPointCode.TreasuryRefill] = new() { UsedCount = VideosWatched.Treasury },
                },
            },
        });
        // The infos about ads and the VIP pass are both initialized with the profile, which
        // therefore gets its entry first.
        var adRewards = new AdRewardsInfo();
        adRewards.Initialize(profile);
        var vipPass = new VipPassInfo();
        vipPass.Initialize(profile);

        var referral = new ReferralBonusStateModel();
        referral.Initialize("PLAYWME", 5);
        var lessons = new MetaTutorialStateModel(new MetaTutorialManagerConfig());
        lessons.Initialize(profile);

        builder.RegisterInstance<ILocalPlayerPrefs>(preferences);
        builder.RegisterInstance<IReferralBonusStateModel>(referral);
        builder.RegisterInstance<IMetaTutorialStateModel>(lessons);
        builder.RegisterInstance<IAnalyticSystem>(new AnalyticSystem());
        builder.RegisterInstance(new StoreConfig("https://localhost/store"));
        builder.RegisterInstance(TimeProvider.System);
        builder.RegisterType<VellumAppAdapter>().As<IVellumAppAdapter>().SingleInstance();
        builder.RegisterType<StoreReviewManager>().As<IStoreReviewManager>().SingleInstance();
        builder.RegisterType<TopControlsController>().As<ITopControlsController>().SingleInstance();
        builder.RegisterType<PhotoBoxController>().As<IPhotoBoxController>().SingleInstance();
        // Also kept in a field, so that Shared can return the text after the screen has sent it.
        builder.RegisterInstance<IShareSender>(_shares = new KeptShares(Detail));
        // The container must not take ownership of the scene, because the scene outlives it and is
        // registered again when the stage is rebuilt.
        builder.RegisterInstance<IShareFeedbackManager>(this).ExternallyOwned();
        // The same instance that delays the answers of the API and serves the event bus, so that
        // they all share one clock.
        builder.RegisterInstance<ICoroutineManager>(coroutines);
        builder.RegisterInstance<IUserProfileController>(profile);
        builder.RegisterInstance<IAdRewardsInfo>(adRewards);
        builder.RegisterInstance<IVipPassInfo>(vipPass);
        builder.RegisterInstance<IDeepLinkSettings>(new Links());
        builder.RegisterType<DeepLinkProvider>().As<IDeepLinkProvider>().SingleInstance();
        builder.RegisterType<TeamManager>().As<ITeamManager>().SingleInstance();
        builder.RegisterInstance<IGameServerState>(new GameServerState());
        builder.RegisterInstance<IRoomController>(this).ExternallyOwned();
        builder.RegisterInstance<ILocalizer>(new WrittenTexts());
        builder.RegisterInstance<IChampionshipLeaguesSpriteSettings>(new LeaguePictures());
        builder.RegisterInstance<ISkeltaSkeletonManager>(new DrawnFigures());
        builder.RegisterType<RoomIdentity>().As<IRoomIdentity>().SingleInstance();
        builder.RegisterType<TweenManager>().As<ITweenManager>().SingleInstance();
        builder.RegisterType<TimerManager>().As<ITimerManager>().SingleInstance();
        builder.RegisterType<VellumUIDispatcherAdapter>().As<IUIDispatcher>().SingleInstance();
        builder.RegisterType<ConnectionAdapter>().SingleInstance();
        builder.RegisterType<GameStateMachine>().As<IGameStateMachine>().SingleInstance();
        builder.RegisterType<AsyncOperationBlocker>().As<IAsyncOperationBlocker>().SingleInstance();
        builder.RegisterType<ToyTheatre>().As<IRewardedVideoService>().SingleInstance();
        builder.RegisterInstance(new RewardedVideoAdsConfig());
        builder.RegisterType<RewardedVideoAdsProvider>().As<IAdvertisingProvider>().SingleInstance();
        builder.RegisterType<AdvertisingManager>().As<IAdvertisingManager>().SingleInstance();
        builder.RegisterModule<ResultsModule>();
        builder.RegisterModule(GameData.Themes);
        builder.RegisterModule<WidgetsModule>();
        var quests = new QuestsManager(api, new GameServerState(), NullLogger.Instance);
        var first = BaseDataFacade.Instance.QuestClientDefs.Values.Take(4).ToList();
        // At least one quest for VIPs has to exist in the definitions, otherwise First throws.
        var forVips = BaseDataFacade.Instance.QuestClientDefs.Values.First(static quest => quest.IsVip);
        quests.Initialize([.. first.Append(forVips).Select(static quest => new UserQuestDto { Id = quest.Id })]);
        // The function creates a context by its type, and any type other than the first two
        // becomes a MatchBonusGiftContext. A new kind of context needs a case here and an entry in
        // EndedRoom.SupportedContexts.
        Room = new EndedRoom(
            new RoomExtendDescriptor.PVP
            {
                Descriptor = new RoomDescriptor(Guid.Empty, RoomTypeCode.Battle, GameModeIdent.DefaultFor(Mode), 800),
                Config = Config,
            },
            api,
            new ContextsManager(type =>
                type == typeof(MatchContext) ? new MatchContext(api, this, NullLogger.Instance)
                : type == typeof(QuestsContext) ? new QuestsContext(api, this, quests, NullLogger.Instance)
                : new MatchBonusGiftContext(api, this, NullLogger.Instance)));
        // Has to come before the quest updates. They reach only a handler that has subscribed by
        // then, and without one they are dropped silently.
        Room.Initialize();
        // The first quest is completed, and one that only pays VIPs. The others are half done.
        foreach (var quest in first.Append(forVips))
        {
            var isDone = quest == first[0] || quest == forVips;
            // Half of the amount is rounded up, so a running quest that needs 5 shows 3.
            _questUpdated?.Invoke(new PlayerMessage.QuestUpdatedS2C
            {
                UserQuest = new()
                {
                    Id = quest.Id,
                    State = isDone ? UserQuestState.Completed : UserQuestState.Running,
                    Counter = isDone ? quest.Amount : (quest.Amount + 1) / 2,
                },
            });
        }
        // The reward is created before the treasury, because CreateTreasury subtracts what this
        // reward has taken.
        var reward = CreateReward();
        // The server places each player before others with the same result.
        Room.RequestContext<IMatchContextInternal>()!.EndMatch(
            [.. CreateResults().OrderBy(static result => result.Place).ThenByDescending(static result => result.IsCurrent)],
            reward, CreateTreasury(reward), GameModeIdent.DefaultFor(Mode), IsByInvitation);
    }

    /// <summary>
    /// Only the claim of the battle bonus gets an answer, which is a success with the fixed amounts
    /// from the definitions. Every other request gets null.
    /// </summary>
    private static PlayerMessage.ClaimBattleBonusS2C? Answer(RpcPlayerMessage request)
    {
        var bonus = BaseDataFacade.Instance.Ads.BattleReward;
        return request is PlayerMessage.ClaimBattleBonusC2S
            ? new() { Result = AdRewardResultCode.Success, Krobles = bonus.FixedKrobles, Bp = bonus.FixedBp, BonusCount = bonus.BonusCount }
            : null;
    }

    void IRoomController.RoomJoin(RoomTypeCode code) => Joined.Add(code);

    /// <summary>The last shared text.</summary>
    public string? Shared => _shares?.Text;

    bool IShareFeedbackManager.HasLink(FeedbackLincCode code) => true;

    void IShareFeedbackManager.ShareFeedback(FeedbackLincCode code)
    {
    }

    void IRoomController.RoomEnter()
    {
    }

    void IRoomController.RoomExit()
    {
    }

    /// <summary>
    /// Keeps only a handler for quest updates; handlers for other messages are ignored and never
    /// called. A later subscription for quest updates replaces the earlier one.
    /// </summary>
    IDisposable IMatchLink.Subscribe<TMessage>(Action<TMessage> handler)
    {
        if (handler is Action<PlayerMessage.QuestUpdatedS2C> questUpdated)
            _questUpdated = questUpdated;
        // Merely something that can be disposed. Disposing it doesn't remove the handler.
        return new MemoryStream();
    }

    void IMatchLink.Send(PlayerMessage message)
    {
    }

    /// <summary>
    /// Creates four players in the order of their places, each in a team of their own. Overrides
    /// may give several players the same place; Register then puts the own player before the
    /// others.
    /// </summary>
    protected virtual IEnumerable<PlayerMatchResult> CreateResults()
    {
        string[] names = ["grabbo", "nappo", "flurry", "pocko"];
        // The named character moves to the front and the list stays at four: "flurry" gives
        // flurry, grabbo, nappo, pocko, while a character who isn't in the list pushes out pocko.
        if (BaseDataFacade.Instance.CharacterDefs.Values.Any(character => character.Name == Detail))
            names = [Detail!, .. names.Where(name => name != Detail).Take(3)];
        // These names belong to places, not to characters. This array and the one for
        // ReputationDiff need an entry for each of the four names.
        string[] players = ["Grabbo", "Sleepyhead", "Flurry", "Pocko"];
        for (var i = 0; i < names.Length; i++)
        {
            var character = BaseDataFacade.Instance.CharacterDefs.Values.First(character => character.Name == names[i]);
            var isOwn = i + 1 == OwnPlace;
            // Scores and transferred krobles fall by 32 per place: 104, 72, 40, 8. A fifth player
            // would get a negative score.
            yield return new PlayerMatchResult
            {
                UserId = i,
                TeamId = (byte)i,
                Name = players[i],
                PlayerDescriptor = PlayerDescriptor.FromSkinId(character.DefaultItems.Skin),
                PedestalId = 4001 + i,
                Level = 9 - i,
                IsCurrent = isOwn,
                Place = i + 1,
                Score = 104 - i * 32,
                TransferredKrobles = 104 - i * 32,
                KillAssists = 3,
                Reputation = 58,
                ReputationDiff = new[] { 8, 6, 2, -1 }[i],
                BattleCount = 4,
                UserBadges = new UserBadgesEntry
                {
                    Flags = i == 0 ? UserBadgesFlags.Champion | UserBadgesFlags.KroblePass : i == 2 ? UserBadgesFlags.VipPass : UserBadgesFlags.None,
                },
            };
        }
    }

    /// <summary>
    /// Computes what the player collected, and then what the treasury could pay of it.
    /// </summary>
    protected virtual PlayerMatchRewardDto CreateReward()
    {
        var (collected, treasury) = Kroble;
        var hasSeenVideo = HasSeenVideo || Detail == "video";
        // With 120 collected krobles, the bonuses for enemies and the booster are 12 each and a
        // video adds 30. The winner gets the collected amount once more. Divisions round down.
        var krobles = new PlayerMatchRewardDetailedDto
        {
            BaseValue = collected,
            EnemyBonus = collected / 10,
            FromAdBonus = hasSeenVideo ? collected / 4 : 0,
            FromIncreased = OwnPlace == 1 ? collected : 0,
            FromMultipliers = 38,
            FromMmBooster = collected / 10,
        };
        // The treasury pays everything except for the bonus for the first win of the day and boosters that were bought in the queue.
        var left = treasury;
        // The order of these lines decides what is paid first, since each Take lowers what is
        // left. By default 120, 12, 0 and 38 are taken from 300. With only 100 in the treasury,
        // the base value takes everything and the other calls return 0.
        var received = new PlayerMatchRewardDetailedDto
        {
            BaseValue = Take(krobles.BaseValue),
            EnemyBonus = Take(krobles.EnemyBonus),
            FromAdBonus = Take(krobles.FromAdBonus),
            FromIncreased = krobles.FromIncreased,
            FromMultipliers = Take(krobles.FromMultipliers),
            FromMmBooster = krobles.FromMmBooster,
        };
        // Has to follow all calls of Take. It is 170 by default, and 100 if the treasury held only
        // 100.
        received.ToBeSubtractedFromTreasury = treasury - left;
        // Points aren't limited by the treasury here, so the same object serves as collected and
        // received. The amount to subtract is 40 + 4, plus 10 for a video; the winner's extra 40
        // isn't part of it.
        var points = new PlayerMatchRewardDetailedDto
        {
            BaseValue = 40,
            EnemyBonus = 4,
            FromAdBonus = hasSeenVideo ? 10 : 0,
            FromIncreased = OwnPlace == 1 ? 40 : 0,
            ToBeSubtractedFromTreasury = hasSeenVideo ? 54 : 44,
        };
        // For "safe", the krobles without insurance equal the collected ones, so the insurance
        // made no difference. Otherwise they are 74, less than the default 120.
        return new PlayerMatchRewardDto
        {
            DetailedCollected = new() { Krobles = krobles, Bp = points },
            DetailedReceived = new() { Krobles = received, Bp = points },
            League = 2,
            IsIncreasedReward = OwnPlace == 1,
            IsFirstEmptied = IsFirstEmptied,
            IsAdBonusApplied = hasSeenVideo,
            HasInsurance = true,
            KroblesWithoutInsurance = Detail == "safe" ? collected : 74,
            KroblePercentBooster = BattleBoosterType.KroblesPercentLvl2,
        };

        // Pays as much of the amount as is left and lowers the shared rest, which therefore never
        // falls below zero.
        int Take(int amount)
        {
            var taken = Math.Min(amount, left);
            left -= taken;
            return taken;
        }
    }

    /// <summary>
    /// What remains after the payment, by default 300 - 170 = 130. A reward without received
    /// krobles leaves the treasury as it was.
    /// </summary>
    protected virtual TreasuryEntry CreateTreasury(PlayerMatchRewardDto reward) =>
        new() { Krobles = Kroble.Treasury - (reward.DetailedReceived?.Krobles?.ToBeSubtractedFromTreasury ?? 0), Bp = 45 };

    private sealed class EndedRoom(RoomExtendDescriptor descriptor, IGameServerApi api, IContextsManager contexts)
        : BaseRoom(descriptor, api, contexts, NullLogger.Instance)
    {
        public override IReadOnlySet<Type> SupportedContexts { get; } =
            new HashSet<Type> { typeof(MatchContext), typeof(MatchBonusGiftContext), typeof(QuestsContext) };
    }
}
