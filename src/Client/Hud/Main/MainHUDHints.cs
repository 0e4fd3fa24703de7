using Client.Hud.Sticks;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Engine;
using Engine.Hosting;
using Game.Client.Fight.Actors.Enemies;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Entities;
using Game.Common.Fight.Actors;
using KrobleView;
using KrobleView._Zaridoro.Facade.DI;
using KrobleView.MatchView;
using Microsoft.Extensions.Logging;
using Vector2 = Game.Common.Base.Vector2;

namespace Client.Hud.Main;

/// <summary>What a sign or an arrow over something says. The first are those of the marker.</summary>
public enum MatchHintType
{
    Leader = MainHUDMarkersType.Leader,
    Collector = MainHUDMarkersType.Collector,
    LamaBase = MainHUDMarkersType.LamaBase,
    Lama = MainHUDMarkersType.Lama,
    Flag = MainHUDMarkersType.Flag,
    FlagBox = MainHUDMarkersType.FlagBox,
    HotSpot = 6,
    Train = 7,
    Toy = 8,
}

/// <summary>What a screen shows of a match around its player, as its camera does.</summary>
/// <param name="zoomOut">How much more the player's character sees.</param>
public readonly struct Sight(float zoomOut)
{
    /// <summary>Somebody whose feet are so far below the lower edge is still seen: his head looks over it.</summary>
    private const float Overhang = 1.1f;

    /// <summary>Up there the clock and the goal lie over everything.</summary>
    private const float Covered = 1f;

    private readonly float _aspect = (float)GameWindow.Width / GameWindow.Height;

    private float Height => GameCamera.FitSize(GameCamera.CameraSize + zoomOut, _aspect);

    /// <param name="distance">From the own player.</param>
    /// <param name="height">What lies flat on the ground looks over no edge.</param>
    public bool Shows(Vector2 distance, float height = Overhang) =>
        Math.Abs(distance.x) < Height * _aspect
        && distance.y < Height - Covered
        && distance.y > -Height - (height < Overhang ? 0f : Overhang);
}

/// <summary>
/// What helps beside the marker: the way to toys and home, arrows over what is in sight, and a goal where the marker has none.
/// </summary>
public sealed partial class MainHUDHintsSubModel(IRxZaridoroFacade rxZaridoroFacade, ILogger log) : SubModelBase<MainHUDHintsSubModel>(log)
{
    // With the name that floats over him.
    private const float PlayerHeight = 2f;
    private const float PlayerWidth = 0.9f;

    private Func<(MatchHintType Type, Vector2 Distance)> _findOther = static () => default;
    private IRxPlayer _player = null!;
    private TubeNews? _tubes;
    private IRxPulledCollectorGoalZone? _goalZone;
    private Vector2? _toyPlace;
    private Enemy? _seenToy;
    private IRxBattleForKroblesGameMode? _battle;
    private bool _hasGathered;
    private bool _isHotSpot;

    /// <summary>Set by the HUD.</summary>
    public MainHUDMarkersSubModel? Markers { get; set; }

    /// <summary>The marker leads there.</summary>
    public bool IsMarked => Markers is { } markers && markers.MarkerDistance != default;

    [Observable] public partial MatchHintType GoalType { get; private set; }

    /// <summary>From the own player, in units of the match.</summary>
    [Observable] public partial Vector2 GoalDistance { get; private set; }

    /// <summary>To a toy, while none is in sight and there is use for one.</summary>
    [Observable] public partial Vector2 ToyDistance { get; private set; }

    [Observable] public partial MatchHintType HomeType { get; private set; } = MatchHintType.LamaBase;

    /// <summary>To where the llama is to be led, until it follows, or to a tube for krobles while the marker leads to somebody.</summary>
    [Observable] public partial Vector2 HomeDistance { get; private set; }

    /// <summary>The own player has nothing to bring, and no toy is in sight: they come first.</summary>
    [Observable] public partial bool NeedsToys { get; private set; }

    /// <summary>Set by the HUD.</summary>
    [Observable] public partial IMatchCursor? Cursor { get; set; }

    /// <summary>What <see cref="GoalDistance"/> leads to, while it can be seen.</summary>
    [Observable] public partial SeenThing? SeenGoal { get; private set; }

    /// <inheritdoc cref="SeenGoal"/>
    [Observable] public partial SeenThing? SeenToy { get; private set; }

    /// <inheritdoc cref="SeenGoal"/>
    [Observable] public partial SeenThing? SeenHome { get; private set; }

    /// <summary>Made anew each time: the window may have changed.</summary>
    private Sight Sight => new(_player.Entity?.Profile?.CharacterDef.CameraZoomOutSize ?? 0f);

    /// <summary>Who can see it needs no sign.</summary>
    public bool Sees(MatchHintType type, Vector2 distance) => Sight.Shows(distance, GetHeight(type));

