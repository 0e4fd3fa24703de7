/*
 * Moves the bodies and finds their contacts, in two ways. RecalculatePhysicWorldState moves the
 * types that follow the world's step, collects all touches and raises them at the end;
 * UpdateSeparately moves one player or bullet and raises touches on the way, at the point of
 * contact. Both take a Sweep from a stack for temporary lists and look up static bodies in the
 * grid, but go through moving ones list by list. A touch is raised only on the body being updated,
 * not on the other one. Add and Remove keep the lists and the grid in line.
 */
namespace Game.Common.Fight.PhysicSystem;

/// <summary>
/// The physics of a match: circles that move among static polygons. It is deterministic, hardly allocates memory in a step, and can update a single
/// body. Prediction and replays need that, and no published engine offers it.
/// </summary>
public sealed class PelmarWorldAdapter : IPhysicWorldAdapter
{
    /// <summary>A position outside of every arena, for the bodies of pooled objects.</summary>
    public static readonly Vector2 ParkingPlace = new(100f, 100f);

    // The distance that bodies keep from surfaces, so that rounding errors never move them inside.
    private const float Skin = 0.001f;

    // Moving along walls and round a corner takes three iterations. The others are for crowded places.
    private const int MaxSlides = 5;

    /// <summary>
    /// The share of the velocity that a body keeps in each world step: 10 becomes 9.99. It applies
    /// per step, not per second, and not to separately updated bodies.
    /// </summary>
    private const float Damping = 0.999f;

    private readonly float _timeStep;
    private readonly StaticBodyGrid _statics = new();
    /// <summary>
    /// One list per body type, indexed by the enum's value. Static bodies are in the grid instead,
    /// and _all has both.
    /// </summary>
    private readonly List<PelmarPhysicBodyAdapter>[] _moving = CreateLists();
    private readonly List<PelmarPhysicBodyAdapter> _all = [];
    private readonly Stack<Sweep> _sweeps = new();
    private readonly List<(PelmarPhysicBodyAdapter Source, Contact Contact)> _touches = [];
    private readonly List<Contact> _rayHits = [];
    private readonly List<object> _rayOwners = [];
    private readonly StepGuard _failures = new();
    /// <summary>
    /// True for the whole world step, callbacks included. Separate updates don't check it, so a
    /// callback may still move a single player or bullet.
    /// </summary>
    private bool _isStepping;
    private bool _isDisposed;

    /// <param name="timeStep">The duration of a step in seconds.</param>
    public PelmarWorldAdapter(float timeStep) => _timeStep = timeStep;

    private static ILogger Log => field ??= LogManager.GetLogger<PelmarWorldAdapter>();

    public IPhysicBody CreateCirclePhysicBody(object owner, float circleRadius, Vector2 startPosition, LogicalBodyTypes bodyType) =>
        Add(owner, new BodyShape(circleRadius), startPosition, bodyType);

    public IPhysicBody CreateRectanglePhysicBody(
        object owner, Vector2 size, Vector2 centerPosition, float rotation, LogicalBodyTypes bodyType)
    {
        // The size is half of the extent: (2, 1) gives a rectangle 4 wide and 2 high. The corners
        // are turned before the shape is created, because it computes its bounds from them and has
        // no rotation of its own.
        Vector2[] corners = [new(size.x, size.y), new(size.x, -size.y), new(-size.x, -size.y), new(-size.x, size.y)];
        for (var i = 0; i < corners.Length; i++)
            corners[i] = Vector2Extention.RotatePointAroundCenter(corners[i], rotation);
        return Add(owner, new BodyShape(corners), centerPosition, bodyType);
    }

    public IPhysicBody CreatePolygonPhysicBody(object owner, Polygon polygon, Vector2 startPosition, LogicalBodyTypes bodyType) =>
        CreatePolygonPhysicBody(owner, polygon.Points, startPosition, bodyType);

    public IPhysicBody CreatePolygonPhysicBody(
        object owner, Vector2[] polygonVertexes, Vector2 startPosition, LogicalBodyTypes bodyType) =>
        Add(owner, new BodyShape(polygonVertexes), startPosition, bodyType);

