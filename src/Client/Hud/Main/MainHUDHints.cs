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

/// <summary>The target of a sign or arrow. The first ones are those of <see cref="MainHUDMarkersType"/>.</summary>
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

/// <summary>The part of the arena that the camera shows around the current player.</summary>
/// <param name="zoomOut">The additional camera size of the player's character.</param>
public readonly struct Sight(float zoomOut)
{
    /// <summary>How far below the lower edge the feet of a figure can be while its head is still visible.</summary>
    private const float Overhang = 1.1f;

    /// <summary>The height of the area at the upper edge that is covered by the clock and the goal.</summary>
    private const float CoveredHeight = 1f;

    private readonly float _aspect = (float)GameWindow.Width / GameWindow.Height;

    private float Height => GameCamera.FitSize(GameCamera.CameraSize + zoomOut, _aspect);

    /// <param name="distance">The distance from the current player.</param>
    /// <param name="height">The height of the object. Flat objects below the lower edge aren't visible.</param>
    public bool Shows(Vector2 distance, float height = Overhang) =>
        Math.Abs(distance.x) < Height * _aspect
        && distance.y < Height - CoveredHeight
        && distance.y > -Height - (height < Overhang ? 0f : Overhang);
}

/// <summary>
/// Hints in addition to the marker: signs that lead to enemies and to where krobles or the llama are brought, arrows over visible targets,
/// and a goal for modes without a marker.
/// </summary>
public sealed partial class MainHUDHintsSubModel(IRxZaridoroFacade rxZaridoroFacade, ILogger log) : SubModelBase<MainHUDHintsSubModel>(log)
{
    // Including the name above the player.
    private const float PlayerHeight = 2f;
    private const float PlayerWidth = 0.9f;

    private Func<(MatchHintType Type, Vector2 Distance)> _findOther = static () => default;
    private IRxPlayer _player = null!;
    private FullCollectorNotifier? _fullCollectors;
    private IRxPulledCollectorGoalZone? _goalZone;
    private Vector2? _lastToyPosition;
    private Enemy? _seenToy;
    private IRxBattleForKroblesGameMode? _battle;
    private bool _hasGathered;
    private bool _isHotSpot;

    /// <summary>Set by the HUD.</summary>
    public MainHUDMarkersSubModel? Markers { get; set; }

    /// <summary>Whether the marker shows the goal.</summary>
    public bool IsMarked => Markers is { } markers && markers.MarkerDistance != default;

    [Observable] public partial MatchHintType GoalType { get; private set; }

    /// <summary>The distance from the current player to the goal, in units.</summary>
    [Observable] public partial Vector2 GoalDistance { get; private set; }

    /// <summary>The distance to the nearest enemy. Zero if one is visible, or if the player doesn't need enemies for the goal.</summary>
    [Observable] public partial Vector2 ToyDistance { get; private set; }

    [Observable] public partial MatchHintType HomeType { get; private set; } = MatchHintType.LamaBase;

    /// <summary>
    /// The distance to the llama's goal until the llama follows, or to the nearest collector while the marker leads to another player and the
    /// current player carries krobles.
    /// </summary>
    [Observable] public partial Vector2 HomeDistance { get; private set; }

    /// <summary>Whether the next step is to find enemies: none is visible, and the player needs krobles from them or has to defeat them.</summary>
    [Observable] public partial bool NeedsToys { get; private set; }

    /// <summary>Set by the HUD.</summary>
    [Observable] public partial IMatchCursor? Cursor { get; set; }

    /// <summary>The target of <see cref="GoalDistance"/> while an arrow is shown over it.</summary>
    [Observable] public partial SeenThing? SeenGoal { get; private set; }

    /// <summary>The nearest visible enemy while an arrow is shown over it.</summary>
    [Observable] public partial SeenThing? SeenToy { get; private set; }

    /// <summary>The target of <see cref="HomeDistance"/> while an arrow is shown over it.</summary>
    [Observable] public partial SeenThing? SeenHome { get; private set; }

    /// <summary>Not cached, since the size of the window can change.</summary>
    private Sight Sight => new(_player.Entity?.Profile?.CharacterDef.CameraZoomOutSize ?? 0f);

    /// <summary>Whether a target is visible and so needs no sign.</summary>
    public bool Sees(MatchHintType type, Vector2 distance) => Sight.Shows(distance, GetHeight(type));

