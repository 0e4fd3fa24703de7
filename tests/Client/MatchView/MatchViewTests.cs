using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Client.App;
using Client.Tests.Battle;
using Core.Coroutines;
using Core.Rx.IoC;
using Engine;
using Engine.Effects;
using Engine.Graphics;
using Engine.Hosting;
using Engine.Rendering;
using Engine.Skeletons;
using Engine.Views;
using Formats.Skeletons;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities;
using Game.Common.Entities.Room;
using KrobleView;
using KrobleView.MatchView;
using KrobleView.MatchView.Bullets;
using KrobleView.Services;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Events;
using Screens.Resources;
using Screens.Skeletons;
using Screens.Widgets.Tweens;

namespace Client.Tests.MatchView;

/// <summary>Base class of tests with a running match. The figures of its views only record what they have to play.</summary>
public abstract class MatchViewTests : IDisposable, ICameraShakeManager
{
    /// <summary>
    /// Drives the event bus and the tweens. It advances in the Run methods alone, so Host.Step by
    /// itself moves neither.
    /// </summary>
    private readonly CoroutineManagerBase _coroutines = new(4, 1000, NullLogger.Instance);
    private readonly RxZaridoroFacade _facade = new();

    protected MatchViewTests(
        GameModeCode mode = GameModeCode.DevMode, int location = TestGame.Empty, GameModeConfigBase? config = null,
        int? character = null, int bots = 1)
    {
        // A given character is used for whichever player is asked about. Without one, no selector
        // is passed.
        Match = new TestMatch(mode, players: 1, bots, config, location, character: character is { } id ? _ => id : null);
        ViewTypes.Add(typeof(GameClient).Assembly);
        // The bus is set before the room is entered, so one that runs on this test's coroutines
        // exists by then.
        GameEventSystemExtensions.Initialize(() => new GameEventBus(_coroutines));
        Room = new TestRoom(Match).Enter();
        var identity = new RoomIdentity();
        identity.Set(Match.Location, RoomTypeCode.Battle, mode, new GameModeIdent(mode, GameModeConfigSlot.Default));
        var views = new ViewManager(Room.Room.Core!);
        var library = ViewLibrary.Load(Path.Combine(AppContext.BaseDirectory, "views"));
        // Team colours come from the game's own view, so tests ask the service for them instead of
        // repeating values.
        var colors = library.Instantiate("BattleColors").GetComponent<PlayerTeamInfoServiceSettings>()!;
        _facade.SetCore(Room.Room.Core!);
        Container.AddResolver<IRoomIdentity>(_ => identity);
        Container.AddResolver<IResourcesLocator>(_ => new EmptyResources(this));
        // The resolver makes a new Figures when it is called, which is why the figures created
        // last are kept in static properties.
        Container.AddResolver<ISkeltaSkeletonManager>(_ => new Figures());
        Container.AddResolver<IAtlasProvider>(_ => new AtlasProvider());
        Container.AddResolver<IRxZaridoroFacade>(_ => _facade);
        Container.AddResolver<ITweenManager>(_ => new TweenManager(_coroutines, NullLogger.Instance));
        Container.AddResolver<ICameraShakeManager>(_ => this);
        Container.AddResolver<IPlayerTeamInfoService>(_ => new DefaultPlayerTeamInfoService(Domain, colors));
        Container.AddResolver(_ => library);
        Container.AddResolver(_ => views);
        // Views that tests create through the container are built by the view manager, like those
        // of the game.
        Container.AddCtor<View>(views.CreateView);
        Container.Create<ZaridoroEffectViewProvider>().Init();
        // The controlled player's input appears some ticks after entering. Waiting here lets
        // derived constructors and tests use it and the player at once.
        while (Room.Room.Match!.Input is null)
            Room.Run(1);
    }

    /// <summary>The model of all effects. Without one, they show nothing.</summary>
    protected SkeletonModel? EffectModel { get; set; }

    private protected TestRoom Room { get; }

    private protected TestMatch Match { get; }

    /// <summary>
    /// Property initialisers run before the constructor's body, so the host exists before the room
    /// and its views are created.
    /// </summary>
    protected GameHost Host { get; } = new(new HostOptions { Window = WindowKind.None });

    protected Domain Domain => Room.Room.Core!.Domain;

    protected Container Container => Room.Room.Core!.Container;

    protected List<WeaponSkinDef.CameraShakeType> Shakes { get; } = [];

    /// <summary>
    /// The test itself is the shake manager, so shaking the camera adds an entry to Shakes. The
    /// position isn't kept.
    /// </summary>
    void ICameraShakeManager.Shake(WeaponSkinDef.CameraShakeType shakeType, Vector2 position) => Shakes.Add(shakeType);

    /// <summary>
    /// What uses something is disposed before what it uses: the room before its match, the
    /// coroutines after both, and the host with the scene last.
    /// </summary>
    public virtual void Dispose()
    {
        _facade.Dispose();
        Room.Dispose();
        Match.Dispose();
        _coroutines.Dispose();
        Host.Dispose();
    }