    public void RecalculatePhysicWorldState()
    {
        // A touch callback's request for another step is ignored, because everything would move twice in one tick.
        if (_isDisposed || _isStepping)
            return;
        _isStepping = true;
        try
        {
            // Types move in the order of their values, and bodies of a type in the order of
            // creation. Each sees the new positions of those before it.
            foreach (var bodies in _moving)
            {
                foreach (var body in bodies)
                {
                    if (body.IsEnabled && !body.Settings.SeparateUpdateOnly)
                        StepWithWorld(body);
                }
            }

            // Callbacks may create and remove bodies, so they are called after everything has moved.
            foreach (var (source, contact) in _touches)
            {
                // An earlier callback of this loop may have disabled or removed either body.
                if (source is not { IsEnabled: true, IsDisposed: false } || contact.Body is not { IsEnabled: true, IsDisposed: false })
                    continue;
                try
                {
                    source.NotifyTouch(contact.Body, contact.Normal);
                }
                catch (Exception exception)
                {
                    // Both will touch again in the next step. If the exception were passed on, the triggers after them would never work.
                    _failures.Report(source.Owner, exception);
                }
            }
        }
        finally
        {
            // Also after an exception, as otherwise old touches would be raised again and no
            // further step would run.
            _touches.Clear();
            _isStepping = false;
        }
    }

    public IReadOnlyList<object> Raycast(Vector2 from, Vector2 to)
    {
        _rayHits.Clear();
        _rayOwners.Clear();
        var ray = to - from;
        // Goes through all bodies, because moving ones aren't in the grid. Each body gives at most
        // one hit, so an owner with two bodies on the line is listed twice.
        foreach (var body in _all)
        {
            if (!body.IsEnabled || !MayMeet(body, from, ray, 0f))
                continue;
            // A ray that starts inside a body hits it at share 0; Sweep expects a start outside.
            if (body.Shape.Distance(from - body.Position, out var normal) <= 0f)
                _rayHits.Add(new Contact(body, 0f, normal));
            else if (body.Shape.Sweep(from - body.Position, ray, 0f, out var share, out normal))
                _rayHits.Add(new Contact(body, share, normal));
        }

        _rayHits.Sort();
        foreach (var hit in _rayHits)
            _rayOwners.Add(hit.Body.Owner);
        return _rayOwners;
    }

    public void Dispose()
    {
        if (_isDisposed)
            return;
        _isDisposed = true;
        foreach (var body in _all.ToArray())
            body.Dispose();
    }

    internal void UpdateSeparately(PelmarPhysicBodyAdapter body)
    {
        if (!body.IsEnabled || _isDisposed)
            return;
        if (!body.Settings.UseContinuousCollisions)
        {
            Log.Warn($"A body of kind {body.Kind} can't be updated separately, only by the step of the world.");
            return;
        }

        var displacement = body.Velocity * _timeStep;
        // A NaN or infinite position couldn't be moved back by later steps, so such a step is
        // skipped.
        if (!float.IsFinite(displacement.x) || !float.IsFinite(displacement.y))
            return;

        // Callbacks may update other bodies, so each update has its own temporary lists.
        var sweep = _sweeps.TryPop(out var free) ? free : new Sweep();
        try
        {
            Move(body, displacement, sweep);
        }
        finally
        {
            // An exception from a callback passes on to the caller here, but the lists are emptied
            // and returned first.
            sweep.Clear();
            _sweeps.Push(sweep);
        }
    }

    internal void Relocate(PelmarPhysicBodyAdapter body)
    {
        _statics.Remove(body);
        _statics.Add(body);
    }

    internal void Remove(PelmarPhysicBodyAdapter body)
    {
        _all.Remove(body);
        if (body.Settings.IsStatic)
            _statics.Remove(body);
        else
            _moving[(int)body.Kind].Remove(body);
    }

    private static List<PelmarPhysicBodyAdapter>[] CreateLists()
    {
        var lists = new List<PelmarPhysicBodyAdapter>[Enum.GetValues<LogicalBodyTypes>().Length];
        for (var i = 0; i < lists.Length; i++)
            lists[i] = [];
        return lists;
    }

