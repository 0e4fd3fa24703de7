/*
 * Draws golden arcs between the sender and the receiver of krobles. Update asks the subclass for
 * the two ends, hides the line when there are none, and rebuilds the curve only when an end has
 * moved. The base class holds the line renderer, the point buffer and the pooling, while the
 * subclasses supply the ends and the height of the arc above the receiver.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Engine;
using Engine.Graphics;
using Engine.Rendering;
using Game.Client.Fight.Actors;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Fight.Pipes;
using Game.Common.Entities;
using Game.Common.Fight.Helpers;
using KrobleView.BezierCurves;

namespace KrobleView.MatchView.InteractiveObjects;

/// <summary>An arc that shows where krobles are transferred from and to.</summary>
public abstract partial class KroblePipeView<TView, TModel> : View<TModel>, IPoolable<TView>
    where TView : KroblePipeView<TView, TModel>
    where TModel : class, IEntity
{
    private const float Tolerance = 0.0001f;
    private const float MiddleHeight = 4f;
    private const float Spacing = 0.1f;
    private const int LengthSteps = 4;
    private const float Width = 0.07f;

    private static readonly Color Golden = new(1f, 0.84f, 0.25f, 0.55f);

    private readonly List<Vector2> _points = [];
    private LineRenderer _lineRenderer = null!;
    /// <summary>
    /// Starts at a position that no real end has, so the first comparison fails and the first arc
    /// is drawn.
    /// </summary>
    private Vector2 _currentStartPos = new(float.MaxValue);
    private Vector2 _currentEndPos;

    [Tracked, Authored(false)] public partial ModelPool<TView>? Pool { get; set; }

    /// <summary>The height above the receiver at which the arc ends.</summary>
    protected abstract float HighCorrection { get; }

    /// <summary>The ends of the arc, or null while no krobles can be transferred.</summary>
    protected abstract (Vector2 Receiver, Vector2 Sender)? Ends { get; }

    public override void OnStart()
    {
        base.OnStart();
        _lineRenderer = SceneObject.AddComponent<LineRenderer>();
        (_lineRenderer.StartWidth, _lineRenderer.EndWidth) = (Width, Width);
        _lineRenderer.CapVertices = 4;
        (_lineRenderer.StartColor, _lineRenderer.EndColor) = (Golden, Golden);
        SceneObject.SetLayer(SortingLayer.VfxAlphaBlend, 0);
    }

    /// <summary>
    /// Only the visibility changes here. The line and the remembered ends survive the time in the
    /// pool.
    /// </summary>
    public void OnReturningToGame() => SceneObject.SetActive(true);

    public void OnReturningToPool() => SceneObject.SetActive(false);

    protected override void OnModelDestroyed() => this.ReturnToPoolOrDestroy();

    protected override void Update()
    {
        var ends = Ends;
        // Set before the early return, so the line appears and disappears even when its ends are
        // the same as before.
        _lineRenderer.Enabled = ends is not null;
        if (ends is not var (receiver, sender) || (IsSame(receiver, _currentStartPos) && IsSame(sender, _currentEndPos)))
            return;
        (_currentStartPos, _currentEndPos) = (receiver, sender);
        var arch = PerkCurveHelper.CreateParametricBezier2(receiver, sender, HighCorrection, MiddleHeight);
        var length = arch.Length(LengthSteps, 1f);
        // One point for each 0.1 units: an arc 3.05 units long gets 30. At least two are needed,
        // because the loop divides by the count minus one. SetCount doesn't clear the list, so the
        // loop has to write every point.
        CollectionsMarshal.SetCount(_points, (int)Math.Max(2f, length / Spacing));
        // Steps by distance along the arc, from 0 at the first point to the full length at the
        // last, and converts each distance to a curve parameter. This spaces the points evenly.
        for (var i = 0; i < _points.Count; i++)
            _points[i] = arch.Position(arch.Parametrize(length * i / (_points.Count - 1), length));
        // The span looks directly into the list's buffer, so the list must not be resized while it
        // is in use.
        _lineRenderer.SetPositions(CollectionsMarshal.AsSpan(_points));
    }

    /// <summary>Returns the position of an end. For players and their zones, this is that of the player's view, which moves between ticks.</summary>
    protected Vector2 FindEnd(IEntity end, Game.Common.Base.Vector2 position) =>
        (end is StealZone zone ? zone.OwnerPlayer : end as Player) is { } player && this.FindViewOf(player) is { } view
            ? view.Transform.Position2d()
            : position.ToVellum();

    private static bool IsSame(Vector2 a, Vector2 b) => Math.Abs(a.X - b.X) <= Tolerance && Math.Abs(a.Y - b.Y) <= Tolerance;
}

public sealed partial class KrobleReceiverGravePipeView : KroblePipeView<KrobleReceiverGravePipeView, KrobleReceiverGravePipe>
{
    protected override float HighCorrection => 1.3f;

    /// <summary>
    /// The receiver's end follows its view where there is one, while the grave's end comes straight
    /// from the model.
    /// </summary>
    protected override (Vector2 Receiver, Vector2 Sender)? Ends => Model is { Receiver: { CanReceiveKrobles: true } receiver, Grave: { } grave }
        ? (FindEnd(receiver, receiver.Position), grave.Position.ToVellum())
        : null;
}

public sealed partial class SenderToReceiverKroblePipeView : KroblePipeView<SenderToReceiverKroblePipeView, SenderToReceiverKroblePipe>
{
    protected override float HighCorrection => 0.5f;

    /// <summary>
    /// Both sides must be ready: the arc vanishes as soon as one of them can no longer send or
    /// receive.
    /// </summary>
    protected override (Vector2 Receiver, Vector2 Sender)? Ends =>
        Model is { Receiver: { CanReceiveKrobles: true } receiver, Sender: { CanSendKrobles: true } sender }
            ? (FindEnd(receiver, receiver.Position), FindEnd(sender, sender.Position))
            : null;
}
