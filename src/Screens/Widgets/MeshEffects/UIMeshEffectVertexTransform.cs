using System.Numerics;
using Engine.Rendering;
using Engine.Ui;

namespace Screens.Widgets.MeshEffects;

/// <summary>Moves, rotates and scales the whole shape around a pivot, from one pose to another.</summary>
public sealed class UIMeshEffectVertexTransform : UIMeshEffectBase
{
    private const float RadiansPerDegree = MathF.PI / 180f;

    private Matrix4x4 _currentMatrix = Matrix4x4.Identity;

    /// <summary>The progress from 0 to 1, over the time in seconds.</summary>
    public AnimationCurve? Curve { get; set; }

    public Vector3 StartPivot { get; set; }

    /// <summary>In degrees around each axis. From 350 to 10, the shape turns back by 340 degrees.</summary>
    public Vector3 StartRotation { get; set; }

    public Vector3 StartPosition { get; set; }

    public Vector3 StartScale { get; set; } = Vector3.One;

    public Vector3 EndPivot { get; set; }

    /// <inheritdoc cref="StartRotation"/>
    public Vector3 EndRotation { get; set; }

    public Vector3 EndPosition { get; set; }

    public Vector3 EndScale { get; set; } = Vector3.One;

    internal override int Order => 3;

    public override void ModifyVertex(ref UiVertex vertex, int index) =>
        vertex.Position = Vector3.Transform(vertex.Position, _currentMatrix);

    protected override float FindDuration() => DurationOf(Curve);

    protected override void OnReset() => SetPose(0f);

    protected override void OnUpdate() => SetPose(Math.Clamp(Curve!.Evaluate(ElapsedTime), 0f, 1f));

    private void SetPose(float progress)
    {
        var pivot = Vector3.Lerp(StartPivot, EndPivot, progress);
        var angles = Vector3.Lerp(StartRotation, EndRotation, progress) * RadiansPerDegree;
        _currentMatrix = Matrix4x4.CreateTranslation(-pivot)
            * Matrix4x4.CreateScale(Vector3.Lerp(StartScale, EndScale, progress))
            * Matrix4x4.CreateRotationZ(angles.Z) * Matrix4x4.CreateRotationX(angles.X) * Matrix4x4.CreateRotationY(angles.Y)
            * Matrix4x4.CreateTranslation(pivot + Vector3.Lerp(StartPosition, EndPosition, progress));
    }
}
