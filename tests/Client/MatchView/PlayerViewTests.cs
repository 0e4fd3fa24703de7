using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Client.App;
using Client.Hud.World;
using Client.Tests.Battle;
using Core.Coroutines;
using Core.Rx.IoC;
using Engine;
using Engine.Graphics;
using Engine.Hosting;
using Engine.Views;
using Fight.Tests.Matches;
using Game.Client.Fight.Actors;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Client.Vellum.GameViewEvents;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities;
using Game.Common.Entities.Room;
using Game.Common.Fight.Input;
using Game.Common.Fight.StatsTracker;
using KrobleView;
using KrobleView.Animations.Interfaces;
using KrobleView.MatchView;
using KrobleView.MatchView.Bullets;
using KrobleView.Services;
using KrobleView.StatsTracker;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Events;
using Screens.Resources;
using Screens.Skeletons;
using Screens.Widgets.Tweens;

namespace Client.Tests.MatchView;

/// <summary>Players of a running match, with figures that only remember what they were told.</summary>
public sealed class PlayerViewTests : IDisposable, ICameraShakeManager
{
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly CoroutineManagerBase _coroutines = new(4, 1000, NullLogger.Instance);
    private readonly TestMatch _match = new(GameModeCode.DevMode, players: 1, bots: 1);
    private readonly RxZaridoroFacade _facade = new();
    private readonly List<IGameEvent> _heard = [];
    private readonly TestRoom _room;
    private readonly PlayerView _view;

    public PlayerViewTests()
    {
        ViewTypes.Add(typeof(GameClient).Assembly);
        GameEventSystemExtensions.Initialize(() => new GameEventBus(_coroutines));
        _room = new TestRoom(_match).Enter();
        var core = _room.Room.Core!;
        var container = core.Container;
        var identity = new RoomIdentity();
        identity.Set(_match.Location, RoomTypeCode.Battle, GameModeCode.DevMode, new GameModeIdent(GameModeCode.DevMode, GameModeConfigSlot.Default));
        var views = new ViewManager(core);
        var library = ViewLibrary.Load(Path.Combine(AppContext.BaseDirectory, "views"));
        var colors = library.Instantiate("BattleColors").GetComponent<PlayerTeamInfoServiceSettings>()!;
        _facade.SetCore(core);
        container.AddResolver<IRoomIdentity>(_ => identity);
        container.AddResolver<IResourcesLocator>(_ => new EmptyResources());
        container.AddResolver<ISkeltaSkeletonManager>(_ => new Figures());
        container.AddResolver<IAtlasProvider>(_ => new AtlasProvider());
        container.AddResolver<IRxZaridoroFacade>(_ => _facade);
        container.AddResolver<ITweenManager>(_ => new TweenManager(_coroutines, NullLogger.Instance));
        container.AddResolver<ICameraShakeManager>(_ => this);
        container.AddResolver<IPlayerTeamInfoService>(_ => new DefaultPlayerTeamInfoService(core.Domain, colors));
        container.AddResolver(_ => library);
        container.AddResolver(_ => views);
        container.AddCtor<View>(views.CreateView);
        container.Create<ZaridoroEffectViewProvider>().Init();
        while (_room.Room.Match!.Input is null)
            _room.Run(1);
        _view = container.Create<PlayerView>(view => view.Model = _room.Room.Match.ControlledPlayer);
    }

    private Figure Front => (Figure)((PlayerSkeltaSkeletonBuilderResult)Figures.Last!).Front!;

    private Game.Server.Fight.Actors.Player Server => _match.Players[0];

    [Fact]
    public void HeAppearsSitsDownAndComesBack()
    {
        Assert.False(_view.SceneObject.IsActive);
        Run(3);
        Assert.True(_view is { IsEnabled: true, SceneObject.IsActive: true });
        Assert.Equal("idle", Front.Playing[0]);

        Server.ImpactHealth(-Server.Health, null);
        Run(2);
        Assert.False(_view.IsEnabled);
        Assert.Equal(PlayerAnimationStateCode.Death, _view.PlayerAnimatorController!.CurrentStateCode);
        Assert.Equal("die", Front.Playing[0]);
        Front.Complete!(null!);
        Assert.False(_view.SceneObject.IsActive);
        while (_view.Model!.IsDead)
            Run(1);
        Run(4);
        Assert.True(_view is { IsEnabled: true, SceneObject.IsActive: true });
    }

