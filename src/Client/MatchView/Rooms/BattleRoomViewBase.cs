using System.Diagnostics.CodeAnalysis;
using Client.App;
using Client.Battle;
using Client.Events.Analytics;
using Client.Hud;
using Client.Profile;
using Client.Skeletons;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Core.Logging;
using Engine;
using Engine.Assets;
using Engine.Graphics;
using Engine.Hosting;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Client.Vellum.GameViewEvents;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Level;
using Game.Common.Entities;
using Game.Common.Entities.Profile;
using KrobleView;
using KrobleView.MatchView;
using KrobleView.Services;
using KrobleView.StatsTracker;
using Microsoft.Extensions.Logging;
using Screens.Events;
using Screens.Resources;
using Screens.Skeletons;
using Screens.Widgets.Tweens;

namespace Game.Client.Vellum.Fight.Room;

/// <summary>The room of a match, as its views see it.</summary>
public interface IBattleRoomView
{
    LevelDef LevelDef { get; }

    /// <summary>Returns a player's figure that was built while the match was loading. The caller becomes its owner.</summary>
    bool TryGetPlayerSkelta(long playerId, [NotNullWhen(true)] out PlayerSkeltaSkeletonBuilderResult? skeleton);
}

/// <summary>The services for the views of a match.</summary>
public sealed record BattleViewServices(
    RoomViewServices Room,
    ILocalizer Localizer,
    IUIManager UIManager,
    IAtlasProvider Atlases,
    ITweenManager Tweens,
    IRxZaridoroFacade Facade,
    ISkeltaSkeletonManager Skeletons,
    ScreenResources Screens,
    IViewBattleLayerInfo Layers);