    /// <summary>The player walks, and so may what it leads to.</summary>
    public void Recalculate()
    {
        Markers?.FollowTarget();
        var (type, distance) = IsMarked ? (GetHintType(Markers!.MarketType), Markers.MarkerDistance) : _findOther();
        (GoalType, GoalDistance) = (type, distance);
        (HomeType, HomeDistance) = FindHome(type);
        if (TakesKrobles(type))
            FindToy();
        else
            (ToyDistance, _seenToy) = (default, null);
        NeedsToys = ToyDistance != default && (type == MatchHintType.Toy || _player.Entity is { Krobles: 0 });
        FindSeen();
        _tubes?.Look();
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        _player = rxZaridoroFacade.GetCurrentPlayer()!;
        _tubes = new TubeNews(_player);
        rxZaridoroFacade.TryGetGameMode(out _battle);
        _isHotSpot = rxZaridoroFacade.TryGetGameMode<IRxCoopHotSpotGameMode>(out _);
        if (rxZaridoroFacade.TryGetGameMode<IRxCoopLamaGameMode>(out _))
        {
            _goalZone = rxZaridoroFacade.GetPlayerTeamCollectorGoalZone(rxZaridoroFacade.GetCurrentPlayerTeamId());
            // The next one comes soon, and wants krobles as well.
            _findOther = () => _player.Entity!.GetAll<MatchStaticParameters>()[0].GetInteractiveObjectSettings().PulledCollectors is [var next, ..]
                ? (MatchHintType.Lama, next.StartPosition - _player.Position)
                : default;
        }
        else if (rxZaridoroFacade.TryGetGameMode<IRxCoopTrainGameMode>(out _))
        {
            _findOther = () => (MatchHintType.Train, FindNearest<PushedCollector>(static train => train.Position));
        }
        else if (rxZaridoroFacade.TryGetGameMode<IRxNewbieTransferKroblesGameMode>(out _))
        {
            _findOther = () => (MatchHintType.Collector, FindNearest<Collector>(static tube => tube.Position));
        }
        else if (rxZaridoroFacade.TryGetGameMode<IRxNewbieKillZombiesGameMode>(out _))
        {
            _findOther = static () => (MatchHintType.Toy, default);
            // Tubes are explained later.
            _tubes = null;
        }
    }

    private (MatchHintType Type, Vector2 Distance) FindHome(MatchHintType goal)
    {
        if (goal == MatchHintType.Lama && _goalZone is not null)
            return (MatchHintType.LamaBase, _goalZone.Position - _player.Position);
        if (_battle is null || goal != MatchHintType.Leader || _player.Entity is not { Krobles: > 0 })
            return (HomeType, default);
        var nearest = new Nearest(_player.Position);
        for (var i = 0; i < _battle.CollectorPositions.Count; i++)
            nearest.Try(_battle.CollectorPositions[i]);
        return (MatchHintType.Collector, nearest.Distance);
    }

    private MatchHintType GetHintType(MainHUDMarkersType type) =>
        _isHotSpot && type == MainHUDMarkersType.Collector ? MatchHintType.HotSpot : (MatchHintType)type;

    /// <summary>Whoever hunts, or comes home, has no time for toys.</summary>
    private static bool TakesKrobles(MatchHintType type) =>
        type is MatchHintType.Collector or MatchHintType.HotSpot or MatchHintType.Lama or MatchHintType.Train or MatchHintType.Toy;

    private Vector2 FindNearest<TThing>(Func<TThing, Vector2> getPosition)
    {
        var nearest = new Nearest(_player.Position);
        foreach (var thing in _player.Entity!.GetAll<TThing>())
            nearest.Try(getPosition(thing));
        return nearest.Distance;
    }

    private void FindToy()
    {
        var (nearest, seen) = (new Nearest(_player.Position, _toyPlace), new Nearest(_player.Position, _toyPlace));
        var (found, foundSeen) = ((Enemy?)null, (Enemy?)null);
        var sight = Sight;
        foreach (var toy in _player.Entity!.GetAll<Enemy>())
        {
            if (toy.IsDead)
                continue;
            if (nearest.Try(toy.Position))
                found = toy;
            if (sight.Shows(toy.Position - _player.Position) && seen.Try(toy.Position))
                foundSeen = toy;
        }
        _seenToy = foundSeen;
        _toyPlace = (foundSeen ?? found)?.Position ?? _toyPlace;
        ToyDistance = foundSeen is null ? nearest.Distance : default;
    }