    /// <summary>Nothing comes from the server in between.</summary>
    [Fact]
    public void OwnSticksAreSeenInTheNextFrame()
    {
        Run(3);
        var input = _room.Room.Match!.Input!;
        input.SetMainWeaponRawAxis(new Game.Common.Base.Vector2(-1f, 0.1f));
        input.SetMainWeaponAxisState(InputAxisState.GoodAiming);
        _host.Step(0.01f);
        Assert.False(_view.DirectionIsRight);
        Assert.True(_view.Transform.LocalScale.X < 0f);
        Assert.True(_view.PlayerAnimatorController!.IsWeaponAimed);
    }

    [Fact]
    public void WhoFallsAsleepInTheIceGoesOnSleeping()
    {
        Run(3);
        Server.StatusEffectHolder.ApplyStatusEffect(2, StatusEffectType.Freeze, 10);
        Run(2);
        Assert.Equal(PlayerAnimationStateCode.Frozen, _view.PlayerAnimatorController!.CurrentStateCode);
        Server.StatusEffectHolder.ApplyStatusEffect(2, StatusEffectType.Sleep, 30);
        Run(15);
        Assert.Equal(PlayerAnimationStateCode.Sleep, _view.PlayerAnimatorController.CurrentStateCode);
        Run(20);
        Assert.Equal(PlayerAnimationStateCode.Default, _view.PlayerAnimatorController.CurrentStateCode);
    }

    [Fact]
    public void LittleHealthIsHeardOnce()
    {
        Run(3);
        var owner = Core.Rx.RxExtensions.CreateCompositeDisposable();
        owner.Subscribe<GameViewEventPlayerLowHP>(_heard.Add, GameEventQueue.Immediately);
        foreach (var (share, times) in new[] { (0.3f, 0), (0.15f, 1), (0.1f, 1), (0.5f, 1), (0.1f, 2) })
        {
            Server.Health = (int)(Server.MaxHealth * share);
            Run(1);
            Assert.Equal(times, _heard.Count);
        }
        owner.Dispose();
    }

    [Fact]
    public void WhatFloatsOverHimTellsHowHeIs()
    {
        Run(3);
        var widget = SceneManager.ActiveScene.Roots.Select(static root => root.SceneObject.GetComponent<PlayerInformerWidget>()).Single(static one => one is not null)!;
        (Server.Health, Server.Krobles) = (Server.MaxHealth / 2, 7);
        Run(1);
        Assert.Equal(("player1", 0.5f, 7), (widget.PlayerName, MathF.Round(widget.HealthFillAmount, 1), widget.CurrentKroblesCount));
        Assert.Equal(_view.Transform.Position, widget.Transform.Position);

        var krobles = widget.SceneObject.GetComponentInChildren<PlayerInformerKroblesWidget>()!.SceneObject;
        widget.ShowPerkIcon(Sprite.White);
        Assert.False(krobles.IsActive);
        widget.HidePerkIcon();
        Assert.True(krobles.IsActive);

        // The scripted match takes players away that are still alive.
        _view.DestroySelf();
        Run(1);
        Assert.False(widget.SceneObject.IsActive);
    }

    /// <summary>What others do to others is theirs.</summary>
    [Fact]
    public void NumbersRiseOverOneselfAndWhatOneHits()
    {
        _match.Spawn(Game.Server.Fight.Actors.Enemies.EnemyBehaviorTypes.CommonEnemy, Game.Common.Base.Vector2.zero);
        Run(1);
        var domain = _room.Room.Core!.Domain;
        var (own, bot) = (_view.Model!, domain.All<Player>().Single(player => player != _view.Model));
        var toy = domain.All<Game.Client.Fight.Actors.Enemies.Enemy>()[0];
        var numbers = new GameEntityStatViewProcessorDefault(domain, new GameEntityStatViewProcessorDefaultSettings { PlayerHealthNegative = Color.Red });
        GameEntityStat[] stats =
        [
            Change(own, toy, -25), Change(own, own, 10), Change(toy, own, -40), Change(toy, bot, -30), Change(bot, own, -20), Change(own, toy, 0),
            new() { Type = GameEntityStatType.HealthChange, OwnerEntityId = own.Node.Id, Delta = -1 },
        ];
        Assert.Equal(["-25", "+10", "-40", "-0"], numbers.Process(stats).Select(static shown => shown.Text));
        Assert.Equal((Color.Red, own.Position.ToVellum()), numbers.Process(stats).Select(static shown => (shown.Color, shown.Position)).First());

        static GameEntityStat Change(IEntity owner, IEntity reason, int delta) => new()
        {
            Type = GameEntityStatType.HealthChange,
            OwnerEntityId = owner.Node.Id,
            ReasonEntityId = reason.Node.Id,
            Delta = delta,
        };
    }

