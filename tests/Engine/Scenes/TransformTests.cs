/*
 * Checks the arithmetic and the order of the transform hierarchy: changing parents, moving them,
 * angles, and finding children by path. The transforms come from New, which creates them among the
 * templates, so no World is needed. Positions are compared by Near, since rotations leave rounding
 * errors.
 */
using System.Numerics;

namespace Engine.Tests.Scenes;

public class TransformTests
{
    /// <summary>
    /// Attaches the transform before it sets the values, so these are relative to the parent. The
    /// objects all start with the name "Child", on which the path test relies.
    /// </summary>
    private static Transform New(Vector3 position, float angle, Vector3 scale, Transform? parent = null)
    {
        var created = new SceneObject("Child", SceneManager.Templates).Transform;
        created.SetParent(parent, keepWorld: false);
        created.LocalPosition = position;
        created.LocalAngle = angle;
        created.LocalScale = scale;
        return created;
    }

    /// <summary>
    /// The rows combine scales with mirroring and with a z of 0, which a plain matrix inverse can't
    /// undo. x and y always have the same size, because rotation below an uneven scale would skew
    /// the child, and an angle and a scale can't express that.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 1)]
    [InlineData(2, 2, 0)]
    [InlineData(-1, 1, 1)]
    [InlineData(-2, 2, 0)]
    [InlineData(3, -3, 1)]
    public void SetParentKeepsEitherTheWorldPositionOrTheLocalOne(float x, float y, float z)
    {
        var root = New(new Vector3(5, 6, 0), 30, new Vector3(x, y, z));
        var parent = New(new Vector3(1, 2, 0), 90, new Vector3(-2, 2, 1), root);
        var child = New(new Vector3(7, 8, 0), 50, new Vector3(3, 3, 1));

        child.SetParent(parent);
        Near(new Vector3(7, 8, 0), child.Position);
        // Rotation and scale in the world stay the same as well, although the new parent is mirrored.
        Near(new Vector3(7 + 3 * MathF.Cos(50 * MathF.PI / 180), 8 + 3 * MathF.Sin(50 * MathF.PI / 180), 0), child.TransformPoint(Vector3.UnitX));
        Near(Vector3.UnitX, child.InverseTransformPoint(child.TransformPoint(Vector3.UnitX)));
        child.SetParent(null);
        Near(new Vector3(7, 8, 0), child.LocalPosition);
        // The original angle and scale must come back, and not an equivalent pair with a mirrored
        // scale.
        Assert.Equal(50, child.LocalAngle, 0.01f);
        Near(new Vector3(3, 3, 1), child.LocalScale);

        child.SetParent(parent, keepWorld: false);
        Near(new Vector3(7, 8, 0), child.LocalPosition);
        Near(parent.TransformPoint(new Vector3(7, 8, 0)), child.Position);
    }

    [Fact]
    public void ChildrenMoveWithTheirParents()
    {
        var root = New(default, 0, Vector3.One);
        var middle = New(new Vector3(1, 0, 0), 0, Vector3.One, root);
        var leaf = New(new Vector3(1, 0, 0), 0, Vector3.One, middle);
        Near(new Vector3(2, 0, 0), leaf.Position);
        root.LocalPosition = new Vector3(0, 5, 0);
        Near(new Vector3(2, 5, 0), leaf.Position);
        middle.LocalAngle = 90;
        // The middle is at (1, 5), and its 90 degrees turn the leaf's offset (1, 0) into (0, 1).
        Near(new Vector3(1, 6, 0), leaf.Position);
        root.LocalScale = new Vector3(2, 2, 0);
        middle.LocalPosition = new Vector3(2, 0, 0);
        // The root doubles everything: the middle is at (4, 5), and the leaf's offset becomes (0,
        // 2).
        Near(new Vector3(4, 7, 0), leaf.Position);
        leaf.Position = new Vector3(4, 9, 0);
        // The way back: (4, 9) is (0, 4) from the middle, halved to (0, 2), and turned back to (2,
        // 0).
        Near(new Vector3(2, 0, 0), leaf.LocalPosition);
    }

    [Theory]
    [InlineData(10, 20, 30)]
    [InlineData(300, 200, 100)]
    [InlineData(90, 40, 0)]
    [InlineData(0, 0, 359)]
    public void EulerAnglesDescribeTheRotationTheyWereSetTo(float x, float y, float z)
    {
        var transform = New(default, 0, Vector3.One);
        transform.EulerAngles = new Vector3(x, y, z);
        var before = transform.Rotation;
        var angles = transform.EulerAngles;
        transform.EulerAngles = angles;
        // Different angles can describe the same rotation, so the rotations are compared. A
        // quaternion and its negative are also the same rotation, hence the absolute value.
        Assert.Equal(1f, MathF.Abs(Quaternion.Dot(before, transform.Rotation)), 1e-4f);
    }

    [Fact]
    public void ChildrenAreFoundByPathAndKeepTheirOrder()
    {
        var root = New(default, 0, Vector3.One);
        var a = New(default, 0, Vector3.One, root);
        var b = New(default, 0, Vector3.One, root);
        var c = New(default, 0, Vector3.One, root);
        var deep = New(default, 0, Vector3.One, b);
        deep.SceneObject.Name = "Head";
        c.SceneObject.Name = "Body";
        // a is also called "Child" and comes first, but has no "Head". The search has to go on to
        // b.
        Assert.Same(deep, root.Find("Child/Head"));
        Assert.Same(c, root.Find("Body"));
        Assert.Null(root.Find("Body/Head"));
        Assert.Null(root.Find("Head"));

        c.SiblingIndex = 0;
        a.SiblingIndex = 99;
        b.SiblingIndex = -1;
        // An index beyond the end leaves a last, and -1 doesn't bring b to the front.
        Assert.Equal([c, b, a], root.Children);
        // deep is below root, so this would close a cycle.
        Assert.Throws<ArgumentException>(() => root.SetParent(deep));
    }

    private static void Near(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 1e-3f, $"{actual} instead of {expected}");
}
