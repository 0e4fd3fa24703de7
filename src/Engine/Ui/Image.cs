using System.Numerics;
using Engine.Graphics;

namespace Engine.Ui;

public enum ImageType
{
    /// <summary>Stretched to the rectangle.</summary>
    Simple,

    /// <summary>Corners keep their size.</summary>
    Sliced,

    /// <summary>Repeated from the bottom left.</summary>
    Tiled,

    /// <summary>Only the share given by <see cref="Image.FillAmount"/> is shown.</summary>
    Filled,
}

public enum FillMethod
{
    /// <summary>From the left.</summary>
    Horizontal,

    /// <summary>From the bottom.</summary>
    Vertical,

    /// <summary>Clockwise from the top.</summary>
    Radial,
}

/// <summary>Shows a sprite, or nothing without one. For a plain colour use <see cref="Panel"/> or <see cref="Sprite.White"/>.</summary>
public class Image : Graphic, ILayoutSource
{
    private Sprite? _sprite;
    private ImageType _type;
    private FillMethod _fillMethod;
    private float _fillAmount = 1f;
    private bool _keepsAspect;
    private bool _covers;
    private bool _isMirrored;

    // A copy of a full-screen picture in the size of the window, for software renderers.
    private Texture2D? _scaled;

    public Sprite? Sprite
    {
        get => _sprite;
        set => ChangeContent(ref _sprite, value);
    }

    public ImageType Type
    {
        get => _type;
        set => ChangeContent(ref _type, value);
    }

    public FillMethod FillMethod
    {
        get => _fillMethod;
        set => Change(ref _fillMethod, value);
    }

    /// <summary>The visible share, from 0 to 1. NaN is ignored.</summary>
    public float FillAmount
    {
        get => _fillAmount;
        set
        {
            if (!float.IsNaN(value))
                Change(ref _fillAmount, Math.Clamp(value, 0f, 1f));
        }
    }

    /// <summary>Whether the sprite keeps its aspect ratio and fits into the rectangle.</summary>
    public bool KeepsAspect
    {
        get => _keepsAspect;
        set => Change(ref _keepsAspect, value);
    }

    /// <summary>Whether the sprite keeps its aspect ratio and covers the whole rectangle. The rest is cut off.</summary>
    public bool Covers
    {
        get => _covers;
        set => Change(ref _covers, value);
    }

    /// <summary>Whether the image is flipped horizontally.</summary>
    public bool IsMirrored
    {
        get => _isMirrored;
        set => Change(ref _isMirrored, value);
    }

    /// <summary>The number of sprite pixels per canvas unit.</summary>
    public float PixelsPerUnit => Sprite is { } sprite ? sprite.PixelsPerUnit / 100f : 1f;


    public virtual LayoutSize Measure(int axis)
    {
        // Sliced and tiled images have no size of their own.
        var hasSize = _type is ImageType.Simple or ImageType.Filled;
        return new LayoutSize(0f, hasSize && Sprite is { } sprite ? sprite.Rect.Size[axis] / PixelsPerUnit : 0f);
    }

    protected override void Populate(UiMesh mesh)
    {
        _scaled = null;
        // Transparent images only serve as targets for pointers.
        if (Color.A <= 0f || Sprite is not { } sprite)
            return;
        PopulateWith(mesh, sprite);
        if (!_isMirrored)
            return;
        var middle = RectTransform.Rect.Center.X * 2f;
        foreach (ref var vertex in mesh.Vertices)
            vertex.Position.X = middle - vertex.Position.X;
    }

    private protected override bool IsOutdated
    {
        get
        {
            if (_scaled is null)
                return false;
            // This property is read in every frame in which the image is visible.
            ScaledPictures.MarkAsUsed(_scaled);
            return _scaled.IsDisposed || (_scaled.Width, _scaled.Height) != (GraphicsDevice.WindowWidth, GraphicsDevice.WindowHeight);
        }
    }

