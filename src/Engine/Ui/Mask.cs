using Engine.Graphics;

namespace Engine.Ui;

/// <summary>Clips everything below its object to the visible pixels of the graphic on the same object. Up to eight masks can be nested.</summary>
public sealed class Mask : UiComponent
{
    /// <summary>Whether the graphic itself is drawn.</summary>
    public bool ShowsGraphic { get; set; } = true;

    internal Graphic? Graphic { get; private set; }

    internal void Begin(Batcher batcher, int depth, float opacity)
    {
        FindGraphic();
        if (Graphic is null || depth >= MaskMaterials.MaxDepth)
            return;
        Graphic.DrawMask(batcher, MaskMaterials.Writer(depth));
        if (!ShowsGraphic)
            return;
        Graphic.MaskDepth = depth;
        Graphic.Draw(batcher, opacity, null);
    }

    internal Graphic? FindGraphic() => Graphic ??= SceneObject.GetComponent<Graphic>();

    internal void End(Batcher batcher, int depth)
    {
        if (Graphic is not null && depth < MaskMaterials.MaxDepth)
            Graphic.DrawMask(batcher, MaskMaterials.Cleaner(depth));
    }

    protected internal override void OnEnable() => Canvas.Version++;

    protected internal override void OnDisable() => Canvas.Version++;
}
