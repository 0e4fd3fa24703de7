using System.Collections.ObjectModel;
using System.Collections.Specialized;
using Client.Hud.Sticks;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Core.Reactive;
using Core.Rx;
using Engine;
using Engine.Hosting;
using Game.Client.Fight.Actors.Activatables;
using Game.Client.Fight.Actors.Enemies;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Definitions.Enums;
using Game.Common.Entities;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Actors.InteractiveObjects;
using KrobleView;
using KrobleView._Zaridoro.Facade.DI;
using KrobleView.MatchView;
using Microsoft.Extensions.Logging;
using Screens.Formatting;
using Numerics = System.Numerics;
using Vector2 = Game.Common.Base.Vector2;

namespace Client.Hud.Main;

/// <summary>What the arrow leads to.</summary>
public enum MainHUDMarkersType
{
    Leader = 0,
    Collector = 1,
    LamaBase = 2,
    Lama = 3,
    Flag = 4,
    FlagBox = 5,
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

/// <summary>Chooses where the own player should go, and where there are toys on the way.</summary>
public sealed partial class MainHUDMarkersSubModel(IRxZaridoroFacade rxZaridoroFacade, ILogger log) : SubModelBase<MainHUDMarkersSubModel>(log)
{
    // With the name that floats over him.
    private const float PlayerHeight = 2f;
    private const float PlayerWidth = 0.9f;

    private IRxBattleForKroblesGameMode? _battle;
    private IRxFlagCaptureGameMode? _flagCapture;
    private IRxPlayer _player = null!;
    private IRxPulledCollectorGoalZone? _goalZone;
    private Vector2? _toyPlace;
    private Enemy? _seenToy;
    private bool _hasGathered;
    private byte _teamId;
    private Action _recalculate = static () => { };

    [Observable] public partial MainHUDMarkersType MarketType { get; private set; }

    /// <summary>From the own player, in units of the match.</summary>
    [Observable] public partial Vector2 MarkerDistance { get; private set; }

    /// <summary>Where <see cref="MarkerDistance"/> leads to, in the match.</summary>
    public Vector2 MarkerPlace { get; private set; }

    /// <summary>To a toy, while none is in sight and there is use for one.</summary>
    [Observable] public partial Vector2 ToyDistance { get; private set; }

    /// <summary>To where the llama is to be led, until it follows.</summary>
    [Observable] public partial Vector2 HomeDistance { get; private set; }

    /// <summary>The own player has nothing to bring, and no toy is in sight: they come first.</summary>
    [Observable] public partial bool NeedsToys { get; private set; }

    /// <summary>Set by the HUD.</summary>
    [Observable] public partial IMatchCursor? Cursor { get; set; }

    /// <summary>Set by the HUD: the line above tells what to do, step by step.</summary>
    [Observable] public partial bool HasSteps { get; set; } = true;

    /// <summary>What <see cref="MarkerDistance"/> leads to, while it can be seen.</summary>
    [Observable] public partial SeenThing? SeenGoal { get; private set; }

    /// <inheritdoc cref="SeenGoal"/>
    [Observable] public partial SeenThing? SeenToy { get; private set; }

    /// <inheritdoc cref="SeenGoal"/>
    [Observable] public partial SeenThing? SeenHome { get; private set; }

    /// <summary>Made anew each time: the window may have changed.</summary>
    public Sight Sight => new(_player.Entity?.Profile?.CharacterDef.CameraZoomOutSize ?? 0f);

    /// <summary>Who can see it needs no sign.</summary>
    public bool Sees(MainHUDMarkersType type, Vector2 distance) => Sight.Shows(distance, GetHeight(type));

    /// <summary>The player walks, and so may what it leads to.</summary>
    public void Recalculate()
    {
        _recalculate();
        FindSeen();
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        _player = rxZaridoroFacade.GetCurrentPlayer()!;
        if (rxZaridoroFacade.TryGetGameMode(out _battle))
        {
            _recalculate = RecalculateMarkerPosition_BattleForKrobles;
            CompositeDisposable.Follow(_battle, mode => mode.LeaderId, _ => _recalculate());
            _battle.CollectorPositions.CollectionChanged += OnCollectorPositionChanged;
        }
        else if (rxZaridoroFacade.TryGetGameMode<IRxCoopLamaGameMode>(out _))
        {
            _recalculate = RecalculateMarkerPosition_CoopLama;
        }
        else if (rxZaridoroFacade.TryGetGameMode(out _flagCapture))
        {
            _recalculate = RecalculateMarkerPosition_FlagCapture;
            CompositeDisposable.Follow(_flagCapture, mode => mode.FlagOwnerId, _ => _recalculate());
        }
        else if (rxZaridoroFacade.TryGetGameMode<IRxCoopHotSpotGameMode>(out _))
        {
            _recalculate = RecalculateMarkerPosition_CoopHotSpot;
        }
        else if (rxZaridoroFacade.TryGetGameMode<IRxCoopTrainGameMode>(out _))
        {
            _recalculate = () => PointToNearest<PushedCollector>(MainHUDMarkersType.Train, static train => train.Position);
        }
        else if (rxZaridoroFacade.TryGetGameMode<IRxNewbieTransferKroblesGameMode>(out _))
        {
            _recalculate = () => PointToNearest<Collector>(MainHUDMarkersType.Collector, static tube => tube.Position);
        }
        else if (rxZaridoroFacade.TryGetGameMode<IRxNewbieKillZombiesGameMode>(out _))
        {
            NeedsToys = true;
            _recalculate = FindToy;
        }
        else
        {
            return;
        }
        _teamId = rxZaridoroFacade.GetCurrentPlayerTeamId();
        _recalculate();
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        if (_battle is not null)
            _battle.CollectorPositions.CollectionChanged -= OnCollectorPositionChanged;
    }

