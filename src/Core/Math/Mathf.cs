namespace Game.Common.Base;

/// <summary>
/// Scalar math of the match code. Client and server must compute identical bits, so where a function calculates in double precision and
/// rounds back, that is part of its contract.
/// </summary>
public static class Mathf
{
    public const float PI = 3.1415927f;
    public const float Deg2Rad = 0.017453292f;
    public const float Rad2Deg = 57.29578f;

    public static readonly float Epsilon = 0.00001f;

    public static float Sin(float f) => (float)Math.Sin(f);

    public static float Cos(float f) => (float)Math.Cos(f);

    public static float Asin(float f) => (float)Math.Asin(f);

    public static float Acos(float f) => (float)Math.Acos(f);

    public static float Atan2(float y, float x) => (float)Math.Atan2(y, x);

    public static float Sqrt(float f) => MathF.Sqrt(f);

    public static float Abs(float f) => MathF.Abs(f);

    /// <summary>Returns <see cref="int.MinValue"/> unchanged, since it has no positive counterpart.</summary>
    public static int Abs(int value) => value < 0 ? unchecked(-value) : value;

    // Not Math.Min and Math.Max, which handle NaN and signed zeros differently.
    public static float Min(float a, float b) => a >= b ? b : a;

    public static float Max(float a, float b) => a <= b ? b : a;

    public static int Min(int a, int b) => a >= b ? b : a;

    public static int Max(int a, int b) => a <= b ? b : a;

    public static int CeilToInt(float f) => (int)MathF.Ceiling(f);

    public static int FloorToInt(float f) => (int)MathF.Floor(f);

    /// <summary>Rounds half to even.</summary>
    public static int RoundToInt(float f) => (int)Math.Round((double)f);

    /// <summary>Returns 1 for zero and NaN.</summary>
    public static float Sign(float f) => f < 0f ? -1f : 1f;

    public static int Sign(int i) => i >= 0 ? 1 : -1;

    public static float Clamp(float value, float min, float max) => value < min ? min : value > max ? max : value;

    public static int Clamp(int value, int min, int max) => value < min ? min : value > max ? max : value;

    public static float Clamp01(float value) => value < 0f ? 0f : Min(value, 1f);

    public static float Lerp(float a, float b, float t) => a + (b - a) * Clamp01(t);

    public static int MoveTowards(int current, int target, int maxDelta) =>
        Abs(unchecked(target - current)) <= maxDelta
            ? target
            : unchecked(current + Sign(unchecked(target - current)) * maxDelta);

    public static bool Approximately(float a, float b) =>
        Abs(b - a) < Max(0.000001f * Max(Abs(a), Abs(b)), Epsilon * 8f);
}
