using System.Buffers.Binary;
using System.IO.Compression;
using System.Runtime.InteropServices;
using Engine.Graphics;

namespace Engine.Assets;

/// <summary>Pixels in the format for the graphics card: bottom row first, premultiplied by alpha.</summary>
/// <param name="HasMipmaps">Whether the texture gets mipmaps, for pictures that are also drawn much smaller.</param>
public sealed record Picture(int Width, int Height, Color32[] Pixels, bool HasMipmaps = false)
{
    internal const int HeaderSize = 12;
    private const int PackedFlag = 9;

    /// <summary>Creates a texture whose pixels are read on another thread.</summary>
    /// <param name="header">The first <see cref="HeaderSize"/> bytes of the file, or more.</param>
    /// <param name="read">Returns the whole file.</param>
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
                // An exception would also keep the other pictures of the frame from being drawn.
                GraphicsLog.ErrorOnce($"Picture {name} can't be read: {error.Message}");
                levels[0].Fill(Texture2D.MissingColor);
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

    /// <summary>Compresses the picture quickly, to about a tenth of its size.</summary>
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

    /// <summary>Creates a texture, which is uploaded when it is first drawn.</summary>
    public Texture2D ToTexture(string name) => Texture2D.FromPremultiplied(Width, Height, Pixels, HasMipmaps, name);
}
