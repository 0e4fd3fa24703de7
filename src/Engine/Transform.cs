using System.Numerics;
using Engine.Ui;

namespace Engine;

/// <summary>
/// The position, rotation and scale of an object, relative to its parent and in the world. The world is flat: x points to the right, y up, and the
/// camera looks along z. Animations scale objects down to 0, so nothing here depends on invertible matrices.
/// </summary>
public sealed class Transform
{
    private const float DegreesPerRadian = 180f / MathF.PI;

    // Thousands of objects move in every frame, so the fields that this accesses are next to each other in memory.
    private bool _isStale;
    private Vector3 _localPosition;

    // Only valid if _isStale isn't set. Everything below a stale transform is stale too, so marking can stop at the first stale one.
    private Matrix4x4 _world = Matrix4x4.Identity;
    private Vector3 _localScale = Vector3.One;
    private Quaternion _localRotation = Quaternion.Identity;
    private List<Transform>? _children;

    internal Transform(SceneObject sceneObject, Scene scene)
    {
        SceneObject = sceneObject;
        RootScene = scene;
        scene.RootList.Add(this);
    }

    public SceneObject SceneObject { get; }

    public Transform? Parent { get; private set; }

    public Transform Root => Parent?.Root ?? this;

    public SceneList<Transform> Children => new(_children);

    public Vector3 LocalPosition
    {
        get => _localPosition;
        set
        {
            Shift(value);
            Rect?.OnMoved();
        }
    }

    public Quaternion LocalRotation
    {
        get => _localRotation;
        set
        {
            _localRotation = value;
            Mark();
        }
    }

    public Vector3 LocalScale
    {
        get => _localScale;
        set
        {
            _localScale = value;
            Mark();
        }
    }

    /// <summary>The rotation in the xy plane, in degrees counter-clockwise.</summary>
    public float LocalAngle
    {
        get => ToDegrees(_localRotation).Z;
        set => LocalRotation = FromDegrees(new Vector3(0f, 0f, value));
    }

    public Vector3 Position
    {
        get => LocalToWorld.Translation;
        set => LocalPosition = Parent is null ? value : Parent.InverseTransformPoint(value);
    }

    public Quaternion Rotation
    {
        get
        {
            var rotation = _localRotation;
            for (var ancestor = Parent; ancestor is not null; ancestor = ancestor.Parent)
                rotation = ancestor._localRotation * ancestor.Mirror(rotation);
            return rotation;
        }
        set => LocalRotation = Parent is null ? value : Parent.ToInside(value);
    }

    /// <summary>The rotation in degrees around each axis, from 0 to 360. It is applied around z first, then x, then y.</summary>
    public Vector3 EulerAngles
    {
        get => ToDegrees(Rotation);
        set => Rotation = FromDegrees(value);
    }

    /// <summary>The scale in the world, along the object's own axes.</summary>
    public Vector3 WorldScale
    {
        get
        {
            ref readonly var world = ref LocalToWorld;
            var axes = Matrix4x4.CreateFromQuaternion(Rotation);
            return new Vector3(
                Vector3.Dot(new Vector3(world.M11, world.M12, world.M13), new Vector3(axes.M11, axes.M12, axes.M13)),
                Vector3.Dot(new Vector3(world.M21, world.M22, world.M23), new Vector3(axes.M21, axes.M22, axes.M23)),
                Vector3.Dot(new Vector3(world.M31, world.M32, world.M33), new Vector3(axes.M31, axes.M32, axes.M33)));
        }
    }

    public ref readonly Matrix4x4 LocalToWorld
    {
        get
        {
            if (_isStale)
                Update();
            return ref _world;
        }
    }

    /// <summary>The index among the siblings. Setting a negative index does nothing; one that is too high moves the object to the end.</summary>
    public int SiblingIndex
    {
        get => Siblings.IndexOf(this);
        set
        {
            if (value < 0)
                return;
            var siblings = Siblings;
            siblings.Remove(this);
            siblings.Insert(Math.Min(value, siblings.Count), this);
            HierarchyVersion++;
            Parent?.Rect?.OnChildrenChanged();
        }
    }