    /// <summary>The lane on the floor is what players step out of.</summary>
    [Fact]
    public void AToyThatAimsShowsWhereToFirstAndStrikesLater()
    {
        var server = (Game.Server.Fight.Actors.Enemies.MalvorEnemy)_match.Spawn(
            Game.Server.Fight.Actors.Enemies.EnemyBehaviorTypes.Malvor, new Game.Common.Base.Vector2(30f, 30f));
        Run(1);
        var core = _room.Room.Core!;
        var toy = core.Domain.All<Game.Client.Fight.Actors.Enemies.Enemy>()[0];
        var container = core.Container;
        var settings = toy.SettingsData!;
        container.Create<KrobleView.MatchView.Effects.EnemyAttackViews.AttackViewProviderEntity>();
        var viewDef = settings.GetEnemyViewDef();
        viewDef.HasAimEffectSkelta = true;
        var view = container.Create<EnemyView>(view => view.Setup(toy, [], toy.EnemyDescriptor, viewDef));
        var lane = container.GetSingleton<ViewManager>().GameRoot.Children.Single(static child => child.SceneObject.Name == "Figure");
        var body = (Figure)view.SkeletonAnimation!;
        Run(10);

        server.Aim = new Game.Common.Base.Vector2(0f, 1f);
        server.AttackPerformed.Call();
        Run(2);
        Assert.Equal("aim", body.Playing[1]);
        Assert.Equal(90f, MathF.Round(float.RadiansToDegrees(2f * MathF.Atan2(lane.Rotation.Z, lane.Rotation.W))));
        Run(settings.GetAttackDelay() / 100 + 1);
        Assert.Equal("attack", body.Playing[1]);

        // Who falls while he aims doesn't strike.
        server.AttackPerformed.Call();
        Run(2);
        toy.IsDead = true;
        Run(settings.GetAttackDelay() / 100 + 2);
        Assert.Null(body.Playing[1]);
        Assert.False(lane.SceneObject.IsActive);
    }

    [Fact]
    public void FramesInWhichNothingHappensCostNoMemory()
    {
        Run(20);
        _host.Step(0.01f);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var frame = 0; frame < 100; frame++)
            _host.Step(0.01f);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    void ICameraShakeManager.Shake(WeaponSkinDef.CameraShakeType shakeType, Vector2 position)
    {
    }

    public void Dispose()
    {
        _facade.Dispose();
        _room.Dispose();
        _match.Dispose();
        _coroutines.Dispose();
        _host.Dispose();
    }

    private void Run(int ticks)
    {
        for (var i = 0; i < ticks; i++)
        {
            _room.Run(1);
            _coroutines.Update(0.1f);
            for (var frame = 0; frame < 5; frame++)
                _host.Step(0.02f);
        }
    }

    private sealed class Figures : ISkeltaSkeletonManager
    {
        public static ISkeltaSkeletonBuilderResult? Last { get; private set; }

        public bool TryCreateNow(ISkeltaSkeletonDescriptor descriptor, [NotNullWhen(true)] out ISkeltaSkeletonBuilderResult? result)
        {
            result = descriptor is PlayerSkeltaSkeletonDescriptor
                ? Last = new PlayerSkeltaSkeletonBuilderResult(new Figure(), new Figure(), descriptor)
                : new StaticSkeltaSkeletonBuilderResult(new Figure(), descriptor);
            return true;
        }

        public void Create<T>(T descriptor, ISkeltaNotifier notifier)
            where T : ISkeltaSkeletonDescriptor => throw new NotSupportedException();

