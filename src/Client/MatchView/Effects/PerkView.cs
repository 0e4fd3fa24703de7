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

namespace KrobleView.MatchView;

/// <summary>Shows where the perk of a player will land, how large it will be there, and how it gets there.</summary>
public sealed partial class PerkView : View
{
    private const string PerkFinResourceId = "fxs_prefabs_battle_perk_fin";

    // Shorter launches are over before anything could be seen.
    private const int MinimalAnimationTicksForVisualisation = 2;
    private const int TickMs = 100;

    // From point to point such long flights would be seen to jump.
    private const int SmoothFlightMs = 500;

    // What is thrown leaves the hands and goes over everything; the rest goes straight along the ground.
    private const float HandHeight = 1.3f;
    private const float ArcHeight = 4f;

    private readonly LineWithControl _line = new();
    private readonly TargetLinearInterpolator _positionInterpolator = new();
    private readonly SmoothLinearInterpolator _timeInterpolator = new() { TargetValue = 1f };
    private EffectPicture _fin = null!;
    private EffectPicture? _flying;
    private PerkDef? _perk;
    private bool _isPerkFlying;
    private bool _isOnOwner;
    private bool _isLaunched;

    [Tracked, Authored(false)] public partial IPerkOwner? PlayerPerkOwner { get; set; }

    [Tracked, Authored(false)] public partial ZaridoroEffectViewProvider EffectViewProvider { get; set; }

    /// <summary>Where he pointed when he launched it last.</summary>
    [Authored(false)]
    public Vector2 Direction { get; private set; } = Vector2.UnitX;

    [Authored(false)]
    public Transform PlayerViewTransform { get; set; } = null!;

    [Authored(false)]
    public IPlayerTeamInfoService Teams { get; private set; } = null!;

    /// <summary>Reaches out from its owner to one side.</summary>
    public static bool IsSector(AimingType aimingType) => aimingType is AimingType.InSectorRelease or AimingType.InSectorHold;

    /// <summary>What flies to where the perk is wanted.</summary>
    public static string GetCastId(PerkDef perk) => $"fxs_prefabs_battle_perk_{perk?.Name}";

    /// <summary>What happens there.</summary>
    public static string GetAreaId(PerkDef perk) => GetCastId(perk) + "_area";

    public override void OnStart()
    {
        base.OnStart();
        _fin = new EffectPicture(Resources, PerkFinResourceId, Transform);
        _fin.Clear();
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For<PerkLaunchClientDTO>().On(launch => launch.InLaunching).BindToValueFrom(OnLaunch);
    }

    protected override void Update()
    {
        if (_isOnOwner)
            (_fin.Transform.Position, _flying!.Transform.Position) = (PlayerViewTransform.Position, PlayerViewTransform.Position);
        if (!_isPerkFlying)
            return;
        var last = _line.Positions.Count - 1;
        var index = (int)(_timeInterpolator.ProcessInterpolate() * last);
        var place = new Vector3(_line.Positions[index], 0f);
        if (index > 0)
            _flying!.Transform.Head(_line.Positions[index] - _line.Positions[index - 1]);
        var isSmooth = _timeInterpolator.DeltaMs >= SmoothFlightMs;
        _flying!.Transform.Position = isSmooth ? _positionInterpolator.Interpolate(place) : place;
        // It waits there until the perk takes effect.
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
        if (def.AnimationTicks > MinimalAnimationTicksForVisualisation && owner[0] is { } perk)
            Begin(owner, perk, def, launch.Target.ToVellum());
    }

    private void Begin(IPerkOwner owner, IPlayerPerkEntity perk, PerkDef def, Vector2 target)
    {
        if (_perk != def)
        {
            if (_flying is not null)
                _flying.Transform.SceneObject.Destroy();
            (_perk, _flying) = (def, new EffectPicture(Resources, GetCastId(def), Transform));
        }
        var isThrown = perk.AimingType == AimingType.InPointRelease;
        var from = PlayerViewTransform.Position2d();
        // A direction, unless it is a point.
        var to = isThrown ? target : from + target * perk.Distance;
        if (!isThrown && target != default)
            Direction = Vector2.Normalize(target);
        _isOnOwner = def.AimingType == AimingType.InOwnerActor || IsSector(def.AimingType);
        _isLaunched = true;
        _isPerkFlying = !_isOnOwner;
        _fin.IsOthers = !Teams.IsTeammate(owner.PlayerNetId);
        _fin.Transform.Position = new Vector3(_isOnOwner ? from : to, 0f);
        // A circle would promise too much.
        if (!IsSector(def.AimingType))
            _fin.Play(perk.Radius, SortingLayer.Traps);
        _flying!.Transform.Position = new Vector3(from, 0f);
        _flying.Play(1f, SortingLayer.Bullets);
        if (_isOnOwner)
            return;
        _flying.Transform.Head(to - from);
        _positionInterpolator.SetTargetValue(new Vector3(from, 0f));
        _positionInterpolator.SetChangingSpeedInMs((int)(Time.DeltaTime * 1000f));
        _timeInterpolator.SetTargetMsDelta(def.AnimationTicks * TickMs);
        _line.UpdateFromParametricBezier(
            PerkCurveHelper.CreateParametricBezier2(from, to, isThrown ? HandHeight : 0f, isThrown ? ArcHeight : 0f), PerkCurveHelper.DefaultBezierSpacing);
    }

    private void End()
    {
        if (_perk is null || !_isLaunched)
            return;
        EffectViewProvider.CreateParticleExplosionEffect(_fin.Transform.Position2d(), 1f, GetAreaId(_perk), null);
        (_isPerkFlying, _isOnOwner, _isLaunched) = (false, false, false);
        _flying!.Stop();
        _fin.Stop();
    }
}
