/*
 * Leads the current player to one target at a time. On initialization the sub-model picks the
 * first game mode that matches and subscribes the recalculation for it; this runs when the player
 * moves and, depending on the mode, when the leader, flag owner or collectors change or
 * FollowTarget is called. Each recalculation stores a target type and a distance relative to the
 * player, where zero means that there is no marker. The view model turns the distance into a
 * direction and a visibility, and its coroutine eases the arrow towards that direction frame by
 * frame.
 */
using System.Collections.Specialized;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Core.Rx;
using Engine;
using Engine.Hosting;
using Game.Client.Fight.Actors.Activatables;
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

/// <summary>The target of the marker.</summary>
public enum MainHUDMarkersType
{
    /// <summary>
    /// The numbers are shared with MatchHintType, which is cast from this enum, and the names
    /// become part of MarkerGroupId, for example LeaderRoot. Changing either affects those uses.
    /// </summary>
    Leader = 0,
    Collector = 1,
    LamaBase = 2,
    Lama = 3,
    Flag = 4,
    FlagBox = 5,
}

/// <summary>Chooses where the current player should go next. Updated when the player or the target moves.</summary>
public sealed partial class MainHUDMarkersSubModel(IRxZaridoroFacade rxZaridoroFacade, ILogger log) : SubModelBase<MainHUDMarkersSubModel>(log)
{
    private IRxBattleForKroblesGameMode? _battle;
    private IRxFlagCaptureGameMode? _flagCapture;
    private IRxPlayer _player = null!;
    private IRxPulledCollectorGoalZone? _goalZone;
    /// <summary>
    /// Set only in the llama and hot spot modes, whose recalculations compare teams.
    /// </summary>
    private byte _teamId;
    /// <summary>
    /// Stays null in the hot spot mode and in modes without a marker, where FollowTarget does
    /// nothing.
    /// </summary>
    private Action? _followTarget;

    [Observable] public partial MainHUDMarkersType MarketType { get; private set; }

    /// <summary>The distance from the current player to the target, in units.</summary>
    [Observable] public partial Vector2 MarkerDistance { get; private set; }

    /// <summary>Updates the distance to targets that move while the current player stands still, such as leaders and llamas.</summary>
    public void FollowTarget() => _followTarget?.Invoke();

    protected override void OnInitialize()
    {
        base.OnInitialize();
        _player = rxZaridoroFacade.GetCurrentPlayer()!;
        if (rxZaridoroFacade.TryGetGameMode(out _battle))
        {
            _followTarget = RecalculateMarkerPosition_BattleForKrobles;
            CompositeDisposable.Follow(_battle, mode => mode.LeaderId, _ => RecalculateMarkerPosition_BattleForKrobles());
            _battle.CollectorPositions.CollectionChanged += OnCollectorPositionChanged;
            // Distances are relative to the player, so a step changes them even if the target
            // stands still.
            CompositeDisposable.Follow(_player, player => player.Position, _ => RecalculateMarkerPosition_BattleForKrobles());
        }
        else if (rxZaridoroFacade.TryGetGameMode<IRxCoopLamaGameMode>(out _))
        {
            _followTarget = RecalculateMarkerPosition_CoopLama;
            _teamId = rxZaridoroFacade.GetCurrentPlayerTeamId();
            CompositeDisposable.Follow(_player, player => player.Position, _ => RecalculateMarkerPosition_CoopLama());
        }
        else if (rxZaridoroFacade.TryGetGameMode(out _flagCapture))
        {
            _followTarget = RecalculateMarkerPosition_FlagCapture;
            _flagCapture.When(mode => mode.FlagOwnerId).Subscribe(_ => RecalculateMarkerPosition_FlagCapture()).AddTo(CompositeDisposable);
            CompositeDisposable.Follow(_player, player => player.Position, _ => RecalculateMarkerPosition_FlagCapture());
        }
        else if (rxZaridoroFacade.TryGetGameMode<IRxCoopHotSpotGameMode>(out _))
        {
            _teamId = rxZaridoroFacade.GetCurrentPlayerTeamId();
            CompositeDisposable.Follow(_player, player => player.Position, _ => RecalculateMarkerPosition_CoopHotSpot());
        }
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        // This handler is attached directly to the collection and not through CompositeDisposable,
        // so it has to be detached by hand. In other modes _battle is null and nothing was
        // attached.
        if (_battle is not null)
            _battle.CollectorPositions.CollectionChanged -= OnCollectorPositionChanged;
    }