    /// <summary>Updates all targets. Called regularly, since both the player and the targets move.</summary>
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
        _fullCollectors?.Check();
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        _player = rxZaridoroFacade.GetCurrentPlayer()!;
        _fullCollectors = new FullCollectorNotifier(_player);
        rxZaridoroFacade.TryGetGameMode(out _battle);
        _isHotSpot = rxZaridoroFacade.TryGetGameMode<IRxCoopHotSpotGameMode>(out _);
        if (rxZaridoroFacade.TryGetGameMode<IRxCoopLamaGameMode>(out _))
        {
            _goalZone = rxZaridoroFacade.GetPlayerTeamCollectorGoalZone(rxZaridoroFacade.GetCurrentPlayerTeamId());
            // Without a llama, the hint leads to where the next one will appear.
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
            // Collectors are explained in a later match.
            _fullCollectors = null;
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

    /// <summary>Whether the player needs enemies for a goal, to get krobles from them or because defeating them is the goal.</summary>
    private static bool TakesKrobles(MatchHintType type) =>
        type is MatchHintType.Collector or MatchHintType.HotSpot or MatchHintType.Lama or MatchHintType.Train or MatchHintType.Toy;

    private Vector2 FindNearest<TTarget>(Func<TTarget, Vector2> getPosition)
    {
        var nearest = new Nearest(_player.Position);
        foreach (var target in _player.Entity!.GetAll<TTarget>())
            nearest.Try(getPosition(target));
        return nearest.Distance;
    }

    private void FindToy()
    {
        var nearest = new Nearest(_player.Position, _lastToyPosition);
        var seen = new Nearest(_player.Position, _lastToyPosition);
        Enemy? nearestToy = null;
        Enemy? nearestVisibleToy = null;
        var sight = Sight;
        foreach (var toy in _player.Entity!.GetAll<Enemy>())
        {
            if (toy.IsDead)
                continue;
            if (nearest.Try(toy.Position))
                nearestToy = toy;
            if (sight.Shows(toy.Position - _player.Position) && seen.Try(toy.Position))
                nearestVisibleToy = toy;
        }
        _seenToy = nearestVisibleToy;
        _lastToyPosition = (nearestVisibleToy ?? nearestToy)?.Position ?? _lastToyPosition;
        ToyDistance = nearestVisibleToy is null ? nearest.Distance : default;
    }

    /// <summary>Updates the visible targets. The arrow over an enemy disappears for good once the player has got krobles or points.</summary>
    private void FindSeen()
    {
        _hasGathered |= _player is { Score: > 0 } or { Entity.Krobles: > 0 };
        SeenToy = !_hasGathered && _seenToy is { IsDead: false } toy ? GetUncovered(toy.Position, GetHeight(toy)) : null;
        var isGoalSeen = IsMarked ? !MainHUDMarkersSubViewModel.IsOutside(GoalDistance) : Sees(GoalType, GoalDistance);
        SeenGoal = GoalDistance != default && isGoalSeen ? GetUncovered(_player.Position + GoalDistance, GetHeight(GoalType)) : null;
        SeenHome = HomeDistance != default && Sees(HomeType, HomeDistance)
            ? GetUncovered(_player.Position + HomeDistance, GetHeight(HomeType))
            : null;
    }

    /// <summary>Returns null if an arrow over the target would cover the current player.</summary>
    private SeenThing? GetUncovered(Vector2 feet, float height)
    {
        var (x, y) = (feet.x - _player.Position.x, feet.y + height - _player.Position.y);
        return Math.Abs(x) > PlayerWidth || y is < -0.8f or > PlayerHeight ? new SeenThing(feet.ToVellum(), height) : null;
    }

    private static float GetHeight(Enemy toy) => toy.SettingsData?.GetEnemyViewDef()?.HealthBar?.Offset.y ?? PlayerHeight;

    /// <summary>Returns the height of a target, including its informer.</summary>
    private static float GetHeight(MatchHintType type) => type switch
    {
        MatchHintType.LamaBase or MatchHintType.HotSpot => 0.3f,
        MatchHintType.Train => 1.3f,
        MatchHintType.Lama => 1.6f,
        _ => PlayerHeight,
    };
}

/// <summary>Signs for the goal, for enemies, and for where to bring krobles or the llama.</summary>
public sealed partial class MainHUDHintsSubViewModel(ICoroutineManager coroutineManager, ILocalizer localizer, MainHUDHintsSubModel model, ILogger log)
    : SubViewModelBase<MainHUDHintsSubModel, MainHUDHintsSubViewModel>(model, log)
{
    private const float InterpolationTime = 0.33f;

    /// <summary>The interval between updates of the targets, in seconds.</summary>
    private const float UpdateInterval = 0.1f;

    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private float _nextUpdate;

    /// <summary>The marker, set by the HUD. The goal's sign takes its position and adds a name and a number.</summary>
    public MainHUDMarkersSubViewModel? Marker { get; set; }

    public MarkerSign Goal { get; } = new(localizer);

    public MarkerSign Toys { get; } = new(localizer);

    public MarkerSign Home { get; } = new(localizer);

    protected override void OnInitialize()
    {
        base.OnInitialize();
        Model.CompositeDisposable.Follow(Model, hints => hints.GoalDistance, hints => hints.GoalType, (distance, type) => Lead(Goal, type, distance));
        Model.CompositeDisposable.Follow(
            Model, hints => hints.ToyDistance, hints => hints.GoalDistance, (distance, _) => Lead(Toys, MatchHintType.Toy, distance));
        Home.SetNext(false);
        Model.CompositeDisposable.Follow(Model, hints => hints.NeedsToys, UpdateNext);
        Model.CompositeDisposable.Follow(
            Model, hints => hints.HomeDistance, hints => hints.GoalDistance, (distance, _) => Lead(Home, Model.HomeType, distance));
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
            if (Time.UnscaledNow >= _nextUpdate)
            {
                _nextUpdate = Time.UnscaledNow + UpdateInterval;
                Model.Recalculate();
            }
            var share = Math.Clamp(Time.DeltaTime / InterpolationTime, 0f, 1f);
            if (Marker is not null && Model.IsMarked)
                Goal.Show(Marker);
            else
                Goal.Turn(share);
            Toys.Turn(share);
            Home.Turn(share);
            yield return 0f;
        }
    }
}