    /// <summary>Creates the model of an effect that takes two seconds, or lasts until it is stopped.</summary>
    protected static SkeletonModel Square(float size, bool isLasting = false) => new(
        new SkeletonData
        {
            Skins = ["default"],
            Bones = [new("root", -1, default, Matrix3x2.Identity, 1f, BoneData.AllSkins)],
            Pieces = [new(0, "root", 0, default, new Vector2(size), PieceKind.Plain)],
            Clips =
            [
                new ClipData { Names = [Effect.PlayClip], Length = 2f, Tracks = [] },
                .. isLasting ? [new ClipData { Names = [Effect.EndClip], Length = 0.1f, Tracks = [] }] : Array.Empty<ClipData>(),
            ],
        },
        new AtlasData(1, 1, [new AtlasRect(0, 0, 1, 1)]),
        Texture2D.White,
        1f);

    /// <summary>
    /// One tick is a tenth of a second for everything: the coroutines get 0.1 seconds and the scene
    /// five frames of 0.02. Run(10) therefore shows a second of movement.
    /// </summary>
    protected void Run(int ticks)
    {
        for (var i = 0; i < ticks; i++)
        {
            // The room comes first, so that the coroutines and frames of this tick already work
            // with its new state.
            Room.Run(1);
            _coroutines.Update(0.1f);
            for (var frame = 0; frame < 5; frame++)
                Host.Step(0.02f);
        }
    }

    /// <summary>Runs a coroutine until it has ended.</summary>
    protected void Run(IEnumerator<YieldData> routine)
    {
        var isOver = false;
        // The wrapper is needed because the coroutine manager is given a routine to run, while the
        // loop needs a flag that tells when it has ended.
        _coroutines.RunCoroutine(Follow());
        for (var i = 0; !isOver; i++)
        {
            // A routine that doesn't end fails the test after 1000 rounds, or 100 seconds of
            // coroutine time, instead of hanging it.
            Assert.True(i < 1000);
            // Coroutines gain 0.1 seconds a round and the scene 0.02. The room isn't run, so the
            // match stands still meanwhile.
            _coroutines.Update(0.1f);
            Host.Step(0.02f);
        }

        IEnumerator<YieldData> Follow()
        {
            // Join resumes this wrapper when the routine is over, and the flag then ends the loop
            // above.
            yield return YieldData.Join(routine);
            isOver = true;
        }
    }

    private protected sealed class Figures : ISkeltaSkeletonManager
    {
        /// <summary>
        /// Each player's figures replace those of the one before, so a test with several players
        /// sees the pair that was created last.
        /// </summary>
        public static ISkeltaSkeletonBuilderResult? Last { get; private set; }

        /// <summary>The last figure that isn't a player's.</summary>
        public static Figure? LastThing { get; private set; }

        /// <summary>
        /// Succeeds at once for any descriptor, so views have their figures without waiting.
        /// Players get two, a front and a back, and other things get one.
        /// </summary>
        public bool TryCreateNow(ISkeltaSkeletonDescriptor descriptor, [NotNullWhen(true)] out ISkeltaSkeletonBuilderResult? result)
        {
            result = descriptor is PlayerSkeltaSkeletonDescriptor
                ? Last = new PlayerSkeltaSkeletonBuilderResult(new Figure(), new Figure(), descriptor)
                : new StaticSkeltaSkeletonBuilderResult(LastThing = new Figure(), descriptor);
            return true;
        }

        /// <summary>
        /// Views are served by TryCreateNow. A call of the method with a notifier fails the test
        /// instead of leaving it waiting.
        /// </summary>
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

    /// <summary>
    /// Records the commands that views give to a skeleton. No time passes in it: an animation stays
    /// in Playing until another replaces it or the track is cleared.
    /// </summary>
    private protected sealed class Figure : ISkeltaSkeletonAnimation
    {
        /// <summary>
        /// The name last set on each of the tracks 0 to 2, or null after clearing. A higher index
        /// throws.
        /// </summary>
        public string?[] Playing { get; } = new string?[3];

        /// <summary>
        /// One callback serves all tracks. Tests call it to report that an animation has ended.
        /// </summary>
        public Action<ISkeltaTrackEntry>? Complete { get; private set; }

        /// <summary>The entry that is returned for each animation.</summary>
        public ISkeltaTrackEntry? Entry { get; set; }

        public bool IsFlipped { get; private set; }

        public string? Skin { get; private set; }

        public float Alpha { get; private set; } = 1f;

        /// <summary>
        /// A real scene object with a renderer, so that views can attach, move and hide the figure,
        /// and tests can find it among their children.
        /// </summary>
        public SceneObject SceneObject { get; } = new SceneObject("Figure").AddComponent<SpriteRenderer>().SceneObject;

        public Transform Transform => SceneObject.Transform;

        public bool IsVisible => SceneObject.IsActive;

        public bool IsEnabled { get; set; }

