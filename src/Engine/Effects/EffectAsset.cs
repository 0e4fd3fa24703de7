/*
 * Turns the bytes of a bundled effect into a skeleton model and a template object that carries it.
 * Read parses the front side and loads its page texture, while the object is built only when
 * Template is first read. Renew refills the existing model, so a template made earlier keeps its
 * reference.
 */
using Engine.Assets;
using Engine.Graphics;
using Engine.Skeletons;
using Formats.Skeletons;

namespace Engine.Effects;

/// <summary>An effect in a bundle, which the game gets as a template object.</summary>
public sealed class EffectAsset : ITemplateAsset, IDisposable, IRenewable
{
    // Drawings of players, objects and effects all have this scale.
    private const float UnitsPerWorldUnit = 303f;

    private readonly string _name;
    private readonly SkeletonModel _model;
    private readonly AtlasData _atlas;
    private SceneObject? _template;

    private EffectAsset(string name, SkeletonData data, AtlasData atlas, Texture page)
    {
        _name = name;
        _atlas = atlas;
        _model = new SkeletonModel(data, atlas, page, 1f / UnitsPerWorldUnit);
    }

    public SceneObject Template => _template ??= Create();

    /// <summary>
    /// Uses the field, because the property would create a template only to destroy it.
    /// </summary>
    public void Dispose() => _template?.DestroyNow();

    void IRenewable.Renew(object newer)
    {
        var other = (EffectAsset)newer;
        _model.Read(other._model.Data, other._atlas);
    }

    internal static EffectAsset Read(AssetBundle bundle, string name, byte[] bytes)
    {
        var side = FigureFile.Read(bytes).Front;
        return new EffectAsset(name, SkeletonFile.ReadSkeleton(side.Skeleton), SkeletonFile.ReadAtlas(side.Atlas), bundle.Load<Texture2D>(side.Page));
    }

    private SceneObject Create()
    {
        var template = new SceneObject(_name, SceneManager.Templates);
        // Effect.Awake creates no skeleton unless it finds this component and a model.
        template.AddComponent<SkeletonAnimation>();
        template.AddComponent<Effect>().Model = _model;
        return template;
    }
}
