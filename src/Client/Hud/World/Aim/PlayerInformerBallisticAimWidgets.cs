/*
 * Draws an arc and two circles at its end while a player aims a weapon or a perk. Initialize
 * stores the weapon or perk and calls Begin, while OnInitialize copies range and radius into
 * fields, calls Setup and follows the input. From then on, axis changes go to SetAxis, which moves
 * the circles and rebuilds the arc, and state changes recolour them through SetColors. The base
 * class reads range, radius and colour through abstract properties, so a subclass must fill the
 * fields behind them before it calls Setup. Only the weapon widget fills the second circle after
 * that, to show its aim delay.
 */
using System.Numerics;
using Engine;
using Engine.Graphics;
using Engine.Rendering;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Input;
using KrobleView;
using KrobleView._Zaridoro.Facade.DI;
using KrobleView.BezierCurves;

namespace Client.Hud.World;

/// <summary>The aim of things that are thrown: an arc to the target, and the area that will be hit.</summary>
public abstract class PlayerInformerAimWidgetBallisticBase : PlayerInformerAimWidgetBase
{
    private const float ArcHeight = 4f;
    private const float ArcWidth = 0.06f;
    private const float MinVisibleProgress = 0.0001f;

    /// <summary>
    /// Kept between calls, so that SetAxis can refill the same list each time the aim moves.
    /// </summary>
    private readonly List<Vector2> _positions = [];
    private LineRenderer _lineRenderer = null!;
    private SpriteRenderer _areaRenderer = null!;
    private SpriteRenderer _activatingAreaRenderer = null!;
    private float _targetAreaScale;
    private float _startHeight;

    public Color InactiveColor { get; set; } = Color.Red;

    public float ActiveArcAlpha { get; set; } = 0.8f;

    /// <summary>The distance between the points of the arc.</summary>
    public float BezieSpacing { get; set; } = 0.1f;

    /// <summary>The number of points for measuring the length of the arc.</summary>
    public int BezieSteps { get; set; } = 16;

    protected abstract float Distance { get; }

    protected abstract float Radius { get; }

    /// <summary>Whether the arc starts at the player's hands instead of the feet.</summary>
    protected abstract bool CorrectPlayerHigh { get; }

    protected abstract bool IsLineRendererActive { get; }

    protected abstract Color CurrentColor { get; }

    protected override void Awake()
    {
        _lineRenderer = Add("Arc").AddComponent<LineRenderer>();
        // The points are relative to this widget, so the arc moves with it and SetAxis can start
        // the curve at zero.
        _lineRenderer.UseWorldSpace = false;
        (_lineRenderer.StartWidth, _lineRenderer.EndWidth) = (ArcWidth, ArcWidth);
        _lineRenderer.SortingLayerName = nameof(SortingLayer.VfxAlphaBlend);
        _lineRenderer.CapVertices = 4;
        _areaRenderer = AddArea("Area", "aim_area", 0);
        _activatingAreaRenderer = AddArea("ActivatingArea", "minimap_circle", 1);
    }

    /// <summary>
    /// Needs the renderers from Awake. Radius and start height are cached first because the calls
    /// below read them: SetFillProgress scales by the radius, and SetAxis starts the arc at the
    /// height. A later change of Radius has no effect until Setup runs again.
    /// </summary>
    protected void Setup()
    {
        _targetAreaScale = Radius;
        _startHeight = CorrectPlayerHigh ? PlayerCommon.PlayerTall : 0f;
        // Multiplies the alpha instead of replacing it, so a colour with alpha 0.5 ends up at 0.4
        // with the default factor of 0.8. SetColors leaves this circle alone, so it keeps this
        // colour even while the aim is inactive.
        _activatingAreaRenderer.Color = CurrentColor.WithAlpha(CurrentColor.A * ActiveArcAlpha);
        SetSize(_areaRenderer, _targetAreaScale);
        SetFillProgress(0f);
        SetColors(false);
        SetAxis(Vector2.Zero);
    }

