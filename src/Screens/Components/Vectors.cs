/*
 * Converts between 2D and 3D vectors, dropping Z one way and setting it to 0 the other.
 */
using System.Numerics;

namespace Core.Client.Vellum.Extensions;

public static class Vectors
{
    public static Vector2 ToVector2(this Vector3 vector) => new(vector.X, vector.Y);

    public static Vector3 ToVector3(this Vector2 vector) => new(vector, 0f);
}