    /// <summary>
    /// A cheap test of bounding boxes before the exact one; boxes that just meet count. A circle of
    /// radius 0.5 that moves from x = 0 to 2 covers -0.5 to 2.5, so a body that begins at 3 is
    /// ruled out.
    /// </summary>
    private static bool MayMeet(PelmarPhysicBodyAdapter body, Vector2 start, Vector2 displacement, float radius)
    {
        var min = body.Position + body.Shape.Min;
        var max = body.Position + body.Shape.Max;
        return Mathf.Min(start.x, start.x + displacement.x) - radius <= max.x
            && Mathf.Max(start.x, start.x + displacement.x) + radius >= min.x
            && Mathf.Min(start.y, start.y + displacement.y) - radius <= max.y
            && Mathf.Max(start.y, start.y + displacement.y) + radius >= min.y;
    }

    private PelmarPhysicBodyAdapter Add(object owner, BodyShape shape, Vector2 position, LogicalBodyTypes kind)
    {
        var body = new PelmarPhysicBodyAdapter(this, owner, shape, position, kind);
        _all.Add(body);
        if (body.Settings.IsStatic)
            _statics.Add(body);
        else
            _moving[(int)kind].Add(body);
        return body;
    }

    private void StepWithWorld(PelmarPhysicBodyAdapter body)
    {
        body.Velocity *= Damping;
        // The separation is added to the way of this step only, not to the velocity, so bodies
        // that part don't gain speed.
        var displacement = body.Velocity * _timeStep + GetSeparation(body);
        var sweep = _sweeps.TryPop(out var free) ? free : new Sweep();
        if ((body.Settings.CollisionMask & CollisionMasks.WithStatic) != 0 && body.Shape.Radius > 0f)
            Slide(body, displacement, sweep);
        else
            body.MoveTo(body.Position + displacement);

        // Runs after the move, so overlaps are those of the new position. The contacts already
        // contain the static bodies that Slide ran into.
        if (body.HasListeners)
        {
            CollectOverlaps(body, sweep);
            foreach (var contact in sweep.Contacts)
                _touches.Add((body, contact));
        }

        sweep.Clear();
        _sweeps.Push(sweep);
    }

    /// <summary>Returns the displacement that moves a circle away from others of its type: half of the overlap with each of them.</summary>
    private Vector2 GetSeparation(PelmarPhysicBodyAdapter body)
    {
        var separation = Vector2.zero;
        if ((body.Settings.CollisionMask & CollisionMasks.WithDynamic) == 0 || body.Shape.Radius <= 0f)
            return separation;
        // If both are at the same point, they part to opposite sides.
        var side = Vector2.right;
        foreach (var other in _moving[(int)body.Kind])
        {
            // Against bodies earlier in the list this one goes right, against later ones left, so
            // of two bodies at the same point each takes a different side.
            if (other == body)
            {
                side = Vector2.left;
                continue;
            }
            var (offset, minDistance) = (body.Position - other.Position, body.Shape.Radius + other.Shape.Radius);
            if (!other.IsEnabled || offset.SqrMagnitude() >= minDistance * minDistance)
                continue;
            var distance = offset.magnitude;
            // Bodies take their turn one after the other: of two resting circles with radius 0.5
            // whose centers are 0.6 apart, the first moves by 0.2 and the second, now 0.8 away, by
            // 0.1. The rest is left to later steps.
            separation += (distance > Skin ? offset / distance : side) * ((minDistance - distance) / 2f);
        }
        return separation;
    }

    /// <summary>Moves a body without callbacks. Bodies that have stopped it are added to the contacts.</summary>
    private void Slide(PelmarPhysicBodyAdapter body, Vector2 displacement, Sweep sweep)
    {
        PushOut(body, sweep);
        var remaining = displacement;
        for (var i = 0; i < MaxSlides && remaining.SqrMagnitude() > 0f; i++)
        {
            FindBlocker(body, remaining, sweep);
            if (sweep.Blocker is not { } blocker)
            {
                body.MoveTo(body.Position + remaining);
                return;
            }

            sweep.Contacts.Add(blocker);
            body.MoveTo(body.Position + remaining * blocker.Share);
            // With displacement (1, -1), share 0.25 and normal (0, 1), (0.75, -0.75) remains and
            // becomes (0.75, 0). What is left after the last round is dropped.
            remaining = ProjectOntoSurface(remaining * (1f - blocker.Share), blocker.Normal, displacement);
        }
    }

