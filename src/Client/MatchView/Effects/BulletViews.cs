/*
 * Shows one client bullet at a time, with its movement and explosion. SetModel creates the
 * graphics on first use through Prepare, takes the bullet as Model and activates the view; the
 * listeners from Rules then follow that model. Straight bullets are placed at VisualPosition,
 * while ballistic ones turn OnCurvePosition into a point on a path computed beforehand. When the
 * model is destroyed, the view hides, and the sealed classes pass themselves to OnViewLiveTimeEnd,
 * after which SetModel can give them the next bullet.
 */
using System.Numerics;
using Engine;
using Game.Client.Vellum.GameViewEvents.Weapons;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities;
using Game.Common.Fight.WeaponSystem;
using Game.Common.Fight.WeaponSystem.BulletSystem.ClientBullets;
using KrobleView.BezierCurves;
using KrobleView.MatchView.Effects;
using Screens.Events;
using Screens.Pools;

namespace KrobleView.MatchView.Bullets.BulletViews;

/// <summary>Base class of pooled views that show bullets with the same graphics, one after another, and their explosions.</summary>
public abstract partial class BaseBulletView<TModel> : View<TModel>, IPoolableViewWithModel<TModel>, IPoolableEntity
    where TModel : BaseClientBullet
{
    private EffectPicture? _body;

    [Tracked, Authored(false)] public partial ZaridoroEffectViewProvider ZaridoroEffectViewProvider { get; set; }

    [Authored(false)]
    public IWeaponDefHolder WeaponDefHolder { get; private set; } = null!;

    [Authored(false)]
    public ICameraShakeManager CameraShakeManager { get; private set; } = null!;

    [Authored(false)]
    public bool IsNeedActivate { get; set; }

    [Authored(false)]
    public string ViewResourceId { get; private set; } = "";

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(view => view.Model!.Explode).Called(position => Explode(position.ToVellum()));
    }

    /// <summary>Creates the graphics, which stay the same for all bullets that the view shows.</summary>
    public virtual void Prepare(string resourceId)
    {
        // SetModel comes through here for each bullet, but the graphics are built just once. The
        // view keeps the resource id of its first bullet, and a different one passed later has no
        // effect.
        if (_body is not null)
            return;
        (ViewResourceId, Graphics) = (resourceId, Transform);
        _body = new EffectPicture(Resources, resourceId, Transform);
        SceneObject.SetActive(false);
    }

    /// <summary>
    /// Prepare comes first because it creates _body. The scene object becomes active only once
    /// Model and the rim colour belong to the new bullet.
    /// </summary>
    public virtual void SetModel(TModel model)
    {
        ArgumentNullException.ThrowIfNull(model);
        Prepare(model.GetBulletResourceId());
        _body!.IsOthers = !this.NetPlayerIsCurrent(model.OwnerNetId);
        Model = model;
        SceneObject.SetActive(true);
        _body.Play(model.BulletGraphicsScale, SortingLayer.Bullets);
    }

    public void Dispose()
    {
    }

    /// <summary>Turns the graphics without the view. A zero direction is ignored.</summary>
    protected void PointTo(Vector2 direction)
    {
        if (direction != default)
            _body!.PointTo(direction);
    }

    /// <summary>Moves the graphics relative to the view.</summary>
    protected void Shift(Vector2 offset) => _body!.Transform.LocalPosition = new Vector3(offset, 0f);

    protected override void OnModelDestroyed() => Hide();

    protected virtual void Hide() => SceneObject.SetActive(false);

    protected virtual void Explode(Vector2 position)
    {
        if (Model is not { } bullet)
            return;
        ZaridoroEffectViewProvider.CreateParticleExplosionEffect(
            position, bullet.BulletGraphicsExplosionScale, bullet.BulletGraphicsExplosionAnimationResourceId, null);
        var weapon = WeaponDefHolder.GetWeaponDefById(bullet.ParentWeaponId);
        if (weapon.AttackTypesFlag.HasFlag(WeaponDef.AttackTypes.AOEAttack))
            new GameViewEventBulletHit(weapon.SoundPostfixForClient + "/BulletHit", new Vector3(position, 0f)).Publish();
        // The strength is lowered as a number, hence the casts: for another player's bullet, 3
        // becomes 1, and 1 becomes 0 instead of -1.
        var shake = (int)bullet.BulletExplosionCameraShake;
        // Explosions of other players' bullets shake the camera less.
        if (!this.NetPlayerIsCurrent(bullet.OwnerNetId))
            shake = Math.Max(0, shake - 2);
        CameraShakeManager.Shake((WeaponSkinDef.CameraShakeType)shake, position);
    }
}

