using System.Numerics;
using Engine.Graphics;
using Engine.Ui;

namespace Engine.Rendering;

/// <summary>
/// The last picture of the window, of which only changed areas are redrawn. It is used while nothing but the interface is visible, since a
/// world changes in every frame.
/// </summary>
internal static class WindowPicture
{
    // In pixels. Letters and soft edges extend a little beyond their areas.
    private const int Margin = 3;

    // In seconds. Without changes, the window is still refreshed at this interval, because it may lose its content while others cover it.
    private const float RefreshInterval = 1f;

    private static readonly List<(Camera Camera, Matrix3x2 View)> Views = [];
    private static RenderTexture? _picture;
    private static float _shownAt;
    private static bool _isValid;

    /// <summary>The area that is being redrawn, in pixels of the window; null if drawing isn't limited to an area.</summary>
    public static Rect? Damage { get; private set; }

    /// <summary>Invalidates the picture, because the window was drawn without it.</summary>
    public static void Forget() => _isValid = false;

    /// <summary>Redraws the areas that have changed.</summary>
    /// <param name="cameras">All cameras that draw to the window, in order.</param>
    /// <param name="canvases">All canvases that they show.</param>
    /// <returns>Whether the window has a new picture.</returns>
    public static bool Update(List<Camera> cameras, List<Canvas> canvases)
    {
        var size = new Vector2(GraphicsDevice.WindowWidth, GraphicsDevice.WindowHeight);
        if (_picture is null || (_picture.Width, _picture.Height) != ((int)size.X, (int)size.Y))
        {
            _picture?.Dispose();
            _picture = new RenderTexture((int)size.X, (int)size.Y) { Name = "Kept picture" };
            _isValid = false;
        }
        _isValid &= AreSame(cameras);
        Rect? changed = null;
        foreach (var canvas in canvases)
        {
            if (canvas.FindChanges() is not { } area || canvas.Camera is not { } camera)
                continue;
            var pixels = ToPixels(camera, area);
            changed = Rect.Around(changed, pixels);
        }
        var whole = new Rect(0f, 0f, size.X, size.Y);
        var damage = _isValid ? changed?.Intersect(whole) ?? default : whole;
        if (damage is { Width: > 0f, Height: > 0f })
            Draw(cameras, damage);
        else if (Time.UnscaledNow - _shownAt < RefreshInterval && Time.UnscaledNow >= _shownAt)
            return false;
        _shownAt = Time.UnscaledNow;
        _isValid = true;
        GraphicsDevice.Show(_picture);
        return true;
    }

    private static void Draw(List<Camera> cameras, in Rect damage)
    {
        Damage = damage;
        GraphicsDevice.Limit = new ClipArea((int)damage.X, (int)damage.Y, (int)damage.Width, (int)damage.Height);
        GraphicsDevice.Window = _picture;
        try
        {
            GraphicsDevice.SetTarget(null);
            if (cameras[0].Clear != CameraClear.Color)
                GraphicsDevice.Clear(cameras[0].BackgroundColor);
            foreach (var camera in cameras)
                camera.Draw(canDraw: true);
        }
        finally
        {
            Damage = null;
            GraphicsDevice.Limit = null;
            GraphicsDevice.Window = null;
        }
    }

    private static bool AreSame(List<Camera> cameras)
    {
        var areSame = Views.Count == cameras.Count;
        for (var i = 0; i < cameras.Count; i++)
        {
            var now = (cameras[i], cameras[i].View());
            if (i == Views.Count)
                Views.Add(now);
            areSame &= Views[i] == now;
            Views[i] = now;
        }
        Views.RemoveRange(cameras.Count, Views.Count - cameras.Count);
        return areSame;
    }

    private static Rect ToPixels(Camera camera, in Rect area)
    {
        var (a, b) = (camera.WorldToScreen(area.Min), camera.WorldToScreen(area.Max));
        var min = Vector2.Min(a, b) - new Vector2(Margin);
        var max = Vector2.Max(a, b) + new Vector2(Margin);
        return Rect.FromMinMax(new Vector2(MathF.Floor(min.X), MathF.Floor(min.Y)), new Vector2(MathF.Ceiling(max.X), MathF.Ceiling(max.Y)));
    }
}
