using System.Numerics;
using ContentBuilder;
using ContentBuilder.Figures;
using Engine;
using Engine.Graphics;
using Engine.Rendering;
using Engine.Skeletons;
using Engine.Ui;
using Formats.Skeletons;

namespace Visual.Figures;

/// <summary>A scene that shows drawings in "content/figures" directly, without building bundles.</summary>
public abstract class FigureScene : VisualScene
{
    // The pixels of a picture per world unit. Small scenes are enlarged to the usual width.
    private const float PixelsPerUnit = 100f;
    private const float MaxPixelsPerUnit = 400f;
    private const float UsualWidth = 1280f;
    private Camera? _camera;

    public override Camera? World => _camera;

    public override Color Background => new(0.6f, 0.77f, 0.42f);

    public override (int Width, int Height) PictureSize
    {
        get
        {
            var scale = Math.Clamp(UsualWidth / Size.X, PixelsPerUnit, MaxPixelsPerUnit);
            return ((int)(Size.X * scale), (int)(SeenHeight * scale));
        }
    }

    /// <summary>The size of everything that is shown, in world units.</summary>
    protected Vector2 Size { get; private set; }

    private float SeenHeight => Math.Max(Size.Y, Size.X * 9f / 16f);

    private protected static FigureFiles[] Files { get; } = [.. FigureFiles.Find(ContentCompiler.FindFolder(AppContext.BaseDirectory))];

    private protected static (SkeletonModel Front, SkeletonModel? Back) Load(FigureFiles files, float scale)
    {
        var (figures, page) = FigureCompiler.Compile([files], scale);
        var picture = page.Picture;
        var texture = Texture2D.FromPremultiplied(picture.Width, picture.Height, picture.Pixels, hasMipmaps: true, files.Name);
        return (Model(figures[0].Front), figures[0].Back is { } back ? Model(back) : null);

        SkeletonModel Model(SkeletonData data) => new(data, page.Atlas, texture, 1f / 303f);
    }

    /// <summary>Shows a figure in its idle pose, scaled down if it doesn't fit.</summary>
    private protected static void Rest(SkeletonAnimation figure, Vector2 center, float room)
    {
        var (skeleton, clips) = (figure.Skeleton!, figure.Skeleton!.Model.ClipNames);
        if ((clips.FirstOrDefault(static clip => clip is "idle" or "passive" or "Idle") ?? clips.FirstOrDefault()) is { } clip)
            skeleton.Set(0, clip, isLoop: true);
        skeleton.Advance(0.5f);
        var bounds = skeleton.Bounds;
        var scale = Math.Min(1f, room / Math.Max(bounds.Width, bounds.Height));
        figure.Transform.LocalScale = new Vector3(scale, scale, 1f);
        figure.Transform.Position = new Vector3(center - bounds.Center * scale, 0f);
    }

    protected static void Write(string text, Vector2 position)
    {
        var label = new SceneObject(text).AddComponent<WorldText>();
        label.Text = text;
        label.FontSize = 1.6f;
        label.Color = new Color(0.16f, 0.1f, 0.27f);
        label.Transform.Position = new Vector3(position, 0f);
    }

    /// <summary>Creates a camera for an area that extends from (0, 0) to the right and down.</summary>
    protected void LookAt(Vector2 size)
    {
        Size = size;
        _camera = new SceneObject("World").AddComponent<Camera>();
        _camera.CullingMask = Canvas.WorldLayers;
        _camera.Transform.Position = new Vector3(size.X / 2f, -size.Y / 2f, 0f);
        _camera.OrthographicSize = SeenHeight / 2f;
    }
}
