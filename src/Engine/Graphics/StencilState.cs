namespace Engine.Graphics;

/// <summary>A stencil comparison. The numbers are the values of the material property "_StencilComp".</summary>
public enum StencilCompare : byte
{
    Never = 1,
    Less = 2,
    Equal = 3,
    LessEqual = 4,
    Greater = 5,
    NotEqual = 6,
    GreaterEqual = 7,
    Always = 8,
}

/// <summary>A stencil operation. The numbers are the values of the material property "_StencilOp".</summary>
public enum StencilOperation : byte
{
    Keep = 0,
    Zero = 1,
    Replace = 2,
    Increment = 3,
    Decrement = 4,
    Invert = 5,
    IncrementWrap = 6,
    DecrementWrap = 7,
}

/// <summary>How drawing tests and changes the stencil buffer. The bits of the colour mask are red 8, green 4, blue 2 and alpha 1.</summary>
public readonly record struct StencilState(
    StencilCompare Compare = StencilCompare.Always,
    StencilOperation Operation = StencilOperation.Keep,
    byte Reference = 0,
    byte ReadMask = 255,
    byte WriteMask = 255,
    byte ColorMask = 15)
{
    public static readonly StencilState Off = new(StencilCompare.Always);

    internal bool IsOff => Compare == StencilCompare.Always && Operation == StencilOperation.Keep;
}
