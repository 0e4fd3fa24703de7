using System.Numerics;
using Engine.Graphics;
using Engine.Ui;

namespace Screens.Widgets.MaterialEffects;

/// <summary>Makes a graphic pulse in size and brightness: "+ PulsatingHighlightEffect MaterialOverride=UI/PulsingGlow".</summary>
public sealed class PulsatingHighlightEffect : BaseMeshAndMaterialEffect
{
    private static readonly int SpeedId = Shader.PropertyToId("_Speed");
    private static readonly int ScaleId = Shader.PropertyToId("_Scale");
    private static readonly int ColorPowerId = Shader.PropertyToId("_ColorPower");
    private static readonly int ColorBlinkId = Shader.PropertyToId("_ColorBlink");

    /// <summary>How far the corners move, in canvas units.</summary>
    public float Scale { get; set => Change(ref field, value); } = 10f;

    /// <summary>In radians per second.</summary>
    public float Speed { get; set => Change(ref field, value); } = 5f;

    /// <summary>The maximum share of the color that is added.</summary>
    public float ColorPower { get; set => Change(ref field, value); } = 0.3f;

    public Color ColorBlink { get; set => Change(ref field, value); } = Color.White;

    protected override void UpdateMaterialProperties(Material material)
    {
        material.SetFloat(SpeedId, Speed);
        material.SetFloat(ScaleId, Scale);
        material.SetFloat(ColorPowerId, ColorPower);
        material.SetColor(ColorBlinkId, ColorBlink);
    }

    /// <summary>Adds the outward direction to each vertex.</summary>
    protected override void ChangeMesh(UiMesh mesh)
    {
        var center = Vector3.Zero;
        foreach (ref readonly var vertex in mesh.Vertices)
            center += vertex.Position / mesh.Count;
        foreach (ref var vertex in mesh.Vertices)
        {
            var away = new Vector2(vertex.Position.X - center.X, vertex.Position.Y - center.Y);
            vertex.Uv1 = away == Vector2.Zero ? away : Vector2.Normalize(away);
        }
    }

    private void Change<T>(ref T field, T value)
    {
        field = value;
        Refresh();
    }
}
