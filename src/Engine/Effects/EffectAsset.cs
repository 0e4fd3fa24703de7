using Engine.Assets;
using Engine.Graphics;
using Engine.Skeletons;
using Formats.Skeletons;

namespace Engine.Effects;

/// <summary>An effect of a bundle: the game takes it as an object to make copies of.</summary>
public sealed class EffectAsset : ITemplateAsset, IDisposable
{
    // Of the drawings of the world.
    private const float UnitsPerWorldUnit = 303f;

    private readonly string _name;
    private readonly SkeletonModel _model;
    private SceneObject? _template;

    private EffectAsset(string name, SkeletonModel model) => (_name, _model) = (name, model);

    public SceneObject Template => _template ??= Create();

    public void Dispose() => _template?.DestroyNow();

    internal static EffectAsset Read(AssetBundle bundle, string name, byte[] bytes)
    {
        var file = FigureFile.Read(bytes);
        var (data, atlas) = (SkeletonFile.ReadSkeleton(file.Front), SkeletonFile.ReadAtlas(file.Atlas));
        return new EffectAsset(name, new SkeletonModel(data, atlas, bundle.Load<Texture2D>(file.Page), 1f / UnitsPerWorldUnit));
    }

    private SceneObject Create()
    {
        var template = new SceneObject(_name, SceneManager.Templates);
        template.AddComponent<SkeletonAnimation>();
        var effect = template.AddComponent<Effect>();
        (effect.Model, effect.Duration) = (_model, Array.Find(_model.Data.Clips, static clip => clip.Names.Contains(Effect.PlayClip))!.Length);
        return template;
    }
}