public abstract partial class StraightBulletView<TModel> : BaseBulletView<TModel>
    where TModel : ClientStraightforwardBullet
{
    // Bullets start at the position of their owner, but are drawn from the muzzle on.
    private const float MuzzleDistance = 0.95f;

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(view => view.Model != null ? view.Model.VisualPosition : (Game.Common.Base.Vector2?)null).BindToValue(position =>
        {
            if (position is { } current)
                Place(current.ToVellum());
        });
    }

    /// <summary>
    /// The base call must come first: LeaveMuzzle reads Model, and Play sets a uniform scale, which
    /// would undo the mirroring that PointTo applies to bullets flying left.
    /// </summary>
    public override void SetModel(TModel model)
    {
        base.SetModel(model);
        Place(model.StartPosition.ToVellum());
        PointTo(model.Velocity.ToVellum());
    }

    /// <summary>
    /// Moved like the graphics, so that a bullet that hits right in front of its owner bursts where
    /// it was drawn.
    /// </summary>
    protected override void Explode(Vector2 position) => base.Explode(LeaveMuzzle(position));

    private void Place(Vector2 position)
    {
        Transform.Position = new Vector3(position, 0f);
        Shift(LeaveMuzzle(position) - position);
    }

    /// <summary>
    /// Pushes a position along the velocity by what is left of MuzzleDistance. After 0.3 units of
    /// flight, 0.65 are left, so the bullet is drawn 0.95 from its start; from 0.95 units on, the
    /// position is returned unchanged.
    /// </summary>
    private Vector2 LeaveMuzzle(Vector2 position)
    {
        // Normalizing a zero velocity would give NaN coordinates, so bullets without a positive
        // Speed keep their position.
        if (Model is not { Speed: > 0f } shot)
            return position;
        var left = MuzzleDistance - Vector2.Distance(position, shot.StartPosition.ToVellum());
        return left > 0f ? position + Vector2.Normalize(shot.Velocity.ToVellum()) * left : position;
    }
}

public sealed partial class StraightforwardBulletView : StraightBulletView<ClientStraightforwardBullet>, IManagedPoolableView<StraightforwardBulletView>
{
    [Tracked, Authored(false)] public partial Signal<StraightforwardBulletView> OnViewLiveTimeEnd { get; set; }

    protected override void OnModelDestroyed()
    {
        // Hidden before the signal, because a handler may give the view a new bullet at once, and
        // hiding it afterwards would make that one invisible.
        base.OnModelDestroyed();
        OnViewLiveTimeEnd.Call(this);
    }
}

public sealed partial class CumulativeBulletView : StraightBulletView<ClientCumulativeBullet>, IManagedPoolableView<CumulativeBulletView>
{
    [Tracked, Authored(false)] public partial Signal<CumulativeBulletView> OnViewLiveTimeEnd { get; set; }

    protected override void OnModelDestroyed()
    {
        base.OnModelDestroyed();
        OnViewLiveTimeEnd.Call(this);
    }
}

/// <summary>Shows a bullet that flies in an arc over everything in its way.</summary>
public sealed partial class BallisticBulletView : BaseBulletView<ClientBallisticBullet>, IManagedPoolableView<BallisticBulletView>
{
    private const float ArcHeight = 4f;

    private const string LandingName = "landing";
    private const string ShadowName = "shadow";

    /// <summary>
    /// The sampled points of the line give the position, and the curve, with the same control
    /// points, gives the direction of flight. Both are refilled for each bullet.
    /// </summary>
    private readonly LineWithControl _line = new();
    private readonly QuadraticBezier2 _curve = new();
    private BulletExplosionContainer? _landing;
    private BulletExplosionContainer? _shadow;

