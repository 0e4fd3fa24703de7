using Engine.Graphics;

namespace Engine.Ui;

/// <summary>Shows what is in its object only where the graphic beside it has any colour. Eight may lie in each other.</summary>
public sealed class Mask : UiComponent
{
    /// <summary>Whether the graphic itself can be seen.</summary>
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
