using System.Numerics;
using Engine.Rendering;
using Engine.Ui;

namespace Screens.Widgets.MeshEffects;

/// <summary>The base of effects with a value for each corner, which is interpolated in between.</summary>
public abstract class UIMeshEffectCorners : UIMeshEffectBase
{
    // The progress of each corner, in the order of the curves below. When a curve has ended, the corner keeps its last value.
    private readonly float[] _progress = new float[4];

    /// <summary>The progress of the corner from 0 to 1, over the time in seconds.</summary>
    public AnimationCurve? TopLeftCurve { get; set; }

    /// <inheritdoc cref="TopLeftCurve"/>
    public AnimationCurve? TopRightCurve { get; set; }

    /// <inheritdoc cref="TopLeftCurve"/>
    public AnimationCurve? BottomLeftCurve { get; set; }

    /// <inheritdoc cref="TopLeftCurve"/>
    public AnimationCurve? BottomRightCurve { get; set; }

    /// <summary>Whether only the top left corner is used.</summary>
    private protected virtual bool HasOneCorner => false;

    protected float GetProgress(int corner) => _progress[corner];

    protected override float FindDuration()
    {
        var duration = 0f;
        for (var corner = 0; corner < (HasOneCorner ? 1 : 4); corner++)
            duration = Math.Max(duration, DurationOf(GetCurve(corner)));
        return duration;
    }

    protected override void OnUpdate()
    {
        for (var corner = 0; corner < (HasOneCorner ? 1 : 4); corner++)
        {
            if (GetCurve(corner) is { } curve && ElapsedTime < DurationOf(curve))
                _progress[corner] = Math.Clamp(curve.Evaluate(ElapsedTime), 0f, 1f);
        }
    }

    protected override void OnReset() => Array.Clear(_progress);

    /// <summary>Interpolates between the values of the corners for a vertex.</summary>
    protected Vector4 Mix(in UiVertex vertex, Vector4 topLeft, Vector4 topRight, Vector4 bottomLeft, Vector4 bottomRight)
    {
        var area = Transform.Rect!.Rect;
        var right = area.Width > 0f ? Math.Clamp((vertex.Position.X - area.X) / area.Width, 0f, 1f) : 0f;
        var down = area.Height > 0f ? Math.Clamp((area.YMax - vertex.Position.Y) / area.Height, 0f, 1f) : 0f;
        return Vector4.Lerp(Vector4.Lerp(topLeft, topRight, right), Vector4.Lerp(bottomLeft, bottomRight, right), down);
    }

    private AnimationCurve? GetCurve(int corner) => corner switch
    {
        0 => TopLeftCurve,
        1 => TopRightCurve,
        2 => BottomLeftCurve,
        _ => BottomRightCurve,
    };
}

/// <summary>Moves each corner by an offset.</summary>
public sealed class UIMeshEffectVertexOffset : UIMeshEffectCorners
{
    public Vector3 TopLeft { get; set; }

    public Vector3 TopRight { get; set; }

    public Vector3 BottomLeft { get; set; }

    public Vector3 BottomRight { get; set; }

    internal override int Order => 1;

    public override void ModifyVertex(ref UiVertex vertex, int index)
    {
        var offset = Mix(
            vertex,
            new Vector4(TopLeft * GetProgress(0), 0f),
            new Vector4(TopRight * GetProgress(1), 0f),
            new Vector4(BottomLeft * GetProgress(2), 0f),
            new Vector4(BottomRight * GetProgress(3), 0f));
        vertex.Position += new Vector3(offset.X, offset.Y, offset.Z);
    }
}