    private void OnCollectorPositionChanged(object? sender, NotifyCollectionChangedEventArgs change) => RecalculateMarkerPosition_BattleForKrobles();

    private void RecalculateMarkerPosition_BattleForKrobles()
    {
        // Another player in the lead comes first, then a flag on the ground. Collectors are the
        // target only if neither exists, for example while the current player leads.
        if (TryFindLeaderOrFlag(_battle!.LeaderId, out var distance))
        {
            Set(MainHUDMarkersType.Leader, distance);
            return;
        }
        var nearest = new Nearest(_player.Position);
        for (var i = 0; i < _battle.CollectorPositions.Count; i++)
            nearest.Try(_battle.CollectorPositions[i]);
        Set(MainHUDMarkersType.Collector, nearest.Distance);
    }

    private void RecalculateMarkerPosition_FlagCapture()
    {
        if (TryFindLeaderOrFlag(_flagCapture!.FlagOwnerId, out var distance))
        {
            Set(MainHUDMarkersType.Flag, distance);
            return;
        }
        var nearest = new Nearest(_player.Position);
        foreach (var box in _player.Entity!.GetAll<ActivatableObject>())
        {
            // Other activatable objects are skipped, as are those without tags, for which the
            // comparison with true fails.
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
        // Hot spots have no marker type of their own. MainHUDHintsSubModel turns Collector into
        // HotSpot in this mode.
        Set(MainHUDMarkersType.Collector, nearest.Distance);
    }

    /// <summary>Whether the current player's team hasn't finished this hot spot yet.</summary>
    private bool IsOpen(int spotId)
    {
        foreach (var score in _player.Entity!.GetAll<HotSpotCollectorTeamScore>())
        {
            if (score.CollectorId == spotId && score.TeamId == _teamId && !score.IsDone)
                return true;
        }
        // A spot without a score entry for the team also counts as not open.
        return false;
    }

    private void RecalculateMarkerPosition_CoopLama()
    {
        if (rxZaridoroFacade.GetPulledCollector() is not { } lama)
        {
            // Zero hides the arrow, since IsOutside is false for it, and lets the hints look for a
            // target of their own. MarketType keeps its last value.
            MarkerDistance = default;
            return;
        }
        // Looked up again on each call until a zone is found, then kept.
        _goalZone ??= rxZaridoroFacade.GetPlayerTeamCollectorGoalZone(_teamId);
        // The llama must be collecting for this team, and either the current player leads it or it
        // moves faster than 1. With a teammate in the lead, a speed of 1 still points to the
        // llama, while 1.5 points to the base.
        var isComingHome = lama.IsCollecting && lama.OwnerTeamId == _teamId && (_player.IsCollectorLead || lama.MovementSpeed > 1);
        if (isComingHome && _goalZone is not null)
            Set(MainHUDMarkersType.LamaBase, _goalZone.Position - _player.Position);
        else
            Set(MainHUDMarkersType.Lama, lama.Position - _player.Position);
    }

    /// <summary>Finds the player who leads or has the flag. If that is nobody or the current player, finds a flag on the ground.</summary>
    private bool TryFindLeaderOrFlag(byte ownerId, out Vector2 distance)
    {
        // The current player is excluded because the distance to oneself would be zero and lead
        // nowhere. An id without a player falls through to the flags as well.
        if (ownerId != rxZaridoroFacade.GetCurrentPlayerId() && rxZaridoroFacade.GetPlayer(ownerId) is { } owner)
        {
            distance = owner.Position - _player.Position;
            return true;
        }
        foreach (var pickup in _player.Entity!.GetAll<Pickup>())
        {
            if (!pickup.Enabled || pickup.PickupDef.ResourceType != ArenaResourceType.Flag)
                continue;
            // Takes the first enabled flag in the order of the entities, without comparing
            // distances.
            distance = pickup.Position - _player.Position;
            return true;
        }
        distance = default;
        return false;
    }

    /// <summary>
    /// The type is assigned before the distance, so code notified of a new distance already reads
    /// the matching type.
    /// </summary>
    private void Set(MainHUDMarkersType type, Vector2 distance) => (MarketType, MarkerDistance) = (type, distance);
}

/// <summary>The marker: an arrow at the edge of the screen, visible while the target is outside of it.</summary>
public sealed partial class MainHUDMarkersSubViewModel(ICoroutineManager coroutineManager, MainHUDMarkersSubModel model, ILogger log)
    : SubViewModelBase<MainHUDMarkersSubModel, MainHUDMarkersSubViewModel>(model, log)
{
    /// <summary>Half of the usual visible height, in units. Very wide windows show less, and some characters see more.</summary>
    private const float CameraSize = 3.3f;

    private const float InterpolationTime = 0.33f;

    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private Numerics.Vector2 _targetDirection;

    [Observable] public partial bool IsVisible { get; private set; }

    public string MarkerGroupId => $"{Model.MarketType}Root";

    [Observable] public partial Numerics.Vector2 MarkerNormalizedPosition { get; private set; }

    /// <summary>The rotation of the arrow, whose picture points down, in degrees.</summary>
    [Observable] public partial Numerics.Vector3 MarkerEulerAngles { get; private set; }

    /// <summary>Whether a target at this distance is outside of the screen.</summary>
    internal static bool IsOutside(Vector2 distance) =>
        Math.Abs(distance.x) >= (float)GameWindow.Width / GameWindow.Height * CameraSize || Math.Abs(distance.y) >= CameraSize;

    protected override void OnInitialize()
    {
        base.OnInitialize();
        Model.CompositeDisposable.Follow(Model, markers => markers.MarkerDistance, UpdateTargetDistance);
        coroutineManager.RunCoroutine(InterpolationCoroutine(), _coroutineTag);
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        coroutineManager.KillCoroutines(_coroutineTag);
    }

    /// <summary>Returns the rotation of an arrow whose picture points down, in degrees.</summary>
    internal static Numerics.Vector3 FindAngles(Numerics.Vector2 direction) =>
        new(0f, 0f, direction.Length() < 1e-15f ? 0f : MathF.Atan2(direction.X, -direction.Y) * 180f / MathF.PI);

    private void UpdateTargetDistance(Vector2 distance)
    {
        _targetDirection = distance.normalized.ToVellum();
        // In a 16:9 window the limit to the side is about 5.87 units (1.78 × 3.3), so a target 5
        // units to the right hides the arrow and one 6 units away shows it.
        IsVisible = IsOutside(distance);
    }

    private IEnumerator<YieldData> InterpolationCoroutine()
    {
        while (true)
        {
            var share = Math.Clamp(Time.DeltaTime / InterpolationTime, 0f, 1f);
            // Covers a share of the remaining way per frame: a frame of 0.033 seconds moves the
            // arrow by a tenth of the gap. The clamp keeps a frame longer than InterpolationTime
            // from overshooting the target.
            var position = MarkerNormalizedPosition + share * (_targetDirection - MarkerNormalizedPosition);
            MarkerNormalizedPosition = position;
            // Uses the eased position and not the target direction, so that the arrow turns in
            // step with its movement. A position of (0, -1) gives 0 degrees and (1, 0) gives 90.
            MarkerEulerAngles = FindAngles(position);
            yield return 0f;
        }
    }
}
