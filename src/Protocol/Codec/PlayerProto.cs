/*
 * Names the leading bytes of the MessagePack formats, which tell a reader the kind of the value
 * that follows and, in most cases, its size. Both ends of a connection must agree on them, so
 * changing one makes existing data unreadable.
 */
namespace Game.Common.Protocol;

/// <summary>The encoding of the game connection, of the definitions file and of matches: a subset of MessagePack.</summary>
public static partial class PlayerProto
{
    private const byte MaxFixPositive = 0x7F;
    private const byte FixMap = 0x80;
    private const byte FixArray = 0x90;
    /// <summary>
    /// The low 5 bits hold the length in bytes, 0 to 31: 0xA5 starts a string of 5 bytes. FixMap
    /// and FixArray have 4 bits for their count, so they end at 15.
    /// </summary>
    private const byte FixStr = 0xA0;
    private const byte Nil = 0xC0;
    private const byte Unused = 0xC1;
    private const byte False = 0xC2;
    private const byte True = 0xC3;
    private const byte Bin8 = 0xC4;
    private const byte Bin16 = 0xC5;
    private const byte Bin32 = 0xC6;
    private const byte Ext8 = 0xC7;
    private const byte Ext16 = 0xC8;
    private const byte Ext32 = 0xC9;
    private const byte Float32 = 0xCA;
    private const byte Float64 = 0xCB;
    private const byte UInt8 = 0xCC;
    private const byte UInt16 = 0xCD;
    private const byte UInt32 = 0xCE;
    private const byte UInt64 = 0xCF;
    private const byte Int8 = 0xD0;
    private const byte Int16 = 0xD1;
    private const byte Int32 = 0xD2;
    private const byte Int64 = 0xD3;
    private const byte FixExt1 = 0xD4;
    private const byte FixExt2 = 0xD5;
    private const byte FixExt4 = 0xD6;
    private const byte FixExt8 = 0xD7;
    private const byte FixExt16 = 0xD8;
    private const byte Str8 = 0xD9;
    private const byte Str16 = 0xDA;
    private const byte Str32 = 0xDB;
    private const byte Array16 = 0xDC;
    private const byte Array32 = 0xDD;
    private const byte Map16 = 0xDE;
    private const byte Map32 = 0xDF;
    /// <summary>
    /// The bytes 0xE0 to 0xFF are the integers -32 to -1 themselves: 0xFF read as a signed byte is
    /// -1.
    /// </summary>
    private const byte FixNegative = 0xE0;

    private const byte DateTimeType = 1;
    private const byte TimeSpanType = 2;
}
