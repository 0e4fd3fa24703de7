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
    internal static Texture2D ReadLater(ReadOnlySpan<byte> header, Func<byte[]> read, string name)
    {
        var (width, height) = ReadSize(header);
        var hasMipmaps = header[8] != 0;
        return new Texture2D(width, height, ReadLevels, hasMipmaps) { Name = name };

        PictureLevels ReadLevels()
        {
            var levels = new PictureLevels(width, height, hasMipmaps);
            try
            {
                ReadPixels(read(), levels[0]);
            }
            catch (Exception error)
            {
                // Whoever draws it draws others with it, which are still to be seen.
                GraphicsLog.ErrorOnce($"Picture {name} can't be read: {error.Message}");
                levels[0].Fill(Texture2D.Loud);
            }
            return levels.MakeSmaller();
        }
    }

    public static Picture Read(ReadOnlySpan<byte> bytes)
    {
        var (width, height) = ReadSize(bytes);
        var pixels = new Color32[width * height];
        ReadPixels(bytes, pixels);
        return new Picture(width, height, pixels, bytes[8] != 0);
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

    private static (int Width, int Height) ReadSize(ReadOnlySpan<byte> bytes)
    {
        var (width, height) = (BinaryPrimitives.ReadInt32LittleEndian(bytes), BinaryPrimitives.ReadInt32LittleEndian(bytes[4..]));
        return width > 0 && height > 0 ? (width, height) : throw new InvalidDataException($"There is no picture of {width} x {height}");
    }

    private static unsafe void ReadPixels(ReadOnlySpan<byte> bytes, Span<Color32> pixels)
    {
        var content = bytes[HeaderSize..];
        var target = MemoryMarshal.AsBytes(pixels);
        if (bytes[PackedFlag] != 0)
        {
            fixed (byte* packed = content)
            {
                using var stream = new DeflateStream(new UnmanagedMemoryStream(packed, content.Length), CompressionMode.Decompress);
                stream.ReadExactly(target);
            }
            return;
        }
        if (content.Length != target.Length)
            throw new InvalidDataException($"{content.Length} bytes don't make a picture of {pixels.Length} pixels");
        content.CopyTo(target);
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