/// <summary>
/// Base class for matches. Creates the scene, provides the views with services, and hides the loading screen when the player is visible.
/// Derived classes define the views, and what follows the match.
/// </summary>
public abstract class BattleRoomViewBase<TRoom>(TRoom room, BattleViewServices services, ILogger log)
    : RoomView<TRoom>(room, services.Room, log), IBattleRoomView
    where TRoom : BaseBattleRoom
{
    private readonly Dictionary<long, PlayerSkeltaSkeletonBuilderResult> _playerSkeltaCache = [];
    private Scene? _scene;
    private Scene? _previousScene;
    private GameViewBase? _gameView;
    private BattleResources _resources = null!;

    /// <summary>The loading screen is hidden later, when the camera has found the player.</summary>
    public override bool HidePreloaderOnRoomEntered => false;

    public LevelDef LevelDef { get; private set; } = null!;

    protected IUIManager UIManager => services.UIManager;

    protected abstract IReadOnlyCollection<UserProfileProtectedEntry> UserProfiles { get; }

    private Container Container => Room.Core!.Container;

    private IRoomIdentity Identity => Services.RoomIdentity;

    public bool TryGetPlayerSkelta(long playerId, [NotNullWhen(true)] out PlayerSkeltaSkeletonBuilderResult? skeleton) =>
        _playerSkeltaCache.Remove(playerId, out skeleton);

    protected override void OnInitialize()
    {
        base.OnInitialize();
        Services.MultiInput.IsMultiTouchEnabled = true;
        LevelDef = BaseDataFacade.Instance.Location.GetLevelDef(Identity.Id);
        _resources = new BattleResources(Identity, Services.Resources, services.Atlases, UserProfiles);
        services.Facade.SetCore(Room.Core!);
    }

    /// <summary>Returns the ids of all resources that exist. Missing ones are logged, so that the match can still be played.</summary>
    protected override IEnumerable<string> GetResources(ResourcesType type) => _resources.Get(type).Where(id =>
    {
        var isKnown = Services.ResourceManager.Resolver.TryResolveResource(Services.Resources.ConvertResourceId(id), out _);
        if (!isKnown)
            Log.Warn($"Missing resource {id}");
        return isKnown;
    });

    protected abstract GameViewBase BuildGameView(ViewManager viewManager);

    protected abstract EntityViewBinderBase CreateBinder(Container container);

    /// <summary>Creates everything that must exist before the first entity arrives.</summary>
    protected override IEnumerator<YieldData> LaunchCoroutine()
    {
        new GameViewEventMatchResourcesAreLoaded().Publish();
        // Resources of earlier arenas and players can take as much memory again. Unloading them later would cost a frame of the match.
        Services.ResourceManager.UnloadUnused();
        GraphicsDevice.ForgetFrames();
        _previousScene = SceneManager.ActiveScene;
        _scene = SceneManager.Create($"{Identity.RoomType}_{Identity.LocationId}_{Identity.GameMode}");
        SceneManager.ActiveScene = _scene;
        BuildPlayers();
        var views = new ViewManager(Room.Core!);
        Provide(views);
        var binder = CreateBinder(Container);
        _gameView = BuildGameView(views);
        yield return YieldData.Join(binder.WarmupCoroutine(
            Identity, UserProfiles, [.. GetResources(ResourcesType.General).Select(Services.Resources.ConvertResourceId)]));
        yield return YieldData.Join(views.CreateSingleton<SkeltaAnimationObjectManager>().WarmupCoroutine());
        foreach (var _ in AssetBundle.PreparePictures())
        {
            if (FrameHelper.IsFrameTooHeavy())
                yield return 0f;
        }
        new GameViewEventMatchResourcesAreWarmedUp().Publish();
        yield return YieldData.Join(StartSessionCoroutine());
    }

    protected void DestroyGameView()
    {
        if (!_gameView.IsAlive())
            return;
        _gameView.DestroySelf();
        _gameView = null;
        Services.SoundManager?.Mapper.StopAllSounds("");
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        new GameViewEventMusicInMeta().Publish();
        foreach (var skeleton in _playerSkeltaCache.Values)
        {
            services.Skeletons.Release(skeleton.Descriptor);
            skeleton.Dispose();
        }
        _playerSkeltaCache.Clear();
        services.Facade.Dispose();
        DestroyGameView();
        if (_previousScene is { IsLoaded: true })
            SceneManager.ActiveScene = _previousScene;
        if (_scene is not null)
            SceneManager.Unload(_scene);
        (_scene, _previousScene) = (null, null);
    }

    /// <summary>Builds the figures of all players, hidden for now. If one fails, only this player is invisible.</summary>
    private void BuildPlayers()
    {
        var playersRoot = new SceneObject("Players");
        playersRoot.SetActive(false);
        foreach (var player in UserProfiles)
        {
            var descriptor = PlayerSkeltaSkeletonDescriptor.FromDescription(
                PlayerDescriptor.FromSkinId(player.Character!.Skin), SkeltaSkeletonType.FrontAndBack, isForUI: false);
            if (!services.Skeletons.TryCreateNow(descriptor, out var result))
            {
                services.Skeletons.Release(descriptor);
                Log.Error($"Unable to create Player Skelta object for player: {player.Id}");
                continue;
            }
            var skeleton = (PlayerSkeltaSkeletonBuilderResult)result;
            skeleton.Front!.Transform.SetParent(playersRoot.Transform, keepWorld: false);
            skeleton.Back!.Transform.SetParent(playersRoot.Transform, keepWorld: false);
            _playerSkeltaCache[player.Id] = skeleton;
        }
    }

    private void Provide(ViewManager views)
    {
        Container.AddResolver(_ => Identity);
        Container.AddResolver(_ => Services.Resources);
        Container.AddResolver(_ => Services.Preloader);
        Container.AddResolver(_ => services.Skeletons);
        Container.AddResolver(_ => services.Localizer);
        Container.AddResolver(_ => services.UIManager);
        Container.AddResolver(_ => services.Atlases);
        Container.AddResolver(_ => services.Facade);
        Container.AddResolver(_ => services.Tweens);
        Container.AddResolver(_ => services.Screens.Views);
        Container.AddResolver(_ => services.Layers);
        Container.AddResolver(_ => views);
        Container.AddResolver<IBattleRoomView>(_ => this);
        if (Services.SoundManager is { } soundManager)
            Container.AddResolver(_ => soundManager);
        Container.AddCtor<View>(views.CreateView);
        InitializeGameEntityStatLogic();
    }

    private void InitializeGameEntityStatLogic()
    {
        var colors = services.Screens.Views.Instantiate("BattleColors", null);
        var teams = new DefaultPlayerTeamInfoService(Room.Core!.Domain, colors.GetComponent<PlayerTeamInfoServiceSettings>()!);
        Container.AddResolver<IPlayerTeamInfoService>(_ => teams);
        var numbers = new GameEntityStatViewProcessorDefault(Room.Core.Domain, colors.GetComponent<GameEntityStatViewProcessorDefaultSettings>()!);
        Container.AddResolver<IGameStateViewProcessor>(_ => numbers);
        Container.Create<GameEntityStatsTrackerView>();
    }

    /// <summary>Whether the match has ended, which can happen while a slow machine is still loading.</summary>
    private bool IsOver() => Room.SupportedContexts.Contains(typeof(MatchContext)) && Room.RequestContext<IMatchContext>()?.MatchReward is not null;

    protected virtual IEnumerator<YieldData> StartSessionCoroutine()
    {
        yield return 0f;
        Room.StartSession();
        do
            yield return 0f;
        while (!IsOver() && Room.Core!.Domain.All<GameCamera>().FirstOrDefault() is not { IsCameraReady: true });
        yield return 0f;
        // Loading leaves behind three times the memory that a match needs. Without this call, it would be collected during a frame.
        FreedMemory.GiveBack();
        Services.Preloader.Disable();
    }
}
