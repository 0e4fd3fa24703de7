using System.Collections.ObjectModel;
using System.Collections.Specialized;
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
using Game.Common.Fight.Actors.InteractiveObjects;
using KrobleView;
using KrobleView._Zaridoro.Facade.DI;
using Microsoft.Extensions.Logging;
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
    Toy = 6,
    HotSpot = 7,
    Train = 8,
}

/// <summary>Chooses where the own player should go next.</summary>
public sealed partial class MainHUDMarkersSubModel(IRxZaridoroFacade rxZaridoroFacade, ILogger log) : SubModelBase<MainHUDMarkersSubModel>(log)
{
    private IRxBattleForKroblesGameMode? _battle;
    private IRxFlagCaptureGameMode? _flagCapture;
    private IRxPlayer _player = null!;
    private IRxPulledCollectorGoalZone? _goalZone;
    private byte _teamId;
    private Action _recalculate = static () => { };

    [Observable] public partial MainHUDMarkersType MarketType { get; private set; }

    /// <summary>From the own player, in units of the match.</summary>
    [Observable] public partial Vector2 MarkerDistance { get; private set; }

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
            _recalculate = () => Set(MainHUDMarkersType.Toy, TryFindToy(out var toy) ? toy : default);
        }
        else
        {
            return;
        }
        _teamId = rxZaridoroFacade.GetCurrentPlayerTeamId();
        CompositeDisposable.Follow(_player, player => player.Position, _ => _recalculate());
        // What it leads to may walk while the player stands.
        rxZaridoroFacade.GetMatch().When(match => match.RemainedSeconds).Subscribe(_ => _recalculate()).AddTo(CompositeDisposable);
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
        var nearest = new Nearest(_player.Position);
        foreach (var box in _player.Entity!.GetAll<ActivatableObject>())
        {
            if (box.IdentityTags?.Contains(IdentityTag.LotteryBox) == true)
                nearest.Try(box.Position);
        }
        Set(MainHUDMarkersType.FlagBox, nearest.Distance);
    }

    private void RecalculateMarkerPosition_CoopHotSpot()
    {
        var nearest = new Nearest(_player.Position);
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
        if (rxZaridoroFacade.GetPulledCollector() is not { } lama)
        {
            MarkerDistance = default;
            return;
        }
        _goalZone ??= rxZaridoroFacade.GetPlayerTeamCollectorGoalZone(_teamId);
        var isComingHome = lama.IsCollecting && lama.OwnerTeamId == _teamId && (_player.IsCollectorLead || lama.MovementSpeed > 1);
        if (isComingHome && _goalZone is not null)
            Set(MainHUDMarkersType.LamaBase, _goalZone.Position - _player.Position);
        else
            Set(MainHUDMarkersType.Lama, lama.Position - _player.Position);
    }

    private void PointToNearestCollector(ObservableCollection<Vector2> places)
    {
        var nearest = new Nearest(_player.Position);
        for (var i = 0; i < places.Count; i++)
            nearest.Try(places[i]);
        Set(MainHUDMarkersType.Collector, nearest.Distance);
    }

    private bool TryFindToy(out Vector2 distance)
    {
        var nearest = new Nearest(_player.Position);
        foreach (var toy in _player.Entity!.GetAll<Enemy>())
        {
            if (!toy.IsDead)
                nearest.Try(toy.Position);
        }
        distance = nearest.Distance;
        return distance != default;
    }

    private void PointToNearest<TThing>(MainHUDMarkersType type, Func<TThing, Vector2> getPosition)
    {
        var nearest = new Nearest(_player.Position);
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

    private void Set(MainHUDMarkersType type, Vector2 distance)
    {
        // Who has nothing to bring needs toys first.
        if (type is MainHUDMarkersType.Collector or MainHUDMarkersType.HotSpot or MainHUDMarkersType.Lama or MainHUDMarkersType.Train
            && _player.Entity is { Krobles: 0 } && TryFindToy(out var toy))
        {
            (type, distance) = (MainHUDMarkersType.Toy, toy);
        }
        MarketType = type;
        MarkerDistance = distance;
    }

    /// <summary>Looks through places at each step of the player, so without a list of them. The first of equally near ones stays; none is no distance.</summary>
    private struct Nearest(Vector2 from)
    {
        private float _least = float.MaxValue;

        public Vector2 Distance { get; private set; }

        public void Try(Vector2 place)
        {
            var distance = place - from;
            if (distance.sqrMagnitude < _least)
                (Distance, _least) = (distance, distance.sqrMagnitude);
        }
    }
}

/// <summary>An arrow for what can't be seen yet.</summary>
public sealed partial class MainHUDMarkersSubViewModel : SubViewModelBase<MainHUDMarkersSubModel, MainHUDMarkersSubViewModel>
{
    /// <summary>Units from the middle of the screen to its upper edge, and at most to its sides. The camera of the match shows as much.</summary>
    private const float CameraSize = 3.3f;
    private const float MaxWidth = 7f;
    private const float InterpolationTime = 0.33f;

    private readonly ICoroutineManager _coroutineManager;
    private readonly ulong _coroutineTag;
    private Numerics.Vector2 _targetDirection;

    public MainHUDMarkersSubViewModel(ICoroutineManager coroutineManager, MainHUDMarkersSubModel model, ILogger log)
        : base(model, log) => (_coroutineManager, _coroutineTag) = (coroutineManager, coroutineManager.NewCoroutineTag());

    [Observable] public partial bool IsVisible { get; private set; }

    public string MarkerGroupId => $"{Model.MarketType}Root";

    [Observable] public partial Numerics.Vector2 MarkerNormalizedPosition { get; private set; }

    /// <summary>For an arrow that points down.</summary>
    [Observable] public partial Numerics.Vector3 MarkerEulerAngles { get; private set; }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        Model.CompositeDisposable.Follow(Model, markers => markers.MarkerDistance, UpdateTargetDistance);
        _coroutineManager.RunCoroutine(InterpolationCoroutine(), _coroutineTag);
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        _coroutineManager.KillCoroutines(_coroutineTag);
    }

    private void UpdateTargetDistance(Vector2 distance)
    {
        _targetDirection = distance.normalized.ToVellum();
        var aspect = (float)GameWindow.Width / GameWindow.Height;
        var height = Math.Min(CameraSize, MaxWidth / aspect);
        IsVisible = Math.Abs(distance.x) >= height * aspect || Math.Abs(distance.y) >= height;
    }

    private IEnumerator<YieldData> InterpolationCoroutine()
    {
        while (true)
        {
            var part = Math.Clamp(Time.DeltaTime / InterpolationTime, 0f, 1f);
            var position = MarkerNormalizedPosition + (_targetDirection - MarkerNormalizedPosition) * part;
            MarkerNormalizedPosition = position;
            MarkerEulerAngles = new Numerics.Vector3(0f, 0f, GetAngle(position));
            yield return 0f;
        }
    }

    private static float GetAngle(Numerics.Vector2 direction) =>
        direction.Length() < 1e-15f ? 0f : MathF.Atan2(direction.X, -direction.Y) * 180f / MathF.PI;
}