        public void Release(ISkeltaSkeletonDescriptor descriptor)
        {
        }

        public void LockResources(IEnumerable<string> resourceIds)
        {
        }

        public void UnlockResources(IEnumerable<string> resourceIds)
        {
        }

        public ISkeltaNotifier GetNotifier(ICompositeDisposable compositeDisposable) => throw new NotSupportedException();

        public void Reset()
        {
        }

        public void Dispose()
        {
        }
    }

    private sealed class Figure : ISkeltaSkeletonAnimation
    {
        public string?[] Playing { get; } = new string?[3];

        public Action<ISkeltaTrackEntry>? Complete { get; private set; }

        public SceneObject SceneObject { get; } = new("Figure");

        public Transform Transform => SceneObject.Transform;

        public bool IsVisible => SceneObject.IsActive;

        public bool IsEnabled { get; set; }

        public float TimeScale { get; set; }

        public ISkeltaTrackEntry? GetCurrent(int trackIndex) => null;

        public ISkeltaTrackEntry? SetAnimation(
            int trackIndex, string animationName, bool loop, Action<ISkeltaTrackEntry>? onStart = null, Action<ISkeltaTrackEntry>? onStop = null)
        {
            (Playing[trackIndex], Complete) = (animationName, onStop ?? Complete);
            return null;
        }

        public ISkeltaTrackEntry? AddAnimation(
            int trackIndex, string animationName, bool loop, float delay = 0f, Action<ISkeltaTrackEntry>? onStart = null, Action<ISkeltaTrackEntry>? onStop = null) => null;

        public void SetEmptyAnimations(float mixDuration) => ClearTracks();

        public ISkeltaTrackEntry? SetEmptyAnimation(int trackIndex, float mixDuration)
        {
            Playing[trackIndex] = null;
            return null;
        }

        public ISkeltaTrackEntry? AddEmptyAnimation(int trackIndex, float mixDuration, float delay) => null;

        public void SetAlpha(float alpha)
        {
        }

        public void ClearTracks() => Array.Clear(Playing);

        public bool HasAnimation(string animationName) => true;

        public void SetToSetupPose()
        {
        }

        public void ClearTrack(int trackIndex) => Playing[trackIndex] = null;

        public void SetFlip(bool isFlipped)
        {
        }

        public void SetSkin(string skinName)
        {
        }

        public void SetSlotsToSetupPose()
        {
        }

        public IReadOnlyList<string> GetSkinNames(IReadOnlyCollection<string> excludedNames) => [];

        public Vector2 GetBonePosition(string boneName) => default;

        public void SetBonePosition(string boneName, Vector2 position)
        {
        }

        public void SetAttachment(string slotName, string? attachmentName)
        {
        }

        public ISkeltaSkeletonBoneFollower FollowBone(SceneObject follower, string boneName) => new Follower(boneName);

        public void Dispose() => SceneObject.Destroy();

        private sealed class Follower(string boneName) : ISkeltaSkeletonBoneFollower
        {
            public bool IsEnabled { get; set; }

            public string BoneName => boneName;

            public bool FollowSkeletonFlip { get; set; }

            public void Dispose()
            {
            }
        }
    }

    /// <summary>Pictures are white, and effects show nothing.</summary>
    private sealed class EmptyResources : IResourcesLocator
    {
        public string GetSceneObstaclesAtlasId(int locationId) => "";

        public string GetSceneHugeBackId(int locationId) => "";

        public string GetSceneMusicId(int roomIdentityLocationId) => "";

        public int GetGraphicalLocationId(int actual) => actual;

        public bool IsInitialPackLocation(int locationId) => false;

        public Sprite GetSprite(string atlasResourceId, string spriteName) => Sprite.White;

        public T Get<T>(string resourceId)
            where T : class => (T)(object)new SceneObject(resourceId, SceneManager.Templates);

        public ResourceRequest<T> Request<T>(string resourceId, ICompositeDisposable disposable)
            where T : class => throw new NotSupportedException();

        public void Free(string resourceId)
        {
        }

        public void SetResourceIdConverter(Func<string, string>? converter)
        {
        }

        public string ConvertResourceId(string resourceId) => resourceId;
    }
}