        public float TimeScale { get; set; }

        public ISkeltaTrackEntry? GetCurrent(int trackIndex) => null;

        /// <summary>
        /// A given onStop replaces Complete. Without one the earlier callback stays, so a test can
        /// still end an animation that another track has followed. The loop flag and onStart are
        /// ignored, and the result is null unless a test has set Entry.
        /// </summary>
        public ISkeltaTrackEntry? SetAnimation(
            int trackIndex, string animationName, bool loop, Action<ISkeltaTrackEntry>? onStart = null, Action<ISkeltaTrackEntry>? onStop = null)
        {
            (Playing[trackIndex], Complete) = (animationName, onStop ?? Complete);
            return Entry;
        }

        /// <summary>
        /// Queued animations aren't recorded, so Playing still names the current one.
        /// </summary>
        public ISkeltaTrackEntry? AddAnimation(
            int trackIndex, string animationName, bool loop, float delay = 0f,
            Action<ISkeltaTrackEntry>? onStart = null, Action<ISkeltaTrackEntry>? onStop = null) => null;

        /// <summary>
        /// Tracks are emptied at once, whatever the duration of the mix.
        /// </summary>
        public void SetEmptyAnimations(float mixDuration) => ClearTracks();

        public ISkeltaTrackEntry? SetEmptyAnimation(int trackIndex, float mixDuration)
        {
            Playing[trackIndex] = null;
            return null;
        }

        public ISkeltaTrackEntry? AddEmptyAnimation(int trackIndex, float mixDuration, float delay) => null;

        public void SetAlpha(float alpha) => Alpha = alpha;

        public void ClearTracks() => Array.Clear(Playing);

        /// <summary>
        /// Claims to have any animation, so views ask for their first choice and get no reason for
        /// a fallback.
        /// </summary>
        public bool HasAnimation(string animationName) => true;

        public void SetToSetupPose()
        {
        }

        public void ClearTrack(int trackIndex) => Playing[trackIndex] = null;

        public void SetFlip(bool isFlipped) => IsFlipped = isFlipped;

        public void SetSkin(string skinName) => Skin = skinName;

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

        /// <summary>
        /// The follower keeps its bone name but doesn't move the object.
        /// </summary>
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

    /// <summary>
    /// An animation of fixed length that never completes. TimeScale can be read back, which shows
    /// how a view has fitted the animation to another duration.
    /// </summary>
    private protected sealed class Entry(float duration) : ISkeltaTrackEntry
    {
        public float Duration => duration;

        public string AnimationName => "";

        public bool IsComplete => false;

        public float AnimationEnd => duration;

        public float AnimationStart => 0f;

        public float TimeScale { get; set; } = 1f;

        public float MixDuration { get; set; }

        public float Delay { get; set; }

        public float TrackTime { get; set; }

        public bool IsLoop { get; set; }
    }

    /// <summary>Returns white sprites, and effects with the model of the test.</summary>
    private sealed class EmptyResources(MatchViewTests owner) : IResourcesLocator
    {
        /// <summary>
        /// Names of the assist pictures of all perks: an icon called "a/b" becomes "a-b_assist".
        /// </summary>
        private static IEnumerable<string> Pictures =>
            BaseDataFacade.Instance.PerkDefs.Values.Select(static perk => perk.GetIconName(false).Replace('/', '-') + "_assist");

        public string GetSceneObstaclesAtlasId(int locationId) => "";

        public string GetSceneHugeBackId(int locationId) => "";

        public string GetSceneMusicId(int roomIdentityLocationId) => "";

        public int GetGraphicalLocationId(int actual) => actual;

        public bool IsInitialPackLocation(int locationId) => false;

        public Sprite GetSprite(string atlasResourceId, string spriteName) => Sprite.White;

        /// <summary>
        /// Chooses by the requested type: an atlas, a texture, or otherwise the scene object of an
        /// effect. Any other type fails in the last cast.
        /// </summary>
        public T Get<T>(string resourceId)
            where T : class
        {
            if (typeof(T) == typeof(SpriteAtlasAsset))
            {
                // Atlases contain the same perk pictures whatever their identifier is, each one a
                // white texture.
                return (T)(object)new SpriteAtlasAsset(
                    resourceId,
                    Pictures.Select(static name => new Sprite(name, Texture2D.White, new Rect(0f, 0f, 1f, 1f), Vector2.Zero)));
            }
            if (typeof(T) == typeof(Texture2D))
                return (T)(object)Texture2D.White;
            var template = new SceneObject(resourceId, SceneManager.Templates);
            // The skeleton is added only for a test that has a model. Without one, the effect has
            // nothing to play and ends at once.
            if (owner.EffectModel is not null)
                template.AddComponent<SkeletonAnimation>();
            var effect = template.AddComponent<Effect>();
            // The model is read when the effect is requested, so a test must set EffectModel
            // before it creates the effect.
            effect.Model = owner.EffectModel;
            return (T)(object)effect.SceneObject;
        }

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