    protected void SetColors(bool isActive)
    {
        (_lineRenderer.StartColor, _lineRenderer.EndColor, _areaRenderer.Color) = isActive
            ? (CurrentColor.WithAlpha(ActiveArcAlpha), CurrentColor.WithAlpha(ActiveArcAlpha), CurrentColor)
            : (InactiveColor, InactiveColor, InactiveColor);
    }

    /// <summary>
    /// Scales the axis by the range: an axis of (0.5, 0) with a distance of 8 puts the target at
    /// (4, 0), relative to this widget.
    /// </summary>
    protected void SetAxis(Vector2 axis)
    {
        var target = axis * Distance;
        _areaRenderer.Transform.Parent!.LocalPosition = new Vector3(target, 0f);
        _activatingAreaRenderer.Transform.Parent!.LocalPosition = new Vector3(target, 0f);
        // The circles have already moved at this point, so a widget without an arc still shows
        // where the hit will be.
        _lineRenderer.Enabled = IsLineRendererActive;
        if (!IsLineRendererActive)
            return;
        var curve = PerkCurveHelper.CreateParametricBezier2(Vector2.Zero, target, _startHeight, ArcHeight);
        var length = 0f;
        var previous = curve.Position(0f);
        // Adds up straight pieces between evenly spaced curve parameters. With 16 steps there are
        // 15 pieces, and the last parameter is 15 / 15 = 1, the end of the curve. BezieSteps must
        // be at least 2 for the length to be more than zero.
        for (var i = 1; i < BezieSteps; i++)
        {
            var next = curve.Position((float)i / (BezieSteps - 1));
            length += Vector2.Distance(previous, next);
            previous = next;
        }
        // A length of 5 with a spacing of 0.1 gives 50 points. The minimum of 2 keeps both ends of
        // a very short arc and prevents a division by zero in count - 1 below.
        var count = (int)Math.Max(2f, length / BezieSpacing);
        _positions.Clear();
        for (var i = 0; i < count; i++)
            _positions.Add(curve.Position(curve.Parametrize(length * i / (count - 1), length)));
        // The span looks directly into the list's storage, so the list must not be changed while
        // the span is being read.
        _lineRenderer.SetPositions(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_positions));
    }

    /// <param name="progress">The progress of the delay before the throw, from 0 to 1.</param>
    protected void SetFillProgress(float progress)
    {
        // Hides the circle at zero progress instead of drawing it with no size. A radius of 3 at
        // progress 0.5 gives a circle with a radius of 1.5.
        _activatingAreaRenderer.Enabled = progress > MinVisibleProgress;
        SetSize(_activatingAreaRenderer, _targetAreaScale * progress);
    }

    /// <summary>
    /// Scales the parent, because the picture's own scale already brings it to a radius of one. The
    /// parent's scale is therefore the radius itself.
    /// </summary>
    private static void SetSize(SpriteRenderer renderer, float radius) => renderer.Transform.Parent!.LocalScale = new Vector3(radius, radius, 1f);

    private SceneObject Add(string name)
    {
        var child = new SceneObject(name);
        child.Transform.SetParent(Transform, keepWorld: false);
        return child;
    }

    /// <summary>Adds a picture with a radius of one unit, below an object that scales it.</summary>
    private SpriteRenderer AddArea(string name, string picture, int order)
    {
        var renderer = new SceneObject("Picture").AddComponent<SpriteRenderer>();
        renderer.Transform.SetParent(Add(name).Transform, keepWorld: false);
        var sprite = SpriteLibrary.Find(picture);
        renderer.Sprite = sprite;
        // Makes the picture 2 units wide and high whatever its size: a sprite of 4 by 4 gets a
        // scale of 0.5. SetSize and SetAxis must only touch the parent, or this correction is
        // lost.
        renderer.Transform.LocalScale = new Vector3(new Vector2(2f) / sprite.Size, 1f);
        (renderer.SortingLayerName, renderer.SortingOrder) = (nameof(SortingLayer.Aim), order);
        return renderer;
    }
}

