using System.Numerics;
using Engine;
using Game.Client.Fight.PerkSystem.PerksGameNodes;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities;
using Game.Common.Fight.Actors;
using Game.Common.Fight.PerkSystem;
using KrobleView.BezierCurves;
using KrobleView.MatchView.Bullets;
using KrobleView.MatchView.Effects;
using KrobleView.Services;
using KrobleView.Utils;
using Color = Engine.Graphics.Color;

namespace KrobleView.MatchView;

/// <summary>Shows the launch of a player's perk: the target area, and the flight to it.</summary>
public sealed partial class PerkView : View
{
    private const string PerkFlyingResourceId = "fxs_prefabs_battle_perk";
    private const string PerkFinResourceId = "fxs_prefabs_battle_perk_fin";

    // Launches of at most this many ticks are over before anything could be visible.
    private const int MaxInvisibleTicks = 2;
    private const int TickMs = 100;
    private const float FlyingScale = 0.4f;

    // Flights of at least this duration are interpolated, since they would visibly jump from point to point of the path.
    private const int SmoothFlightMs = 500;

    // Thrown perks start at the height of the hands and fly in an arc. Others move straight along the ground.
    private const float HandHeight = 1.3f;
    private const float ArcHeight = 4f;

    private readonly LineWithControl _line = new();
    private readonly TargetLinearInterpolator _positionInterpolator = new();
    private readonly SmoothLinearInterpolator _timeInterpolator = new() { TargetValue = 1f };
    private EffectPicture _fin = null!;
    private EffectPicture _flying = null!;
    private EffectPicture? _cast;
    private PerkDef? _perk;
    private bool _isPerkFlying;
    private bool _isFlightSeen;
    private bool _isFinOnOwner;
    private bool _isCastOnOwner;
    private bool _isLaunched;

    [Tracked, Authored(false)] public partial IPerkOwner? PlayerPerkOwner { get; set; }

    [Tracked, Authored(false)] public partial ZaridoroEffectViewProvider EffectViewProvider { get; set; }

    [Authored(false)]
    public Transform PlayerViewTransform { get; set; } = null!;

    [Authored(false)]
    public IPlayerTeamInfoService PlayerTeamInfoService { get; private set; } = null!;

    /// <summary>Returns the id of the effect that shows the perk itself until it takes effect.</summary>
    public static string GetCastId(PerkDef perk) => $"fxs_prefabs_battle_perk_{perk?.Name}";

    /// <summary>Returns the id of the effect that is shown in the target area when the perk takes effect.</summary>
    public static string GetAreaId(PerkDef perk) => GetCastId(perk) + "_area";

    public override void OnStart()
    {
        base.OnStart();
        _fin = new EffectPicture(Resources, PerkFinResourceId, Transform);
        _fin.Clear();
        _flying = new EffectPicture(Resources, PerkFlyingResourceId, Transform);
        _flying.Clear();
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For<PerkLaunchClientDTO>().On(launch => launch.InLaunching).BindToValueFrom(OnLaunch);
    }

    protected override void Update()
    {
        if (_isFinOnOwner)
            _fin.Transform.Position = PlayerViewTransform.Position;
        if (_isCastOnOwner)
            _cast!.Transform.Position = PlayerViewTransform.Position;
        if (!_isPerkFlying)
            return;
        var last = _line.Positions.Count - 1;
        var index = (int)(_timeInterpolator.ProcessInterpolate() * last);
        var position = new Vector3(_line.Positions[index], 0f);
        if (index > 0)
            PointTo(_line.Positions[index] - _line.Positions[index - 1]);
        var isSmooth = _timeInterpolator.DeltaMs >= SmoothFlightMs;
        Place(isSmooth ? _positionInterpolator.Interpolate(position) : position);
        // At the end of its path, the perk stays there until it takes effect.
        _isPerkFlying = index < last || (isSmooth && !_positionInterpolator.IsInterpolated);
    }

