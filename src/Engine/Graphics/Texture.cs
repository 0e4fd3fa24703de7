using Raylib_cs;

namespace Engine.Graphics;

public enum TextureWrapMode
{
    Clamp,
    Repeat,
    Mirror,
}

public enum TextureFilterMode
{
    /// <summary>Doesn't blend neighbouring pixels.</summary>
    Point,

    /// <summary>Blends neighbouring pixels, and uses mipmaps if there are any.</summary>
    Smooth,
}

/// <summary>
/// A picture that can be drawn. Row 0 is the bottom row, and colours are premultiplied by alpha.
/// It is uploaded to the graphics card when it is first drawn, so textures can be created without a window.
/// </summary>
public abstract unsafe class Texture : IDisposable
{
    private uint _handle;
    private bool _isSamplingChanged = true;
    private TextureWrapMode _wrapMode;
    private TextureFilterMode _filterMode = TextureFilterMode.Smooth;

    private protected Texture(int width, int height)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(width, 1);
        ArgumentOutOfRangeException.ThrowIfLessThan(height, 1);
        Width = width;
        Height = height;
    }

    /// <summary>The number of textures on the graphics card, for finding leaks.</summary>
    public static int UploadedCount { get; private set; }

    public string Name { get; set; } = "";

    public int Width { get; private protected set; }

    public int Height { get; private protected set; }

    public bool IsDisposed { get; private set; }

    public TextureWrapMode WrapMode
    {
        get => _wrapMode;
        set
        {
            _isSamplingChanged |= value != _wrapMode;
            _wrapMode = value;
        }
    }

    public TextureFilterMode FilterMode
    {
        get => _filterMode;
        set
        {
            _isSamplingChanged |= value != _filterMode;
            _filterMode = value;
        }
    }

    /// <summary>The last draw of a batcher with this texture and its slot there, which saves the batcher a search.</summary>
    internal (int Draw, byte Slot) BatchSlot { get; set; }

    internal abstract bool HasMipmaps { get; }

    /// <summary>Returns the pixels, bottom row first, premultiplied by alpha.</summary>
    public virtual Color32[] ReadPixels()
    {
        var pixels = new Color32[Width * Height];
        GraphicsDevice.BindTexture(0, this);
        Gl.PixelStorei(Gl.PackAlignment, 1);
        fixed (Color32* data = pixels)
            Gl.GetTexImage(Gl.Texture2D, 0, Gl.Rgba, Gl.UnsignedByte, data);
        return pixels;
    }

    public byte[] EncodePng() => WithImage(static image =>
    {
        var size = 0;
        var extension = ".png\0"u8;
        fixed (byte* type = extension)
        {
            var encoded = Raylib.ExportImageToMemory(image, (sbyte*)type, &size);
            var result = new Span<byte>(encoded, size).ToArray();
            Raylib.MemFree(encoded);
            return result;
        }
    });

    public void Dispose()
    {
        if (IsDisposed)
            return;
        IsDisposed = true;
        if (_handle != 0 && GraphicsDevice.IsOpen)
            Release(_handle);
        _handle = 0;
        ForgetPixels();
        GC.SuppressFinalize(this);
    }

    /// <summary>Passes the picture to a function in Raylib's format: top row first, colours not premultiplied.</summary>
    internal T WithImage<T>(Func<Image, T> use)
    {
        var pixels = ReadPixels();
        var flipped = new Color32[pixels.Length];
        for (var y = 0; y < Height; y++)
        {
            for (var x = 0; x < Width; x++)
            {
                var (r, g, b, a) = pixels[y * Width + x];
                flipped[(Height - 1 - y) * Width + x] = a is 0 or 255
                    ? new Color32(r, g, b, a)
                    : new Color32(Straight(r, a), Straight(g, a), Straight(b, a), a);
            }
        }

        fixed (Color32* data = flipped)
        {
            return use(new Image
            {
                Data = data,
                Width = Width,
                Height = Height,
                Mipmaps = 1,
                Format = PixelFormat.UncompressedR8G8B8A8,
            });
        }

        static byte Straight(byte channel, byte alpha) => (byte)Math.Min(channel * 255 / alpha, 255);
    }

    /// <summary>Binds the texture and uploads changes. Only <see cref="GraphicsDevice"/> may call it.</summary>
    internal void Bind()
    {
        if (_handle == 0)
        {
            uint handle;
            Gl.GenTextures(1, &handle);
            _handle = handle;
            _isSamplingChanged = true;
            UploadedCount++;
            Gl.BindTexture(Gl.Texture2D, handle);
            Upload(isNew: true);
        }
        else
        {
            Gl.BindTexture(Gl.Texture2D, _handle);
            if (IsUploadPending)
                Upload(isNew: false);
        }
        if (_isSamplingChanged)
            ApplySampling();
    }

    internal bool IsCurrent => _handle != 0 && !_isSamplingChanged && !IsUploadPending;

    private protected uint Handle => _handle;

    private protected abstract bool IsUploadPending { get; }

    /// <summary>Uploads the pixels to the bound texture.</summary>
    private protected abstract void Upload(bool isNew);

    /// <summary>Frees the pixels that haven't been uploaded.</summary>
    private protected virtual void ForgetPixels()
    {
    }

    private protected virtual void Release(uint handle)
    {
        GraphicsDevice.ForgetTexture(this);
        Gl.DeleteTextures(1, &handle);
        UploadedCount--;
    }

    /// <summary>Returns the picture's handle and gives it up, so that another texture can take it over.</summary>
    private protected uint Detach()
    {
        GraphicsDevice.ForgetTexture(this);
        var handle = _handle;
        _handle = 0;
        return handle;
    }

    private protected void Attach(uint handle) => _handle = handle;

    private void ApplySampling()
    {
        var wrap = _wrapMode switch
        {
            TextureWrapMode.Repeat => Gl.Repeat,
            TextureWrapMode.Mirror => Gl.MirroredRepeat,
            _ => Gl.ClampToEdge,
        };
        var isSmooth = _filterMode == TextureFilterMode.Smooth;
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureWrapS, wrap);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureWrapT, wrap);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureMagFilter, isSmooth ? Gl.Linear : Gl.Nearest);
        Gl.TexParameteri(
            Gl.Texture2D,
            Gl.TextureMinFilter,
            !isSmooth ? Gl.Nearest
                : !HasMipmaps ? Gl.Linear
                // This halves the work of software renderers.
                : GraphicsDevice.IsSoftware ? Gl.LinearMipmapNearest : Gl.LinearMipmapLinear);
        _isSamplingChanged = false;
    }
}