public sealed class PlayerInformerWeaponBallisticAimWidget : PlayerInformerAimWidgetBallisticBase, IPlayerInformerWeaponAimWidget
{
    private float _distance;
    private float _radius;

    [Authored(false)]
    public IRxWeapon Weapon { get; private set; } = null!;

    protected override float Distance => _distance;

    protected override float Radius => _radius;

    protected override bool CorrectPlayerHigh => false;

    protected override bool IsLineRendererActive => true;

    protected override Color CurrentColor => Color.White;

    public void Initialize(IRxUserInput userInput, IRxWeapon weapon, PlayerInformerWeaponTypes weaponType)
    {
        // Must be set before Begin, because OnInitialize reads it.
        Weapon = weapon;
        Begin(userInput);
    }

    protected override void OnInitialize()
    {
        // AoeSize is used as a diameter, so a size of 3 gives a radius of 1.5.
        var weapon = Weapon.Entity!;
        (_distance, _radius) = (weapon.ShootDistance, weapon.AoeSize * 0.5f);
        // Comes before the subscriptions, so that its reset to a zero axis and inactive colours
        // can't overwrite what they have set.
        Setup();
        CompositeDisposable.Follow(UserInput, input => input.AttackAxis, axis => SetAxis(axis.ToVellum()));
        CompositeDisposable.Follow(UserInput, input => input.AttackAxisState, ShowState);
    }

    protected override void LateUpdate() => SetFillProgress(AimFillSmoothLinearInterpolator.ProcessInterpolate());

    private void ShowState(InputAxisState state)
    {
        SetColors(state is InputAxisState.ManualShootHold or InputAxisState.GoodAiming);
        var delay = Weapon.Entity!.AimDelay * MillisecondsPerTick;
        // The circle fills only while a manual shot is held and the weapon has a delay. Any other
        // state sends it back to 0, where SetFillProgress hides it.
        AimFillSmoothLinearInterpolator.TargetValue = state == InputAxisState.ManualShootHold && delay > 0 ? 1f : 0f;
        AimFillSmoothLinearInterpolator.SetTargetMsDelta(delay);
    }
}

public sealed class PlayerInformerPerkBallisticAimWidget : PlayerInformerAimWidgetBallisticBase, IPlayerInformerPerkAimWidget
{
    private Color _currentColor = Color.White;
    private float _distance;
    private float _radius;

    [Authored(false)]
    public IRxPerk Perk { get; private set; } = null!;

    protected override float Distance => _distance;

    protected override float Radius => _radius;

    protected override bool CorrectPlayerHigh => true;

    /// <summary>
    /// A perk without range takes effect around the player, so only the circles are placed and no
    /// arc is drawn.
    /// </summary>
    protected override bool IsLineRendererActive => _distance > 0.0001f;

    protected override Color CurrentColor => _currentColor;

    public void Initialize(IRxUserInput userInput, IRxPerk perk)
    {
        Perk = perk;
        Begin(userInput);
    }

    protected override void OnInitialize()
    {
        (_distance, _radius) = (Perk.Distance, Perk.Radius);
        if (Color.TryParseHtml(Perk.PerkSkinDef?.FlyingEffectColor, out var color))
            _currentColor = color;
        // Setup copies the colour into the second circle, so the perk's colour has to be known by
        // now. If it can't be parsed, the colour stays white.
        Setup();
        CompositeDisposable.Follow(UserInput, input => input.PerkAxis, axis => SetAxis(axis.ToVellum()));
        CompositeDisposable.Follow(
            UserInput, input => input.PerkAxisState, state => SetColors(state is InputAxisState.GoodAiming or InputAxisState.ManualShootHold));
    }
}