    [Tracked, Authored(false)] public partial Signal<BallisticBulletView> OnViewLiveTimeEnd { get; set; }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(view => view.Model != null ? view.Model.OnCurvePosition : (float?)null).BindToValue(share =>
        {
            if (share is { } flown)
                Place(flown);
        });
    }

    public override void Prepare(string resourceId)
    {
        base.Prepare(resourceId);
        _landing ??= CreateOnGround(LandingName);
        _shadow ??= CreateOnGround(ShadowName);

        BulletExplosionContainer CreateOnGround(string name)
        {
            var container = this.Create<BulletExplosionContainer>(container => container.BulletGraphicsName = name);
            container.SceneObject.SetActive(false);
            return container;
        }
    }

    public override void SetModel(ClientBallisticBullet model)
    {
        ArgumentNullException.ThrowIfNull(model);
        // The path is replaced before base.SetModel assigns Model, so that a Place caused by the
        // new model can't use the points of the previous bullet.
        _line.UpdateFromParametricBezier(
            PerkCurveHelper.CreateParametricBezier2(model.StartPosition.ToVellum(), model.TargetPosition.ToVellum(), 0f, ArcHeight),
            PerkCurveHelper.DefaultBezierSpacing);
        (_curve.C0, _curve.C1, _curve.C2) = (_line.Control[0], _line.Control[1], _line.Control[2]);
        base.SetModel(model);
        // Moves the shadow to the start before it becomes visible; otherwise it could show up
        // where the last flight ended.
        Place(0f);
        _shadow!.SceneObject.SetActive(true);
        MarkLanding(model);
    }

    public override void OnFinish()
    {
        foreach (var container in new[] { _landing, _shadow })
        {
            if (container.IsAlive())
                container!.DestroySelf();
        }
        base.OnFinish();
    }

    protected override void OnModelDestroyed()
    {
        base.OnModelDestroyed();
        OnViewLiveTimeEnd.Call(this);
    }

    protected override void Hide()
    {
        base.Hide();
        // MarkLanding returns early for weapons without an area, so a mark that wasn't switched
        // off here would reappear with such a bullet.
        _landing!.SceneObject.SetActive(false);
        _shadow!.SceneObject.SetActive(false);
    }

    /// <summary>Marks the landing point in the size of the explosion, and in different colours for own bullets and those of others.</summary>
    private void MarkLanding(ClientBallisticBullet model)
    {
        // A weapon without AoeSize gives the default of zero and gets no mark. For the others, the
        // scale is half the size: 3 becomes 1.5.
        var size = WeaponDefHolder.GetWeaponDefById(model.ParentWeaponId).AttributeBaseValues.GetValueOrDefault(AttributeType.WeaponAoeSize);
        if (size <= 0f)
            return;
        _landing!.Transform.Position = new Vector3(model.TargetPosition.ToVellum(), 0f);
        _landing.Transform.LocalScale = new Vector3(size / 2f);
        _landing.SkeletonAnimation!.SetSkin(this.NetPlayerIsCurrent(model.OwnerNetId) ? "own" : "others");
        _landing.SceneObject.SetActive(true);
        var animations = _landing.AnimationContainerController;
        animations.PlayOnce("appear", 0, returnToSetupPose: false, onStop: _ => animations.SwitchTo("idle"));
    }

    private void Place(float flown)
    {
        // Without points, Math.Clamp would get a maximum of -1, below its minimum of 0, and throw.
        var count = _line.Positions.Count;
        if (count == 0)
            return;
        // Picks the nearest sampled point: with 21 points, a share of 0.52 gives 10.4 and so index
        // 10. Shares below 0 or above 1 end up at the first or last point.
        var index = Math.Clamp((int)MathF.Round(flown * (count - 1)), 0, count - 1);
        Transform.Position = new Vector3(_line.Positions[index], 0f);
        // The shadow ignores the arc and moves on the straight line between the two ends of the
        // path.
        _shadow!.Transform.Position = Vector3.Lerp(new Vector3(_line.Positions[0], 0f), new Vector3(_line.Positions[^1], 0f), Math.Clamp(flown, 0f, 1f));
        PointTo(_curve.Tangent(flown));
    }
}
