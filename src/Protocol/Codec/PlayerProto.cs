namespace Game.Common.Protocol;

/// <summary>The MessagePack of the game connection, of the definitions file and of the match events.</summary>
public static partial class PlayerProto
{
    /// <summary>What the first byte of a value says.</summary>
    public enum Code
    {
        Unknown = 0,
        FixPositive = 1,
        FixNegative = 2,
        FixMap = 0x80,
        FixArray = 0x90,
        FixStr = 0xA0,
        NilValue = 0xC0,
        FalseValue = 0xC2,
        TrueValue = 0xC3,
        Bin8 = 0xC4,
        Bin16 = 0xC5,
        Bin32 = 0xC6,
        Ext8 = 0xC7,
        Ext16 = 0xC8,
        Ext32 = 0xC9,
        Float32 = 0xCA,
        Float64 = 0xCB,
        UnsignedInt8 = 0xCC,
        UnsignedInt16 = 0xCD,
        UnsignedInt32 = 0xCE,
        UnsignedInt64 = 0xCF,
        SignedInt8 = 0xD0,
        SignedInt16 = 0xD1,
        SignedInt32 = 0xD2,
        SignedInt64 = 0xD3,
        FixExt1 = 0xD4,
        FixExt2 = 0xD5,
        FixExt4 = 0xD6,
        FixExt8 = 0xD7,
        FixExt16 = 0xD8,
        Str8 = 0xD9,
        Str16 = 0xDA,
        Str32 = 0xDB,
        Array16 = 0xDC,
        Array32 = 0xDD,
        Map16 = 0xDE,
        Map32 = 0xDF,
        Eof = 255,
    }
}

public interface IProtoReader
{
    BufferStream Stream { get; }
}

public interface IProtoWriter
{
    BufferStream Stream { get; }
}