    private void Move(PelmarPhysicBodyAdapter body, Vector2 displacement, Sweep sweep)
    {
        var isStoppable = (body.Settings.CollisionMask & CollisionMasks.WithStatic) != 0;
        if (isStoppable)
            PushOut(body, sweep);

        // Compared after each callback: a forced move means that the start and the shares below
        // are no longer valid.
        var forcedMoves = body.ForcedMoves;
        var remaining = displacement;
        for (var i = 0; i < MaxSlides; i++)
        {
            sweep.Blocker = null;
            if (isStoppable)
                FindBlocker(body, remaining, sweep);
            // Comes after FindBlocker, whose result limits the touches to those that the body
            // reaches. Even without any displacement, overlaps are reported.
            FindTouches(body, remaining, sweep);

            var start = body.Position;
            for (var next = 0; next < sweep.Contacts.Count; next++)
            {
                var contact = sweep.Contacts[next];
                if (!sweep.Seen.Add(contact.Body) || !body.CanTouch(contact.Body))
                    continue;
                body.MoveTo(start + remaining * contact.Share);
                body.NotifyTouch(contact.Body, contact.Normal);
                // The body stays where the callback has left it; the rest of the way is given up.
                if (!body.IsEnabled || body.IsDisposed || body.ForcedMoves != forcedMoves)
                    return;
            }

            if (sweep.Blocker is not { } blocker)
            {
                body.MoveTo(start + remaining);
                return;
            }

            body.MoveTo(start + remaining * blocker.Share);
            remaining = ProjectOntoSurface(remaining * (1f - blocker.Share), blocker.Normal, displacement);
            if (remaining.SqrMagnitude() <= 0f)
                return;
        }
    }

    /// <summary>Returns the part of the remaining displacement that leads along the surface, or zero if it would lead backwards.</summary>
    private static Vector2 ProjectOntoSurface(Vector2 remaining, Vector2 normal, Vector2 displacement)
    {
        var along = remaining - normal * Vector2.Dot(remaining, normal);
        // Compared with the whole step's displacement, so that a body in a sharp corner stops
        // instead of being sent back and forth between two walls.
        return Vector2.Dot(along, displacement) > 0f ? along : Vector2.zero;
    }

    private void FindBlocker(PelmarPhysicBodyAdapter body, Vector2 displacement, Sweep sweep)
    {
        sweep.Blocker = null;
        // The circle is swept with the gap included, so it stops 0.001 before the surface.
        var radius = body.Shape.Radius + Skin;
        CollectStatics(body, displacement, sweep);
        foreach (var other in sweep.Near)
        {
            if (!body.CanTouch(other) || !body.IsStoppedBy(other) || !MayMeet(other, body.Position, displacement, radius))
                continue;
            if (!other.Shape.Sweep(body.Position - other.Position, displacement, radius, out var share, out var normal))
                continue;
            var contact = new Contact(other, share, normal);
            // The grid's order doesn't matter: the earliest contact wins, and CompareTo decides
            // between equal ones.
            if (sweep.Blocker is not { } earliest || contact.CompareTo(earliest) < 0)
                sweep.Blocker = contact;
        }
    }

    private void FindTouches(PelmarPhysicBodyAdapter body, Vector2 displacement, Sweep sweep)
    {
        sweep.Contacts.Clear();
        if (body.HasListeners)
        {
            if (!body.IsSwept)
                displacement = Vector2.zero;
            CollectStatics(body, displacement, sweep);
            foreach (var other in sweep.Near)
                AddTouch(body, other, displacement, sweep);
            for (var kind = 0; kind < _moving.Length; kind++)
            {
                if (!body.Settings.Accepts((LogicalBodyTypes)kind))
                    continue;
                foreach (var other in _moving[kind])
                    AddTouch(body, other, displacement, sweep);
            }
        }

        // Added here rather than by AddTouch, which leaves out bodies that stop this one.
        // NotifyTouch thus runs for it too, in the order of time.
        if (sweep.Blocker is { } blocker)
            sweep.Contacts.Add(blocker);
        sweep.Contacts.Sort();
    }