    /// <summary>What has no sign because it can be seen. Whoever has got krobles once knows where they come from.</summary>
    private void FindSeen()
    {
        _hasGathered |= _player is { Score: > 0 } or { Entity.Krobles: > 0 };
        SeenToy = !_hasGathered && _seenToy is { IsDead: false } toy ? Stand(toy.Position, GetHeight(toy)) : null;
        var isGoalSeen = IsMarked ? !MainHUDMarkersSubViewModel.IsOutside(GoalDistance) : Sees(GoalType, GoalDistance);
        SeenGoal = GoalDistance != default && isGoalSeen ? Stand(_player.Position + GoalDistance, GetHeight(GoalType)) : null;
        SeenHome = HomeDistance != default && Sees(HomeType, HomeDistance)
            ? Stand(_player.Position + HomeDistance, GetHeight(HomeType))
            : null;
    }

    /// <summary>Nothing may cover the own player.</summary>
    private SeenThing? Stand(Vector2 place, float height)
    {
        var (x, y) = (place.x - _player.Position.x, place.y + height - _player.Position.y);
        return Math.Abs(x) > PlayerWidth || y is < -0.8f or > PlayerHeight ? new SeenThing(place.ToVellum(), height) : null;
    }

    private static float GetHeight(Enemy toy) => toy.SettingsData?.GetEnemyViewDef()?.HealthBar?.Offset.y ?? PlayerHeight;

    /// <summary>With what floats over it.</summary>
    private static float GetHeight(MatchHintType type) => type switch
    {
        MatchHintType.LamaBase or MatchHintType.HotSpot => 0.3f,
        MatchHintType.Train => 1.3f,
        MatchHintType.Lama => 1.6f,
        _ => PlayerHeight,
    };
}

/// <summary>Signs for where to go, for toys on the way, and for home.</summary>
public sealed partial class MainHUDHintsSubViewModel(ICoroutineManager coroutineManager, ILocalizer localizer, MainHUDHintsSubModel model, ILogger log)
    : SubViewModelBase<MainHUDHintsSubModel, MainHUDHintsSubViewModel>(model, log)
{
    private const float InterpolationTime = 0.33f;

    /// <summary>Seconds between two looks at where everything is.</summary>
    private const float Pause = 0.1f;

    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private float _nextLook;

    /// <summary>Set by the HUD: the goal's sign is this one, with a word and a number on it.</summary>
    public MainHUDMarkersSubViewModel? Marker { get; set; }

    public MarkerSign Goal { get; } = new(localizer);

    public MarkerSign Toys { get; } = new(localizer);

    public MarkerSign Home { get; } = new(localizer);

    protected override void OnInitialize()
    {
        base.OnInitialize();
        Model.CompositeDisposable.Follow(Model, hints => hints.GoalDistance, hints => hints.GoalType, (distance, type) => Lead(Goal, type, distance));
        Model.CompositeDisposable.Follow(Model, hints => hints.ToyDistance, hints => hints.GoalDistance, (distance, _) => Lead(Toys, MatchHintType.Toy, distance));
        Home.SetNext(false);
        Model.CompositeDisposable.Follow(Model, hints => hints.NeedsToys, UpdateNext);
        Model.CompositeDisposable.Follow(Model, hints => hints.HomeDistance, hints => hints.GoalDistance, (distance, _) => Lead(Home, Model.HomeType, distance));
        Model.CompositeDisposable.Follow(Model, hints => hints.SeenGoal, Goal.FloatOver);
        Model.CompositeDisposable.Follow(Model, hints => hints.SeenToy, Toys.FloatOver);
        Model.CompositeDisposable.Follow(Model, hints => hints.SeenHome, Home.FloatOver);
        Model.CompositeDisposable.Follow(Model, hints => hints.Cursor, cursor => Goal.Cursor = Toys.Cursor = Home.Cursor = cursor);
        coroutineManager.RunCoroutine(InterpolationCoroutine(), _coroutineTag);
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        coroutineManager.KillCoroutines(_coroutineTag);
    }

    private void UpdateNext(bool needsToys)
    {
        Toys.SetNext(needsToys);
        Goal.SetNext(!needsToys);
    }

    private void Lead(MarkerSign sign, MatchHintType type, Vector2 distance) =>
        sign.PointTo(type, distance, isVisible: !Model.Sees(type, distance), hasSteps: Model.GoalDistance != default && Model.GoalType != MatchHintType.Leader);

    private IEnumerator<YieldData> InterpolationCoroutine()
    {
        while (true)
        {
            if (Time.UnscaledNow >= _nextLook)
            {
                _nextLook = Time.UnscaledNow + Pause;
                Model.Recalculate();
            }
            var part = Math.Clamp(Time.DeltaTime / InterpolationTime, 0f, 1f);
            if (Marker is not null && Model.IsMarked)
                Goal.Show(Marker);
            else
                Goal.Turn(part);
            Toys.Turn(part);
            Home.Turn(part);
            yield return 0f;
        }
    }
}
