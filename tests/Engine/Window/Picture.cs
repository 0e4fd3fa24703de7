using System.Numerics;
using System.Runtime.CompilerServices;
using Engine.Graphics;

namespace Engine.Tests.Window;

/// <summary>
/// What a test has drawn, as a picture 100 units wide and high with (0, 0) at its bottom left. If the environment variable PICTURES contains a
/// folder, every picture is saved there under the name of its test.
/// </summary>
internal sealed class Picture
{
    private readonly int _size;
    private readonly Color32[] _pixels;

    private Picture(RenderTexture texture, string name)
    {
        _size = texture.Width;
        _pixels = texture.ReadPixels();
        if (Environment.GetEnvironmentVariable("PICTURES") is not { Length: > 0 } folder)
            return;
        Directory.CreateDirectory(folder);
        File.WriteAllBytes(Path.Combine(folder, name + ".png"), texture.EncodePng());
    }

    public static Picture Draw(Action<Batcher> draw, int size = 200, [CallerMemberName] string name = "")
    {
        using var texture = new RenderTexture(size, size);
        using var batcher = new Batcher();
        GraphicsDevice.Reset();
        GraphicsDevice.SetTarget(texture);
        GraphicsDevice.Clear(Color.Black);
        batcher.Begin(Matrix3x2.CreateScale(1f / 50f) * Matrix3x2.CreateTranslation(-1f, -1f));
        draw(batcher);
        batcher.End();
        GraphicsDevice.SetTarget(null);
        GraphicsDevice.HandBack();
        return new Picture(texture, name);
    }

    public static Picture Of(RenderTexture texture, [CallerMemberName] string name = "") => new(texture, name);

    /// <summary>Checks the colour at a point, with a tolerance for filtering and rounding.</summary>
    public void Shows(float x, float y, Color32 expected, int tolerance = 3)
    {
        var actual = At(x, y);
        var isNear = Math.Abs(actual.R - expected.R) <= tolerance
            && Math.Abs(actual.G - expected.G) <= tolerance
            && Math.Abs(actual.B - expected.B) <= tolerance;
        Assert.True(isNear, $"At ({x}, {y}): {actual} instead of {expected}");
    }

    public Color32 At(float x, float y) => _pixels[(int)(y * _size / 100f) * _size + (int)(x * _size / 100f)];

    /// <summary>Returns the average brightness of an area, from 0 to 1.</summary>
    public float Brightness(Rect area)
    {
        var (sum, count) = (0f, 0);
        var step = 100f / _size;
        for (var y = area.Y + step / 2; y < area.YMax; y += step)
        {
            for (var x = area.X + step / 2; x < area.XMax; x += step, count++)
                sum += At(x, y).G / 255f;
        }
        return sum / count;
    }
}
