namespace Game.Common.Base;

public static class ExtensionVector2
{
    public static Vector2 RotateInRadians(this Vector2 v, float rad)
    {
        var sin = Mathf.Sin(rad);
        var cos = Mathf.Cos(rad);
        return new Vector2(cos * v.x - sin * v.y, cos * v.y + sin * v.x);
    }

    public static Vector2 Rotate(this Vector2 v, float degrees) => v.RotateInRadians(degrees * Mathf.Deg2Rad);

    /// <summary>Returns the angle from -pi to pi; 0 is to the right.</summary>
    public static float AngleInRadians(this Vector2 v) => Mathf.Atan2(v.y, v.x);

    public static float AngleInDegrees(this Vector2 v) => v.AngleInRadians() * Mathf.Rad2Deg;

    public static Vector2 RadianToVector2(this float radian) => new(Mathf.Cos(radian), Mathf.Sin(radian));

    public static Vector2 DegreeToVector2(this float degree) => (degree * Mathf.Deg2Rad).RadianToVector2();

    /// <summary>Rounds half to even.</summary>
    public static Vector2 Round(this Vector2 vector, int digits) =>
        new((float)Math.Round((double)vector.x, digits), (float)Math.Round((double)vector.y, digits));
}

public static class Vector2Extention
{
    /// <summary>
    /// Rotates about the origin in double precision. Don't replace it with another rotation: the last bits differ, which can change the course of
    /// a match.
    /// </summary>
    public static Vector2 RotatePointAroundCenter(this Vector2 pointToRotate, double angleInDegrees)
    {
        var angle = angleInDegrees * 0.017453292519943295;
        var cos = Math.Cos(angle);
        var sin = Math.Sin(angle);
        return new Vector2(
            (float)(cos * pointToRotate.x - sin * pointToRotate.y),
            (float)(sin * pointToRotate.x + cos * pointToRotate.y));
    }
}