    private void PopulateWith(UiMesh mesh, Sprite sprite)
    {
        var area = RectTransform.Rect;
        if (_covers && area is { Width: > 0f, Height: > 0f })
        {
            // One pixel less on each side, so that neighbours in the texture don't bleed in.
            var shown = area.Size / Math.Max(area.Width / sprite.Rect.Width, area.Height / sprite.Rect.Height) / sprite.Rect.Size
                - new Vector2(2f) / sprite.Rect.Size;
            var cut = (Vector2.One - shown) * 0.5f * new Vector2(sprite.Uv.Z - sprite.Uv.X, sprite.Uv.W - sprite.Uv.Y);
            var uv = sprite.Uv + new Vector4(cut, -cut.X, -cut.Y);
            if (GraphicsDevice.IsOpen && GraphicsDevice.IsSoftware
                && SceneObject.GetComponentInParent<Canvas>() is { } canvas && canvas.IsCoveredBy(RectTransform))
            {
                _scaled = ScaledPictures.Get(sprite.Texture, uv, GraphicsDevice.WindowWidth, GraphicsDevice.WindowHeight);
                mesh.AddQuad(_scaled, area, new Vector4(0f, 0f, 1f, 1f), (Color32)Color);
            }
            else
            {
                mesh.AddQuad(sprite.Texture, area, uv, (Color32)Color);
            }
            return;
        }
        if (_keepsAspect)
        {
            var scale = Math.Min(area.Width / sprite.Rect.Width, area.Height / sprite.Rect.Height);
            var size = sprite.Rect.Size * scale;
            var room = area.Size - size;
            area = new Rect(area.X + room.X * RectTransform.Pivot.X, area.Y + room.Y * RectTransform.Pivot.Y, size.X, size.Y);
        }
        if (_type == ImageType.Filled)
        {
            Fill(mesh, sprite, area);
            return;
        }
        var mode = _type switch
        {
            ImageType.Sliced => SpriteDrawMode.Sliced,
            ImageType.Tiled => SpriteDrawMode.Tiled,
            _ => SpriteDrawMode.Simple,
        };
        SpriteDrawing.Cut(sprite, mode, area, 100f, new Pieces(mesh, sprite.Texture, (Color32)Color));
    }

    private Rect Cut(in Rect area) => _type != ImageType.Filled ? area : _fillMethod switch
    {
        FillMethod.Horizontal => area with { Width = area.Width * _fillAmount },
        FillMethod.Vertical => area with { Height = area.Height * _fillAmount },
        _ => area,
    };

    private void Fill(UiMesh mesh, Sprite sprite, in Rect area)
    {
        if (_fillAmount <= 0f)
            return;
        var uv = sprite.Uv;
        if (_fillMethod == FillMethod.Radial && _fillAmount < 1f)
        {
            FillAround(mesh, sprite, area);
            return;
        }
        if (_fillMethod == FillMethod.Horizontal)
            uv.Z = float.Lerp(uv.X, uv.Z, _fillAmount);
        else if (_fillMethod == FillMethod.Vertical)
            uv.W = float.Lerp(uv.Y, uv.W, _fillAmount);
        mesh.AddQuad(sprite.Texture, Cut(area), uv, (Color32)Color);
    }

    /// <summary>Adds a fan of triangles around the centre, one for each eighth of a turn so that it includes the corners.</summary>
    private void FillAround(UiMesh mesh, Sprite sprite, in Rect area)
    {
        const int Pieces = 8;
        mesh.Reserve(Pieces);
        var (rect, color) = (area, (Color32)Color);
        var middle = At(new Vector2(0.5f));
        for (var i = 0; i < Pieces && i < _fillAmount * Pieces; i++)
        {
            var from = At(OnEdge((float)i / Pieces));
            var to = At(OnEdge(Math.Min((i + 1f) / Pieces, _fillAmount)));
            // A triangle is a quad with two identical corners.
            mesh.AddQuad(sprite.Texture, Ink.Picture, middle, from, to, middle);
        }

        UiVertex At(Vector2 fraction)
        {
            var uv = new Vector2(float.Lerp(sprite.Uv.X, sprite.Uv.Z, fraction.X), float.Lerp(sprite.Uv.Y, sprite.Uv.W, fraction.Y));
            return new UiVertex(rect.Min + rect.Size * fraction, uv, color);
        }

        static Vector2 OnEdge(float turn)
        {
            var (sin, cos) = MathF.SinCos(turn * MathF.Tau);
            return new Vector2(0.5f) + new Vector2(sin, cos) * (0.5f / Math.Max(MathF.Abs(sin), MathF.Abs(cos)));
        }
    }

    private readonly struct Pieces(UiMesh mesh, Texture texture, Color32 color) : SpriteDrawing.IPieces
    {
        public void Add(in Rect area, Vector4 uv) => mesh.AddQuad(texture, area, uv, color);
    }
}
