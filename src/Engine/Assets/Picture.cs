using System.Buffers.Binary;
using System.IO.Compression;
using System.Runtime.InteropServices;
using Engine.Graphics;

namespace Engine.Assets;

/// <summary>Pixels as the graphics card wants them: bottom row first, colours multiplied by their opacity.</summary>
/// <param name="Width">Pixels in a row.</param>
/// <param name="Height">Number of rows.</param>
/// <param name="Pixels">All rows.</param>
/// <param name="HasMipmaps">For what is also drawn much smaller.</param>
public sealed record Picture(int Width, int Height, Color32[] Pixels, bool HasMipmaps = false)
{
    internal const int HeaderSize = 12;
    private const int PackedFlag = 9;

    /// <summary>Goes on with the pixels on another thread.</summary>
    /// <param name="header">At least the first bytes.</param>
    /// <param name="read">Gives all of them.</param>
    /// <param name="name">The texture's.</param>
    internal static Texture2D ReadLater(ReadOnlySpan<byte> header, Func<byte[]> read, string name) => new(
        BinaryPrimitives.ReadInt32LittleEndian(header),
        BinaryPrimitives.ReadInt32LittleEndian(header[4..]),
        Task.Run(() => Read(read()).Pixels),
        header[8] != 0)
    { Name = name };

    public static Picture Read(ReadOnlySpan<byte> bytes)
    {
        var (width, height) = (BinaryPrimitives.ReadInt32LittleEndian(bytes), BinaryPrimitives.ReadInt32LittleEndian(bytes[4..]));
        if (bytes[PackedFlag] != 0)
            return new Picture(width, height, Unpack(bytes[HeaderSize..].ToArray(), width * height), bytes[8] != 0);
        var pixels = MemoryMarshal.Cast<byte, Color32>(bytes[HeaderSize..]);
        return width > 0 && height > 0 && pixels.Length == (long)width * height
            ? new Picture(width, height, pixels.ToArray(), bytes[8] != 0)
            : throw new InvalidDataException($"{pixels.Length} pixels don't make a picture of {width} x {height}");
    }

    /// <summary>Takes a tenth of the room, and a hundredth of a second for a page.</summary>
    public byte[] Pack()
    {
        using var packed = new MemoryStream();
        packed.Write(WriteHeader(isPacked: true));
        using (var stream = new DeflateStream(packed, CompressionLevel.Fastest, leaveOpen: true))
            stream.Write(MemoryMarshal.AsBytes(Pixels.AsSpan()));
        return packed.ToArray();
    }

    public byte[] Write()
    {
        var bytes = new byte[HeaderSize + Pixels.Length * 4];
        WriteHeader(isPacked: false).CopyTo(bytes, 0);
        MemoryMarshal.AsBytes(Pixels.AsSpan()).CopyTo(bytes.AsSpan(HeaderSize));
        return bytes;
    }

    private static Color32[] Unpack(byte[] packed, int count)
    {
        var pixels = new Color32[count];
        using var stream = new DeflateStream(new MemoryStream(packed), CompressionMode.Decompress);
        stream.ReadExactly(MemoryMarshal.AsBytes(pixels.AsSpan()));
        return pixels;
    }

    private byte[] WriteHeader(bool isPacked)
    {
        var header = new byte[HeaderSize];
        BinaryPrimitives.WriteInt32LittleEndian(header, Width);
        BinaryPrimitives.WriteInt32LittleEndian(header.AsSpan(4), Height);
        header[8] = HasMipmaps ? (byte)1 : (byte)0;
        header[PackedFlag] = isPacked ? (byte)1 : (byte)0;
        return header;
    }

    /// <summary>It goes to the graphics card when it is first drawn.</summary>
    public Texture2D ToTexture(string name) => Texture2D.FromPremultiplied(Width, Height, Pixels, HasMipmaps, name);
}
