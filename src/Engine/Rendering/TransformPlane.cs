using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine.Rendering;

internal static class TransformPlane
{
    /// <summary>Returns the effect of a transform on points of the xy plane. Flat objects with a z scale of 0 are supported.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Matrix3x2 ToPlane(this Transform transform)
    {
        var world = transform.LocalToWorld;
        return new Matrix3x2(world.M11, world.M12, world.M21, world.M22, world.M41, world.M42);
    }
}