    private void OnLaunch(PerkLaunchClientDTO launch, bool isLaunching)
    {
        if (PlayerPerkOwner is not { } owner || owner.PlayerNetId != launch.ApplierEntityPlayerId)
            return;
        if (!isLaunching)
        {
            End();
            return;
        }
        var def = BaseDataFacade.Instance.PerkDefs[launch.DefPerkId];
        if (def.AnimationTicks > MaxInvisibleTicks && owner[0] is { } perk)
            Begin(owner, perk, def, launch.Target.ToVellum());
    }

    private void Begin(IPerkOwner owner, IPlayerPerkEntity perk, PerkDef def, Vector2 target)
    {
        if (_perk != def)
        {
            if (_cast is not null)
                _cast.Transform.SceneObject.Destroy();
            (_perk, _cast) = (def, new EffectPicture(Resources, GetCastId(def), Transform));
        }
        var isThrown = perk.AimingType == AimingType.InPointRelease;
        var from = PlayerViewTransform.Position2d();
        // The target is a direction, except for thrown perks.
        var to = isThrown ? target : from + target * perk.Distance;
        _isLaunched = true;
        _isFinOnOwner = def.AimingType == AimingType.InOwnerActor;
        _fin.IsOthers = !PlayerTeamInfoService.IsTeammate(owner.PlayerNetId);
        _fin.Transform.Position = new Vector3(_isFinOnOwner ? from : to, 0f);
        _fin.Play(perk.Radius, SortingLayer.Traps);
        // Perks that hit a sector are drawn around their owner, too.
        _isCastOnOwner = _isFinOnOwner || def.AimingType is AimingType.InSectorRelease or AimingType.InSectorHold;
        _cast!.Transform.Position = new Vector3(from, 0f);
        _cast.Play(1f, SortingLayer.Bullets);
        _cast.PointTo(_isCastOnOwner ? Vector2.UnitX : to - from);
        (_isPerkFlying, _isFlightSeen) = (perk.AimingType != AimingType.InOwnerActor, false);
        _flying.Clear();
        if (!_isPerkFlying)
            return;
        if (Color.TryParseHtml(perk.FlyingEffectColor, out var color))
            _flying.Color = color;
        _flying.Transform.Position = new Vector3(from, 0f);
        _positionInterpolator.SetTargetValue(new Vector3(from, 0f));
        _positionInterpolator.SetChangingSpeedInMs((int)(Time.DeltaTime * 1000f));
        _timeInterpolator.SetTargetMsDelta(def.AnimationTicks * TickMs);
        _line.UpdateFromParametricBezier(
            PerkCurveHelper.CreateParametricBezier2(from, to, isThrown ? HandHeight : 0f, isThrown ? ArcHeight : 0f), PerkCurveHelper.DefaultBezierSpacing);
    }

    private void PointTo(Vector2 direction)
    {
        if (!_isFlightSeen)
            _flying.Play(FlyingScale, SortingLayer.Bullets);
        _isFlightSeen = true;
        _flying.PointTo(direction);
        if (!_isCastOnOwner)
            _cast!.PointTo(direction);
    }

    private void Place(Vector3 position)
    {
        _flying.Transform.Position = position;
        if (!_isCastOnOwner)
            _cast!.Transform.Position = position;
    }

    private void End()
    {
        if (_perk is null || !_isLaunched)
            return;
        // If the owner dies, perks around them end without hurting anybody.
        if (!_isFinOnOwner || PlayerPerkOwner is not IActor { IsDead: true })
            EffectViewProvider.CreateParticleExplosionEffect(_fin.Transform.Position2d(), 1f, GetAreaId(_perk), null);
        _isPerkFlying = false;
        _isFinOnOwner = false;
        _isCastOnOwner = false;
        _isLaunched = false;
        _cast!.Stop();
        _flying.Clear();
        _fin.Clear();
    }
}
