namespace Game.Common.Base;

internal static class FloatHash
{
    /// <summary>The bit pattern, with one value for both zeros since they are equal.</summary>
    public static int Of(float value) => value == 0f ? 0 : BitConverter.SingleToInt32Bits(value);
}
