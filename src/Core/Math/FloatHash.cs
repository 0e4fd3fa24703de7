namespace Game.Common.Base;

internal static class FloatHash
{
    /// <summary>Returns the bit pattern, and 0 for negative zero, since both zeros are equal.</summary>
    public static int Of(float value) => value == 0f ? 0 : BitConverter.SingleToInt32Bits(value);
}
