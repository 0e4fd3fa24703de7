using System.Numerics;
using Engine.Rendering;
using Engine.Ui;

namespace Screens.Widgets.MeshEffects;

/// <summary>Moves vertices away from a point, each by its own curve.</summary>
public sealed class UIMeshEffectVertexPosition : UIMeshEffectBase
{
    /// <summary>The distance of each vertex over time, starting with the one at the bottom left. Vertices without a curve stay.</summary>
    public AnimationCurve[] Curves { get; set; } = [];

    public Vector3 Center { get; set; }

    internal override int Order => 0;

    public override void ModifyVertex(ref UiVertex vertex, int index)
    {
        if (index >= Curves.Length || ElapsedTime >= DurationOf(Curves[index]))
            return;
        var away = vertex.Position - Center;
        if (away != Vector3.Zero)
            vertex.Position += Vector3.Normalize(away) * Curves[index].Evaluate(ElapsedTime);
    }

    protected override float FindDuration() => Curves.Select(DurationOf).Append(0f).Max();
}
