using Engine.Assets;

namespace Engine.Graphics;

/// <summary>A texture made from pixels.</summary>
public sealed class Texture2D : Texture, IRenewable
{
    /// <summary>Magenta, which stands out from everything in the game.</summary>
    internal static readonly Color32 MissingColor = new(255, 0, 255);

    private readonly bool _hasMipmaps;
    private Func<PictureLevels>? _read;
    private Color32[]? _pixels;
    private PictureLevels? _levels;
    private Task<PictureLevels>? _loadingLevels;

    /// <param name="pixels">The pixels, bottom row first, not premultiplied by alpha.</param>
    /// <param name="hasMipmaps">Whether to create mipmaps, which avoid flickering when the texture is drawn small.</param>
    public Texture2D(int width, int height, ReadOnlySpan<Color32> pixels, bool hasMipmaps = true)
        : base(width, height)
    {
        _hasMipmaps = hasMipmaps;
        SetPixels(pixels);
    }

    private Texture2D(Color32[] pixels, int width, int height, bool hasMipmaps)
        : base(width, height)
    {
        _hasMipmaps = hasMipmaps;
        _pixels = pixels;
    }

    /// <summary>Creates a texture whose pixels are loaded on another thread. Drawing it blocks until they are loaded.</summary>
    internal Texture2D(int width, int height, Func<PictureLevels> read, bool hasMipmaps)
        : base(width, height)
    {
        _hasMipmaps = hasMipmaps;
        (_read, _loadingLevels) = (read, Task.Run(read));
    }

    internal Texture2D(int width, int height, uint handle)
        : base(width, height) => Attach(handle);

    /// <summary>A single white pixel, for drawing with vertex colours alone.</summary>
    public static Texture2D White { get; } = new(1, 1, [Color32.White], hasMipmaps: false) { Name = "White" };

    /// <summary>Like <see cref="White"/>, but for large areas: software renderers draw it with a simpler shader, which knows no shapes.</summary>
    internal static Texture2D Plain { get; } = new(1, 1, [Color32.White], hasMipmaps: false) { Name = "Plain" };

    /// <summary>The placeholder for missing sprites and disposed textures: a magenta checker pattern.</summary>
    public static Texture2D Missing { get; } = CreateMissing();

    internal override bool HasMipmaps => _hasMipmaps;

    private protected override bool IsUploadPending => _pixels is not null || _levels is not null || _loadingLevels is not null;

    /// <summary>Creates a texture from premultiplied pixels, bottom row first. The array isn't copied.</summary>
    public static Texture2D FromPremultiplied(int width, int height, Color32[] pixels, bool hasMipmaps, string name) =>
        pixels.Length == width * height
            ? new Texture2D(pixels, width, height, hasMipmaps) { Name = name }
            : throw new ArgumentException($"{pixels.Length} pixels don't fill {width} x {height}.", nameof(pixels));

    /// <summary>Replaces the pixels. They are given bottom row first, not premultiplied by alpha.</summary>
    public void SetPixels(ReadOnlySpan<Color32> pixels)
    {
        if (pixels.Length != Width * Height)
            throw new ArgumentException($"{pixels.Length} pixels don't fill {Width} x {Height}.", nameof(pixels));
        ForgetPixels();
        _pixels = new Color32[pixels.Length];
        for (var i = 0; i < pixels.Length; i++)
        {
            var a = pixels[i].A;
            _pixels[i] = a == 255 ? pixels[i] : pixels[i] * new Color32(a, a, a);
        }
    }

    public override Color32[] ReadPixels() => TakeLevels()?[0].ToArray() ?? (Color32[]?)_pixels?.Clone() ?? base.ReadPixels();

    private protected override unsafe void Upload(bool isNew)
    {
        if (TakeLevels() is null && _pixels is null)
        {
            _levels = _read!();
        }
        else if (_levels is null && _hasMipmaps)
        {
            _levels = new PictureLevels(Width, Height, hasSmaller: true);
            _pixels!.CopyTo(_levels[0]);
            _levels.MakeSmaller();
        }
        Gl.PixelStorei(Gl.UnpackAlignment, 4);
        var (width, height) = (Width, Height);
        var count = _levels?.Count ?? 1;
        // Allocate all levels at once if possible: if they are added one by one, drivers use twice the memory.
        var hasStorage = Gl.TexStorage2D is not null;
        if (isNew && hasStorage)
            Gl.TexStorage2D(Gl.Texture2D, count, Gl.Rgba8, width, height);
        for (var level = 0; level < count; level++)
        {
            fixed (Color32* data = _levels is null ? _pixels : _levels[level])
            {
                if (hasStorage)
                    Gl.TexSubImage2D(Gl.Texture2D, level, 0, 0, width, height, Gl.Rgba, Gl.UnsignedByte, data);
                else
                    Gl.TexImage2D(Gl.Texture2D, level, Gl.Rgba8, width, height, 0, Gl.Rgba, Gl.UnsignedByte, data);
            }
            (width, height) = PictureLevels.Halve(width, height);
        }
        ForgetPixels();
    }

    private protected override void ForgetPixels()
    {
        _levels?.Dispose();
        _loadingLevels?.ContinueWith(static loading => loading.Result.Dispose(), TaskContinuationOptions.OnlyOnRanToCompletion);
        _pixels = null;
        _levels = null;
        _loadingLevels = null;
    }

    /// <summary>Frees the memory of a picture that is rarely drawn. Drawing it again blocks until its file has been read again.</summary>
    internal void PutAside()
    {
        if (_read is null)
            return;
        ForgetPixels();
        if (Handle != 0)
            Release(Detach());
    }

    /// <summary>Blocks until the pixels are loaded, so that drawing doesn't have to. For background threads.</summary>
    internal void WaitForPixels() => _loadingLevels?.Wait();

    void IRenewable.Renew(object newer)
    {
        var texture = (Texture2D)newer;
        // The size of the storage is fixed.
        if (Handle != 0 && (Width, Height) != (texture.Width, texture.Height))
            Release(Detach());
        ForgetPixels();
        (Width, Height) = (texture.Width, texture.Height);
        _read = texture._read;
        // Take over loaded levels with their mipmaps, which were created on another thread.
        _levels = texture.TakeLevels();
        _pixels = _levels is null ? texture._pixels ?? texture.ReadPixels() : null;
        texture._levels = null;
    }

    private PictureLevels? TakeLevels()
    {
        if (_loadingLevels is { } loading)
            (_levels, _loadingLevels) = (loading.GetAwaiter().GetResult(), null);
        return _levels;
    }

    private static Texture2D CreateMissing()
    {
        const int Size = 16;
        var pixels = new Color32[Size * Size];
        for (var i = 0; i < pixels.Length; i++)
            pixels[i] = (i % Size / 4 + i / Size / 4) % 2 == 0 ? MissingColor : new Color32(32, 0, 32);
        return new Texture2D(Size, Size, pixels, hasMipmaps: false) { Name = "Missing", FilterMode = TextureFilterMode.Point };
    }
}
