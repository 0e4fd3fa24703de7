using System.Numerics;
using System.Runtime.CompilerServices;
using Core.Logging;
using Engine;
using Engine.Effects;
using Engine.Rendering;
using Engine.Skeletons;
using Formats.Skeletons;
using Microsoft.Extensions.Logging;
using Screens.Resources;

namespace KrobleView.MatchView.Effects;

/// <summary>A copy of an effect below a view. It moves and turns with that view.</summary>
internal sealed class EffectPicture
{
    // What is wider than a figure lies below all of them, so that it hides neither toys nor danger.
    private const float FigureWidth = 1.1f;
    private const int AboveFloors = 10;
    private const float MeasureStep = 0.05f;

    private static readonly HashSet<string> Missing = [];

    // Finding out takes longer than everything else that a copy needs.
    private static readonly ConditionalWeakTable<SkeletonData, StrongBox<(float Widest, Vector2 AtRest)>> Sizes = [];

    private readonly Effect? _effect;
    private readonly Renderer? _renderer;
    private readonly float _width;
    private readonly Vector2 _restSize;

    /// <summary>An effect that nobody has made shows nothing: the match goes on without it.</summary>
    public EffectPicture(IResourcesLocator resources, string resourceId, Transform parent)
    {
        Transform = Copy(resources, resourceId);
        Transform.SetParent(parent, keepWorld: false);
        _effect = Transform.SceneObject.GetComponentInChildren<Effect>(includeInactive: true);
        _renderer = Transform.SceneObject.GetComponentInChildren<SkeletonAnimation>(includeInactive: true);
        if (_effect?.Model is { } model)
            (_width, _restSize) = Sizes.GetValue(model.Data, _ => new(Measure(model, _effect.Duration))).Value;
    }

    private static ILogger Log => field ??= LogManager.GetLogger<EffectPicture>();

    public Transform Transform { get; }

    /// <summary>Seconds; lasting effects take so long to begin.</summary>
    public float Duration => _effect?.Duration ?? 0f;

    /// <summary>Rims in the colour of the others.</summary>
    public bool IsOthers
    {
        set
        {
            if (_effect is not null && _effect.IsOthers != value)
                _effect.IsOthers = value;
        }
    }

    public Engine.Graphics.Color Color
    {
        set
        {
            if (_effect is not null)
                _effect.Color = value;
        }
    }

    /// <summary>From its beginning.</summary>
    public void Play(float scale, SortingLayer layer)
    {
        Transform.LocalScale = new Vector3(scale);
        if (_renderer is not null)
        {
            var isWide = _width * scale > FigureWidth;
            _renderer.SortingLayerName = LayerNames.Get(isWide ? SortingLayer.Traps : layer);
            _renderer.SortingOrder = isWide ? AboveFloors : 0;
        }
        _effect?.Play();
    }

    /// <summary>From its beginning, as wide as what it stands for: areas are drawn for the reach that their owners begin with.</summary>
    public void PlayAcross(float diameter) => Play(_restSize.X > 0f ? diameter / _restSize.X : 1f, SortingLayer.Traps);

    /// <summary>From its beginning, one unit long and one wide, for somebody above who stretches it.</summary>
    public void PlayInUnit(SortingLayer layer)
    {
        Play(1f, layer);
        if (_restSize is { X: > 0f, Y: > 0f })
            Transform.LocalScale = new Vector3(Vector2.One / _restSize, 1f);
    }

    /// <summary>Pictures point to the right, and must not stand on their heads when they point to the left.</summary>
    public void Head(Vector2 direction)
    {
        var scale = Transform.LocalScale;
        Transform.LocalRotation = direction.DirectionToRotation();
        Transform.LocalScale = scale with { Y = MathF.CopySign(scale.Y, direction.X) };
    }

    /// <summary>Lets what lasts fade.</summary>
    public void Stop() => _effect?.Stop();

    public void Clear() => _effect?.Clear();

    private static Transform Copy(IResourcesLocator resources, string resourceId)
    {
        try
        {
            return GraphicManager.CreateFxById(resources, resourceId);
        }
        catch (InvalidOperationException error)
        {
            if (Missing.Add(resourceId))
                Log.Error($"Unable to show {resourceId}", error);
            return new SceneObject(resourceId).Transform;
        }
    }

    /// <summary>How wide it ever becomes, and how large it stays.</summary>
    private static (float Widest, Vector2 AtRest) Measure(SkeletonModel model, float duration)
    {
        var skeleton = new Skeleton(model);
        skeleton.Set(0, Effect.PlayClip, isLoop: false);
        var width = 0f;
        for (var time = 0f; time < Math.Max(duration, MeasureStep); time += MeasureStep)
        {
            width = Math.Max(width, skeleton.Bounds.Width);
            skeleton.Advance(MeasureStep);
        }
        return (width, skeleton.Bounds.Size);
    }
}

/// <summary>Names of the layers without making them anew for each shot.</summary>
internal static class LayerNames
{
    private static readonly string[] Names = Enum.GetNames<SortingLayer>();

    public static string Get(SortingLayer layer) => Names[(int)layer];
}
