using System.Buffers.Binary;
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
        var pixels = MemoryMarshal.Cast<byte, Color32>(bytes[HeaderSize..]);
        return width > 0 && height > 0 && pixels.Length == (long)width * height
            ? new Picture(width, height, pixels.ToArray(), bytes[8] != 0)
            : throw new InvalidDataException($"{pixels.Length} pixels don't make a picture of {width} x {height}");
    }

    public byte[] Write()
    {
        var bytes = new byte[HeaderSize + Pixels.Length * 4];
        BinaryPrimitives.WriteInt32LittleEndian(bytes, Width);
        BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(4), Height);
        bytes[8] = HasMipmaps ? (byte)1 : (byte)0;
        MemoryMarshal.AsBytes(Pixels.AsSpan()).CopyTo(bytes.AsSpan(HeaderSize));
        return bytes;
    }

    /// <summary>It goes to the graphics card when it is first drawn.</summary>
    public Texture2D ToTexture(string name) => Texture2D.FromPremultiplied(Width, Height, Pixels, HasMipmaps, name);
}