    private void OnCollectorPositionChanged(object? sender, NotifyCollectionChangedEventArgs change) => RecalculateMarkerPosition_BattleForKrobles();

    private void RecalculateMarkerPosition_BattleForKrobles()
    {
        if (TryFindHunted(_battle!.LeaderId, out var hunted))
            Set(MainHUDMarkersType.Leader, hunted);
        else
            PointToNearestCollector(_battle.CollectorPositions);
    }

    private void RecalculateMarkerPosition_FlagCapture()
    {
        if (TryFindHunted(_flagCapture!.FlagOwnerId, out var hunted))
        {
            Set(MainHUDMarkersType.Flag, hunted);
            return;
        }
        var nearest = StartSearch();
        foreach (var box in _player.Entity!.GetAll<ActivatableObject>())
        {
            if (box.IdentityTags?.Contains(IdentityTag.LotteryBox) == true)
                nearest.Try(box.Position);
        }
        Set(MainHUDMarkersType.FlagBox, nearest.Distance);
    }

    private void RecalculateMarkerPosition_CoopHotSpot()
    {
        var nearest = StartSearch();
        foreach (var spot in _player.Entity!.GetAll<HotSpotCollector>())
        {
            if (IsOpen(spot.Node.Id))
                nearest.Try(spot.Position);
        }
        Set(MainHUDMarkersType.HotSpot, nearest.Distance);
    }

    /// <summary>The own team still needs it.</summary>
    private bool IsOpen(int spotId)
    {
        foreach (var score in _player.Entity!.GetAll<HotSpotCollectorTeamScore>())
        {
            if (score.CollectorId == spotId && score.TeamId == _teamId && !score.IsDone)
                return true;
        }
        return false;
    }

    private void RecalculateMarkerPosition_CoopLama()
    {
        _goalZone ??= rxZaridoroFacade.GetPlayerTeamCollectorGoalZone(_teamId);
        var lama = rxZaridoroFacade.GetPulledCollector();
        var isComingHome = lama is { IsCollecting: true } && lama.OwnerTeamId == _teamId && (_player.IsCollectorLead || lama.MovementSpeed > 1);
        if (isComingHome && _goalZone is not null)
            Set(MainHUDMarkersType.LamaBase, _goalZone.Position - _player.Position);
        else if (lama is not null)
            Set(MainHUDMarkersType.Lama, lama.Position - _player.Position);
        // The next one comes soon, and wants krobles as well.
        else if (_player.Entity!.GetAll<MatchStaticParameters>()[0].GetInteractiveObjectSettings().PulledCollectors is [var next, ..])
            Set(MainHUDMarkersType.Lama, next.StartPosition - _player.Position);
        HomeDistance = MarketType == MainHUDMarkersType.Lama && _goalZone is not null ? _goalZone.Position - _player.Position : default;
    }

    private void PointToNearestCollector(ObservableCollection<Vector2> places)
    {
        var nearest = StartSearch();
        for (var i = 0; i < places.Count; i++)
            nearest.Try(places[i]);
        Set(MainHUDMarkersType.Collector, nearest.Distance);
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
            if (nearest.TryNear(toy.Position))
                found = toy;
            if (sight.Shows(toy.Position - _player.Position) && seen.TryNear(toy.Position))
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
        SeenGoal = See(MarkerDistance, MarketType);
        SeenHome = See(HomeDistance, MainHUDMarkersType.LamaBase);

        SeenThing? See(Vector2 distance, MainHUDMarkersType type) =>
            distance != default && Sees(type, distance) ? Stand(_player.Position + distance, GetHeight(type)) : null;
    }

    /// <summary>Nothing may cover the own player.</summary>
    private SeenThing? Stand(Vector2 place, float height)
    {
        var (x, y) = (place.x - _player.Position.x, place.y + height - _player.Position.y);
        return Math.Abs(x) > PlayerWidth || y is < -0.8f or > PlayerHeight ? new SeenThing(place.ToVellum(), height) : null;
    }

    private static float GetHeight(Enemy toy) => toy.SettingsData?.GetEnemyViewDef()?.HealthBar?.Offset.y ?? PlayerHeight;

    /// <summary>With what floats over it.</summary>
    private static float GetHeight(MainHUDMarkersType type) => type switch
    {
        MainHUDMarkersType.LamaBase or MainHUDMarkersType.HotSpot => 0.3f,
        MainHUDMarkersType.Train => 1.3f,
        MainHUDMarkersType.Lama => 1.6f,
        _ => PlayerHeight,
    };

