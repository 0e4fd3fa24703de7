using System.Buffers.Binary;
using System.Runtime.InteropServices;
using Engine.Graphics;

namespace Engine.Assets;

/// <summary>Pixels as the graphics card wants them: bottom row first, colours multiplied by their opacity.</summary>
public sealed record Picture(int Width, int Height, Color32[] Pixels)
{
    private const int HeaderSize = 8;

    public static Picture Read(ReadOnlySpan<byte> bytes)
    {
        var (width, height) = (BinaryPrimitives.ReadInt32LittleEndian(bytes), BinaryPrimitives.ReadInt32LittleEndian(bytes[4..]));
        var pixels = MemoryMarshal.Cast<byte, Color32>(bytes[HeaderSize..]);
        return width > 0 && height > 0 && pixels.Length == (long)width * height
            ? new Picture(width, height, pixels.ToArray())
            : throw new InvalidDataException($"{pixels.Length} pixels don't make a picture of {width} x {height}");
    }

    public byte[] Write()
    {
        var bytes = new byte[HeaderSize + Pixels.Length * 4];
        BinaryPrimitives.WriteInt32LittleEndian(bytes, Width);
        BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(4), Height);
        MemoryMarshal.AsBytes(Pixels.AsSpan()).CopyTo(bytes.AsSpan(HeaderSize));
        return bytes;
    }

    /// <summary>It goes to the graphics card when it is first drawn.</summary>
    public Texture2D ToTexture(string name, bool hasMipmaps = false) => Texture2D.FromPremultiplied(Width, Height, Pixels, hasMipmaps, name);
}
