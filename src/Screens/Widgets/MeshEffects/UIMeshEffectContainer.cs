using Core.Client.Vellum;
using Engine;
using Engine.Ui;

namespace Screens.Widgets.MeshEffects;

/// <summary>
/// Applies the effects on its object to the vertices of the graphic, but not to its rectangle. The effects restart whenever this component is
/// enabled.
/// </summary>
/// <example><code>
/// image Gift size=200 Sprite=gift
///   + UIMeshEffectVertexTransform Curve="0:0 0.1:1 0.3:0" EndScale=1.2,0.8,1
///   + UIMeshEffectVertexColor IsLoop=true TopLeftCurve="0:0 0.4:1 0.8:0" TopLeftEnd=#FFD84D UseTopLeftForAll=true
///   + UIMeshEffectContainer
/// </code></example>
public sealed class UIMeshEffectContainer : TankoBase, IMeshModifier
{
    private readonly List<UIMeshEffectBase> _effects = [];
    private Graphic? _graphic;

    /// <summary>Whether this component is disabled when all effects have ended.</summary>
    public bool DisableOnEnd { get; set; }

    /// <summary>Whether the graphic is hidden when all effects have ended.</summary>
    public bool HideGraphicOnEnd { get; set; }

    private Graphic? Graphic => _graphic ??= SceneObject?.GetComponent<Graphic>();

    public void ModifyMesh(UiMesh mesh)
    {
        if (!IsRunning)
            return;
        foreach (var effect in _effects)
        {
            if (!effect.IsActive)
                continue;
            var vertices = mesh.Vertices;
            for (var i = 0; i < vertices.Length; i++)
                effect.ModifyVertex(ref vertices[i], i);
        }
    }

    protected override void OnEnable()
    {
        _effects.Clear();
        foreach (var component in SceneObject.Components)
        {
            if (component is UIMeshEffectBase { Enabled: true } effect && effect.Prepare())
                _effects.Add(effect);
        }
        // Effects on single vertices come first and the transform of the whole shape last, whatever their order in the view file.
        _effects.Sort(static (a, b) => a.Order.CompareTo(b.Order));
        Graphic?.SetVerticesDirty();
    }

    protected override void OnDisable() => Graphic?.SetVerticesDirty();

    protected override void Update()
    {
        var isAnyActive = false;
        foreach (var effect in _effects)
        {
            if (!effect.IsActive)
                continue;
            isAnyActive = true;
            effect.Advance(Time.DeltaTime);
        }
        if (isAnyActive)
        {
            Graphic?.SetVerticesDirty();
            return;
        }
        if (HideGraphicOnEnd && Graphic is { } graphic)
            graphic.Enabled = false;
        if (DisableOnEnd)
            Enabled = false;
    }
}