    /// <summary>Changes whenever an object gets another parent or another index among its siblings.</summary>
    internal static int HierarchyVersion { get; private set; }

    /// <summary>The scene of a root object; undefined for objects with a parent.</summary>
    internal Scene RootScene { get; private set; }

    /// <summary>The rectangle that determines the position of an interface element; null for other objects.</summary>
    public RectTransform? Rect { get; internal set; }

    private List<Transform> Siblings => Parent is null ? RootScene.RootList : Parent._children!;

    /// <param name="parent">The new parent; null makes the object a root of its scene.</param>
    /// <param name="keepWorld">Whether to keep position, rotation and scale in the world instead of those relative to the parent.</param>
    public void SetParent(Transform? parent, bool keepWorld = true)
    {
        // Destroyed objects keep their parent.
        if (parent == Parent || SceneObject.IsDestroyed)
            return;
        if (parent is not null && parent.IsInside(this))
            throw new ArgumentException($"{SceneObject} can't be put into itself.", nameof(parent));
        if (parent is { SceneObject.IsDestroyed: true })
            throw new ArgumentException($"{SceneObject} can't be put into {parent.SceneObject}, which is destroyed.", nameof(parent));

        Move(parent, SceneObject.Scene, keepWorld);
        SceneObject.UpdateActivity();
    }

    /// <summary>Returns a child by its name, or an object further below by a path such as "Body/Head".</summary>
    public Transform? Find(ReadOnlySpan<char> path)
    {
        var slash = path.IndexOf('/');
        var name = slash < 0 ? path : path[..slash];
        foreach (var child in Children)
        {
            if (name.SequenceEqual(child.SceneObject.Name) && (slash < 0 ? child : child.Find(path[(slash + 1)..])) is { } found)
                return found;
        }
        return null;
    }

    /// <summary>Whether this is the other transform or somewhere below it.</summary>
    public bool IsInside(Transform other)
    {
        for (var current = this; current is not null; current = current.Parent)
        {
            if (current == other)
                return true;
        }
        return false;
    }

    /// <summary>Converts a point from local to world coordinates.</summary>
    public Vector3 TransformPoint(Vector3 point) => Vector3.Transform(point, LocalToWorld);

    /// <summary>Converts a point from world to local coordinates. Those along axes with a scale of 0 become 0.</summary>
    public Vector3 InverseTransformPoint(Vector3 point)
    {
        if (Parent is not null)
            point = Parent.InverseTransformPoint(point);
        point = Vector3.Transform(point - _localPosition, Quaternion.Conjugate(_localRotation));
        return new Vector3(Divide(point.X, _localScale.X), Divide(point.Y, _localScale.Y), Divide(point.Z, _localScale.Z));
    }

    public override string ToString() => Parent is null ? SceneObject.Name : $"{Parent}/{SceneObject.Name}";

    internal void CopyLocalTransform(Transform other)
    {
        _localPosition = other._localPosition;
        _localRotation = other._localRotation;
        _localScale = other._localScale;
        Mark();
    }

    /// <summary>Changes the parent without activating or deactivating the object.</summary>
    /// <param name="parent">The new parent; null makes the object a root.</param>
    /// <param name="scene">The scene of a root.</param>
    /// <param name="keepWorld">Whether to keep position, rotation and scale in the world.</param>
    internal void Move(Transform? parent, Scene scene, bool keepWorld)
    {
        var (position, rotation, scale) = keepWorld ? (Position, Rotation, WorldScale) : default;
        var before = Parent;
        LeaveSiblings();
        Parent = parent;
        RootScene = scene;
        (parent is null ? scene.RootList : parent._children ??= []).Add(this);
        HierarchyVersion++;
        Mark();
        Rect?.Place();
        if (keepWorld)
            Place(position, rotation, scale);
        before?.Rect?.OnChildrenChanged();
        parent?.Rect?.OnChildrenChanged();
    }

    internal void Detach()
    {
        LeaveSiblings();
        HierarchyVersion++;
        Parent?.Rect?.OnChildrenChanged();
    }