    private Nearest StartSearch() => new(_player.Position, null);

    private void PointToNearest<TThing>(MainHUDMarkersType type, Func<TThing, Vector2> getPosition)
    {
        var nearest = StartSearch();
        foreach (var thing in _player.Entity!.GetAll<TThing>())
            nearest.Try(getPosition(thing));
        Set(type, nearest.Distance);
    }

    /// <summary>Somebody else who has what everybody wants, or a flag that lies about.</summary>
    private bool TryFindHunted(byte ownerId, out Vector2 distance)
    {
        if (ownerId != rxZaridoroFacade.GetCurrentPlayerId() && rxZaridoroFacade.GetPlayer(ownerId) is { } owner)
        {
            distance = owner.Position - _player.Position;
            return true;
        }
        foreach (var pickup in _player.Entity!.GetAll<Pickup>())
        {
            if (!pickup.Enabled || pickup.PickupDef.ResourceType != ArenaResourceType.Flag)
                continue;
            distance = pickup.Position - _player.Position;
            return true;
        }
        distance = default;
        return false;
    }

    /// <summary>Whoever hunts, or comes home, has no time for toys.</summary>
    private static bool TakesKrobles(MainHUDMarkersType type) =>
        type is MainHUDMarkersType.Collector or MainHUDMarkersType.HotSpot or MainHUDMarkersType.Lama or MainHUDMarkersType.Train;

    private void Set(MainHUDMarkersType type, Vector2 distance)
    {
        MarketType = type;
        MarkerPlace = _player.Position + distance;
        MarkerDistance = distance;
        if (TakesKrobles(type))
            FindToy();
        else
            (ToyDistance, _seenToy) = (default, null);
        NeedsToys = ToyDistance != default && _player.Entity is { Krobles: 0 };
    }

    /// <summary>
    /// Looks through places at each step of the player, so without a list of them. The first of equally near ones stays; none is no distance.
    /// </summary>
    /// <param name="from">Where the player is.</param>
    /// <param name="kept">Where the last one was, for what walks about.</param>
    private struct Nearest(Vector2 from, Vector2? kept)
    {
        private const float DetourShare = 0.5f;

        private float _least = float.MaxValue;

        public Vector2 Distance { get; private set; }

        public bool Try(Vector2 place) => Try(place, (place - from).sqrMagnitude);

        /// <summary>Toys walk and fall all the time: the next one is looked for where the last one was.</summary>
        public bool TryNear(Vector2 place) => Try(place, (place - from).magnitude + (kept is { } last ? (place - last).magnitude * DetourShare : 0f));

        private bool Try(Vector2 place, float cost)
        {
            if (cost >= _least)
                return false;
            (Distance, _least) = (place - from, cost);
            return true;
        }
    }
}

/// <summary>Signs for where to go, for toys on the way, and for home.</summary>
public sealed partial class MainHUDMarkersSubViewModel(
    ICoroutineManager coroutineManager, ILocalizer localizer, MainHUDMarkersSubModel model, ILogger log)
    : SubViewModelBase<MainHUDMarkersSubModel, MainHUDMarkersSubViewModel>(model, log)
{
    private const float InterpolationTime = 0.33f;

    /// <summary>Seconds between two looks at where everything is.</summary>
    private const float Pause = 0.1f;

    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private float _nextLook;

    public MarkerSign Goal { get; } = new(localizer);

    public MarkerSign Toys { get; } = new(localizer);

    public MarkerSign Home { get; } = new(localizer);

    protected override void OnInitialize()
    {
        base.OnInitialize();
        Model.CompositeDisposable.Follow(Model, markers => markers.MarkerDistance, distance => Lead(Goal, Model.MarketType, distance));
        Model.CompositeDisposable.Follow(Model, markers => markers.ToyDistance, distance => Lead(Toys, MainHUDMarkersType.Toy, distance));
        Home.SetNext(false);
        Model.CompositeDisposable.Follow(Model, markers => markers.NeedsToys, UpdateNext);
        Model.CompositeDisposable.Follow(Model, markers => markers.HomeDistance, distance => Lead(Home, MainHUDMarkersType.LamaBase, distance));
        Model.CompositeDisposable.Follow(Model, markers => markers.SeenGoal, Goal.FloatOver);
        Model.CompositeDisposable.Follow(Model, markers => markers.SeenToy, Toys.FloatOver);
        Model.CompositeDisposable.Follow(Model, markers => markers.SeenHome, Home.FloatOver);
        Model.CompositeDisposable.Follow(Model, markers => markers.Cursor, cursor => Goal.Cursor = Toys.Cursor = Home.Cursor = cursor);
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

    private void Lead(MarkerSign sign, MainHUDMarkersType type, Vector2 distance) =>
        sign.PointTo(type, distance, isVisible: !Model.Sees(type, distance), hasSteps: Model.HasSteps && Model.MarkerDistance != default);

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
            Goal.Turn(part);
            Toys.Turn(part);
            Home.Turn(part);
            yield return 0f;
        }
    }
}