    private static void AddTouch(PelmarPhysicBodyAdapter body, PelmarPhysicBodyAdapter other, Vector2 displacement, Sweep sweep)
    {
        var radius = body.Shape.Radius;
        if (!MayMeet(other, body.Position, displacement, radius) || !body.CanTouch(other) || body.IsStoppedBy(other))
            return;
        var start = body.Position - other.Position;
        // An overlap counts as a touch at share 0. A later touch is dropped only if a blocker
        // comes earlier: with a blocker at 0.4, touches at 0.3 and 0.4 stay and one at 0.5 goes.
        // Without a blocker the comparison with null is false, so all stay.
        if (other.Shape.Distance(start, out var normal) < radius)
            sweep.Contacts.Add(new Contact(other, 0f, normal));
        else if (other.Shape.Sweep(start, displacement, radius, out var share, out normal) && !(sweep.Blocker?.Share < share))
            sweep.Contacts.Add(new Contact(other, share, normal));
    }

    /// <summary>Adds the moving bodies that overlap this one. One of the two must be a circle.</summary>
    private void CollectOverlaps(PelmarPhysicBodyAdapter body, Sweep sweep)
    {
        for (var kind = 0; kind < _moving.Length; kind++)
        {
            if (!body.Settings.Accepts((LogicalBodyTypes)kind))
                continue;
            foreach (var other in _moving[kind])
            {
                if (!body.CanTouch(other))
                    continue;
                // The distance is measured from a circle's center: the other body's if it is a
                // circle, else this one's. If neither is, the radius is 0 and the pair is left
                // out. The normal points from the shape to the circle, so it is reversed if the
                // circle is the other body.
                var (circle, shape) = other.Shape.Radius > 0f ? (other, body) : (body, other);
                var radius = circle.Shape.Radius;
                if (radius > 0f
                    && MayMeet(shape, circle.Position, Vector2.zero, radius)
                    && shape.Shape.Distance(circle.Position - shape.Position, out var normal) < radius)
                    sweep.Contacts.Add(new Contact(other, 1f, circle == body ? normal : -normal));
            }
        }
    }

    /// <summary>Moves a body out of the static ones that it overlaps, on the shortest way, starting with the deepest overlap.</summary>
    private void PushOut(PelmarPhysicBodyAdapter body, Sweep sweep)
    {
        var radius = body.Shape.Radius;
        // Leaving one obstacle can lead into another, so the search is repeated, at most five
        // times.
        for (var i = 0; i < MaxSlides; i++)
        {
            CollectStatics(body, Vector2.zero, sweep);
            Contact? deepest = null;
            foreach (var other in sweep.Near)
            {
                if (!body.CanTouch(other) || !body.IsStoppedBy(other) || !MayMeet(other, body.Position, Vector2.zero, radius))
                    continue;
                var distance = other.Shape.Distance(body.Position - other.Position, out var normal);
                // The body doesn't move here, so the contact contains the distance instead of a share of the displacement.
                var contact = new Contact(other, distance, normal);
                if (distance < radius && (deepest is null || contact.CompareTo(deepest.Value) < 0))
                    deepest = contact;
            }

            if (deepest is not { } overlap)
                return;
            // With radius 0.5 and a center 0.3 away from the surface, the body moves by 0.201;
            // with a center 0.1 inside, by 0.601.
            body.MoveTo(body.Position + overlap.Normal * (radius + Skin - overlap.Share));
        }
    }

    private void CollectStatics(PelmarPhysicBodyAdapter body, Vector2 displacement, Sweep sweep)
    {
        sweep.Near.Clear();
        var from = body.Position;
        var to = from + displacement;
        var reach = body.Shape.Radius + Skin;
        _statics.Collect(
            new Vector2(Mathf.Min(from.x, to.x) - reach, Mathf.Min(from.y, to.y) - reach),
            new Vector2(Mathf.Max(from.x, to.x) + reach, Mathf.Max(from.y, to.y) + reach),
            sweep.Near);
    }

    /// <summary>The temporary lists of one body's update.</summary>
    private sealed class Sweep
    {
        public List<PelmarPhysicBodyAdapter> Near { get; } = [];

        /// <summary>
        /// For a separate update, the touches of the current round in order of time; for a world
        /// step, the blockers and overlaps found so far.
        /// </summary>
        public List<Contact> Contacts { get; } = [];

        /// <summary>The bodies that this update has already reported. A sliding body meets them again.</summary>
        public HashSet<PelmarPhysicBodyAdapter> Seen { get; } = [];

        public Contact? Blocker { get; set; }

        public void Clear()
        {
            Near.Clear();
            Contacts.Clear();
            Seen.Clear();
            Blocker = null;
        }
    }
}