    /// <summary>Sets the local position without notifying <see cref="Rect"/>.</summary>
    internal void Shift(Vector3 localPosition)
    {
        _localPosition = localPosition;
        if (_isStale)
            return;
        // Most objects only change their position, which doesn't affect the rest of the matrix.
        _world.Translation = Parent is null ? localPosition : Vector3.Transform(localPosition, Parent._world);
        MarkChildren();
    }

    private static float Divide(float value, float scale) => scale == 0f ? 0f : value / scale;

    private static Quaternion FromDegrees(Vector3 degrees)
    {
        var radians = degrees / DegreesPerRadian;
        return Quaternion.CreateFromYawPitchRoll(radians.Y, radians.X, radians.Z);
    }

    private static Vector3 ToDegrees(Quaternion q)
    {
        var sine = 2f * (q.W * q.X - q.Y * q.Z);
        // At 90° around x, rotations around y and z are the same.
        var radians = MathF.Abs(sine) > 0.99999f
            ? new Vector3(MathF.CopySign(MathF.PI / 2f, sine), 2f * MathF.Atan2(q.Y, q.W), 0f)
            : new Vector3(
                MathF.Asin(sine),
                MathF.Atan2(2f * (q.X * q.Z + q.W * q.Y), 1f - 2f * (q.X * q.X + q.Y * q.Y)),
                MathF.Atan2(2f * (q.X * q.Y + q.W * q.Z), 1f - 2f * (q.X * q.X + q.Z * q.Z)));
        var degrees = radians * DegreesPerRadian;
        return new Vector3(Positive(degrees.X), Positive(degrees.Y), Positive(degrees.Z));

        static float Positive(float angle) => angle < 0f ? angle + 360f : angle;
    }

    /// <summary>Mirrors the rotation of a child along this object's axes with a negative scale. Mirroring it again restores it.</summary>
    private Quaternion Mirror(Quaternion inside)
    {
        var (x, y, z) = (_localScale.X < 0f, _localScale.Y < 0f, _localScale.Z < 0f);
        return new Quaternion(
            y != z ? -inside.X : inside.X, x != z ? -inside.Y : inside.Y, x != y ? -inside.Z : inside.Z, inside.W);
    }

    private Quaternion ToInside(Quaternion world) =>
        Mirror(Quaternion.Conjugate(_localRotation) * (Parent is null ? world : Parent.ToInside(world)));

    /// <summary>Removes the object from its siblings. It searches from the end, because new objects are the last of many roots.</summary>
    private void LeaveSiblings()
    {
        var siblings = Siblings;
        var index = siblings.LastIndexOf(this);
        if (index >= 0)
            siblings.RemoveAt(index);
    }

    private void Place(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        Position = position;
        Rotation = rotation;
        var before = _localScale;
        LocalScale = Vector3.One;
        var around = WorldScale;
        LocalScale = new Vector3(
            Ratio(scale.X, around.X, before.X), Ratio(scale.Y, around.Y, before.Y), Ratio(scale.Z, around.Z, before.Z));

        // If the parent is flat, the size can't be calculated, so the local scale stays the same.
        static float Ratio(float size, float around, float before) => size == 0f || around == 0f ? before : size / around;
    }

    private void Update()
    {
        var (x, y, z, w) = (_localRotation.X, _localRotation.Y, _localRotation.Z, _localRotation.W);
        var scale = _localScale;
        var local = new Matrix4x4(
            scale.X * (1f - 2f * (y * y + z * z)), scale.X * 2f * (x * y + w * z), scale.X * 2f * (x * z - w * y), 0f,
            scale.Y * 2f * (x * y - w * z), scale.Y * (1f - 2f * (x * x + z * z)), scale.Y * 2f * (y * z + w * x), 0f,
            scale.Z * 2f * (x * z + w * y), scale.Z * 2f * (y * z - w * x), scale.Z * (1f - 2f * (x * x + y * y)), 0f,
            _localPosition.X, _localPosition.Y, _localPosition.Z, 1f);
        _world = Parent is null ? local : local * Parent.LocalToWorld;
        _isStale = false;
    }

    private void Mark()
    {
        if (_isStale)
            return;
        _isStale = true;
        MarkChildren();
    }

    private void MarkChildren()
    {
        if (_children is null)
            return;
        foreach (var child in _children)
            child.Mark();
    }
}
